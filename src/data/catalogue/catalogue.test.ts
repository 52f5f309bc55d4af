/*
 * Exercises the catalogue writes end to end against a centre opened for each test, moving its date
 * with `goTo` and its role with `as`. Each test starts from the same small catalogue, whose ids
 * follow from the order of the writes, so literal ids such as 1 or 4 rest on that order. Refusals
 * are compared as codes through `codeOf`; accepted writes are checked by the catalogue they answer
 * or by a later `catalogue.get`.
 */
import { expect, test } from 'vitest'

import type { Sent } from '../../shared/types/channels.ts'
import { codeOf, newId, openCentre } from '../testing.ts'

type Offer = Omit<Sent<'catalogue.saveOffer'>, 'clientId'>

/**
 * The null `id` makes each save of a copy create an offer, unless the test sets an id over it.
 */
const subject: Offer = {
  id: null,
  categoryId: 1,
  kind: 'subject',
  nameFr: 'Maths',
  nameAr: null,
  items: [],
  chooseN: null,
  archived: false,
}
const group = { id: null, offerId: 1, name: 'Groupe A', room: null, slots: [], archived: false }

/** Three subjects and a course, with the ids 1 to 4, and a group of the first. */
async function smallCatalogue() {
  const centre = openCentre({ today: '2026-09-15' })
  const category = { id: null, nameFr: 'Lycée', nameAr: 'الثانوي', archived: false }
  await centre.write('catalogue.saveCategory', category)
  // One write at a time, as the ids are given in order: Maths 1, Physique 2, SVT 3, and then Stage
  // 4.
  for (const nameFr of ['Maths', 'Physique', 'SVT']) {
    await centre.write('catalogue.saveOffer', { ...subject, nameFr })
  }
  await centre.write('catalogue.saveOffer', { ...subject, kind: 'course', nameFr: 'Stage' })
  // Comes after the offers, because the group names offer 1 and a group cannot be saved for an
  // offer that does not exist.
  await centre.write('catalogue.saveGroup', group)
  return centre
}

test('a price or a teacher holds from its date on, and the end typed last counts', async () => {
  const centre = await smallCatalogue()
  const offerId = 1
  // The dates are out of order and 2026-09-01 comes twice, so this covers both the choice by date
  // and, within one date, the later entry winning: 300_00 over 280_00.
  for (const [validFrom, amountC] of [
    ['2026-10-01', 350_00],
    ['2026-09-01', 280_00],
    ['2026-09-01', 300_00],
  ] as const) {
    await centre.write('catalogue.setOfferPrice', { offerId, validFrom, amountC })
  }
  // A fee of 0 is an amount like any other: it replaces 200_00 from 2026-09-16 on, and differs
  // from the null of a fee never set.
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

  // What is in force is looked up for the centre's own date, so moving that date changes the
  // answer without another write.
  const inForce = async (today: string) => {
    centre.goTo(today)
    const { offers, groups } = await centre.call('catalogue.get', {})
    return [offers[0]!.priceC, offers[0]!.feeC, groups[0]!.teacherId]
  }
  expect(await inForce('2026-08-31')).toEqual([null, null, null])
  expect(await inForce('2026-09-15')).toEqual([300_00, 200_00, 1])
  // A date counts from its very day: the price of 2026-10-01 holds already, while the second
  // teacher is still one day ahead.
  expect(await inForce('2026-10-01')).toEqual([350_00, 0, 1])
  expect(await inForce('2026-10-02')).toEqual([350_00, 0, 2])

  centre.goTo('2026-09-15')
  const ends = []
  // An end has no date from which it holds. The entry typed last replaces the one before, whether
  // it is earlier, later or null.
  for (const lastDate of ['2027-06-30', '2027-03-31', null, '2027-05-31']) {
    const { groups } = await centre.write('catalogue.setGroupEnd', { groupId: 1, lastDate })
    ends.push(groups[0]!.lastDate)
  }
  expect(ends).toEqual(['2027-06-30', '2027-03-31', null, '2027-05-31'])
  const { offers } = await centre.call('catalogue.get', {})
  // The history runs from the latest date back, and for one date the later entry comes first, so
  // 300_00 stands before the 280_00 it replaced.
  expect(offers[0]!.prices.map(({ amountC }) => amountC)).toEqual([350_00, 300_00, 280_00])
})

