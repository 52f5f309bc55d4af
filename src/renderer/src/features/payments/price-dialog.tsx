import type { CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import type { EnrolmentDues } from '../../../../shared/answers/dues.ts'
import type { EnrolmentView } from '../../../../shared/answers/enrolment.ts'
import type { Family } from '../../../../shared/answers/people.ts'

export interface PriceDialogProps {
  payerId: number
  enrolment: EnrolmentView
  offer: CatalogueOffer
  dues: EnrolmentDues | undefined
  open: boolean
  onDone: (family: Family) => void
  onClose: () => void
  /** Where the focus goes on closing. */
  finalFocus: () => HTMLElement | boolean
}

/** The admin's change of an agreed price, from a month on. */
export const PriceDialog = (_: PriceDialogProps) => null
