import type { PayerRow } from '../../../../shared/answers/people.ts'

/** The family's money at a glance, under the head of its page. */
export const PaymentsSection = (_: { payer: PayerRow }) => null
