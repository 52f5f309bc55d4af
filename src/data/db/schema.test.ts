/*
 * Tests the rules that the migrated database enforces by itself, through constraints and triggers,
 * and that CHAINED_TABLES matches the real tables. Every test starts from a fresh in-memory
 * database filled by SMALL_CENTRE. The two tables of cases work by copying a table's first row
 * with a few columns changed, so the values in SMALL_CENTRE decide what each case means: a change
 * there can turn a refusal into another one or into a success.
 */
import { beforeEach, expect, test } from 'vitest'

import { type NodeSqliteDb, openMemoryDb, type SqlValue } from './adapter.ts'
import { migrate } from './migrate.ts'
import { CHAINED_TABLES } from './schema.ts'

let db: NodeSqliteDb

beforeEach(() => {
  db = openMemoryDb()
  migrate(db)
  // The fixture inserts its event row last, while the rows before it already name entry 1. Their
  // references are deferred, so one transaction around the whole script is what lets them wait for
  // it.
  db.transaction(() => db.exec(SMALL_CENTRE))
  // Vitest runs a function returned from beforeEach as the cleanup after the test.
  return () => db.close()
})

// A migration that adds a table with an event_seq, or a column to such a table, fails here until
// CHAINED_TABLES follows. Without that the new data would stay outside the hashes.
test('the chain covers every column of every table that names an entry, in their order', () => {
  const columnsOf = (table: string) =>
    db
      .all<{ name: string }>('SELECT name FROM pragma_table_info(?) ORDER BY cid', [table])
      .map(({ name }) => name)
  const tables = db
    .all<{ name: string }>(`SELECT name FROM sqlite_master WHERE type = 'table'`)
    .map(({ name }) => name)
    .filter((table) => columnsOf(table).includes('event_seq'))

  // Both lists are sorted because only membership is compared here; the order of CHAINED_TABLES,
  // which the hashes depend on, is not checked by this line.
  expect(CHAINED_TABLES.map(({ table }) => table).toSorted()).toEqual(tables.toSorted())
  // Columns are compared unsorted, since their order in the list must be that of the table.
  for (const { table, columns } of CHAINED_TABLES) expect(columns).toEqual(columnsOf(table))
})

test('the database refuses to change, remove or replace an entry or a chained row', () => {
  // event and centre_logo are added by hand: neither has an event_seq, so neither is in
  // CHAINED_TABLES, yet both are append-only.
  for (const table of ['event', 'centre_logo', ...CHAINED_TABLES.map(({ table }) => table)]) {
    const changed = `append-only: a row of ${table} is never changed`
    const removed = `append-only: a row of ${table} is never removed`
    // The last row is taken, not the first, because the first row of centre_details has the scope
    // 'before', and its copy would be stopped by another trigger than the one tested here.
    const last = `SELECT * FROM ${table} ORDER BY rowid DESC LIMIT 1`

    // Setting rowid to itself alters nothing but still fires the trigger. Triggers run once per
    // row, so an empty table would refuse nothing: SMALL_CENTRE needs a row in each of these
    // tables.
    expect(() => db.exec(`UPDATE ${table} SET rowid = rowid`)).toThrow(changed)
    expect(() => db.exec(`DELETE FROM ${table}`)).toThrow(removed)
    // The copy collides with the stored row, which REPLACE would delete. SQLite fires delete
    // triggers for such a row only while recursive_triggers is on, so this also fails if the
    // connection loses that setting. For event the insert is refused earlier, as it brings
    // sequence number 1 again where 2 is next.
    expect(() => db.exec(`INSERT OR REPLACE INTO ${table} ${last}`)).toThrow(
      table === 'event' ? 'chain: a write must take the next sequence number' : removed,
    )
  }
})

test('a chained row may come before its entry, but not without it', () => {
  // Filled right after the insert, so it shows whether the failure came from the insert or from
  // the commit.
  const steps: string[] = []
  const write = () =>
    db.transaction(() => {
      addLike('offer_price', { event_seq: 2 })
      steps.push('inserted')
    })

  // Entry 2 does not exist. The insert passes, as the reference is deferred, and the commit is
  // what fails.
  expect(write).toThrow('FOREIGN KEY constraint failed')
  expect(steps).toEqual(['inserted'])
})

