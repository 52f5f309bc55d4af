import type { PayerRow } from '../../../../shared/answers/people.ts'

/** The last contact with a family, as a fact at the top of its page. */
export const LastContact = (_: { payer: PayerRow }) => null
