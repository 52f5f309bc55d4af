import { type NodeSqliteDb, openMemoryDb } from './adapter.ts'
import { migrate } from './migrate.ts'

/** Tables, indexes and triggers, each told by its type and name: "trigger event_link". */
export interface ShapeCheck {
  ok: boolean
  extra: string[]
  missing: string[]
  changed: string[]
}

/** Tells whether somebody added, removed or altered a table, an index or a trigger by hand. */
export function checkShape(db: NodeSqliteDb): ShapeCheck {
  expected ??= expectedShape()
  const wanted = expected
  const found = shapeOf(db)
  const extra = [...found.keys()].filter((name) => !wanted.has(name))
  const missing = [...wanted.keys()].filter((name) => !found.has(name))
  const changed = [...found.keys()].filter(
    (name) => wanted.has(name) && wanted.get(name) !== found.get(name),
  )
  return { ok: extra.length + missing.length + changed.length === 0, extra, missing, changed }
}

type Shape = ReadonlyMap<string, string>

let expected: Shape | undefined

/** What the migrations make of an empty database. */
function expectedShape(): Shape {
  const db = openMemoryDb()
  try {
    migrate(db)
    return shapeOf(db)
  } finally {
    db.close()
  }
}

function shapeOf(db: NodeSqliteDb): Shape {
  const objects = db.all<{ object: string; content: string }>(
    `SELECT type || ' ' || name AS object, tbl_name || char(10) || coalesce(sql, '') AS content
     FROM sqlite_master
     WHERE name NOT GLOB 'sqlite_stat*'
     ORDER BY type, name`,
  )
  return new Map(objects.map(({ object, content }) => [object, content]))
}
