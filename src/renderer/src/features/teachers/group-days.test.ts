/*
 * Tests how a group's timetable is read for one day: its slots, its teacher, and which slots count
 * as noted by the sessions held. One group with two Tuesday slots serves nearly everywhere, varied
 * by spreading changes over it.
 */
import { expect, test } from 'vitest'

import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import type { SessionView } from '../../../../shared/answers/teachers.ts'
import { slotsOfDay, slotsOn, teacherOn } from './group-days.ts'

const TUESDAY = '2026-11-03'

/**
 * Tuesday's slots, 1080 to 1170 and 480 to 540, stand in the wrong order so that the sorting
 * shows. Two teachers begin on the same day so that a tie is covered.
 */
const GROUP: CatalogueGroup = {
  id: 1,
  offerId: 1,
  name: 'A',
  room: null,
  slots: [
    { weekday: 2, startMin: 1080, endMin: 1170 },
    { weekday: 1, startMin: 600, endMin: 660 },
    { weekday: 2, startMin: 480, endMin: 540 },
  ],
  teacherId: 7,
  teachers: [
    { teacherId: 7, validFrom: '2026-11-10' },
    { teacherId: 4, validFrom: '2026-11-10' },
    { teacherId: 4, validFrom: '2026-09-01' },
  ],
  lastDate: null,
  attending: 0,
  archived: false,
}

test('a day has the slots of its weekday, the earliest first', () => {
  expect(slotsOn(GROUP, TUESDAY).map(({ startMin }) => startMin)).toEqual([480, 1080])
  // A day without its leading zero is not an ISO date yet, so it has no slots.
  expect(slotsOn(GROUP, '2026-11-3')).toEqual([])
})

test('a group’s teacher on a day is the latest one who has begun by then', () => {
  // Before the first start there is nobody; on the day of the tie, teacher 7 wins as the one
  // listed first.
  const days = ['2026-08-31', '2026-11-09', '2026-11-10']
  expect(days.map((day) => teacherOn(GROUP, day))).toEqual([null, 4, 7])
})

// The flags follow the sorted slots, 480 and then 1080. A session from 1000 to 1060 overlaps
// neither, so it takes the earliest free slot: the first when alone, the second once a session at
// 480 has its own. One from 1050 to 1110 overlaps the later slot by 30 minutes and goes there.
test.for<[string, starts: number[], noted: boolean[]]>([
  ['none', [], [false, false]],
  ['one at its own time', [1080], [false, true]],
  ['one at another time, which is the earliest slot’s', [1000], [true, false]],
  ['one that began late', [1095], [false, true]],
  ['one that began early', [1050], [false, true]],
  ['one at its own time and another', [480, 1000], [true, true]],
  ['more than were planned', [480, 600, 1080], [true, true]],
])('of the sessions held, %s', ([, starts, noted]) => {
  const held = starts.map((startMin) => session({ startMin, endMin: startMin + 60 }))
  // Each starts at 480 and would mark the first slot if its cancellation, day or group were not
  // looked at.
  const others = [
    session({ cancelled: true }),
    session({ heldOn: '2026-10-27' }),
    session({ groupId: 2 }),
  ]
  const slots = slotsOfDay(catalogueOf(GROUP), TUESDAY, [...others, ...held])
  expect(slots.map((slot) => slot.noted)).toEqual(noted)
})

test('a day leaves out groups that have ended and starts with the earliest slot of all', () => {
  const { groups } = catalogueOf(
    { ...GROUP, name: 'B' },
    { ...GROUP, name: 'A' },
    { ...GROUP, name: 'archived', archived: true },
    { ...GROUP, name: 'ended', lastDate: '2026-11-02' },
    { ...GROUP, name: 'last day', lastDate: TUESDAY, slots: [GROUP.slots[0]!] },
  )
  // Sorted by time across groups, then by name: A and B at 480, then A, B and 'last day' at 1080.
  // A last date on the day itself still counts as open.
  const slots = slotsOfDay({ groups } as Catalogue, TUESDAY, [])
  expect(slots.map(({ group }) => group.name)).toEqual(['A', 'B', 'A', 'B', 'last day'])
})

const catalogueOf = (...groups: CatalogueGroup[]) => ({ groups }) as Catalogue

/**
 * Leaves endMin out unless given, which is enough for sessions that are filtered out before any
 * overlap is measured.
 */
const session = (changes: Partial<SessionView>) =>
  ({ groupId: 1, heldOn: TUESDAY, startMin: 480, cancelled: false, ...changes }) as SessionView
