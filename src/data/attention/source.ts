import * as z from 'zod'

import type {
  AttentionFacts,
  AttentionFields,
  AttentionKind,
} from '../../shared/answers/attention.ts'
import type { Role } from '../../shared/types/access.ts'
import { isoDate } from '../../shared/types/rules.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { parseRecord } from '../parse-record.ts'

/** The numbers of the first and the last entry to look at. */
export interface Entries {
  first: number
  last: number
}

/** What a source tells of an item. The other fields are those of its entry, or null. */
export type Told = {
  [Kind in AttentionKind]: Partial<AttentionFields> & { kind: Kind; facts: AttentionFacts[Kind] }
}[AttentionKind]

export type Found = Told & {
  seq: number
  /** Its place among the items of its entry: 0 unless told. */
  place?: number
}

/** A row that names its columns as the item does: some of its own fields, then the facts. */
export type Row<Kind extends AttentionKind, Field extends keyof AttentionFields> = Pick<
  AttentionFields,
  'seq' | Field
> &
  AttentionFacts[Kind]

interface Entry {
  seq: number
  kind: string
  detail: string
  /** Whose entry it is; null when nobody was logged in. */
  role: Role | null
}

export const entriesOfKinds = (
  db: NodeSqliteDb,
  { first, last }: Entries,
  kinds: readonly string[],
) =>
  db.all<Entry>(
    `SELECT event.seq, event.kind, event.detail, app_user.role
     FROM event
     LEFT JOIN app_user ON app_user.id = event.user_id
     WHERE event.kind IN (SELECT value FROM json_each(:kinds))
       AND event.seq BETWEEN :first AND :last
     ORDER BY event.seq`,
    { kinds: JSON.stringify(kinds), first, last },
  )

/** Reads an entry's detail by a rule made of the fields below, which refuses nothing. */
export const readDetail = <Rule extends z.ZodType>(detail: string, rule: Rule) =>
  parseRecord(detail, rule) ?? rule.parse({})

// An entry of another release may lack a field or hold something else in it: null then.

export const whole = z.int().nullable().catch(null)
export const text = z.string().nullable().catch(null)
export const day = isoDate.nullable().catch(null)
export const yesOrNo = z.boolean().nullable().catch(null)
export const oneOf = <const Text extends string>(texts: readonly Text[]) =>
  z.enum(texts).nullable().catch(null)

/** Without what is of another type; empty where there is no list. */
export const listOf = <Item>(rule: z.ZodType<Item | null>) =>
  z
    .array(rule)
    .catch([])
    .transform((items) => items.filter((item) => item !== null))
