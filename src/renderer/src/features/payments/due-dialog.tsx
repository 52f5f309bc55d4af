import type { DueView } from '../../../../shared/answers/dues.ts'

export interface DueDialogProps {
  /** Another amount, or no amount at all. */
  mode: 'fix' | 'cancel'
  payerId: number
  enrolmentId: number
  /** What may be corrected. */
  dues: readonly DueView[]
  open: boolean
  onClose: () => void
  /** Where the focus goes on closing. */
  finalFocus: () => HTMLElement | boolean
}

/** The admin's correction of one due. */
export const DueDialog = (_: DueDialogProps) => null
