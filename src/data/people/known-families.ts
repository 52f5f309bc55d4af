import type { PayerRow, SearchHit, StudentRow } from '../../shared/answers/people.ts'
import { searchKey } from '../../shared/search.ts'
import { chainHead } from '../chain.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Service } from '../service.ts'

/** A family as a search looks at it. */
export interface KnownFamily {
  hit: SearchHit
  /** Of every name in it, in both scripts, the payer's own first. */
  keys: string[]
  /** The same keys as one text in which each word stands behind a space. */
  words: string
  phones: string[]
}

interface Known {
  db: NodeSqliteDb | null
  /** The last entry that the families were read after. */
  seq: number
  families: Map<number, KnownFamily>
}

/**
 * Every family, kept in memory. A search looks inside words, where no index of the database helps,
 * so it would take longer with each year; this way it reads only what was saved since the last one.
 */
export function knownFamilies(ctx: Service): Iterable<KnownFamily> {
  const { db } = ctx
  const known = ctx.state<Known>('people.known', () => ({ db: null, seq: 0, families: new Map() }))
  if (known.db !== db) Object.assign(known, { db, seq: 0, families: new Map() })

  const { seq } = chainHead(db)
  const payerIds = known.seq === 0 ? allPayers(db) : payersSavedAfter(db, known.seq)
  for (const payerId of payerIds) known.families.delete(payerId)
  for (const hit of hitsOf(db, payerIds)) known.families.set(hit.payer.id, knownFamily(hit))
  known.seq = seq
  return known.families.values()
}

const allPayers = (db: NodeSqliteDb) =>
  db.all<{ id: number }>('SELECT id FROM payer').map(({ id }) => id)

function payersSavedAfter(db: NodeSqliteDb, seq: number): number[] {
  const saved = db.all<{ payerId: number | null }>(
    `SELECT detail ->> 'payerId' AS payerId
     FROM event
     WHERE seq > ? AND kind IN ('people.family_saved', 'people.student_saved', 'import.done')`,
    [seq],
  )
  const payerIds = saved.map(({ payerId }) => payerId)
  // An import names none of the many families that it brought.
  return payerIds.includes(null) ? allPayers(db) : (payerIds as number[])
}

function hitsOf(db: NodeSqliteDb, payerIds: number[]): SearchHit[] {
  if (payerIds.length === 0) return []
  const ids = JSON.stringify(payerIds)
  const payers = db.all<PayerRow>(
    `SELECT id, kind, name, name_alt AS nameAlt, phone1, phone2
     FROM payer
     WHERE archived = 0 AND id IN (SELECT value FROM json_each(?))`,
    [ids],
  )
  const students = db.all<StudentRow>(
    `SELECT id, payer_id AS payerId, name, name_alt AS nameAlt, phone
     FROM student
     WHERE archived = 0 AND payer_id IN (SELECT value FROM json_each(?))
     ORDER BY id`,
    [ids],
  )
  const byPayer = Map.groupBy(students, ({ payerId }) => payerId)
  return payers.map((payer) => ({ payer, students: byPayer.get(payer.id) ?? [] }))
}

function knownFamily(hit: SearchHit): KnownFamily {
  const people = [hit.payer, ...hit.students]
  const keys = people.flatMap(keysOf)
  return { hit, keys, words: ` ${keys.join(' ')}`, phones: people.flatMap(phonesOf) }
}

/** A name that isn't there, or holds no letter, has an empty key. */
export const keysOf = ({ name, nameAlt }: Named) => [searchKey(name), searchKey(nameAlt ?? '')]

/** The keys that say who somebody is: an empty one says nothing. */
export const nameKeysOf = (person: Named) => keysOf(person).filter((key) => key !== '')

type Named = Pick<PayerRow, 'name' | 'nameAlt'>

export const phonesOf = (person: PayerRow | StudentRow) =>
  ('kind' in person ? [person.phone1, person.phone2] : [person.phone])
    .filter((phone) => phone !== null)
    .map(digitsOf)

/** A stored number has at most one "+", at its start. */
export const digitsOf = (phone: string) => phone.replace('+', '')
