import { expect, test } from 'vitest'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { createQueryClient } from '../../lib/readings.ts'
import { isAmong, statementsShown } from './known-advance.ts'
import { statementReading } from './teacher-readings.ts'

const withAdvances = (month: string, ...ids: number[]) =>
  ({ month, rows: ids.map((id) => ({ id, kind: 'advance' })) }) as TeacherStatement

const NOVEMBER = withAdvances('2026-11')

test.for<[string, shown: TeacherStatement[], known: boolean]>([
  ['is new when its month was never shown', [NOVEMBER], false],
  ['is new when its month was shown without it', [withAdvances('2026-10', 1), NOVEMBER], false],
  ['is known from another month’s statement', [withAdvances('2026-10', 1, 2), NOVEMBER], true],
])('an advance that is answered %s', ([, shown, known]) => {
  const client = createQueryClient()
  for (const one of shown) client.setQueryData(statementReading(1, one.month).queryKey, one)
  expect(isAmong(statementsShown(client), withAdvances('2026-10', 1, 2))).toBe(known)
})
