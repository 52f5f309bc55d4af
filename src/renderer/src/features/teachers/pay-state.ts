/*
 * Sorts a teacher's month into one of five states and gives each its tone.
 */
import type { TeacherPaySummary } from '../../../../shared/answers/teachers.ts'

export const STATE_TONES = {
  running: 'info',
  overpaid: 'bad',
  paid: 'ok',
  nothing: 'mute',
  toPay: 'warn',
} as const

/** Where a teacher's pay of a month stands. */
export function payStateOf(
  { paid, restC, monthEarnedC, settledC, fromBeforeC }: TeacherPaySummary,
  ended: boolean,
): keyof typeof STATE_TONES {
  if (!ended && !paid) return 'running'
  // Goes before the paid check: a paid month with a rest of -50 still shows as overpaid.
  if (restC < 0) return 'overpaid'
  if (paid) return 'paid'
  return monthEarnedC === 0 && settledC === 0 && fromBeforeC === 0 ? 'nothing' : 'toPay'
}
