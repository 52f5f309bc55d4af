import type { QueryClient } from '@tanstack/react-query'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { monthOf } from '../../../../shared/dates.ts'
import { previousMonth } from '../../../../shared/periods.ts'
import { keyOf } from '../../lib/readings.ts'
import { statementReading } from './teacher-readings.ts'

/**
 * The statements that the window holds, with the two months in which an advance may count read
 * afresh. A reading that fails doesn't hold the advance back.
 */
export async function statementsBefore(client: QueryClient, teacherId: number, today: string) {
  const months = [previousMonth(today), monthOf(today)]
  await Promise.all(months.map((month) => client.prefetchQuery(statementReading(teacherId, month))))
  return client
    .getQueriesData<TeacherStatement>({ queryKey: keyOf('teacherPay.statement') })
    .flatMap(([, statement]) => statement ?? [])
}

/**
 * After a lost answer, the same amount is taken for a second try of the first. If that advance was
 * there already, the person may mean another: nothing was noted then.
 */
export function isAmong(before: readonly TeacherStatement[], { rows }: TeacherStatement): boolean {
  const known = new Set(before.flatMap((statement) => statement.rows.map(({ id }) => id)))
  return rows.every(({ id, kind }) => kind !== 'advance' || known.has(id))
}
