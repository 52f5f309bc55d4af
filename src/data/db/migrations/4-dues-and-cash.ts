/*
 * Creates the tables that follow money from what is owed to the cash that is counted. A due is
 * charged to an enrolment, receipt lines pay towards dues, and receipts, reversals and expenses
 * become signed rows of cash_movement under a cash_period, which has at most one cash_close.
 * Corrections are further rows that point back: to a due through replaces_id, to a receipt through
 * reversal, to a movement through cancels_id. Unique indexes let a row be corrected in each of
 * these ways once.
 */
import { appendOnly, DATE, type Migration } from './migration.ts'

/**
 * Builds on event from step 1 and on enrolment, payer and reason from step 3. A due for one
 * enrolment and period has a single first row, and a row can be replaced once, so corrections form
 * a line and don't branch. If due 10 is the first for enrolment 3, period 2, a second one with a
 * null replaces_id is refused; due 11 may replace 10, and a further correction then has to name
 * 11.
 */
export const duesAndCash: Migration = {
  version: 4,
  name: 'dues, receipts, cash days and closes',
  // The script can run only once on a database: no CREATE says IF NOT EXISTS, so a second run
  // would fail at the first table. migrate keeps to this by skipping the step when the stored
  // version is already 4 or higher.
  up: (db) => db.exec(SQL),
}

/**
 * receipt_counter moves by one: from 1200 an UPDATE to 1201 passes, while 1202, 1200 or a changed
 * year aborts. cash_close stores counted less expected, so 11500 against 12000 must give -500. In
 * cash_movement, kind settles the sign of amount_c and which reference must be filled: a receipt
 * is 0 or more, a reversal 0 or less, an expense below 0. That CASE has no ELSE, so a kind it
 * doesn't list yields NULL, which passes; the list on the kind column keeps others out, and the
 * two have to grow together.
 */
