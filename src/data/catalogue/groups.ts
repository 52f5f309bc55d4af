/*
 * Saves class groups with their weekly slots, sets who teaches a group from a date, and sets or
 * lifts its end. Each function gives `catalogueWrite` a plan that checks the input first and
 * leaves the SQL to `run`. Teachers and ends are added as rows under the entry's `seq`, and once
 * such a row is in place, the teacher rows and dues that rest on it are settled again.
 */
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { Slot } from '../../shared/types/rules.ts'
import { settleDuesOfGroup, waivedDetail } from '../dues/write-dues.ts'
import { attendingFrom, groupLastDate } from '../lookup/in-force.ts'
import { groupSlots, requireCurrentItem, requireItem } from '../lookup/items.ts'
import { nextId } from '../planned-write.ts'
import { secretaryWindow } from '../role.ts'
import type { Service } from '../service.ts'
import { dayAfterEarlierEnd, scopeOfGroup, settleTeacherRows } from '../teachers/settle.ts'
import { catalogueWrite, difference, requireMayEdit } from './write.ts'

export function saveGroup(input: Input<'catalogue.saveGroup'>, ctx: Service) {
  const { db } = ctx
  const { offerId, name, room, archived } = input
  return catalogueWrite(ctx, 'catalogue.group_saved', input, ({ today }) => {
    const before = input.id === null ? undefined : requireItem(db, 'class_group', input.id)
    // The secretary always keeps the timetable, whoever keeps the catalogue.
    if (!before || before.archived !== archived) requireMayEdit(ctx)
    // A group stays with the offer it was made for, and the update below leaves `offer_id` out
    // accordingly.
    if (before && before.offerId !== offerId) throw new AppFailure('in_use')
    const offer = requireItem(db, 'offer', offerId)
    if (offer.kind !== 'subject' && offer.kind !== 'course') throw new AppFailure('wrong_kind')
    // Only a new group needs a current offer. An existing one can still be edited or archived
    // after its offer was.
    if (!before && offer.archived) throw new AppFailure('archived')
    const archives = before && !before.archived && archived
    // Students who start later count too, so a group whose first student begins next week is
    // refused. Saving a group that is already archived skips this.
    if (archives && attendingFrom(db, before.id, today) > 0) throw new AppFailure('in_use')

    const id = before?.id ?? nextId(db, 'class_group')
    // `difference` compares lists by their JSON, where order matters, so the slots are put in one
    // order however they were typed.
    const slots = input.slots.toSorted(inOrderOfTheWeek)
    const saved = { name, room, slots, archived }
    return {
      detail: {
        groupId: id,
        offerId,
        ...difference(before && { ...before, slots: groupSlots(db, id) }, saved),
      },
      run: () => {
        db.run(
          `INSERT INTO class_group (id, offer_id, name, room, archived)
           VALUES (:id, :offerId, :name, :room, :archived)
           ON CONFLICT (id) DO UPDATE
           SET name = excluded.name, room = excluded.room, archived = excluded.archived`,
          { id, offerId, name, room, archived },
        )
        // The whole timetable is written anew, so a slot missing from the input is dropped and an
        // empty list clears it.
        db.run('DELETE FROM group_slot WHERE group_id = ?', [id])
        for (const slot of slots) {
          db.run(
            `INSERT INTO group_slot (group_id, weekday, start_min, end_min)
             VALUES (:id, :weekday, :startMin, :endMin)`,
            { id, ...slot },
          )
        }
      },
    }
  })
}

const inOrderOfTheWeek = (a: Slot, b: Slot) =>
  a.weekday - b.weekday || a.startMin - b.startMin || a.endMin - b.endMin

/**
 * Days before and after today, both ends included, in which a secretary may date a teacher: on
 * 2026-09-15, from 2026-09-08 to 2026-10-15.
 */
const TEACHER_WINDOW = { back: 7, ahead: 30 }

export function setGroupTeacher(input: Input<'catalogue.setGroupTeacher'>, ctx: Service) {
  const { db } = ctx
  const { groupId, teacherId, validFrom } = input
  return catalogueWrite(ctx, 'catalogue.group_teacher_set', input, ({ today }) => {
    requireItem(db, 'class_group', groupId)
    // The teacher must not be archived, whereas the group need only exist.
    requireCurrentItem(db, 'teacher', teacherId)
    secretaryWindow(ctx, today, validFrom, TEACHER_WINDOW)
    return {
      detail: { groupId, teacherId, validFrom },
      run: (seq) => {
        db.run(
          `INSERT INTO group_teacher (event_seq, group_id, teacher_id, valid_from)
           VALUES (:seq, :groupId, :teacherId, :validFrom)`,
          { seq, groupId, teacherId, validFrom },
        )
        // Has to follow the insert, so that settling finds the new teacher in place.
        settleTeacherRows(ctx, seq, today, scopeOfGroup(db, groupId, validFrom))
      },
    }
  })
}

/** Ends a group, or takes its end back with null. What its students owe and paid for follows. */
export function setGroupEnd(input: Input<'catalogue.setGroupEnd'>, ctx: Service) {
  const { db } = ctx
  const { groupId, lastDate } = input
  return catalogueWrite(ctx, 'catalogue.group_end_set', input, ({ today }) => {
    requireItem(db, 'class_group', groupId)
    // Worked out before `run` inserts the new end, since `groupLastDate` would then answer that
    // one and the old end would be lost for the comparison.
    const changedFrom = dayAfterEarlierEnd(lastDate, groupLastDate(db, groupId))
    return {
      detail: { groupId, lastDate },
      run: (seq) => {
        db.run(
          `INSERT INTO group_end (event_seq, group_id, last_date)
           VALUES (:seq, :groupId, :lastDate)`,
          { seq, groupId, lastDate },
        )
        // With no day to start from, the teacher rows are left alone. The dues are settled in
        // either case.
        if (changedFrom !== null) {
          // A session held after the end was held all the same.
          const { receiptLineIds } = scopeOfGroup(db, groupId, changedFrom)
          settleTeacherRows(ctx, seq, today, { receiptLineIds, sessionIds: [] })
        }
        return waivedDetail(ctx, settleDuesOfGroup(ctx, seq, groupId, today), today)
      },
    }
  })
}
