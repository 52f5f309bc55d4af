import type { PaidSums } from '../../../../shared/answers/reports.ts'

/** The ways of payment, in the order of the report. */
export const WAYS = ['cash', 'cheque', 'transfer'] as const

/** Whether anything was paid or cancelled, even if it comes to nothing. */
export const hasMoved = ({ paidC, cancelledC }: PaidSums) => paidC !== 0 || cancelledC !== 0
