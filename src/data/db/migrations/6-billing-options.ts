/*
 * Adds the tables for billing by calendar month, registration fees and payment by cheque or
 * transfer. All of its tables but bank name the entry that wrote a row through event_seq, and that
 * reference is checked only at commit, so a row may be inserted before its entry. Triggers on due,
 * receipt_method and cash_movement hold the rules that a CHECK on one table cannot, and the
 * append-only triggers close the three tables with an event_seq to updates and deletes.
 */
import { appendOnly, DATE, type Migration } from './migration.ts'

export const billingOptions: Migration = {
  version: 6,
  name: 'options for other centres: calendar months, registration fees, cheques and transfers',
  // SQL is declared further down, which works because it is read only when up is called, after the
  // module has loaded.
  up: (db) => db.exec(SQL),
}

/**
 * Two triggers keep cheques and transfers out of the cash box from either side: one refuses a
 * method for a receipt that has a cash movement, the other a movement for a receipt that has a
 * method, also when it comes through a reversal. An unknown receipt_id makes the guard's subquery
 * NULL, which differs from event_seq, so it aborts too. A due of period 1002026 passes
 * due_fee_shape with a NULL end_date, 1001999 does not, and periods under 1000000 skip it.
 */
const SQL = `
CREATE TABLE enrolment_months (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  enrolment_id INTEGER NOT NULL UNIQUE REFERENCES enrolment (id),
  mode TEXT NOT NULL CHECK (mode = 'calendar'),
  first_month TEXT NOT NULL CHECK (first_month IN ('full', 'prorata'))
) STRICT;
CREATE INDEX enrolment_months_seq ON enrolment_months (event_seq);

CREATE TABLE offer_fee (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  offer_id INTEGER NOT NULL REFERENCES offer (id),
  valid_from TEXT NOT NULL CHECK (valid_from GLOB ${DATE}),
  amount_c INTEGER NOT NULL CHECK (amount_c >= 0)
) STRICT;
CREATE INDEX offer_fee_offer ON offer_fee (offer_id, valid_from);
CREATE INDEX offer_fee_seq ON offer_fee (event_seq);

-- The registration fee of a school year is a due whose period is 1 000 000 and the year.
CREATE TRIGGER due_fee_shape BEFORE INSERT ON due
WHEN NEW.period >= 1000000
  AND (NEW.period NOT BETWEEN 1002000 AND 1002099 OR NEW.end_date IS NOT NULL)
BEGIN
  SELECT RAISE(ABORT, 'due: a fee is of a school year 2000-2099 and has no end');
END;
CREATE INDEX due_fee ON due (period) WHERE period >= 1000000;

CREATE TABLE bank (
  id INTEGER PRIMARY KEY,
  label_fr TEXT NOT NULL CHECK (length(label_fr) BETWEEN 1 AND 80),
  label_ar TEXT CHECK (length(label_ar) BETWEEN 1 AND 80),
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1))
) STRICT;

-- A receipt without a row here was paid in cash.
CREATE TABLE receipt_method (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  receipt_id INTEGER NOT NULL UNIQUE REFERENCES receipt (id),
  method TEXT NOT NULL CHECK (method IN ('cheque', 'transfer')),
  bank_id INTEGER REFERENCES bank (id),
  ref TEXT NOT NULL CHECK (length(ref) BETWEEN 1 AND 30 AND ref NOT GLOB '*[^0-9A-Za-z/-]*'),
  CHECK ((bank_id IS NOT NULL) = (method = 'cheque'))
) STRICT;
CREATE INDEX receipt_method_seq ON receipt_method (event_seq);

CREATE TRIGGER receipt_method_guard BEFORE INSERT ON receipt_method
BEGIN
  SELECT RAISE(ABORT, 'receipt_method: written with its receipt, never after')
  WHERE NEW.event_seq IS NOT (SELECT event_seq FROM receipt WHERE id = NEW.receipt_id);
  SELECT RAISE(ABORT, 'receipt_method: this receipt is already in the cash box')
  WHERE EXISTS (SELECT 1 FROM cash_movement WHERE receipt_id = NEW.receipt_id);
END;

CREATE TRIGGER cash_movement_cash_only BEFORE INSERT ON cash_movement
WHEN NEW.receipt_id IS NOT NULL OR NEW.reversal_id IS NOT NULL
BEGIN
  SELECT RAISE(ABORT, 'cash_movement: a cheque or a transfer never enters the cash box')
  WHERE EXISTS (SELECT 1 FROM receipt_method WHERE receipt_id = NEW.receipt_id)
    OR EXISTS (
      SELECT 1 FROM receipt_method
      WHERE receipt_id = (SELECT receipt_id FROM reversal WHERE id = NEW.reversal_id)
    );
END;
${appendOnly('enrolment_months')}
${appendOnly('offer_fee')}
${appendOnly('receipt_method')}
`
