/*
 * Turns the secretary's catalogue entries into attention items. The kind of each entry selects a
 * reading, which checks the stored detail against a schema and gives the amount and facts to show,
 * or nothing when a save changed nothing.
 */
import * as z from 'zod'

import type { CatalogueFacts } from '../../shared/answers/attention.ts'
import { isPackKind, OFFER_KINDS, REASON_USES } from '../../shared/types/limits.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import {
  day,
  type Entries,
  entriesOfKinds,
  type Found,
  listOf,
  oneOf,
  readDetail,
  text,
  whole,
  yesOrNo,
} from './source.ts'

/** What the secretary changed of the offers, their prices and the reasons. */
export const catalogueChanges = (db: NodeSqliteDb, entries: Entries): Found[] =>
  entriesOfKinds(db, entries, Object.keys(READINGS))
    .filter(({ role }) => role === 'secretary')
    .flatMap(({ seq, kind, detail }) => {
      // The lookup cannot miss, since the entries were selected by the keys of this same table.
      const change = READINGS[kind]!(detail)
      return change ? [{ seq, kind: 'catalogue_by_secretary', ...change }] : []
    })

interface Change {
  amountC?: number | null
  facts: CatalogueFacts
}

/**
 * A kind added here is also fetched from the chain, as the keys serve as the filter.
 */
const READINGS: Record<string, (detail: string) => Change | undefined> = {
  'catalogue.offer_price_set': (detail) => amountSet(detail, 'price'),
  'catalogue.offer_fee_set': (detail) => amountSet(detail, 'fee'),
  'catalogue.offer_saved': offerSaved,
  'catalogue.reason_saved': reasonSaved,
}

const amountDetail = z.object({ offerId: whole, validFrom: day, amountC: whole })

function amountSet(detail: string, change: 'price' | 'fee'): Change {
  // The amount goes to the item itself, and what remains, the offer and the day, to its facts.
  const { amountC, ...facts } = readDetail(detail, amountDetail)
  return { amountC, facts: { change, ...facts } }
}

const saved = { created: yesOrNo, changed: listOf(text) }
const offerDetail = z.object({ offerId: whole, kind: oneOf(OFFER_KINDS), ...saved })
const reasonDetail = z.object({ reasonId: whole, use: oneOf(REASON_USES), ...saved })

function offerSaved(detail: string): Change | undefined {
  const { offerId, kind, ...save } = readDetail(detail, offerDetail)
  // A kind that reads as null is shown as a plain offer.
  const change = kind !== null && isPackKind(kind) ? 'pack' : 'offer'
  const difference = differenceOf(save)
  return difference && { facts: { change, offerId, ...difference } }
}

function reasonSaved(detail: string): Change | undefined {
  const { reasonId, use, ...save } = readDetail(detail, reasonDetail)
  const difference = differenceOf(save)
  return difference && { facts: { change: 'reason', reasonId, use, ...difference } }
}

/** Nothing for a save that left everything as it was. */
function differenceOf({ created, changed }: { created: boolean | null; changed: string[] }) {
  // A new record counts even with no changed fields. Otherwise the names are joined: `nameFr` and
  // `nameAr` give `nameFr,nameAr`.
  if (!created && changed.length === 0) return undefined
  return { created: created === true, changed: changed.join() }
}
