import { expect, test } from 'vitest'

import type { Sent } from '../../shared/types/channels.ts'
import { newId, openCentre, type TestCentre } from '../testing.ts'

const subject = {
  id: null,
  categoryId: 1,
  kind: 'subject',
  nameFr: 'Maths',
  nameAr: null,
  items: [],
  chooseN: null,
  archived: false,
} as const
const group = { id: null, offerId: 1, name: 'Groupe A', room: null, slots: [], archived: false }

/** Three subjects and a course, with the ids 1 to 4, and a group of the first. */
async function smallCatalogue() {
  const centre = openCentre({ today: '2026-09-15' })
  const category = { id: null, nameFr: 'Lycée', nameAr: 'الثانوي', archived: false }
  await centre.write('catalogue.saveCategory', category)
  for (const nameFr of ['Maths', 'Physique', 'SVT']) {
    await centre.write('catalogue.saveOffer', { ...subject, nameFr })
  }
  await centre.write('catalogue.saveOffer', { ...subject, kind: 'course', nameFr: 'Stage' })
  await centre.write('catalogue.saveGroup', group)
  return centre
}

test('a dated fact holds from its day on, and an end is the one typed last', async () => {
  const centre = await smallCatalogue()
  const offerId = 1
  for (const [validFrom, amountC] of [
    ['2026-10-01', 350_00],
    ['2026-09-01', 280_00],
    ['2026-09-01', 300_00],
  ] as const) {
    await centre.write('catalogue.setOfferPrice', { offerId, validFrom, amountC })
  }
  for (const [validFrom, amountC] of [
    ['2026-09-16', 0],
    ['2026-09-10', 200_00],
  ] as const) {
    await centre.write('catalogue.setOfferFee', { offerId, validFrom, amountC })
  }
  const teacher = { id: null, phone: null, archived: false }
  await centre.write('catalogue.saveTeacher', { ...teacher, name: 'Karim' })
  await centre.write('catalogue.saveTeacher', { ...teacher, name: 'Leila' })
  const assigned = { groupId: 1, teacherId: 1, validFrom: '2026-09-14' }
  await centre.write('catalogue.setGroupTeacher', assigned)
  await centre.write('catalogue.setGroupTeacher', {
    ...assigned,
    teacherId: 2,
    validFrom: '2026-10-02',
  })

  const inForce = async (today: string) => {
    centre.goTo(today)
    const { offers, groups } = await centre.call('catalogue.get', {})
    return [offers[0]!.priceC, offers[0]!.feeC, groups[0]!.teacherId]
  }
  expect(await inForce('2026-08-31')).toEqual([null, null, null])
  expect(await inForce('2026-09-15')).toEqual([300_00, 200_00, 1])
  expect(await inForce('2026-10-01')).toEqual([350_00, 0, 1])
  expect(await inForce('2026-10-02')).toEqual([350_00, 0, 2])

  centre.goTo('2026-09-15')
  const ends = []
  for (const lastDate of ['2027-06-30', '2027-03-31', null, '2027-05-31']) {
    const { groups } = await centre.write('catalogue.setGroupEnd', { groupId: 1, lastDate })
    ends.push(groups[0]!.lastDate)
  }
  expect(ends).toEqual(['2027-06-30', '2027-03-31', null, '2027-05-31'])
  const { offers } = await centre.call('catalogue.get', {})
  expect(offers[0]!.prices.map(({ amountC }) => amountC)).toEqual([350_00, 300_00, 280_00])
})