/**
 * Columns to overwrite in the copied row, by name; those left out keep the value of the first row.
 */
type Change = Record<string, SqlValue>

/**
 * toThrow looks for a part of the message, so the start is enough here, and several refusals below
 * are cut short in the same way.
 */
const CHECK = 'CHECK constraint failed'
/**
 * Makes an advance of the first ledger row, which is a share of 12000 tied to a receipt line and a
 * term. The amount is left to each case: -1 is taken and 1 refused, unless the row reverses
 * another.
 */
const ADVANCE = { kind: 'advance', receipt_line_id: null, term_id: null }

// An empty change repeats the row under a new id and so runs into a UNIQUE rule. Other cases lean
// on particular fixture rows: 2027 has a start of 1200, so a counter at 1 is refused, while 2028
// has none and may not begin at 2. Receipt 1 has a cash movement, receipt 2 a cheque, receipt 3
// neither, and receipt 9 does not exist. Reversal 1 belongs to receipt 2, so its movement is
// refused as that of a cheque.
test.each<[table: string, change: Change, refusal: string]>([
  ['event', { seq: 3, client_id: 'b' }, 'chain: a write must take the next sequence number'],
  ['event', { seq: 2, client_id: 'b' }, 'chain: a write must link to the last one'],
  ['event', { seq: 2, prev_hash: 'first' }, 'UNIQUE constraint failed: event.client_id'],
  ['app_user', {}, 'UNIQUE constraint failed: app_user.role'],
  ['recovery', { id: 2 }, CHECK],
  ['centre_logo', { sha256: 'A'.repeat(64) }, CHECK],
  [
    'centre_details',
    { scope: 'before' },
    'centre_details: the details before the first change come first, once',
  ],

  ['offer', { kind: 'pack_choice' }, CHECK],
  ['offer', { choose_n: 2 }, CHECK],
  ['pack_item', { subject_id: 3 }, CHECK],
  ['pack_item', {}, 'UNIQUE constraint failed: pack_item.pack_id, pack_item.subject_id'],
  ['teacher', { phone: '0612 345678' }, CHECK],
  ['group_slot', { end_min: 600 }, CHECK],
  ['reason', { suggest_bp: 1000 }, CHECK],
  ['reason', { use: 'due' }, CHECK],
  ['offer_price', { valid_from: '2026-9-01' }, CHECK],

  ['enrolment_price', { amount_c: 299_99 }, CHECK],
  ['enrolment_cancel', {}, 'UNIQUE constraint failed: enrolment_cancel.enrolment_id'],
  ['enrolment_months', {}, 'UNIQUE constraint failed: enrolment_months.enrolment_id'],

  ['due', {}, 'UNIQUE constraint failed: due.enrolment_id, due.period'],
  ['due', { replaces_id: 1 }, 'UNIQUE constraint failed: due.replaces_id'],
  ['due', { period: 5, end_date: '2026-08-31' }, CHECK],
  ['due', { period: 1_002_026 }, 'due: a fee is of a school year 2000-2099 and has no end'],
  ['due', { period: 1_001_999, end_date: null }, 'due: a fee is of a school year 2000-2099'],
  ['due_waiver', { due_id: 2, reason_id: null }, CHECK],
  ['due_waiver', {}, 'UNIQUE constraint failed: due_waiver.due_id'],

  ['receipt_counter', { year: 2028, last_no: 2 }, 'a year starts at 1 or at the number of its'],
  ['receipt_counter', { year: 2027, last_no: 1 }, 'a year starts at 1 or at the number of its'],
  ['receipt_start', { year: 2026 }, 'receipt_start: this year has a receipt already'],
  ['receipt_start', {}, 'UNIQUE constraint failed: receipt_start.year'],
  ['receipt', { no: 1_000_000 }, 'receipt numbers: six digits at most (999999)'],
  ['receipt', {}, 'UNIQUE constraint failed: receipt.year, receipt.no'],
  ['receipt', { no: 9, paper_no: '17' }, CHECK],
  [
    'receipt_method',
    { receipt_id: 3, event_seq: 2 },
    'receipt_method: written with its receipt, never after',
  ],
  ['receipt_method', { receipt_id: 9 }, 'receipt_method: written with its receipt, never after'],
  ['receipt_method', { receipt_id: 1 }, 'receipt_method: this receipt is already in the cash box'],
  ['receipt_method', { receipt_id: 3, bank_id: null }, CHECK],
  ['receipt_method', { receipt_id: 3, ref: 'n° 4' }, CHECK],
  ['reversal', {}, 'UNIQUE constraint failed: reversal.receipt_id'],

  ['cash_movement', {}, 'UNIQUE constraint failed: cash_movement.receipt_id'],
  ['cash_movement', { receipt_id: 3, amount_c: -1 }, CHECK],
  ['cash_movement', { receipt_id: 2 }, 'a cheque or a transfer never enters the cash box'],
  [
    'cash_movement',
    { kind: 'reversal', receipt_id: null, reversal_id: 1, amount_c: -300_00 },
    'a cheque or a transfer never enters the cash box',
  ],
  ['cash_close', { cash_period_id: 2, difference_c: 1 }, CHECK],
  ['cash_close', {}, 'UNIQUE constraint failed: cash_close.cash_period_id'],

  ['teacher_term', { amount_c: 1 }, CHECK],
  ['teacher_term', { mode: 'monthly', rate_bp: null, amount_c: 1 }, CHECK],
  ['teacher_term', { group_id: null }, CHECK],
  ['teacher_ledger', { parts: null }, CHECK],
  ['teacher_ledger', { amount_c: -1 }, CHECK],
  ['teacher_ledger', { for_month: '2026-09' }, CHECK],
  ['teacher_ledger', { ...ADVANCE, amount_c: 1 }, CHECK],
  ['teacher_ledger', { ...ADVANCE, reverses_id: 2, amount_c: 1 }, 'teacher_ledger.reverses_id'],
  ['teacher_ledger', { kind: 'payout', amount_c: 0 }, 'teacher_ledger.teacher_id, teacher_ledger.'],

  ['payer_contact', { promised_on: null }, CHECK],
  ['payer_contact', { outcome: 'no_answer' }, CHECK],
])('%s refuses a row like its first with %j', (table, change, refusal) => {
  // The copies keep event_seq 1 unless a case changes it, and that entry exists, so the deferred
  // reference does not get in the way of the rule under test.
  expect(() => addLike(table, change)).toThrow(refusal)
})

