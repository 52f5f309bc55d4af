/*
 * Checks how many offers a typed text leaves and that no section comes back empty.
 */
import { expect, test } from 'vitest'

import { matchingSections, type OfferSection } from './offer-search.ts'

const section = (id: number, nameFr: string, nameAr: string, ...offers: [string, string][]) =>
  ({
    category: { id, nameFr, nameAr, archived: false },
    offers: offers.map(([fr, ar]) => ({ nameFr: fr, nameAr: ar })),
  }) as OfferSection

/**
 * Both categories hold a Maths, so `MATHS` finds 2. `phys bac` takes one word from the offer and
 * one from its category, while `phys college` mixes two categories and finds none.
 */
const SECTIONS = [
  section(1, 'Baccalauréat', 'الباكالوريا', ['Physique', 'الفيزياء'], ['Maths', 'الرياضيات']),
  section(2, 'Collège', 'الإعدادي', ['Maths', 'الرياضيات']),
]

test.each([
  ['', 3],
  ['phys bac', 1],
  ['MATHS', 2],
  ['college', 1],
  ['رياضيات اعدادي', 1],
  ['phys college', 0],
])('%j finds %i offers, whatever the accents', (typed, count) => {
  const found = matchingSections(SECTIONS, typed)
  expect(found.flatMap(({ offers }) => offers)).toHaveLength(count)
  expect(found.every(({ offers }) => offers.length > 0)).toBe(true)
})
