/*
 * Confirms that the enrolment is written and offers the next move. The preview made before the
 * write decides between two endings: with something to pay now, the amount and a pay button are
 * shown; otherwise a plain sentence and the close button alone. Nothing is read or written here;
 * the two buttons just call back to the parent.
 */
import { Check } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { EnrolmentPreview } from '../../../../../shared/answers/enrolment.ts'
import type { StudentRow } from '../../../../../shared/answers/people.ts'
import { ActionButton } from '../../../components/action-button.tsx'
import { EnterKey } from '../../../components/enter-key.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { DialogFooter } from '../../../components/ui/dialog.tsx'
import { Money } from '../../../i18n/money.tsx'
import { EnrolHead } from './enrol-head.tsx'

export interface EnrolWrittenProps {
  student: StudentRow
  /** What was checked before it was written. */
  preview: EnrolmentPreview
  /**
   * Can be called only when something is owed, as its button isn't drawn otherwise.
   */
  onPay: () => void
  onClose: () => void
}

/** The enrolment stands; its first payment is one key away. */
export function EnrolWritten({ student, preview, onPay, onClose }: EnrolWrittenProps) {
  const { t } = useTranslation(['people', 'common'])
  const { dueNow, startC } = preview
  // Needs both: an amount above zero and one that is due now. With startC at 300000 but dueNow
  // false, the screen says that there is nothing to pay. It also steers the focus, so that exactly
  // one button asks for it: pay when something is owed, close when not.
  const owes = dueNow && startC > 0
  return (
    <>
      <EnrolHead student={student} step={4} />
      <div className="flex flex-1 flex-col items-center justify-center gap-3 text-center">
        <span
          aria-hidden
          className="grid size-12 place-items-center rounded-full bg-ok-fill text-ok [&>svg]:size-6"
        >
          <Check />
        </span>
        <div>
          <p role="status" className="text-xl">
            {t('enrol.written.title')}
          </p>
          <p className="text-ink-2">
            {owes ? (
              <Sentence
                text={t('enrol.written.toPay')}
                parts={{
                  amount: <Money centimes={startC} className="font-semibold text-ink" />,
                }}
              />
            ) : (
              t('enrol.written.nothing')
            )}
          </p>
        </div>
      </div>
      <DialogFooter>
        <ActionButton variant="outline" autoFocus={!owes} onClick={onClose}>
          {t('common:actions.close')}
        </ActionButton>
        {owes && (
          <ActionButton autoFocus aria-keyshortcuts="Enter" onClick={onPay}>
            {t('enrol.written.pay')}
            <EnterKey />
          </ActionButton>
        )}
      </DialogFooter>
    </>
  )
}
