/*
 * Creates the tables for what is offered, who pays, who attends and at what price. Rows such as
 * offer, payer and student hold current values and an archived flag. Prices, group teachers,
 * enrolments and their ends are instead rows that carry the event_seq of the write that made them,
 * and these tables are the ones handed to appendOnly at the end of the script. An enrolment joins
 * a student to an offer; its price, groups, end and cancellation hang from its id in tables of
 * their own.
 */
import { appendOnly, DATE, type Migration } from './migration.ts'

/**
 * Each event_seq points at the event table of step 1 and is tested at the commit. A write may
 * therefore insert an enrolment with event_seq 42, then its price and group under the same number,
 * and add event 42 last; without that event the commit fails. The references between the tables
 * here, such as enrolment_price to enrolment, are not deferred, so the enrolment has to go in
 * before its price. An enrolment can have one enrolment_cancel row, while the end tables take
 * several rows for the same id and allow a null last_date.
 */
export const catalogueAndEnrolments: Migration = {
  version: 3,
  name: 'the catalogue, families and students, enrolments',
  // SQL is read only when the step runs. The constant is declared further down, so using it while
  // the module loads would throw a ReferenceError. exec takes the whole script in one call, and
  // migrate wraps it in a transaction together with the new version number, so a failure in the
  // last statement undoes the first table too. The migration test hashes the stored text of these
  // statements, so even a reworded column shows there; a change to a table belongs in a later
  // step.
  up: (db) => db.exec(SQL),
}

/**
 * A CHECK passes on NULL, so an optional name_ar may be absent but not empty, as length 0 is out
 * of range. choose_n is set for 'pack_choice' and for no other kind. A phone has 8 to 16
 * characters, digits or plus signs. A slot stays within one day: 1320 to 1440 is 22:00 to
 * midnight, and 1380 to 60 is refused. A reason suggests at most one of suggest_c and suggest_bp,
 * and only for 'price'. An enrolment price below the list needs a reason: with list_c 5000, an
 * amount of 4000 without reason_id fails, while 5000 and 6000 pass.
 */
