import type {
  CatalogueCategory,
  CatalogueGroup,
  CatalogueListItem,
  CatalogueOffer,
  CatalogueReason,
  CatalogueTeacher,
} from '../../shared/answers/catalogue.ts'
import { AppFailure, type ErrorCode } from '../../shared/errors.ts'
import type { ReasonUse } from '../../shared/types/limits.ts'
import type { Slot } from '../../shared/types/rules.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import type { Service } from '../service.ts'

/** What the row itself says of an item; the rest of it stands in tables of its own. */
export interface Items {
  category: CatalogueCategory
  offer: Omit<CatalogueOffer, 'items' | 'priceC' | 'prices' | 'feeC' | 'fees'>
  class_group: Pick<CatalogueGroup, 'id' | 'offerId' | 'name' | 'room' | 'archived'>
  teacher: CatalogueTeacher
  reason: CatalogueReason
  expense_kind: CatalogueListItem
  bank: CatalogueListItem
}

const COLUMNS: Record<keyof Items, string> = {
  category: 'id, name_fr AS nameFr, name_ar AS nameAr, archived',
  offer: `id, category_id AS categoryId, kind, name_fr AS nameFr, name_ar AS nameAr,
    choose_n AS chooseN, archived`,
  class_group: 'id, offer_id AS offerId, name, room, archived',
  teacher: 'id, name, phone, archived',
  reason: `id, use, label_fr AS labelFr, label_ar AS labelAr,
    suggest_c AS suggestC, suggest_bp AS suggestBp, archived`,
  expense_kind: 'id, label_fr AS labelFr, label_ar AS labelAr, archived',
  bank: 'id, label_fr AS labelFr, label_ar AS labelAr, archived',
}

export const itemsOf = <Table extends keyof Items>(db: NodeSqliteDb, table: Table) =>
  db.all<Items[Table]>(`SELECT ${COLUMNS[table]} FROM ${table} ORDER BY id`).map(withTrueOrFalse)

/** An item of the catalogue, archived or not; refused with "not_found" where there is none. */
export function requireItem<Table extends keyof Items>(
  db: NodeSqliteDb,
  table: Table,
  id: number,
): Items[Table] {
  const item = db.get<Items[Table]>(`SELECT ${COLUMNS[table]} FROM ${table} WHERE id = ?`, [id])
  if (!item) throw new AppFailure('not_found')
  return withTrueOrFalse(item)
}

/** An item that may still be chosen: an archived one is refused. */
export function requireCurrentItem<Table extends keyof Items>(
  db: NodeSqliteDb,
  table: Table,
  id: number,
): Items[Table] {
  const item = requireItem(db, table, id)
  if (item.archived) throw new AppFailure('archived')
  return item
}

/** A reason that may be given for this use; one of another use is refused with `wrongUse`. */
export function requireReason(
  { db }: Service,
  reasonId: number,
  use: ReasonUse,
  wrongUse: ErrorCode = 'invalid_input',
): void {
  const reason = requireItem(db, 'reason', reasonId)
  if (reason.use !== use) throw new AppFailure(wrongUse)
  if (reason.archived) throw new AppFailure('archived')
}

/** The database keeps a yes as 1 and a no as 0. */
const withTrueOrFalse = <Item extends { archived: boolean }>(item: Item): Item => ({
  ...item,
  archived: Boolean(item.archived),
})

/** The subjects of a pack, in the order in which they were given. */
export const packItems = (db: NodeSqliteDb, packId: number) =>
  db
    .all<{ subjectId: number }>(
      // The key's index would answer in the order of the ids.
      'SELECT subject_id AS subjectId FROM pack_item WHERE pack_id = ? ORDER BY rowid',
      [packId],
    )
    .map(({ subjectId }) => subjectId)

/** A group's lessons in the order of the week. */
export const groupSlots = (db: NodeSqliteDb, groupId: number) =>
  db.all<Slot>(
    `SELECT weekday, start_min AS startMin, end_min AS endMin
     FROM group_slot
     WHERE group_id = ?
     ORDER BY weekday, start_min, end_min, id`,
    [groupId],
  )
