/**
 * Adds centimes up from 0, so no rows give 0.
 */
export const sumC = (rows: readonly { amountC: number }[]) =>
  rows.reduce((sum, { amountC }) => sum + amountC, 0)
