/*
 * Fixes which catalogue tabs there are and in what order, narrows them by the admin right and by
 * the cheques flag, and declares the props that a tab takes.
 */
import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { CatalogueRights } from './rights.ts'

const TABS = ['offers', 'groups', 'teachers', 'reasons', 'categories'] as const
const ADMIN_TABS = [...TABS, 'expenseKinds', 'banks'] as const
export type Tab = (typeof ADMIN_TABS)[number]

/** Banks only serve to name the bank of a cheque. */
export const tabsOf = (isAdmin: boolean, cheques: boolean): readonly Tab[] =>
  isAdmin ? ADMIN_TABS.filter((tab) => tab !== 'banks' || cheques) : TABS

export interface TabProps {
  catalogue: Catalogue
  rights: CatalogueRights
  showArchived: boolean
}
