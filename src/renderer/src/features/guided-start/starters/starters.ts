import * as z from 'zod'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import { hasRefusedCharacter } from '../../../../../shared/text.ts'
import { starter as arabic } from '../../../i18n/ar/catalogue/starter.ts'
import { starter as french } from '../../../i18n/fr/catalogue/starter.ts'
import { type Named, namesOf } from '../../../i18n/local-name.ts'
import { formError } from '../../../lib/form-errors.ts'
import { optionalName, orNull, personNameField } from '../../../lib/form-rules.ts'

/** The lists that a new centre starts with. */
export type ListName = keyof typeof french

/** What each list of reasons is for. */
export const USES = { reasonsPrice: 'price', reasonsDue: 'due', reasonsReceipt: 'receipt' } as const

export interface Label {
  labelFr: string
  labelAr: string | null
}

/** A name that the list would take in. */
export interface StarterItem extends Label {
  key: string
  ticked: boolean
}

const startersOf = (list: ListName): StarterItem[] => {
  const inArabic: Record<string, string> = arabic[list]
  return Object.entries<string>(french[list]).map(([key, labelFr]) => ({
    key,
    labelFr,
    labelAr: inArabic[key] ?? null,
    ticked: true,
  }))
}

/** The names of the catalogue that can be chosen today. */
export const existingOf = (catalogue: Catalogue, list: ListName): Label[] =>
  itemsIn(catalogue, list)
    .filter(({ archived }) => !archived)
    .map((item) => {
      const [labelFr, labelAr] = namesOf(item)
      return { labelFr, labelAr }
    })

function itemsIn(catalogue: Catalogue, list: ListName): readonly (Named & { archived: boolean })[] {
  if (list === 'categories' || list === 'expenseKinds' || list === 'banks') return catalogue[list]
  return catalogue.reasons.filter(({ use }) => use === USES[list])
}

/** Capitals and blanks around a name make no other item; accents do. */
const sameName = (one: string, other: string) => NAMES.compare(one.trim(), other.trim()) === 0
const NAMES = new Intl.Collator('fr', { sensitivity: 'accent' })

const isIn = (names: readonly Label[], name: string) =>
  names.some(({ labelFr }) => sameName(labelFr, name))

const ADDED = 'added-'

/**
 * What a list offers beside the names that exist: the starters, each as it was left on screen, then
 * what the admin added. A name leaves them once it is created.
 */
export function itemsOf(
  list: ListName,
  existing: readonly Label[],
  onScreen: readonly StarterItem[] = [],
): StarterItem[] {
  const starters = startersOf(list).map(
    (item) => onScreen.find(({ key }) => key === item.key) ?? item,
  )
  const added = onScreen.filter(({ key }) => key.startsWith(ADDED))
  return [...starters, ...added].filter(({ labelFr }) => !isIn(existing, labelFr))
}

export const addedItem = ({ labelFr, labelAr }: Label): StarterItem => ({
  key: ADDED + labelFr.toLowerCase(),
  labelFr,
  labelAr,
  ticked: true,
})

const isPlain = (text: string) => !hasRefusedCharacter(text)

/** A name that the admin adds to the ones that a list shows. */
export const addedRule = (shown: readonly Label[]) =>
  z.object({
    labelFr: personNameField
      .refine(isPlain, formError('invalid'))
      .refine((name) => !isIn(shown, name), formError('invalid')),
    labelAr: optionalName.refine(isPlain, formError('invalid')).transform(orNull),
  })
