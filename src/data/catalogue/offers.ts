/*
 * Saves offers, single ones and packs of subjects, and enters their prices and fees by date. A
 * save overwrites the offer's row and its pack items, while prices and fees are added as rows
 * under the entry's `seq`, so earlier amounts stay in the history. All checks run in the plan
 * before `run` changes a table. A new fee also leads to writing what the offer's students owe.
 */
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { isPackKind } from '../../shared/types/limits.ts'
import { feeDetail, writeFees } from '../dues/write-dues.ts'
import { studentsEverIn } from '../enrolment/rules.ts'
import { activeEnrolmentsOf } from '../lookup/in-force.ts'
import { packItems, requireCurrentItem, requireItem } from '../lookup/items.ts'
import { nextId } from '../planned-write.ts'
import type { Service } from '../service.ts'
import { catalogueWrite, difference, requireMayEdit } from './write.ts'

export function saveOffer(input: Input<'catalogue.saveOffer'>, ctx: Service) {
  const { db } = ctx
  const { categoryId, kind, nameFr, nameAr, items, chooseN, archived } = input
  return catalogueWrite(ctx, 'catalogue.offer_saved', input, ({ today }) => {
    requireMayEdit(ctx)
    const before = input.id === null ? undefined : requireItem(db, 'offer', input.id)
    // Kept for two uses below: to tell which archived subjects may stay, and to compare the items
    // in the entry.
    const itemsBefore = before ? packItems(db, before.id) : []
    // The kind of an offer never changes after its creation, and the update below leaves it out.
    if (before && before.kind !== kind) throw new AppFailure('in_use')
    // A new offer has no category before, so its category is checked in any case. An existing
    // offer may keep one that was archived since.
    if (categoryId !== before?.categoryId) requireCurrentItem(db, 'category', categoryId)
    checkOfferShape(input)
    for (const subjectId of items) {
      const subject = requireItem(db, 'offer', subjectId)
      if (subject.kind !== 'subject') throw new AppFailure('wrong_kind')
      // An archived subject 1 may stay in a pack that holds [3, 1], but cannot return once the
      // pack was saved as [3, 2].
      if (subject.archived && !itemsBefore.includes(subjectId)) throw new AppFailure('archived')
    }
    const archives = before && !before.archived && archived
    // Enrolments that start later count as well. The check applies only to the save that does the
    // archiving.
    if (archives && activeEnrolmentsOf(db, before.id, today) > 0) throw new AppFailure('in_use')

    const id = before?.id ?? nextId(db, 'offer')
    const saved = { categoryId, nameFr, nameAr, items, chooseN, archived }
    // The items have a table of their own, so they are added to the row before it is compared. The
    // same subjects in another order count as a change.
    return {
      detail: {
        offerId: id,
        categoryId,
        kind,
        items,
        chooseN,
        ...difference(before && { ...before, items: itemsBefore }, saved),
      },
      run: () => {
        db.run(
          `INSERT INTO offer (id, category_id, kind, name_fr, name_ar, choose_n, archived)
           VALUES (:id, :categoryId, :kind, :nameFr, :nameAr, :chooseN, :archived)
           ON CONFLICT (id) DO UPDATE
           SET category_id = excluded.category_id, name_fr = excluded.name_fr,
             name_ar = excluded.name_ar, choose_n = excluded.choose_n,
             archived = excluded.archived`,
          { id, categoryId, kind, nameFr, nameAr, chooseN, archived },
        )
        // The items are replaced as a whole, in the order given: a pack saved with [3, 1] reads
        // back as [3, 1].
        db.run('DELETE FROM pack_item WHERE pack_id = ?', [id])
        for (const subjectId of items) {
          db.run('INSERT INTO pack_item (pack_id, subject_id) VALUES (?, ?)', [id, subjectId])
        }
      },
    }
  })
}

const PACK_ITEMS_MIN = 2

/** Only packs hold subjects, and only a "choose N" pack says how many of them are taken. */
function checkOfferShape({ kind, items, chooseN }: Input<'catalogue.saveOffer'>): void {
  // A set drops duplicates, so [1, 1] has size 1 against length 2 and is refused.
  const itemsFit = isPackKind(kind)
    ? items.length >= PACK_ITEMS_MIN && new Set(items).size === items.length
    : items.length === 0
  // Choosing 2 out of two items passes and 3 out of two does not. Outside a choice pack, `chooseN`
  // must be null.
  const choiceFits =
    kind === 'pack_choice' ? chooseN !== null && chooseN <= items.length : chooseN === null
  if (!itemsFit || !choiceFits) throw new AppFailure('invalid_input')
}

export function setOfferPrice(input: Input<'catalogue.setOfferPrice'>, ctx: Service) {
  const { offerId, validFrom, amountC } = input
  return catalogueWrite(ctx, 'catalogue.offer_price_set', input, () => {
    requireMayEdit(ctx)
    requireItem(ctx.db, 'offer', offerId)
    return {
      detail: { offerId, validFrom, amountC },
      // A second price for the same date is added beside the first. The readers prefer the later
      // entry, so nothing is overwritten.
      run: (seq) => {
        ctx.db.run(
          `INSERT INTO offer_price (event_seq, offer_id, valid_from, amount_c)
           VALUES (:seq, :offerId, :validFrom, :amountC)`,
          { seq, offerId, validFrom, amountC },
        )
      },
    }
  })
}

/** The students of the offer owe it at once for the school years that are theirs to pay. */
export function setOfferFee(input: Input<'catalogue.setOfferFee'>, ctx: Service) {
  const { offerId, validFrom, amountC } = input
  return catalogueWrite(ctx, 'catalogue.offer_fee_set', input, () => {
    requireMayEdit(ctx)
    requireItem(ctx.db, 'offer', offerId)
    return {
      detail: { offerId, validFrom, amountC },
      run: (seq) => {
        ctx.db.run(
          `INSERT INTO offer_fee (event_seq, offer_id, valid_from, amount_c)
           VALUES (:seq, :offerId, :validFrom, :amountC)`,
          { seq, offerId, validFrom, amountC },
        )
        // `writeFees` is not handed the amount, so the fee's row has to be in place first. It gets
        // everyone who was ever in the offer, not only those enrolled today.
        return feeDetail(writeFees(ctx, seq, studentsEverIn(ctx.db, offerId)))
      },
    }
  })
}
