import { AppFailure } from '../../shared/errors.ts'
import { type Items, requireItem } from '../lookup/items.ts'
import type { Now } from '../now.ts'
import { nextId, type Plan, plannedWrite } from '../planned-write.ts'
import { roleOf } from '../role.ts'
import type { Service } from '../service.ts'
import { catalogueOf, secretaryMayEdit } from './read.ts'

export const catalogueWrite = <Request extends { clientId: string }>(
  ctx: Service,
  kind: string,
  input: Request,
  plan: (now: Now) => Plan,
  personalFields?: readonly (keyof Omit<Request, 'clientId'>)[],
) => plannedWrite(ctx, kind, input, plan, () => catalogueOf(ctx), personalFields)

export function requireMayEdit(ctx: Service): void {
  if (roleOf(ctx) !== 'admin' && !secretaryMayEdit(ctx)) {
    throw new AppFailure('catalogue_admin_only')
  }
}

/** The save of an item whose row is all there is of it: made where `id` is null, else changed. */
export function itemSaved<
  Table extends 'category' | 'teacher' | 'expense_kind' | 'bank' | 'reason',
>(
  { db }: Service,
  table: Table,
  idField: string,
  input: Omit<Items[Table], 'id'> & { id: number | null; clientId: string },
  sql: string,
): Plan {
  const { id: given, clientId: _, ...fields } = input
  const before = given === null ? undefined : requireItem(db, table, given)
  const id = given ?? nextId(db, table)
  return {
    detail: { [idField]: id, ...difference(before, fields) },
    run: () => {
      db.run(sql, { ...fields, id })
    },
  }
}

/** What an entry tells of a save: was the item new, and which of these fields changed? */
export function difference<Fields extends object>(
  before: { [Field in keyof Fields]: unknown } | undefined,
  after: Fields,
) {
  const fields = Object.keys(after) as (keyof Fields)[]
  return {
    created: !before,
    changed: before
      ? fields.filter((field) => JSON.stringify(before[field]) !== JSON.stringify(after[field]))
      : [],
  }
}
