/*
 * Checks the order in which payStateOf tries its states, above all where several would fit.
 */
import { expect, test } from 'vitest'

import type { TeacherPaySummary } from '../../../../shared/answers/teachers.ts'
import { payStateOf } from './pay-state.ts'

/**
 * Each case overrides some of these zeros. In the last one, 100 earned and 100 settled leave no
 * rest, yet the month still awaits its payout.
 */
const NOTHING = { paid: false, restC: 0, monthEarnedC: 0, settledC: 0, fromBeforeC: 0 }

test.for<[Partial<TeacherPaySummary>, ended: boolean, state: string]>([
  [{ restC: -50 }, false, 'running'],
  [{ paid: true }, false, 'paid'],
  [{ restC: -50 }, true, 'overpaid'],
  [{ restC: -50, paid: true }, true, 'overpaid'],
  [{ paid: true }, true, 'paid'],
  [{}, true, 'nothing'],
  [{ restC: 100, fromBeforeC: 100 }, true, 'toPay'],
  [{ monthEarnedC: 100, settledC: 100 }, true, 'toPay'],
])('a pay of %o, with the month ended: %s, has the state "%s"', ([pay, ended, state]) => {
  expect(payStateOf({ ...NOTHING, ...pay } as TeacherPaySummary, ended)).toBe(state)
})
