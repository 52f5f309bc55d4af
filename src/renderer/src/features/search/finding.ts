/*
 * Turns typed text into the entries to list and the state to show around them. The settled text
 * feeds two queries, one for families and one for receipts named by number, and entriesOf merges
 * their results.
 */
import { useMemo } from 'react'

import { civilOf } from '../../../../shared/dates.ts'
import { useStatus } from '../../lib/app-status.ts'
import { useSettled } from '../../lib/use-settled.ts'
import { searchQueryOf, useSearch } from '../families/search.ts'
import { entriesOf, receiptNumbersOf } from './entries.ts'
import { useReceiptsNamed } from './receipts-named.ts'

const SETTLED_MS = 200

/** What a text finds, once the person has stopped typing it. */
export function useFinding(typed: string) {
  const { year } = civilOf(useStatus().bizDate)
  const [settled] = useSettled(typed, SETTLED_MS)

  const query = searchQueryOf(settled)
  const names = receiptNumbersOf(settled, year)
  const families = useSearch(query)
  const receipts = useReceiptsNamed(names)
  const [hits, found] = [families.data, receipts.data]
  const entries = useMemo(() => entriesOf(found ?? [], hits ?? [], query), [found, hits, query])

  // The first test covers the 200 ms in which neither query knows of the new text yet.
  const isBusy = settled !== typed || families.isFetching || receipts.isFetching
  // With no receipt named, that query is disabled and may never have data, so it isn't waited for.
  const isRead = hits !== undefined && (names.length === 0 || found !== undefined)
  const isEmpty = !hits?.length && !found?.length
  return {
    entries,
    /** Changes with each new result. */
    key: [settled, families.dataUpdatedAt, receipts.dataUpdatedAt].join(' '),
    /** The entries may still be those of the text before. */
    isBusy,
    isWaiting: isBusy && isEmpty && searchQueryOf(typed) !== '',
    nothing: !isBusy && isEmpty && isRead && (names.length > 0 ? 'noneWithReceipts' : 'none'),
  } as const
}
