import { useCallback } from 'react'

import type { Language } from '../../../shared/types/limits.ts'
import { useLanguage } from './use-language.ts'

/** Of a name kept in both languages, the one to show: Arabic names are not always typed. */
export const localName = (nameFr: string, nameAr: string | null, language: Language) =>
  (language === 'ar' && nameAr) || nameFr

/** An item of the catalogue: always named in French, in Arabic when that was typed. */
export type Named =
  | { nameFr: string; nameAr: string | null }
  | { labelFr: string; labelAr: string | null }

export const namesOf = (item: Named): [nameFr: string, nameAr: string | null] =>
  'nameFr' in item ? [item.nameFr, item.nameAr] : [item.labelFr, item.labelAr]

/** Gives the name of an item in the interface's language. */
export function useLocalName() {
  const { language } = useLanguage()
  return useCallback((item: Named) => localName(...namesOf(item), language), [language])
}

/** Gives a copy of a list in the order of the names shown. */
export function useByName() {
  const { language } = useLanguage()
  return useCallback(
    <Item>(items: readonly Item[], nameOf: (item: Item) => string) =>
      items.toSorted((a, b) => COLLATORS[language].compare(nameOf(a), nameOf(b))),
    [language],
  )
}

const COLLATORS = { fr: new Intl.Collator('fr'), ar: new Intl.Collator('ar') }
