/*
 * Adds an index on event.kind, so step 1 must have run.
 */
import type { Migration } from './migration.ts'

export const entriesByKind: Migration = {
  version: 2,
  name: 'entries of one kind found without reading the whole chain',
  up: (db) => db.exec('CREATE INDEX event_kind ON event (kind)'),
}
