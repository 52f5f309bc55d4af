/*
 * Saves the plain lists of the catalogue: categories, teachers, expense kinds, banks and reasons.
 * Each function gives `itemSaved` a table and an upsert, and gets back a plan with the entry's
 * detail and the write. The input's fields are bound by name, so the parameters in the SQL must
 * match them. Categories, teachers and reasons first ask for the right to edit; expense kinds and
 * banks do not.
 */
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { requireItem } from '../lookup/items.ts'
import type { Service } from '../service.ts'
import { catalogueWrite, itemSaved, requireMayEdit } from './write.ts'

export function saveCategory(input: Input<'catalogue.saveCategory'>, ctx: Service) {
  return catalogueWrite(ctx, 'catalogue.category_saved', input, () => {
    // Asked inside the plan and not before the write, so that a retry of a request already entered
    // is answered even if the right has been withdrawn since.
    requireMayEdit(ctx)
    // One statement serves both cases: a new id inserts a row, and a known id meets the conflict
    // and updates it.
    return itemSaved(
      ctx,
      'category',
      'categoryId',
      input,
      `INSERT INTO category (id, name_fr, name_ar, archived)
       VALUES (:id, :nameFr, :nameAr, :archived)
       ON CONFLICT (id) DO UPDATE
       SET name_fr = excluded.name_fr, name_ar = excluded.name_ar, archived = excluded.archived`,
    )
  })
}

export function saveTeacher(input: Input<'catalogue.saveTeacher'>, ctx: Service) {
  const plan = () => {
    requireMayEdit(ctx)
    return itemSaved(
      ctx,
      'teacher',
      'teacherId',
      input,
      `INSERT INTO teacher (id, name, phone, archived)
       VALUES (:id, :name, :phone, :archived)
       ON CONFLICT (id) DO UPDATE
       SET name = excluded.name, phone = excluded.phone, archived = excluded.archived`,
    )
  }
  // `name` and `phone` are handed on as the personal fields of the request. The entry's detail
  // holds only the names of changed fields, not what was typed.
  return catalogueWrite(ctx, 'catalogue.teacher_saved', input, plan, ['name', 'phone'])
}

/**
 * A given id must exist, or `itemSaved` refuses it before any SQL runs, so the upsert cannot
 * create a row under an id that the caller made up.
 */
export function saveExpenseKind(input: Input<'catalogue.saveExpenseKind'>, ctx: Service) {
  return catalogueWrite(ctx, 'catalogue.expense_kind_saved', input, () =>
    itemSaved(
      ctx,
      'expense_kind',
      'expenseKindId',
      input,
      `INSERT INTO expense_kind (id, label_fr, label_ar, archived)
       VALUES (:id, :labelFr, :labelAr, :archived)
       ON CONFLICT (id) DO UPDATE
       SET label_fr = excluded.label_fr, label_ar = excluded.label_ar,
         archived = excluded.archived`,
    ),
  )
}

export function saveBank(input: Input<'catalogue.saveBank'>, ctx: Service) {
  return catalogueWrite(ctx, 'catalogue.bank_saved', input, () =>
    itemSaved(
      ctx,
      'bank',
      'bankId',
      input,
      `INSERT INTO bank (id, label_fr, label_ar, archived)
       VALUES (:id, :labelFr, :labelAr, :archived)
       ON CONFLICT (id) DO UPDATE
       SET label_fr = excluded.label_fr, label_ar = excluded.label_ar,
         archived = excluded.archived`,
    ),
  )
}

export function saveReason(input: Input<'catalogue.saveReason'>, ctx: Service) {
  const { id, use, suggestC, suggestBp } = input
  return catalogueWrite(ctx, 'catalogue.reason_saved', input, () => {
    requireMayEdit(ctx)
    // The use of a reason is fixed once it is made. This comes before the count of suggestions,
    // which depends on the use.
    if (id !== null && requireItem(ctx.db, 'reason', id).use !== use) throw new AppFailure('in_use')
    // Only null means no suggestion; a 0 counts as one.
    const suggestions = [suggestC, suggestBp].filter((suggestion) => suggestion !== null).length
    // A reason for a price may carry one of the two suggestions, and one for another use none.
    // With 50_00 and 1000 both set, the count is 2 and the save is refused.
    if (suggestions > (use === 'price' ? 1 : 0)) throw new AppFailure('invalid_input')

    const { detail, run } = itemSaved(
      ctx,
      'reason',
      'reasonId',
      input,
      `INSERT INTO reason (id, use, label_fr, label_ar, suggest_c, suggest_bp, archived)
       VALUES (:id, :use, :labelFr, :labelAr, :suggestC, :suggestBp, :archived)
       ON CONFLICT (id) DO UPDATE
       SET label_fr = excluded.label_fr, label_ar = excluded.label_ar,
         suggest_c = excluded.suggest_c, suggest_bp = excluded.suggest_bp,
         archived = excluded.archived`,
    )
    // `changed` gives only field names, so the values are added for the entry to show what was
    // saved.
    return { detail: { ...detail, use, suggestC, suggestBp }, run }
  })
}
