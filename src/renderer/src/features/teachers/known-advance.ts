import type { QueryClient } from '@tanstack/react-query'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { keyOf } from '../../lib/readings.ts'

/** Of every month: an advance may count in another than the one on screen. */
export const statementsShown = (client: QueryClient): TeacherStatement[] =>
  client
    .getQueriesData<TeacherStatement>({ queryKey: keyOf('teacherPay.statement') })
    .flatMap(([, statement]) => statement ?? [])

/**
 * After a lost answer, the same amount is taken for a second try of the first. If the window showed
 * that advance already, the person may mean another: nothing was noted then.
 */
export function isAmong(shown: readonly TeacherStatement[], { rows }: TeacherStatement): boolean {
  const seen = new Set(shown.flatMap((statement) => statement.rows.map(({ id }) => id)))
  return rows.every(({ id, kind }) => kind !== 'advance' || seen.has(id))
}
