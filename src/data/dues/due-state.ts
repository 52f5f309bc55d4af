/**
 * What became of a row of `due`, as conditions for every query that asks. A due is open until a
 * waiver closes it or a receipt that stands pays it, and never both.
 */
export const DUE_IS_WAIVED = 'EXISTS (SELECT 1 FROM due_waiver WHERE due_waiver.due_id = due.id)'

/** The receipt that pays the due; NULL while none does. */
export const PAYING_RECEIPT = `(
  SELECT receipt_id FROM receipt_line
  WHERE receipt_line.due_id = due.id AND receipt_id NOT IN (SELECT receipt_id FROM reversal))`

export const DUE_IS_PAID = `${PAYING_RECEIPT} IS NOT NULL`

export const DUE_IS_OPEN = `(NOT ${DUE_IS_WAIVED} AND ${PAYING_RECEIPT} IS NULL)`
