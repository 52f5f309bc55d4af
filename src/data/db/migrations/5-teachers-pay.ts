/*
 * Creates the tables behind teachers' pay: the terms agreed, the sessions held and a ledger of
 * signed amounts filed under teacher and month. An earned row names its term, and also the receipt
 * line or session when its kind comes from one. Corrections are rows of their own: session_cancel
 * points at a session, and a ledger row is taken back by a second one that names it in
 * reverses_id.
 */
import { appendOnly, DATE, MONTH, type Migration } from './migration.ts'

export const teachersPay: Migration = {
  version: 5,
  name: "teachers' terms, sessions and ledger",
  // Needs the tables of steps 1, 3 and 4. Besides its foreign keys, the script puts an index on
  // due, which step 4 created, and would fail without that table.
  up: (db) => db.exec(SQL),
}

/**
 * In teacher_term, rate_bp goes with 'percent' alone and amount_c with the modes other than
 * 'percent' and 'none'. 'monthly' has no group, 'none' may have one or not, and the others need
 * one. In the ledger, a share of 3000 is taken back by a 'share' row of -3000 with reverses_id,
 * and the unique index refuses a second such row. An advance runs the other way: below 0 when
 * given, 0 or above when taken back. A payout is 0 or below, has no reverses_id and is limited to
 * one per teacher and month. for_month is filled for 'monthly' and no other kind.
 */
const SQL = `
CREATE TABLE teacher_term (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  teacher_id INTEGER NOT NULL REFERENCES teacher (id),
  group_id INTEGER REFERENCES class_group (id),
  mode TEXT NOT NULL CHECK (mode IN ('percent', 'per_student', 'per_session', 'per_hour', 'monthly', 'none')),
  rate_bp INTEGER CHECK (rate_bp BETWEEN 1 AND 10000),
  amount_c INTEGER CHECK (amount_c >= 1),
  valid_from TEXT NOT NULL CHECK (valid_from GLOB ${DATE}),
  CHECK ((rate_bp IS NOT NULL) = (mode = 'percent')),
  CHECK ((amount_c IS NOT NULL) = (mode IN ('per_student', 'per_session', 'per_hour', 'monthly'))),
  CHECK (mode = 'none' OR (group_id IS NULL) = (mode = 'monthly'))
) STRICT;
CREATE INDEX teacher_term_teacher ON teacher_term (teacher_id);
CREATE INDEX teacher_term_seq ON teacher_term (event_seq);

CREATE TABLE session (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  group_id INTEGER NOT NULL REFERENCES class_group (id),
  teacher_id INTEGER NOT NULL REFERENCES teacher (id),
  held_on TEXT NOT NULL CHECK (held_on GLOB ${DATE}),
  start_min INTEGER NOT NULL CHECK (start_min BETWEEN 0 AND 1439),
  end_min INTEGER NOT NULL CHECK (end_min BETWEEN 1 AND 1440),
  CHECK (end_min > start_min)
) STRICT;
CREATE INDEX session_group ON session (group_id, held_on);
CREATE INDEX session_seq ON session (event_seq);

CREATE TABLE session_cancel (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  session_id INTEGER NOT NULL UNIQUE REFERENCES session (id),
  reason_id INTEGER REFERENCES reason (id)
) STRICT;
CREATE INDEX session_cancel_seq ON session_cancel (event_seq);

-- What a teacher earns stands above 0, what the centre pays out below. A row that takes another
-- back has its kind and the opposite sign.
CREATE TABLE teacher_ledger (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  teacher_id INTEGER NOT NULL REFERENCES teacher (id),
  month TEXT NOT NULL CHECK (month GLOB ${MONTH}),
  kind TEXT NOT NULL CHECK (kind IN ('share', 'per_student', 'session', 'monthly', 'advance', 'payout')),
  amount_c INTEGER NOT NULL,
  receipt_line_id INTEGER REFERENCES receipt_line (id),
  reversal_id INTEGER REFERENCES reversal (id),
  session_id INTEGER REFERENCES session (id),
  term_id INTEGER REFERENCES teacher_term (id),
  reverses_id INTEGER REFERENCES teacher_ledger (id),
  base_c INTEGER CHECK (base_c >= 0),
  rate_bp INTEGER CHECK (rate_bp BETWEEN 1 AND 10000),
  parts INTEGER CHECK (parts BETWEEN 1 AND 20),
  minutes INTEGER CHECK (minutes BETWEEN 1 AND 1440),
  for_month TEXT CHECK (for_month GLOB ${MONTH}),
  CHECK (
    CASE kind
      WHEN 'share' THEN receipt_line_id IS NOT NULL AND term_id IS NOT NULL
        AND base_c IS NOT NULL AND rate_bp IS NOT NULL AND parts IS NOT NULL
      WHEN 'per_student' THEN receipt_line_id IS NOT NULL AND term_id IS NOT NULL
      WHEN 'session' THEN session_id IS NOT NULL AND term_id IS NOT NULL
      WHEN 'monthly' THEN term_id IS NOT NULL
      WHEN 'advance' THEN receipt_line_id IS NULL AND session_id IS NULL AND term_id IS NULL
      WHEN 'payout' THEN reverses_id IS NULL
    END
  ),
  CHECK (
    CASE kind
      WHEN 'advance' THEN (amount_c < 0) = (reverses_id IS NULL)
      WHEN 'payout' THEN amount_c <= 0
      ELSE amount_c <> 0 AND (amount_c > 0) = (reverses_id IS NULL)
    END
  ),
  CHECK ((for_month IS NOT NULL) = (kind = 'monthly'))
) STRICT;
CREATE INDEX teacher_ledger_teacher ON teacher_ledger (teacher_id, month);
CREATE UNIQUE INDEX teacher_ledger_payout ON teacher_ledger (teacher_id, month) WHERE kind = 'payout';
CREATE UNIQUE INDEX teacher_ledger_reverses ON teacher_ledger (reverses_id) WHERE reverses_id IS NOT NULL;
CREATE INDEX teacher_ledger_line ON teacher_ledger (receipt_line_id) WHERE receipt_line_id IS NOT NULL;
CREATE INDEX teacher_ledger_session ON teacher_ledger (session_id) WHERE session_id IS NOT NULL;
CREATE INDEX teacher_ledger_seq ON teacher_ledger (event_seq);

CREATE INDEX due_enrolment ON due (enrolment_id, start_date);
${appendOnly('teacher_term')}
${appendOnly('session')}
${appendOnly('session_cancel')}
${appendOnly('teacher_ledger')}
`