test('the secretary keeps the timetables, and the rest while the admin lets her', async () => {
  const centre = await smallCatalogue()
  await centre.write('catalogue.saveTeacher', {
    id: null,
    name: 'Karim',
    phone: null,
    archived: false,
  })
  // No category 9 exists. Without the right to edit the save is refused before the lookup; with
  // it, the lookup is reached and answers `not_found`.
  const category = { id: 9, nameFr: 'Primaire', nameAr: null, archived: false }
  const lesson = { weekday: 3, startMin: 1080, endMin: 1200 }
  const assigned = { groupId: 1, teacherId: 1 }
  const outcomes = async () => [
    await codeOf(centre.write('catalogue.saveCategory', category)),
    await codeOf(centre.write('catalogue.saveGroup', { ...group, id: 9 })),
    await codeOf(centre.write('catalogue.saveGroup', { ...group, id: 1, slots: [lesson] })),
    await codeOf(centre.write('catalogue.saveGroup', { ...group, id: 1, archived: true })),
    await codeOf(centre.write('catalogue.saveGroup', { ...group, name: 'Groupe B' })),
    ...(await Promise.all(
      ['2026-09-07', '2026-09-08', '2026-10-15', '2026-10-16'].map((validFrom) =>
        codeOf(centre.write('catalogue.setGroupTeacher', { ...assigned, validFrom })),
      ),
    )),
  ]
  // Seen from 2026-09-15, the first and last dates lie one day outside the secretary's window. The
  // right to edit the catalogue does not widen it.
  const dates = ['date_not_allowed', 'ok', 'ok', 'date_not_allowed']

  centre.as('secretary')
  const refused = 'catalogue_admin_only'
  expect(await outcomes()).toEqual([refused, 'not_found', 'ok', refused, refused, ...dates])

  await centre.as('admin').write('catalogue.setSecretaryMayEdit', { enabled: true })
  centre.as('secretary')
  expect(await outcomes()).toEqual(['not_found', 'not_found', 'ok', 'ok', 'ok', ...dates])
})

test('an offer is refused when its subjects make no sense', async () => {
  const centre = await smallCatalogue()
  const save = (offer: Partial<Offer>) =>
    codeOf(centre.write('catalogue.saveOffer', { ...subject, ...offer }))
  const pack: Partial<Offer> = { kind: 'pack', nameFr: 'Pack', items: [3, 1] }
  // Offer 4 is a course and offer 9 does not exist. The refused cases take no id, so the first
  // accepted pack becomes offer 5, which the second half of the test edits.
  const cases: [Partial<Offer>, string][] = [
    [{ items: [2, 3] }, 'invalid_input'],
    [{ ...pack, items: [1] }, 'invalid_input'],
    [{ ...pack, items: [1, 1] }, 'invalid_input'],
    [{ ...pack, chooseN: 1 }, 'invalid_input'],
    [{ ...pack, kind: 'pack_choice' }, 'invalid_input'],
    [{ ...pack, kind: 'pack_choice', chooseN: 3 }, 'invalid_input'],
    [{ ...pack, items: [1, 9] }, 'not_found'],
    [{ ...pack, items: [1, 4] }, 'wrong_kind'],
    [{ categoryId: 9 }, 'not_found'],
    [{ id: 1, kind: 'course' }, 'in_use'],
    [pack, 'ok'],
    [{ ...pack, kind: 'pack_choice', chooseN: 2 }, 'ok'],
  ]
  // The offer is compared along with its code so that a failure shows which case it was.
  for (const [offer, code] of cases) expect([offer, await save(offer)]).toEqual([offer, code])

  // What an offer already has may be archived since; nothing archived is chosen anew.
  await centre.write('catalogue.saveOffer', { ...subject, id: 1, archived: true })
  const category = { id: 1, nameFr: 'Lycée', nameAr: null, archived: true }
  await centre.write('catalogue.saveCategory', category)
  // Subject 1 and category 1 are both archived by now, but offer 5 had them before, so saving it
  // unchanged is accepted.
  const { offers } = await centre.write('catalogue.saveOffer', { ...subject, ...pack, id: 5 })
  expect(offers[4]!.items).toEqual([3, 1])
  expect(await save({ ...pack, id: 5, items: [3, 2] })).toBe('ok')
  // The save above replaced subject 1 with 2, so taking 1 back is a new choice and is refused.
  expect(await save({ ...pack, id: 5, items: [3, 1] })).toBe('archived')
  expect(await save({})).toBe('archived')
})

