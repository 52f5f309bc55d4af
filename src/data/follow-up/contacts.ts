/*
 * Records contacts with payers and reads them back, either as one family's history or as a summary
 * for many payers at once. noteContact adds a row through plannedWrite and answers with the
 * history from contactsOf. Both readings share the CONTACTS query and contactView, so a contact
 * has the same form in each. No row is updated here: whether a promise still stands is worked out
 * from later receipts.
 */
import type { ContactView } from '../../shared/answers/follow-up.ts'
import { addDays } from '../../shared/dates.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Role } from '../../shared/types/access.ts'
import type { Input } from '../../shared/types/channels.ts'
import { PROMISE_DAYS_MAX } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { requirePayer } from '../lookup/people.ts'
import type { Now } from '../now.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'

/** Notes how a family was reached and what came of it. A wrong note is followed by a right one. */
export function noteContact(input: Input<'followUp.note'>, ctx: Service): ContactView[] {
  const { db } = ctx
  const { payerId, how, outcome, promisedOn } = input
  const plan = ({ today }: Now) => {
    requirePayer(db, payerId)
    const latest = addDays(today, PROMISE_DAYS_MAX)
    // Both ends are allowed: on 15 September a promise for that same day passes and one for the
    // 14th is refused. A contact without a promise skips the check.
    if (promisedOn !== null && (promisedOn < today || promisedOn > latest)) {
      throw new AppFailure('promise_out_of_range', { days: PROMISE_DAYS_MAX })
    }
    return {
      detail: { payerId },
      run: (seq: number) => {
        db.run(
          `INSERT INTO payer_contact (event_seq, payer_id, how, outcome, promised_on)
           VALUES (:seq, :payerId, :how, :outcome, :promisedOn)`,
          { seq, payerId, how, outcome, promisedOn },
        )
      },
    }
  }
  return plannedWrite(ctx, 'followUp.contact_noted', input, plan, () => contactsOf(db, payerId))
}

/** Every contact with a family, the newest first. */
export function contactsOf(db: NodeSqliteDb, payerId: number): ContactView[] {
  // An unknown payer is refused here, whereas one who was never contacted gets an empty list.
  requirePayer(db, payerId)
  return db
    .all<ContactRow>(`${CONTACTS} WHERE contact.payer_id = ? ORDER BY contact.id DESC`, [payerId])
    .map(contactView)
}

/**
 * The two fields can come from different contacts: a promise still shows after a later contact
 * with another outcome.
 */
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
  const wanted = [JSON.stringify(payerIds)]
  // The highest id is the latest contact. For a payer without contacts max gives NULL, which
  // matches no row.
  const lastContacts = db.all<ContactRow>(
    `${CONTACTS}
     WHERE contact.id IN (
       SELECT (SELECT max(id) FROM payer_contact WHERE payer_id = value) FROM json_each(?))`,
    wanted,
  )
  // A receipt cancels the promise only if its event came later and it hasn't been reversed. After
  // a promise at event 40, a receipt at 52 hides it and one at 30 doesn't; reversing the receipt
  // at 52 brings the promise back.
  const promises = db.all<{ payerId: number; promisedOn: string }>(
    `SELECT payer_id AS payerId, promised_on AS promisedOn
     FROM payer_contact AS promise
     WHERE id IN (
         SELECT (SELECT max(id) FROM payer_contact WHERE payer_id = value AND outcome = 'promised')
         FROM json_each(?))
       AND NOT EXISTS (
         SELECT 1 FROM receipt
         WHERE payer_id = promise.payer_id AND event_seq > promise.event_seq
           AND id NOT IN (SELECT receipt_id FROM reversal))`,
    wanted,
  )
  const promisedOn = new Map(promises.map((promise) => [promise.payerId, promise.promisedOn]))
  return new Map(
    lastContacts.map((contact) => [
      contact.payerId,
      { last: contactView(contact), promisedOn: promisedOn.get(contact.payerId) ?? null },
    ]),
  )
}

/**
 * Both user columns can be null, because CONTACTS keeps contacts whose event matches no user.
 */
type ContactRow = Omit<ContactView, 'by'> & { byName: string | null; byRole: Role | null }

const CONTACTS = `
  SELECT contact.id, contact.payer_id AS payerId, contact.how, contact.outcome,
    contact.promised_on AS promisedOn, event.at_ms AS atMs, event.biz_date AS "on",
    app_user.name AS byName, app_user.role AS byRole
  FROM payer_contact AS contact
  JOIN event ON event.seq = contact.event_seq
  LEFT JOIN app_user ON app_user.id = event.user_id`

/**
 * Name and role are folded into `by`, which is null unless both are there.
 */
const contactView = ({ byName, byRole, ...contact }: ContactRow): ContactView => ({
  ...contact,
  by: byName === null || byRole === null ? null : { name: byName, role: byRole },
})
