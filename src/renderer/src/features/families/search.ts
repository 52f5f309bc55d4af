import { keepPreviousData, useQuery } from '@tanstack/react-query'

import { barePhone, westernDigits } from '../../../../shared/text.ts'
import { SEARCH_MAX } from '../../../../shared/types/limits.ts'
import { reading } from '../../lib/readings.ts'

/** The pause in typing after which a search is sent. */
export const SEARCH_DELAY_MS = 250

/** Asks nothing for an empty query. The last hits stay until those of a new query are there. */
export const useSearch = (query: string) =>
  useQuery({
    ...reading('people.search', { query }),
    enabled: query !== '',
    placeholderData: query === '' ? undefined : keepPreviousData,
  })

/** What a search box sends for the text in it: of a phone number, its digits. */
export const searchQueryOf = (typed: string) =>
  (isPhoneLike(typed) ? barePhone(typed).replace('+', '') : westernDigits(typed).trim()).slice(
    0,
    SEARCH_MAX,
  )

/** Marks that a copied number brings along don't make it a name. */
export const isPhoneLike = (typed: string) => /^\+?\d+$/.test(barePhone(typed))