test('what somebody still attends is not archived, though they start next week', async () => {
  const centre = await smallCatalogue()
  const price = { offerId: 1, validFrom: '2026-09-01', amountC: 300_00 }
  await centre.write('catalogue.setOfferPrice', price)
  const { students } = await centre.write('people.saveStudent', {
    id: null,
    payerId: null,
    name: 'Yasmine',
    nameAlt: null,
    phone: null,
  })
  await centre.write('enrolment.create', {
    studentId: students[0]!.id,
    offerId: 1,
    groupIds: [1],
    startDate: '2026-09-22',
    amountC: 300_00,
    reasonId: null,
  })
  const archive = async () => [
    await codeOf(centre.write('catalogue.saveOffer', { ...subject, id: 1, archived: true })),
    await codeOf(centre.write('catalogue.saveGroup', { ...group, id: 1, archived: true })),
  ]
  const attending = async () => (await centre.call('catalogue.get', {})).groups[0]!.attending

  // Archiving looks at today and later, `attending` at today alone. The group therefore shows 0
  // students and still cannot be archived.
  expect([await archive(), await attending()]).toEqual([['in_use', 'in_use'], 0])
  centre.goTo('2026-09-22')
  expect(await attending()).toBe(1)
  // An end on the day before the start leaves no day to attend, which frees both the offer and its
  // group.
  await centre.write('enrolment.end', { enrolmentId: 1, lastDate: '2026-09-21' })
  expect([await archive(), await attending()]).toEqual([['ok', 'ok'], 0])
})

test('an entry tells what a save changed, and a retry makes none, whatever the rules say now', async () => {
  const centre = await smallCatalogue()
  const reason = {
    id: null,
    use: 'price',
    labelFr: 'Fratrie',
    labelAr: null,
    suggestC: null,
    suggestBp: 1000,
    archived: false,
  } as const
  await centre.write('catalogue.setSecretaryMayEdit', { enabled: true })
  centre.as('secretary')
  // The test sets the `clientId` itself, because sending the same one again is what makes the
  // second call a retry.
  const first = { ...reason, clientId: newId() }
  await centre.call('catalogue.saveReason', first)
  await centre.write('catalogue.saveReason', { ...reason, id: 1, suggestBp: null, suggestC: 50_00 })
  await centre.as('admin').write('catalogue.setSecretaryMayEdit', { enabled: false })
  // By now the secretary may no longer edit and the reason has changed. The retry is still
  // answered, with the reason as it stands and not as first sent.
  const answer = await centre.as('secretary').call('catalogue.saveReason', first)
  expect(answer.reasons).toEqual([{ ...reason, id: 1, suggestBp: null, suggestC: 50_00 }])

  const entries = centre.service.db.all<{ detail: string }>(
    `SELECT detail FROM event WHERE kind = 'catalogue.reason_saved' ORDER BY seq`,
  )
  // Two entries, not three, as the retry adds none. A creation lists no changed fields.
  const by = { by: 'secretary', reasonId: 1, use: 'price' }
  expect(entries.map(({ detail }) => JSON.parse(detail))).toEqual([
    { ...by, created: true, changed: [], suggestC: null, suggestBp: 1000 },
    { ...by, created: false, changed: ['suggestC', 'suggestBp'], suggestC: 50_00, suggestBp: null },
  ])

  centre.as('admin')
  const refused = (changed: object) =>
    codeOf(centre.write('catalogue.saveReason', { ...reason, ...changed }))
  expect(await refused({ id: 1, use: 'due', suggestBp: null })).toBe('in_use')
  // A reason for `due` may suggest nothing, and this one still carries 1000 from the base input.
  expect(await refused({ use: 'due' })).toBe('invalid_input')
  expect(await refused({ suggestC: 50_00 })).toBe('invalid_input')
})
