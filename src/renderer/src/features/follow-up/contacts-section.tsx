import type { PayerRow } from '../../../../shared/answers/people.ts'

/** What was said to a family, the newest first. */
export const ContactsSection = (_: { payer: PayerRow }) => null
