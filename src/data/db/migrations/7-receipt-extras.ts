/*
 * Adds versions of the centre's details with their logos, and a number from which a year's
 * receipts may start. centre_details points at a logo by its hash, and that reference is not
 * deferred, so the logo row goes in first. The trigger on receipt_counter reads receipt_start,
 * which is why a year's start has to be stored before its first counter row or receipt.
 */
import { appendOnly, type Migration } from './migration.ts'

export const receiptExtras: Migration = {
  version: 7,
  name: 'receipt extras: dated centre details and a starting receipt number',
  up: (db) => db.exec(SQL),
}

/**
 * With a receipt_start row of 1200 for 2027, the first counter row of 2027 must hold 1200; a year
 * without such a row must begin at 1. A second start for the same year gets past
 * receipt_start_first and fails on UNIQUE. A 'before' row is taken only while centre_details is
 * empty, and since its rows are never removed, that happens once at most. centre_logo has no
 * event_seq, so the chain covers a logo through logo_sha256 in centre_details.
 */
const SQL = `
CREATE TABLE centre_logo (
  sha256 TEXT NOT NULL PRIMARY KEY CHECK (length(sha256) = 64 AND sha256 NOT GLOB '*[^0-9a-f]*'),
  png BLOB NOT NULL CHECK (length(png) > 8)
) STRICT;

-- The tests are loose on purpose: the first row copies what an older release kept, and must not fail.
CREATE TABLE centre_details (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  scope TEXT NOT NULL CHECK (scope IN ('before', 'from')),
  name TEXT NOT NULL CHECK (length(name) >= 1),
  address TEXT,
  phone TEXT,
  ice TEXT,
  if_no TEXT,
  rc TEXT,
  patente TEXT,
  cnss TEXT,
  authorisation TEXT,
  footer_fr TEXT CHECK (length(footer_fr) BETWEEN 1 AND 300),
  footer_ar TEXT CHECK (length(footer_ar) BETWEEN 1 AND 300),
  logo_sha256 TEXT REFERENCES centre_logo (sha256)
) STRICT;
CREATE INDEX centre_details_seq ON centre_details (event_seq);

CREATE TRIGGER centre_details_before_first BEFORE INSERT ON centre_details
WHEN NEW.scope = 'before' AND EXISTS (SELECT 1 FROM centre_details)
BEGIN
  SELECT RAISE(ABORT, 'centre_details: the details before the first change come first, once');
END;

CREATE TABLE receipt_start (
  id INTEGER PRIMARY KEY,
  event_seq INTEGER NOT NULL REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  year INTEGER NOT NULL UNIQUE CHECK (year BETWEEN 2000 AND 2099),
  last_no INTEGER NOT NULL CHECK (last_no BETWEEN 1 AND 99999)
) STRICT;
CREATE INDEX receipt_start_seq ON receipt_start (event_seq);

-- These two look at a year's first row alone. Every payment inserts its year again, and SQLite runs
-- the insert's triggers before it turns the insert into an update.
CREATE TRIGGER receipt_start_first BEFORE INSERT ON receipt_start
WHEN NOT EXISTS (SELECT 1 FROM receipt_start WHERE year = NEW.year)
  AND (
    EXISTS (SELECT 1 FROM receipt_counter WHERE year = NEW.year)
    OR EXISTS (SELECT 1 FROM receipt WHERE year = NEW.year)
  )
BEGIN
  SELECT RAISE(ABORT, 'receipt_start: this year has a receipt already');
END;

CREATE TRIGGER receipt_counter_start BEFORE INSERT ON receipt_counter
WHEN NOT EXISTS (SELECT 1 FROM receipt_counter WHERE year = NEW.year)
  AND NEW.last_no IS NOT coalesce((SELECT last_no FROM receipt_start WHERE year = NEW.year), 1)
BEGIN
  SELECT RAISE(ABORT, 'receipt numbers: a year starts at 1 or at the number of its paper book');
END;

CREATE TRIGGER receipt_six_digits BEFORE INSERT ON receipt
WHEN NEW.no > 999999
BEGIN
  SELECT RAISE(ABORT, 'receipt numbers: six digits at most (999999)');
END;
${appendOnly('centre_logo')}
${appendOnly('centre_details')}
${appendOnly('receipt_start')}
`
