import { useCallback } from 'react'

import { localName } from '../../i18n/local-name.ts'
import { useLanguage } from '../../i18n/use-language.ts'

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
