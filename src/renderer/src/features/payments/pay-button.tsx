import type { PayerRow } from '../../../../shared/answers/people.ts'

/** The main button of a family's page, which takes a payment. */
export const PayButton = (_: { payer: PayerRow }) => null
