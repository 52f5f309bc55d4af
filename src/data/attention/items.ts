/*
 * Builds one list of attention items from all the sources. The days asked for are first turned
 * into a range of entries, each source searches that range by itself, and the merged finds are
 * sorted and completed with the time, day and author of their entries. A range can also cover days
 * that were not asked for, so the day is tested again at the end.
 */
import type { AttentionFields, AttentionItem } from '../../shared/answers/attention.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { catalogueChanges } from './catalogue-changes.ts'
import { entriesOfDays } from './days.ts'
import { duesCorrected, duesWaivedByEnds } from './dues.ts'
import { enrolmentsCancelled, enrolmentsPaidUntil, pricesBelowList } from './enrolments.ts'
import {
  cashDifferences,
  expensesAboveLimit,
  expensesCancelled,
  paperReceipts,
  reversals,
} from './money.ts'
import { ownEntries } from './own-entries.ts'
import type { Entries, Found } from './source.ts'
import { teacherPayMoved } from './teacher-pay.ts'

/** Of items in one place of one entry, those of an earlier source come first. */
const SOURCES: readonly ((db: NodeSqliteDb, entries: Entries) => Found[])[] = [
  reversals,
  paperReceipts,
  pricesBelowList,
  enrolmentsPaidUntil,
  enrolmentsCancelled,
  duesCorrected,
  duesWaivedByEnds,
  expensesAboveLimit,
  expensesCancelled,
  cashDifferences,
  teacherPayMoved,
  ownEntries,
  catalogueChanges,
]

/** What the owner should look at of the days asked for, the newest first. */
export function attentionItems(
  db: NodeSqliteDb,
  isAsked: (day: string) => boolean,
  within: Entries = { first: 1, last: Infinity },
): AttentionItem[] {
  const entries = entriesOfDays(db, isAsked, within)
  if (!entries) return []
  // The sort is stable, so on equal seq and place the order of SOURCES decides, then the row order
  // within a source. An item without a place counts as 0 and precedes one with place 1.
  const found = SOURCES.flatMap((source) => source(db, entries)).toSorted(
    (a, b) => b.seq - a.seq || (a.place ?? 0) - (b.place ?? 0),
  )
  const entryOf = entryFieldsOf(db, found)
  return found
    .map((told) => {
      const { place: _, ...item } = told
      // Later spreads win: nulls first, then the entry's fields, then what the source told. That
      // lets a source replace a field of the entry, as a restore does with byRole.
      return { ...NOTHING_TOLD, ...entryOf.get(item.seq)!, ...item } as AttentionItem
    })
    .filter(({ onDate }) => isAsked(onDate))
}

type EntryFields = Pick<AttentionFields, 'seq' | 'atMs' | 'onDate' | 'byName' | 'byRole'>

const NOTHING_TOLD: Omit<AttentionFields, keyof EntryFields> = {
  amountC: null,
  reasonId: null,
  payer: null,
  receipt: null,
  enrolmentId: null,
  closeId: null,
}

/**
 * The numbers travel as one JSON array, so the query needs a single parameter however many there
 * are. Several items of one entry repeat its number, and the map keeps one row for them. The left
 * join keeps entries without a user, whose name and role are then null.
 */
const entryFieldsOf = (db: NodeSqliteDb, found: readonly Found[]) =>
  new Map(
    db
      .all<EntryFields>(
        `SELECT event.seq, event.at_ms AS atMs, event.biz_date AS onDate,
           app_user.name AS byName, app_user.role AS byRole
         FROM json_each(?) AS wanted
         JOIN event ON event.seq = wanted.value
         LEFT JOIN app_user ON app_user.id = event.user_id`,
        [JSON.stringify(found.map(({ seq }) => seq))],
      )
      .map((entry) => [entry.seq, entry]),
  )
