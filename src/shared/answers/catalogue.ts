import type { OfferKind, ReasonUse } from '../types/limits.ts'
import type { Slot } from '../types/rules.ts'

/** All that the centre teaches and chooses from, archived rows included, each list by id. */
export interface Catalogue {
  categories: CatalogueCategory[]
  offers: CatalogueOffer[]
  groups: CatalogueGroup[]
  teachers: CatalogueTeacher[]
  reasons: CatalogueReason[]
  expenseKinds: CatalogueListItem[]
  banks: CatalogueListItem[]
  secretaryMayEdit: boolean
  /** The day on which prices, fees, teachers and attendance below are in force. */
  today: string
}

export interface CatalogueCategory {
  id: number
  nameFr: string
  nameAr: string | null
  archived: boolean
}

export interface CatalogueOffer {
  id: number
  categoryId: number
  kind: OfferKind
  nameFr: string
  nameAr: string | null
  /** The subjects of a pack, in the order chosen; empty for a subject or a course. */
  items: number[]
  /** How many subjects of a `pack_choice` are taken. */
  chooseN: number | null
  priceC: number | null
  /** Past and coming ones too, the latest first. */
  prices: DatedAmount[]
  /** The registration fee: 0 when there is none any more, null when none was ever set. */
  feeC: number | null
  fees: DatedAmount[]
  archived: boolean
}

export interface DatedAmount {
  validFrom: string
  amountC: number
  atMs: number
}

export interface CatalogueGroup {
  id: number
  offerId: number
  name: string
  room: string | null
  slots: Slot[]
  teacherId: number | null
  /** Past and coming ones too, the latest first. */
  teachers: GroupTeacherFrom[]
  lastDate: string | null
  /** How many enrolments attend the group today. */
  attending: number
  archived: boolean
}

export interface GroupTeacherFrom {
  teacherId: number
  validFrom: string
}

export interface CatalogueTeacher {
  id: number
  name: string
  phone: string | null
  archived: boolean
}

/** Only a reason for a lower price suggests a reduction: an amount or a rate, never both. */
export interface CatalogueReason {
  id: number
  use: ReasonUse
  labelFr: string
  labelAr: string | null
  suggestC: number | null
  suggestBp: number | null
  archived: boolean
}

export interface CatalogueListItem {
  id: number
  labelFr: string
  labelAr: string | null
  archived: boolean
}
