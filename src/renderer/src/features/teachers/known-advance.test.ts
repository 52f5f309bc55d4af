/*
 * Checks that an advance counts as known only when its id stands in one of the statements read
 * before.
 */
import { expect, test } from 'vitest'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { isAmong } from './known-advance.ts'

/**
 * Holds just the fields that isAmong reads, hence the cast.
 */
const withAdvances = (month: string, ...ids: number[]) =>
  ({ month, rows: ids.map((id) => ({ id, kind: 'advance' })) }) as TeacherStatement

const NOVEMBER = withAdvances('2026-11')

test.for<[string, before: TeacherStatement[], known: boolean]>([
  ['is new when its month could not be read', [NOVEMBER], false],
  ['is new when its month was read without it', [withAdvances('2026-10', 1), NOVEMBER], false],
  ['is known from another month’s statement', [withAdvances('2026-10', 1, 2), NOVEMBER], true],
])('an advance that is answered %s', ([, before, known]) => {
  // The answer holds advances 1 and 2; knowing 1 alone isn't enough.
  expect(isAmong(before, withAdvances('2026-10', 1, 2))).toBe(known)
})
