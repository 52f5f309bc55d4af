/*
 * Sets up a centre for tests with a category, six offers with prices, five groups and two reasons,
 * all written through the ordinary channels. The exported numbers are the ids those rows get,
 * which holds only while they are saved in this order into a fresh centre. newStudent then adds
 * somebody to enrol.
 */
import { openCentre, type TestCentre } from '../testing.ts'

export const MATHS = 1
export const PHYSICS = 2
export const BIOLOGY = 3
export const COURSE = 4
export const PACK = 5
export const TWO_OF_THREE = 6
/** The group of each offer has its number; this is a second one in maths. */
export const OTHER_MATHS_GROUP = 5
export const PRICE_REASON = 1
export const CANCEL_REASON = 2

/**
 * The position sets the id: the first entry is offer 1. The packs' items 1, 2 and 3 therefore mean
 * the three subjects above them, which must be saved first.
 */
const OFFERS = [
  { kind: 'subject', nameFr: 'Maths', items: [], chooseN: null, amountC: 300_00 },
  { kind: 'subject', nameFr: 'Physique', items: [], chooseN: null, amountC: 250_00 },
  { kind: 'subject', nameFr: 'SVT', items: [], chooseN: null, amountC: 200_00 },
  { kind: 'course', nameFr: 'Stage', items: [], chooseN: null, amountC: 1000_00 },
  { kind: 'pack', nameFr: 'Les trois', items: [1, 2, 3], chooseN: null, amountC: 600_00 },
  { kind: 'pack_choice', nameFr: 'Deux au choix', items: [1, 2, 3], chooseN: 2, amountC: 450_00 },
] as const

/** A centre on 15 September 2026 that teaches all of the above, at these prices since the 1st. */
export async function teachingCentre(): Promise<TestCentre> {
  const centre = openCentre({ today: '2026-09-15' })
  const item = { id: null, archived: false }
  await centre.write('catalogue.saveCategory', { ...item, nameFr: 'Lycée', nameAr: null })
  for (const [index, { amountC, ...offer }] of OFFERS.entries()) {
    const fields = { ...item, ...offer, items: [...offer.items], nameAr: null, categoryId: 1 }
    await centre.write('catalogue.saveOffer', fields)
    const price = { offerId: index + 1, validFrom: '2026-01-01', amountC }
    await centre.write('catalogue.setOfferPrice', price)
  }
  // Maths comes a second time at the end, so groups 1 to 4 match their offers and the extra one
  // gets number 5.
  for (const offerId of [MATHS, PHYSICS, BIOLOGY, COURSE, MATHS]) {
    const group = { ...item, offerId, name: 'Groupe', room: null, slots: [] }
    await centre.write('catalogue.saveGroup', group)
  }
  // The price reason is saved first and gets number 1, the receipt reason number 2, as
  // PRICE_REASON and CANCEL_REASON expect.
  for (const use of ['price', 'receipt'] as const) {
    const reason = {
      ...item,
      use,
      labelFr: 'Motif',
      labelAr: null,
      suggestC: null,
      suggestBp: null,
    }
    await centre.write('catalogue.saveReason', reason)
  }
  return centre
}

/** An adult who pays for themself; answers their number as a student. */
export async function newStudent(centre: TestCentre): Promise<number> {
  const adult = { id: null, payerId: null, name: 'Yasmine', nameAlt: null, phone: null }
  const { students } = await centre.write('people.saveStudent', adult)
  // The family has just been created for this adult, so its first student is the one to answer.
  return students[0]!.id
}
