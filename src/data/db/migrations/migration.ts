import type { NodeSqliteDb } from '../adapter.ts'

/**
 * One step of the stored format. Once released, its statements are data: SQLite keeps their text,
 * blanks included, and a database whose text differs from the program's counts as tampered with.
 * So a correction is always a further migration. Only the comments between two statements are free.
 */
export interface Migration {
  version: number
  name: string
  up: (db: NodeSqliteDb) => void
}

/** The shape of a date and of a month, for `GLOB`. Whether the day exists is not the database's question. */
export const DATE = `'[0-9][0-9][0-9][0-9]-[0-9][0-9]-[0-9][0-9]'`
export const MONTH = `'[0-9][0-9][0-9][0-9]-[01][0-9]'`

/** A row of such a table is corrected by a further row, never by changing or removing it. */
export const appendOnly = (table: string) => `
CREATE TRIGGER ${table}_no_update BEFORE UPDATE ON ${table}
BEGIN
  SELECT RAISE(ABORT, 'append-only: a row of ${table} is never changed');
END;

CREATE TRIGGER ${table}_no_delete BEFORE DELETE ON ${table}
BEGIN
  SELECT RAISE(ABORT, 'append-only: a row of ${table} is never removed');
END;
`
