/*
 * Picks the creation button for the tab on show and hands the catalogue and rights to the buttons
 * that need them. Without a button to give, it draws nothing.
 */
import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { NewGroupButton } from './group-dialog.tsx'
import { NewBankButton, NewCategoryButton, NewKindButton } from './named-lists.tsx'
import { NewOfferButton } from './offer-dialog.tsx'
import { NewReasonButton } from './reason-dialog.tsx'
import type { CatalogueRights } from './rights.ts'
import type { Tab } from './tabs.ts'
import { NewTeacherButton } from './teacher-dialog.tsx'

export interface NewButtonProps {
  tab: Tab
  catalogue: Catalogue
  rights: CatalogueRights
}

/** The page's main button: a new item of the tab shown. */
export function NewButton({ tab, catalogue, rights }: NewButtonProps) {
  if (tab === 'expenseKinds') return <NewKindButton />
  if (tab === 'banks') return <NewBankButton />
  // Expense kinds and banks are answered above, before this right is read. Moving the check to the
  // top would take their buttons from a person without the catalogue right.
  if (!rights.catalogue) return null
  switch (tab) {
    case 'offers':
      return <NewOfferButton catalogue={catalogue} />
    case 'groups':
      return <NewGroupButton {...{ catalogue, rights }} />
    case 'teachers':
      return <NewTeacherButton />
    case 'reasons':
      return <NewReasonButton />
    case 'categories':
      return <NewCategoryButton />
  }
}
