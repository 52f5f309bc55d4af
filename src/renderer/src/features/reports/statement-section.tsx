import type { PayerRow } from '../../../../shared/answers/people.ts'

/** A family's account from its first due to today. */
export const StatementSection = (_: { payer: PayerRow }) => null
