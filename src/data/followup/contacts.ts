/*
 * Finds, in one query, the last contact with each of several payers and the promise that still
 * stands. Rows come back flat, with the user's name and role as columns, and are reshaped into
 * views keyed by payer.
 */
import type { ContactView } from '../../shared/answers/followup.ts'
import type { Role } from '../../shared/types/access.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'

export interface ContactSummary {
  last: ContactView
  /** The day of the latest promise, until the family pays something. */
  promisedOn: string | null
}

/** The last contact with each of these payers. Those who were never contacted aren't there. */
export function contactSummaries(
  db: NodeSqliteDb,
  payerIds: readonly number[],
): ReadonlyMap<number, ContactSummary> {
  // The highest id is the latest contact. A promise is open unless a receipt that isn't reversed
  // has a later event: promised at seq 10 and paid at seq 12, it is closed, and reversing that
  // receipt opens it again. Only the latest promise is looked at. The ids travel as one JSON
  // parameter, so their number doesn't change the SQL.
  const contacts = db.all<ContactRow & { openPromise: string | null }>(
    `SELECT contact.id, contact.payer_id AS payerId, contact.how, contact.outcome,
       contact.promised_on AS promisedOn, event.at_ms AS atMs, event.biz_date AS "on",
       app_user.name AS byName, app_user.role AS byRole,
       (SELECT promise.promised_on
        FROM payer_contact AS promise
        WHERE promise.id = (
            SELECT max(id) FROM payer_contact
            WHERE payer_id = contact.payer_id AND outcome = 'promised')
          AND NOT EXISTS (
            SELECT 1 FROM receipt
            WHERE payer_id = contact.payer_id AND event_seq > promise.event_seq
              AND id NOT IN (SELECT receipt_id FROM reversal))) AS openPromise
     FROM json_each(?) AS wanted
     JOIN payer_contact AS contact
       ON contact.id = (SELECT max(id) FROM payer_contact WHERE payer_id = wanted.value)
     JOIN event ON event.seq = contact.event_seq
     LEFT JOIN app_user ON app_user.id = event.user_id`,
    [JSON.stringify(payerIds)],
  )
  return new Map(
    contacts.map(({ openPromise, ...contact }) => [
      contact.payerId,
      { last: contactView(contact), promisedOn: openPromise },
    ]),
  )
}

type ContactRow = Omit<ContactView, 'by'> & { byName: string | null; byRole: Role | null }

/**
 * The user is left-joined, so an event without one still gives its contact, with by as null.
 */
const contactView = ({ byName, byRole, ...contact }: ContactRow): ContactView => ({
  ...contact,
  by: byName === null || byRole === null ? null : { name: byName, role: byRole },
})