// Near neighbours of the refused rows, which show that the rules are no stricter than meant. A fee
// of period 1002026 passes once its end date is cleared. A count of 49000 against the expected
// 50000 needs a difference of -1000. A payout of 0 is taken for 2026-10, because the one in the
// fixture is for 2026-09.
test.each<[table: string, change: Change]>([
  ['event', { seq: 2, prev_hash: 'first', client_id: 'b' }],
  ['due', { period: 1_002_026, end_date: null }],
  ['due_waiver', { due_id: 2, cause: 'ended', reason_id: null }],
  ['receipt_counter', { year: 2027, last_no: 1200 }],
  ['receipt_counter', { year: 2028, last_no: 1 }],
  ['receipt_method', { receipt_id: 3, method: 'transfer', bank_id: null }],
  ['cash_movement', { receipt_id: 3 }],
  ['cash_close', { cash_period_id: 2, counted_c: 490_00, difference_c: -10_00 }],
  ['teacher_term', { mode: 'none', rate_bp: null }],
  ['teacher_term', { mode: 'none', rate_bp: null, group_id: null }],
  ['teacher_ledger', { ...ADVANCE, amount_c: -1 }],
  ['teacher_ledger', { amount_c: -1, reverses_id: 1 }],
  ['teacher_ledger', { kind: 'payout', amount_c: 0, month: '2026-10' }],
])('%s takes a row like its first with %j', (table, change) => {
  expect(() => addLike(table, change)).not.toThrow()
})

