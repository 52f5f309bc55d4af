import type { PayerRow } from '../../../../shared/answers/people.ts'

/** The receipts of a family, the newest first. */
export const ReceiptsSection = (_: { payer: PayerRow }) => null
