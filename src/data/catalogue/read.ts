/*
 * Builds the answer that `catalogue.get` and each catalogue write give: the rows of the lists,
 * with offers and groups filled out by what is in force. The date is read once, so the prices,
 * fees and teachers of one answer hold for the same day. Dated values come both as the one in
 * force and as their full history. The secretary's right to edit is read here too, and
 * `requireMayEdit` goes by the same function.
 */
import type { Catalogue, DatedAmount, GroupTeacherFrom } from '../../shared/answers/catalogue.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import {
  attendingByGroup,
  feeOn,
  groupLastDate,
  listPriceOn,
  teacherOn,
} from '../lookup/in-force.ts'
import { groupSlots, itemsOf, packItems } from '../lookup/items.ts'
import { todayOf } from '../now.ts'
import type { Service } from '../service.ts'

/** The whole catalogue as it stands today. */
export function catalogueOf(ctx: Service): Catalogue {
  const { db } = ctx
  const today = todayOf(ctx)
  // Counted for all groups in one call; a group missing from the map has nobody attending and
  // shows 0 below.
  const attending = attendingByGroup(db, today)
  return {
    categories: itemsOf(db, 'category'),
    offers: itemsOf(db, 'offer').map((offer) => ({
      ...offer,
      items: packItems(db, offer.id),
      priceC: listPriceOn(db, offer.id, today),
      prices: pricesOf(db, offer.id),
      feeC: feeOn(db, offer.id, today),
      fees: feesOf(db, offer.id),
    })),
    groups: itemsOf(db, 'class_group').map((group) => ({
      ...group,
      slots: groupSlots(db, group.id),
      teacherId: teacherOn(db, group.id, today),
      teachers: teachersOf(db, group.id),
      lastDate: groupLastDate(db, group.id),
      attending: attending.get(group.id) ?? 0,
    })),
    teachers: itemsOf(db, 'teacher'),
    reasons: itemsOf(db, 'reason'),
    expenseKinds: itemsOf(db, 'expense_kind'),
    banks: itemsOf(db, 'bank'),
    secretaryMayEdit: secretaryMayEdit(ctx),
    today,
  }
}

export const SECRETARY_MAY_EDIT = 'catalogue.secretaryMayEdit'

/**
 * Only a stored `true` grants the right. A setting never made, or one that holds anything else,
 * counts as no.
 */
export const secretaryMayEdit = (ctx: Service) =>
  ctx.getSetting<unknown>(SECRETARY_MAY_EDIT, false) === true

/**
 * Includes amounts whose date is still ahead. For equal dates the higher id, entered later, comes
 * first; the time of entry is taken from the joined event.
 */
const pricesOf = (db: NodeSqliteDb, offerId: number) =>
  db.all<DatedAmount>(
    `SELECT valid_from AS validFrom, amount_c AS amountC, at_ms AS atMs
     FROM offer_price
     JOIN event ON seq = event_seq
     WHERE offer_id = ?
     ORDER BY valid_from DESC, id DESC`,
    [offerId],
  )

const feesOf = (db: NodeSqliteDb, offerId: number) =>
  db.all<DatedAmount>(
    `SELECT valid_from AS validFrom, amount_c AS amountC, at_ms AS atMs
     FROM offer_fee
     JOIN event ON seq = event_seq
     WHERE offer_id = ?
     ORDER BY valid_from DESC, id DESC`,
    [offerId],
  )

/**
 * Needs no join with the event, as this history does not give the time of entry.
 */
const teachersOf = (db: NodeSqliteDb, groupId: number) =>
  db.all<GroupTeacherFrom>(
    `SELECT teacher_id AS teacherId, valid_from AS validFrom
     FROM group_teacher
     WHERE group_id = ?
     ORDER BY valid_from DESC, id DESC`,
    [groupId],
  )