test('a receipt counter goes up by one and is never removed', () => {
  // The year is there already, so the trigger on a year's first row lets the 1 through and the
  // conflict turns the insert into an update: the fixture's 3 becomes 4.
  const next = `INSERT INTO receipt_counter (year, last_no) VALUES (2026, 1)
                ON CONFLICT (year) DO UPDATE SET last_no = last_no + 1`
  db.exec(next)
  expect(firstRow('receipt_counter')).toEqual({ year: 2026, last_no: 4 })

  const onlyByOne = 'receipt numbers: the counter only goes up by one'
  expect(() => db.exec('UPDATE receipt_counter SET last_no = 6')).toThrow(onlyByOne)
  expect(() => db.exec('UPDATE receipt_counter SET last_no = 5, year = 2028')).toThrow(onlyByOne)
  // REPLACE would reach the allowed number 5 by deleting the row of 2026 and inserting a new one,
  // so it counts as a removal.
  for (const removal of [
    'DELETE FROM receipt_counter',
    'INSERT OR REPLACE INTO receipt_counter VALUES (2026, 5)',
  ]) {
    expect(() => db.exec(removal)).toThrow('receipt numbers: a counter is never removed')
  }
})

/**
 * The assertion holds because SMALL_CENTRE fills every table that the tests ask for. A new case
 * for an empty table would fail in addLike, not on a rule.
 */
const firstRow = (table: string) => db.get<Change>(`SELECT * FROM ${table} ORDER BY rowid LIMIT 1`)!

/** Adds a copy of the table's first row with a new id and these changes. */
function addLike(table: string, change: Change): void {
  // With the old id the copy would fail on the primary key before it reached the rule under test.
  // Tables without an id, such as event, keep their key, and the case changes it where needed.
  const { id: _, ...first } = firstRow(table)
  // The changes come last and win over the copied values; they may even bring an id back, as the
  // recovery case does.
  const row = { ...first, ...change }
  const columns = Object.keys(row)
  // SQL cannot bind table or column names, so these are written into the text, and the values are
  // bound by name.
  db.run(
    `INSERT INTO ${table} (${columns.join()}) VALUES (${columns.map((name) => `:${name}`).join()})`,
    row,
  )
}

