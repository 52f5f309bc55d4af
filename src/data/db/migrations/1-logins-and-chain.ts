/*
 * Creates the tables for logins, recovery and settings, and the event table, in which each row
 * carries the hash of the row before it. health_write_test points at event.seq, so a write to it
 * takes a number, inserts its row under that number and adds the event row last, in one
 * transaction.
 */
import { appendOnly, DATE, type Migration } from './migration.ts'

export const loginsAndChain: Migration = {
  version: 1,
  name: 'logins, settings and the chain',
  up: (db) => db.exec(SQL),
}

/**
 * event_link accepts only the highest seq plus one, with a prev_hash equal to the hash of that
 * last row: after row 41 comes 42, while 43 aborts. An empty table takes seq 1 with 'GENESIS'. The
 * trigger compares stored hashes and computes none, so working out the hash is left to the caller.
 * recovery holds at most one row, since its id must be 1.
 */
const SQL = `
CREATE TABLE meta (
  key TEXT NOT NULL PRIMARY KEY,
  value TEXT NOT NULL
) STRICT;

CREATE TABLE app_user (
  id INTEGER PRIMARY KEY,
  role TEXT NOT NULL UNIQUE CHECK (role IN ('admin', 'secretary')),
  name TEXT NOT NULL CHECK (length(name) BETWEEN 1 AND 80),
  pw_hash TEXT NOT NULL,
  failed_count INTEGER NOT NULL DEFAULT 0 CHECK (failed_count >= 0),
  locked_until_ms INTEGER NOT NULL DEFAULT 0,
  created_at_ms INTEGER NOT NULL,
  pw_changed_at_ms INTEGER NOT NULL
) STRICT;

CREATE TABLE recovery (
  id INTEGER PRIMARY KEY CHECK (id = 1),
  code_hash TEXT NOT NULL,
  issued_at_ms INTEGER NOT NULL,
  confirmed INTEGER NOT NULL DEFAULT 0 CHECK (confirmed IN (0, 1)),
  failed_count INTEGER NOT NULL DEFAULT 0 CHECK (failed_count >= 0),
  locked_until_ms INTEGER NOT NULL DEFAULT 0
) STRICT;

CREATE TABLE setting (
  key TEXT NOT NULL PRIMARY KEY,
  value TEXT NOT NULL
) STRICT;

-- The hash chain: one row for each write. Chained rows name theirs by a reference that is tested
-- at the commit, since a write inserts its own rows first and this one last.
CREATE TABLE event (
  seq INTEGER PRIMARY KEY,
  at_ms INTEGER NOT NULL,
  biz_date TEXT NOT NULL CHECK (biz_date GLOB ${DATE}),
  user_id INTEGER REFERENCES app_user (id),
  kind TEXT NOT NULL,
  client_id TEXT NOT NULL UNIQUE,
  req_hash TEXT NOT NULL,
  detail TEXT NOT NULL,
  prev_hash TEXT NOT NULL,
  hash TEXT NOT NULL
) STRICT;

CREATE TRIGGER event_link BEFORE INSERT ON event
BEGIN
  SELECT RAISE(ABORT, 'chain: a write must take the next sequence number')
  WHERE NEW.seq IS NOT (SELECT coalesce(max(seq), 0) + 1 FROM event);
  SELECT RAISE(ABORT, 'chain: a write must link to the last one')
  WHERE NEW.prev_hash IS NOT coalesce((SELECT hash FROM event ORDER BY seq DESC LIMIT 1), 'GENESIS');
END;

CREATE TABLE health_write_test (
  event_seq INTEGER PRIMARY KEY REFERENCES event (seq) DEFERRABLE INITIALLY DEFERRED,
  n INTEGER NOT NULL
) STRICT;
${appendOnly('event')}
${appendOnly('health_write_test')}
`
