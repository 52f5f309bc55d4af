/*
 * Tells of entries that matter by themselves, such as a confirmed date, a restore or failed
 * logins. The READINGS table does two jobs: its keys are the entry kinds that the query looks for,
 * and its values turn the detail of each into a kind and facts. Parts of a detail that cannot be
 * read become null, so the entry is still told.
 */
import * as z from 'zod'

import { receiptNumber } from '../../shared/formats.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import {
  type Entries,
  entriesOfKinds,
  type Found,
  oneOf,
  readDetail,
  text,
  type Told,
  whole,
  yesOrNo,
} from './source.ts'

/** Entries that the owner should know of whatever they changed. */
export const ownEntries = (db: NodeSqliteDb, entries: Entries): Found[] =>
  entriesOfKinds(db, entries, Object.keys(READINGS)).map(({ seq, kind, detail }) => ({
    seq,
    ...READINGS[kind]!(detail),
  }))

/**
 * The query returns only kinds that are keys here, which is why ownEntries may look a reading up
 * without a check.
 */
const READINGS: Record<string, (detail: string) => Told> = {
  'clock.gap_confirmed': (detail) => dateConfirmed(detail, 'gap'),
  'clock.behind_confirmed': (detail) => dateConfirmed(detail, 'behind'),
  'restore.switched': restored,
  'backup.set_aside': (detail) => ({
    kind: 'backup_set_aside',
    facts: readDetail(detail, z.object({ file: text })),
  }),
  'auth.recovery_code_used': () => ({ kind: 'recovery_code_used', facts: {} }),
  'auth.secretary_password_reset': () => ({ kind: 'secretary_password_reset', facts: {} }),
  'auth.login_failures': (detail) => ({
    kind: 'admin_login_failures',
    facts: readDetail(detail, z.object({ role: oneOf(['admin', 'secretary']), failures: whole })),
  }),
  'settings.receipt_start_set': receiptStart,
}

function dateConfirmed(detail: string, confirmed: 'gap' | 'behind'): Told {
  const instants = readDetail(detail, z.object({ lastAtMs: whole, nowMs: whole }))
  return { kind: 'date_confirmed', facts: { confirmed, ...instants } }
}

/**
 * Only the length of leftBehind is used, so its elements may be anything. A value that is not a
 * list becomes null, which stays distinct from the 0 of an empty list.
 */
const restoreDetail = z.object({
  file: text,
  leftBehind: z.array(z.unknown()).nullable().catch(null),
  duringSetup: yesOrNo,
})

/** Nobody is logged in to a database that was just restored, so its entry names no one. */
function restored(detail: string): Told {
  // The role is admin only when duringSetup is known to be false; an unreadable value gives null,
  // as setup does.
  const { file, leftBehind, duringSetup } = readDetail(detail, restoreDetail)
  return {
    kind: 'restore',
    byRole: duringSetup === false ? 'admin' : null,
    facts: { file, setAside: leftBehind?.length ?? null, duringSetup },
  }
}

/**
 * The next number is one above the last: a lastNo of 41 gives the numbers for 41 and 42. If either
 * the year or lastNo is unreadable, both numbers are null.
 */
function receiptStart(detail: string): Told {
  const { year, lastNo } = readDetail(detail, z.object({ year: whole, lastNo: whole }))
  const known = year !== null && lastNo !== null
  return {
    kind: 'receipt_start',
    facts: {
      year,
      lastNo,
      lastNumber: known ? receiptNumber(year, lastNo) : null,
      nextNumber: known ? receiptNumber(year, lastNo + 1) : null,
    },
  }
}