const SQL = `
CREATE TABLE category (
  id INTEGER PRIMARY KEY,
  name_fr TEXT NOT NULL CHECK (length(name_fr) BETWEEN 1 AND 80),
  name_ar TEXT CHECK (length(name_ar) BETWEEN 1 AND 80),
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1))
) STRICT;

CREATE TABLE offer (
  id INTEGER PRIMARY KEY,
  category_id INTEGER NOT NULL REFERENCES category (id),
  kind TEXT NOT NULL CHECK (kind IN ('subject', 'course', 'pack', 'pack_choice')),
  name_fr TEXT NOT NULL CHECK (length(name_fr) BETWEEN 1 AND 80),
  name_ar TEXT CHECK (length(name_ar) BETWEEN 1 AND 80),
  choose_n INTEGER CHECK (choose_n BETWEEN 1 AND 20),
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1)),
  CHECK ((choose_n IS NOT NULL) = (kind = 'pack_choice'))
) STRICT;

-- A pack's subjects stand in the order of their rowid, so this table keeps one.
CREATE TABLE pack_item (
  pack_id INTEGER NOT NULL REFERENCES offer (id),
  subject_id INTEGER NOT NULL REFERENCES offer (id),
  PRIMARY KEY (pack_id, subject_id),
  CHECK (pack_id <> subject_id)
) STRICT;

CREATE TABLE teacher (
  id INTEGER PRIMARY KEY,
  name TEXT NOT NULL CHECK (length(name) BETWEEN 1 AND 80),
  phone TEXT CHECK (length(phone) BETWEEN 8 AND 16 AND phone NOT GLOB '*[^0-9+]*'),
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1))
) STRICT;

CREATE TABLE class_group (
  id INTEGER PRIMARY KEY,
  offer_id INTEGER NOT NULL REFERENCES offer (id),
  name TEXT NOT NULL CHECK (length(name) BETWEEN 1 AND 80),
  room TEXT CHECK (length(room) BETWEEN 1 AND 40),
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1))
) STRICT;

CREATE TABLE group_slot (
  id INTEGER PRIMARY KEY,
  group_id INTEGER NOT NULL REFERENCES class_group (id),
  weekday INTEGER NOT NULL CHECK (weekday BETWEEN 1 AND 7),
  start_min INTEGER NOT NULL CHECK (start_min BETWEEN 0 AND 1439),
  end_min INTEGER NOT NULL CHECK (end_min BETWEEN 1 AND 1440),
  CHECK (end_min > start_min)
) STRICT;
CREATE INDEX group_slot_group ON group_slot (group_id);

CREATE TABLE reason (
  id INTEGER PRIMARY KEY,
  use TEXT NOT NULL CHECK (use IN ('price', 'due', 'receipt')),
  label_fr TEXT NOT NULL CHECK (length(label_fr) BETWEEN 1 AND 80),
  label_ar TEXT CHECK (length(label_ar) BETWEEN 1 AND 80),
  suggest_c INTEGER CHECK (suggest_c > 0),
  suggest_bp INTEGER CHECK (suggest_bp BETWEEN 1 AND 10000),
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1)),
  CHECK (suggest_c IS NULL OR suggest_bp IS NULL),
  CHECK (use = 'price' OR (suggest_c IS NULL AND suggest_bp IS NULL))
) STRICT;

CREATE TABLE offer_price (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  offer_id INTEGER NOT NULL REFERENCES offer (id),
  valid_from TEXT NOT NULL CHECK (valid_from GLOB ${DATE}),
  amount_c INTEGER NOT NULL CHECK (amount_c >= 0)
) STRICT;
CREATE INDEX offer_price_offer ON offer_price (offer_id, valid_from);
CREATE INDEX offer_price_seq ON offer_price (event_seq);

CREATE TABLE group_teacher (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  group_id INTEGER NOT NULL REFERENCES class_group (id),
  teacher_id INTEGER NOT NULL REFERENCES teacher (id),
  valid_from TEXT NOT NULL CHECK (valid_from GLOB ${DATE})
) STRICT;
CREATE INDEX group_teacher_group ON group_teacher (group_id, valid_from);
CREATE INDEX group_teacher_seq ON group_teacher (event_seq);

CREATE TABLE group_end (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  group_id INTEGER NOT NULL REFERENCES class_group (id),
  last_date TEXT CHECK (last_date GLOB ${DATE})
) STRICT;
CREATE INDEX group_end_group ON group_end (group_id);
CREATE INDEX group_end_seq ON group_end (event_seq);

CREATE TABLE payer (
  id INTEGER PRIMARY KEY,
  kind TEXT NOT NULL CHECK (kind IN ('family', 'self')),
  name TEXT NOT NULL CHECK (length(name) BETWEEN 1 AND 80),
  name_alt TEXT CHECK (length(name_alt) BETWEEN 1 AND 80),
  name_search TEXT NOT NULL,
  phone1 TEXT CHECK (length(phone1) BETWEEN 8 AND 16 AND phone1 NOT GLOB '*[^0-9+]*'),
  phone2 TEXT CHECK (length(phone2) BETWEEN 8 AND 16 AND phone2 NOT GLOB '*[^0-9+]*'),
  created_at_ms INTEGER NOT NULL,
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1))
) STRICT;
CREATE INDEX payer_phone1 ON payer (phone1);
CREATE INDEX payer_phone2 ON payer (phone2);

CREATE TABLE student (
  id INTEGER PRIMARY KEY,
  payer_id INTEGER NOT NULL REFERENCES payer (id),
  name TEXT NOT NULL CHECK (length(name) BETWEEN 1 AND 80),
  name_alt TEXT CHECK (length(name_alt) BETWEEN 1 AND 80),
  name_search TEXT NOT NULL,
  phone TEXT CHECK (length(phone) BETWEEN 8 AND 16 AND phone NOT GLOB '*[^0-9+]*'),
  created_at_ms INTEGER NOT NULL,
  archived INTEGER NOT NULL DEFAULT 0 CHECK (archived IN (0, 1))
) STRICT;
CREATE INDEX student_payer ON student (payer_id);
CREATE INDEX student_phone ON student (phone);

CREATE TABLE enrolment (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  student_id INTEGER NOT NULL REFERENCES student (id),
  offer_id INTEGER NOT NULL REFERENCES offer (id),
  start_date TEXT NOT NULL CHECK (start_date GLOB ${DATE}),
  first_period INTEGER NOT NULL CHECK (first_period >= 0),
  parts INTEGER NOT NULL CHECK (parts BETWEEN 1 AND 20),
  origin TEXT NOT NULL CHECK (origin IN ('typed', 'import'))
) STRICT;
CREATE INDEX enrolment_student ON enrolment (student_id);
CREATE INDEX enrolment_offer ON enrolment (offer_id);
CREATE INDEX enrolment_seq ON enrolment (event_seq);

CREATE TABLE enrolment_price (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  enrolment_id INTEGER NOT NULL REFERENCES enrolment (id),
  from_period INTEGER NOT NULL CHECK (from_period >= 0),
  amount_c INTEGER NOT NULL CHECK (amount_c >= 0),
  list_c INTEGER NOT NULL CHECK (list_c >= 0),
  reason_id INTEGER REFERENCES reason (id),
  CHECK (amount_c >= list_c OR reason_id IS NOT NULL)
) STRICT;
CREATE INDEX enrolment_price_enrolment ON enrolment_price (enrolment_id);
CREATE INDEX enrolment_price_seq ON enrolment_price (event_seq);

CREATE TABLE enrolment_group (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  enrolment_id INTEGER NOT NULL REFERENCES enrolment (id),
  group_id INTEGER NOT NULL REFERENCES class_group (id),
  from_date TEXT NOT NULL CHECK (from_date GLOB ${DATE})
) STRICT;
CREATE INDEX enrolment_group_enrolment ON enrolment_group (enrolment_id);
CREATE INDEX enrolment_group_group ON enrolment_group (group_id);
CREATE INDEX enrolment_group_seq ON enrolment_group (event_seq);

CREATE TABLE enrolment_group_end (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  enrolment_group_id INTEGER NOT NULL REFERENCES enrolment_group (id),
  last_date TEXT CHECK (last_date GLOB ${DATE})
) STRICT;
CREATE INDEX enrolment_group_end_attendance ON enrolment_group_end (enrolment_group_id);
CREATE INDEX enrolment_group_end_seq ON enrolment_group_end (event_seq);

CREATE TABLE enrolment_end (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  enrolment_id INTEGER NOT NULL REFERENCES enrolment (id),
  last_date TEXT CHECK (last_date GLOB ${DATE})
) STRICT;
CREATE INDEX enrolment_end_enrolment ON enrolment_end (enrolment_id);
CREATE INDEX enrolment_end_seq ON enrolment_end (event_seq);

CREATE TABLE enrolment_cancel (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  enrolment_id INTEGER NOT NULL UNIQUE REFERENCES enrolment (id),
  reason_id INTEGER REFERENCES reason (id)
) STRICT;
CREATE INDEX enrolment_cancel_seq ON enrolment_cancel (event_seq);
${appendOnly('offer_price')}
${appendOnly('group_teacher')}
${appendOnly('group_end')}
${appendOnly('enrolment')}
${appendOnly('enrolment_price')}
${appendOnly('enrolment_group')}
${appendOnly('enrolment_group_end')}
${appendOnly('enrolment_end')}
${appendOnly('enrolment_cancel')}
`
