import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Entries } from './source.ts'

/**
 * From which entry to which the days asked for reach, within these bounds. Entries of other days may
 * lie among them, where the PC's clock was set back.
 */
export function entriesOfDays(
  db: NodeSqliteDb,
  isAsked: (day: string) => boolean,
  within: Entries,
): Entries | undefined {
  const asked = [...daysOf(db)]
    .filter(([day]) => isAsked(day))
    .map(([, entries]) => entries)
    .filter(({ first, last }) => last >= within.first && first <= within.last)
  if (asked.length === 0) return undefined
  return {
    first: Math.max(within.first, Math.min(...asked.map(({ first }) => first))),
    last: Math.min(within.last, Math.max(...asked.map(({ last }) => last))),
  }
}

/**
 * From which entry to which each day has some. The chain has no index of its days, and going through
 * ten years of it takes longer than all the rest: it is done once, then only for what is new.
 */
export function daysOf(db: NodeSqliteDb): ReadonlyMap<string, Entries> {
  const known = KNOWN.get(db) ?? { upTo: 0, days: new Map<string, Entries>() }
  KNOWN.set(db, known)
  const added = db.all<Entries & { day: string }>(
    `SELECT biz_date AS day, min(seq) AS first, max(seq) AS last
     FROM event
     WHERE seq > ?
     GROUP BY biz_date`,
    [known.upTo],
  )
  for (const { day, first, last } of added) {
    known.days.set(day, { first: known.days.get(day)?.first ?? first, last })
    known.upTo = Math.max(known.upTo, last)
  }
  return known.days
}

const KNOWN = new WeakMap<NodeSqliteDb, { upTo: number; days: Map<string, Entries> }>()
