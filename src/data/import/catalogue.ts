import { partsOf } from '../../shared/offers.ts'
import type { OfferKind } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { type Group, subjectsOf } from '../enrolment/rules.ts'
import { groupLastDate } from '../lookup/in-force.ts'
import { itemsOf, packItems } from '../lookup/items.ts'

/** An offer that can be sold. */
export interface ImportOffer {
  id: number
  kind: OfferKind
  /** How many groups an enrolment in it may attend at once. */
  parts: number
  subjects: number[]
}

/** What the names of a file can stand for, by id: neither archived items nor empty packs. */
export interface ImportCatalogue {
  offers: ReadonlyMap<number, ImportOffer>
  groups: ReadonlyMap<number, Group>
}

export function catalogueOf(db: NodeSqliteDb): ImportCatalogue {
  const offers = itemsOf(db, 'offer')
    .filter(({ archived }) => !archived)
    .map((offer) => ({
      id: offer.id,
      kind: offer.kind,
      parts: partsOf({ ...offer, items: packItems(db, offer.id) }),
      subjects: subjectsOf(db, offer.id),
    }))
  const groups = itemsOf(db, 'class_group')
    .filter(({ archived }) => !archived)
    .map(({ id, offerId }) => ({ id, offerId, lastDate: groupLastDate(db, id) }))
  return {
    offers: new Map(offers.filter(({ parts }) => parts > 0).map((offer) => [offer.id, offer])),
    groups: new Map(groups.map((group) => [group.id, group])),
  }
}