/** One entry that wrote a row into every chained table. Receipt 2 was paid by cheque and cancelled. */
const SMALL_CENTRE = `
INSERT INTO app_user (role, name, pw_hash, created_at_ms, pw_changed_at_ms)
VALUES ('admin', 'Nadia', 'x', 0, 0);
INSERT INTO recovery (id, code_hash, issued_at_ms) VALUES (1, 'x', 0);
INSERT INTO health_write_test VALUES (1, 1);

INSERT INTO category (id, name_fr) VALUES (1, 'Collège');
INSERT INTO offer (id, category_id, kind, name_fr)
VALUES (1, 1, 'subject', 'Maths'), (2, 1, 'subject', 'Physique'), (3, 1, 'pack', 'Sciences');
INSERT INTO pack_item VALUES (3, 2), (3, 1);
INSERT INTO teacher (id, name, phone) VALUES (1, 'Karim', '+212612345678');
INSERT INTO class_group (id, offer_id, name) VALUES (1, 1, 'A');
INSERT INTO group_slot VALUES (1, 1, 1, 600, 690);
INSERT INTO reason (id, use, label_fr, suggest_c) VALUES (1, 'price', 'Fratrie', 5000);
INSERT INTO expense_kind (id, label_fr) VALUES (1, 'Craies');
INSERT INTO bank (id, label_fr) VALUES (1, 'Banque');
INSERT INTO offer_price VALUES (1, 1, 1, '2026-09-01', 30000);
INSERT INTO offer_fee VALUES (1, 1, 1, '2026-09-01', 20000);
INSERT INTO group_teacher VALUES (1, 1, 1, 1, '2026-09-01');
INSERT INTO group_end VALUES (1, 1, 1, '2027-06-30');

INSERT INTO payer (id, kind, name, name_search, created_at_ms)
VALUES (1, 'family', 'Amrani', 'amrani', 0);
INSERT INTO student (id, payer_id, name, name_search, created_at_ms)
VALUES (1, 1, 'Salma', 'salma', 0);
INSERT INTO enrolment VALUES (1, 1, 1, 1, '2026-09-01', 0, 1, 'typed');
INSERT INTO enrolment_price VALUES (1, 1, 1, 0, 30000, 30000, NULL);
INSERT INTO enrolment_group VALUES (1, 1, 1, 1, '2026-09-01');
INSERT INTO enrolment_group_end VALUES (1, 1, 1, '2027-06-30');
INSERT INTO enrolment_end VALUES (1, 1, 1, '2027-06-30');
INSERT INTO enrolment_cancel VALUES (1, 1, 1, NULL);
INSERT INTO enrolment_months VALUES (1, 1, 1, 'calendar', 'full');

INSERT INTO due VALUES
  (1, 1, 1, 0, '2026-09-01', '2026-09-30', 30000, NULL, NULL),
  (2, 1, 1, 0, '2026-09-01', '2026-09-30', 25000, 1, 1);
INSERT INTO due_waiver VALUES (1, 1, 1, 'replaced', 1);
INSERT INTO cash_period VALUES (1, 1, '2026-09-01', 50000), (2, 1, '2026-09-02', 50000);
INSERT INTO cash_close VALUES (1, 1, 1, 50000, 50000, 0);
INSERT INTO receipt_start VALUES (1, 1, 2027, 1200);
INSERT INTO receipt_counter VALUES (2026, 1);
UPDATE receipt_counter SET last_no = 2;
UPDATE receipt_counter SET last_no = 3;
INSERT INTO receipt VALUES
  (1, 1, 2026, 1, 1, 1, 30000, NULL, NULL),
  (2, 1, 2026, 2, 1, 1, 30000, NULL, NULL),
  (3, 1, 2026, 3, 1, 1, 30000, NULL, NULL);
INSERT INTO receipt_line VALUES (1, 1, 1, 1, 30000);
INSERT INTO receipt_method VALUES (1, 1, 2, 'cheque', 1, 'AB-12/3');
INSERT INTO reversal VALUES (1, 1, 2, 'void', 1, 1);
INSERT INTO cash_movement VALUES (1, 1, 1, 'receipt', 30000, 1, NULL, NULL, NULL, NULL, NULL);

INSERT INTO teacher_term VALUES (1, 1, 1, 1, 'percent', 4000, NULL, '2026-09-01');
INSERT INTO session VALUES (1, 1, 1, 1, '2026-09-07', 600, 690);
INSERT INTO session_cancel VALUES (1, 1, 1, NULL);
INSERT INTO teacher_ledger
  (id, event_seq, teacher_id, month, kind, amount_c, receipt_line_id, term_id, reverses_id, base_c, rate_bp, parts)
VALUES
  (1, 1, 1, '2026-09', 'share', 12000, 1, 1, NULL, 30000, 4000, 1),
  (2, 1, 1, '2026-09', 'advance', -5000, NULL, NULL, NULL, NULL, NULL, NULL),
  (3, 1, 1, '2026-09', 'advance', 5000, NULL, NULL, 2, NULL, NULL, NULL),
  (4, 1, 1, '2026-09', 'payout', -12000, NULL, NULL, NULL, NULL, NULL, NULL);
INSERT INTO payer_contact VALUES (1, 1, 1, 'phone', 'promised', '2026-09-20');

INSERT INTO centre_logo VALUES ('${'0'.repeat(64)}', zeroblob(9));
INSERT INTO centre_details (event_seq, scope, name) VALUES (1, 'before', 'Centre'), (1, 'from', 'Centre');
INSERT INTO event VALUES (1, 0, '2026-09-01', 1, 'test.made', 'a', 'x', '{}', 'GENESIS', 'first');
`
