/*
 * Asks for a confirmation and then cancels an advance in a teacher's ledger. Confirm runs the
 * write and reports the answer together with whether it is still mounted. The parent gets the new
 * statement either way, but the dialog marks itself as cancelled and closes only if it is still
 * there. That mark decides where the focus goes on closing.
 */
import { X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { LedgerRowView, TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { ActionButton } from '../../components/action-button.tsx'
import {
  CatalogueDialog,
  type CatalogueDialogProps,
  FormButtons,
} from '../../components/catalogue-dialog.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { useOnPage } from '../../lib/on-page.ts'
import { useCancelAdvance } from './teacher-writes.ts'

/**
 * The parent holds the open state; this dialog has no trigger of its own.
 */
interface CancelAdvanceProps extends Pick<CatalogueDialogProps, 'open' | 'onOpenChange'> {
  statement: TeacherStatement
  advance: LedgerRowView
  /** Given the statement of the month into which the cancellation went. */
  onCancelled: (statement: TeacherStatement) => void
  /** Where the focus goes once the advance is cancelled, as its button goes with it. */
  focusAfter: () => HTMLElement | null
}

/** Takes back an advance that was noted in error. */
export function CancelAdvance({
  statement: { teacherName },
  advance,
  onCancelled,
  focusAfter,
  ...opening
}: CancelAdvanceProps) {
  const { t } = useTranslation('teachers')
  // A ref, because finalFocus reads it right after it was set, before a render could bring new
  // state. While it is false, or when focusAfter finds no element, finalFocus returns true instead
  // of an element.
  const cancelled = useRef(false)
  // The sign is turned for reading: a row of -50000 centimes is shown as 50000.
  const parts = {
    amount: <Money centimes={-advance.amountC} />,
    name: <Bidi>{teacherName}</Bidi>,
  }
  return (
    <CatalogueDialog
      icon={<X />}
      tone="bad"
      title={t('statement.cancelAdvance.title')}
      description={<Bidi>{teacherName}</Bidi>}
      finalFocus={() => (cancelled.current && focusAfter()) || true}
      {...opening}
    >
      {(close) => (
        <div className="flex flex-col gap-4">
          <p className="paragraph">
            <Sentence text={t('statement.cancelAdvance.body')} parts={parts} />
          </p>
          <Confirm
            rowId={advance.id}
            onCancelled={(answer, onPage) => {
              // Comes before the check, since the advance is cancelled whether or not the dialog
              // was closed meanwhile.
              onCancelled(answer)
              if (!onPage) return
              // Must be set before close, or the closing dialog would not ask focusAfter for its
              // target.
              cancelled.current = true
              close()
            }}
          />
        </div>
      )}
    </CatalogueDialog>
  )
}

interface ConfirmProps {
  rowId: number
  /** Told whether the dialog is still there: it may have been closed before the answer came. */
  onCancelled: (statement: TeacherStatement, onPage: boolean) => void
}

/**
 * A component of its own inside the dialog, so that useOnPage follows the dialog's content and not
 * CancelAdvance, which may outlive it.
 */
function Confirm({ rowId, onCancelled }: ConfirmProps) {
  const { t } = useTranslation('teachers')
  const onPage = useOnPage()
  // The ref is read when the answer arrives, not when the button is pressed.
  const write = useCancelAdvance(rowId, (answer) => onCancelled(answer, onPage.current))
  return (
    <>
      <ErrorNote error={write.error} />
      <FormButtons closeLabel={t('statement.cancelAdvance.back')}>
        <ActionButton
          variant="destructive"
          pending={write.pending}
          onClick={() => void write.run()}
        >
          {t('statement.cancelAdvance.confirm')}
        </ActionButton>
      </FormButtons>
    </>
  )
}
