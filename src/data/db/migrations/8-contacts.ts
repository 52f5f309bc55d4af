/*
 * Adds the log of contacts with payers, in which a later outcome is a further row because the
 * append-only triggers refuse changes.
 */
import { appendOnly, DATE, type Migration } from './migration.ts'

export const contacts: Migration = {
  version: 8,
  name: 'the follow-up of unpaid families: a log of contacts',
  up: (db) => db.exec(SQL),
}

/**
 * promised_on is set exactly when the outcome is 'promised': a promise without a date fails, and
 * so does 'no_answer' with one.
 */
const SQL = `
CREATE TABLE payer_contact (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  payer_id INTEGER NOT NULL REFERENCES payer (id),
  how TEXT NOT NULL CHECK (how IN ('phone', 'whatsapp', 'in_person')),
  outcome TEXT NOT NULL CHECK (
    outcome IN ('reminder_sent', 'no_answer', 'promised', 'will_come', 'wrong_number', 'refused')
  ),
  promised_on TEXT CHECK (promised_on GLOB ${DATE}),
  CHECK ((promised_on IS NOT NULL) = (outcome = 'promised'))
) STRICT;
CREATE INDEX payer_contact_payer ON payer_contact (payer_id, id);
CREATE INDEX payer_contact_seq ON payer_contact (event_seq);
${appendOnly('payer_contact')}
`