const SQL = `
CREATE TABLE expense_kind (
  id INTEGER PRIMARY KEY,
  label_fr TEXT NOT NULL CHECK (length(label_fr) BETWEEN 1 AND 80),
  label_ar TEXT CHECK (length(label_ar) BETWEEN 1 AND 80),
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1))
) STRICT;

CREATE TABLE due (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  enrolment_id INTEGER NOT NULL REFERENCES enrolment (id),
  period INTEGER NOT NULL CHECK (period >= 0),
  start_date TEXT NOT NULL CHECK (start_date GLOB ${DATE}),
  end_date TEXT CHECK (end_date GLOB ${DATE} AND end_date >= start_date),
  amount_c INTEGER NOT NULL CHECK (amount_c >= 0),
  replaces_id INTEGER REFERENCES due (id),
  reason_id INTEGER REFERENCES reason (id)
) STRICT;
CREATE UNIQUE INDEX due_first ON due (enrolment_id, period) WHERE replaces_id IS NULL;
CREATE UNIQUE INDEX due_replaces ON due (replaces_id) WHERE replaces_id IS NOT NULL;
CREATE INDEX due_seq ON due (event_seq);

CREATE TABLE due_waiver (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  due_id INTEGER NOT NULL UNIQUE REFERENCES due (id),
  cause TEXT NOT NULL CHECK (cause IN ('cancelled', 'replaced', 'ended', 'enrolment_cancelled')),
  reason_id INTEGER REFERENCES reason (id),
  CHECK (cause NOT IN ('cancelled', 'replaced') OR reason_id IS NOT NULL)
) STRICT;
CREATE INDEX due_waiver_seq ON due_waiver (event_seq);

CREATE TABLE cash_period (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  biz_date TEXT NOT NULL CHECK (biz_date GLOB ${DATE}),
  opening_c INTEGER NOT NULL CHECK (opening_c >= 0)
) STRICT;
CREATE INDEX cash_period_seq ON cash_period (event_seq);

CREATE TABLE cash_close (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  cash_period_id INTEGER NOT NULL UNIQUE REFERENCES cash_period (id),
  expected_c INTEGER NOT NULL,
  counted_c INTEGER NOT NULL CHECK (counted_c >= 0),
  difference_c INTEGER NOT NULL,
  CHECK (difference_c = counted_c - expected_c)
) STRICT;
CREATE INDEX cash_close_seq ON cash_close (event_seq);

CREATE TABLE receipt_counter (
  year INTEGER PRIMARY KEY CHECK (year BETWEEN 2000 AND 2099),
  last_no INTEGER NOT NULL CHECK (last_no >= 1)
) STRICT;

CREATE TRIGGER receipt_counter_plus_one BEFORE UPDATE ON receipt_counter
WHEN NEW.year IS NOT OLD.year OR NEW.last_no IS NOT OLD.last_no + 1
BEGIN
  SELECT RAISE(ABORT, 'receipt numbers: the counter only goes up by one');
END;

CREATE TRIGGER receipt_counter_no_delete BEFORE DELETE ON receipt_counter
BEGIN
  SELECT RAISE(ABORT, 'receipt numbers: a counter is never removed');
END;

CREATE TABLE receipt (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  year INTEGER NOT NULL CHECK (year BETWEEN 2000 AND 2099),
  no INTEGER NOT NULL CHECK (no >= 1),
  payer_id INTEGER NOT NULL REFERENCES payer (id),
  cash_period_id INTEGER NOT NULL REFERENCES cash_period (id),
  total_c INTEGER NOT NULL CHECK (total_c >= 0),
  paper_date TEXT CHECK (paper_date GLOB ${DATE}),
  paper_no TEXT CHECK (length(paper_no) BETWEEN 1 AND 20),
  UNIQUE (year, no),
  CHECK ((paper_date IS NULL) = (paper_no IS NULL))
) STRICT;
CREATE INDEX receipt_payer ON receipt (payer_id);
CREATE INDEX receipt_period ON receipt (cash_period_id);
CREATE INDEX receipt_seq ON receipt (event_seq);

CREATE TABLE receipt_line (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  receipt_id INTEGER NOT NULL REFERENCES receipt (id),
  due_id INTEGER NOT NULL REFERENCES due (id),
  amount_c INTEGER NOT NULL CHECK (amount_c >= 0),
  UNIQUE (receipt_id, due_id)
) STRICT;
CREATE INDEX receipt_line_receipt ON receipt_line (receipt_id);
CREATE INDEX receipt_line_due ON receipt_line (due_id);
CREATE INDEX receipt_line_seq ON receipt_line (event_seq);

CREATE TABLE reversal (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  receipt_id INTEGER NOT NULL UNIQUE REFERENCES receipt (id),
  kind TEXT NOT NULL CHECK (kind IN ('void', 'refund')),
  reason_id INTEGER NOT NULL REFERENCES reason (id),
  cash_period_id INTEGER NOT NULL REFERENCES cash_period (id)
) STRICT;
CREATE INDEX reversal_seq ON reversal (event_seq);

CREATE TABLE cash_movement (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  cash_period_id INTEGER NOT NULL REFERENCES cash_period (id),
  kind TEXT NOT NULL CHECK (kind IN ('receipt', 'reversal', 'expense', 'expense_cancel', 'collection')),
  amount_c INTEGER NOT NULL,
  receipt_id INTEGER REFERENCES receipt (id),
  reversal_id INTEGER REFERENCES reversal (id),
  expense_kind_id INTEGER REFERENCES expense_kind (id),
  cancels_id INTEGER REFERENCES cash_movement (id),
  reason_id INTEGER REFERENCES reason (id),
  limit_c INTEGER CHECK (limit_c >= 0),
  CHECK (
    CASE kind
      WHEN 'receipt' THEN receipt_id IS NOT NULL AND amount_c >= 0
      WHEN 'reversal' THEN reversal_id IS NOT NULL AND amount_c <= 0
      WHEN 'expense' THEN expense_kind_id IS NOT NULL AND amount_c < 0
      WHEN 'expense_cancel' THEN cancels_id IS NOT NULL AND reason_id IS NOT NULL AND amount_c > 0
      WHEN 'collection' THEN amount_c < 0
    END
  )
) STRICT;
CREATE INDEX cash_movement_period ON cash_movement (cash_period_id);
CREATE UNIQUE INDEX cash_movement_receipt ON cash_movement (receipt_id) WHERE receipt_id IS NOT NULL;
CREATE UNIQUE INDEX cash_movement_reversal ON cash_movement (reversal_id) WHERE reversal_id IS NOT NULL;
CREATE UNIQUE INDEX cash_movement_cancels ON cash_movement (cancels_id) WHERE cancels_id IS NOT NULL;
CREATE INDEX cash_movement_seq ON cash_movement (event_seq);

-- The names as they were printed stand outside the chain, so that a family's can still be erased.
CREATE TABLE receipt_name (
  receipt_id INTEGER PRIMARY KEY REFERENCES receipt (id),
  payer_name TEXT NOT NULL,
  payer_name_alt TEXT
) STRICT;

CREATE TABLE receipt_line_name (
  line_id INTEGER PRIMARY KEY REFERENCES receipt_line (id),
  student_name TEXT NOT NULL,
  student_name_alt TEXT,
  offer_name_fr TEXT NOT NULL,
  offer_name_ar TEXT
) STRICT;
${appendOnly('due')}
${appendOnly('due_waiver')}
${appendOnly('cash_period')}
${appendOnly('cash_close')}
${appendOnly('receipt')}
${appendOnly('receipt_line')}
${appendOnly('reversal')}
${appendOnly('cash_movement')}
`
