/*
 * Asks for a reason and then cancels a session that was noted for a group. CancelForm holds the
 * reason, runs the write and reports back whether it is still mounted. The outer component
 * confirms with a toast in either case, and closes the dialog only if the form is still there. A
 * ref set just before closing sends the focus to a new place, as the control that opened the
 * dialog disappears.
 */
import { X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { SessionView } from '../../../../shared/answers/teachers.ts'
import { ActionButton } from '../../components/action-button.tsx'
import {
  CatalogueDialog,
  type CatalogueDialogProps,
  FormButtons,
} from '../../components/catalogue-dialog.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { useOnPage } from '../../lib/on-page.ts'
import { submitOnEnter } from '../../lib/submit-on-enter.ts'
import { toast } from '../../lib/toast.ts'
import { ReasonField, useReason } from '../payments/reason-field.tsx'
import { SessionText } from './session-text.tsx'
import { useCancelSession } from './teacher-writes.ts'

interface CancelSessionProps extends Pick<CatalogueDialogProps, 'open' | 'onOpenChange'> {
  session: SessionView
  /** By which its group is known. */
  label: string
  /** Where the focus goes once the session is cancelled, as its menu goes with it. */
  focusAfter: () => HTMLElement | null
}

/** Takes a session back that was noted in error. */
export function CancelSession({ session, label, focusAfter, ...opening }: CancelSessionProps) {
  const { t } = useTranslation('teachers')
  // Read by finalFocus during closing, too early for a state change to have been rendered. After a
  // plain dismissal it is still false, and finalFocus returns true instead of an element.
  const cancelled = useRef(false)
  // One element for two places, the dialog's description and the toast, so both name the session
  // alike.
  const what = <SessionText session={session} label={label} />
  return (
    <CatalogueDialog
      icon={<X />}
      tone="bad"
      title={t('sessions.cancel.title')}
      description={what}
      finalFocus={() => (cancelled.current && focusAfter()) || true}
      {...opening}
    >
      {(close) => (
        <CancelForm
          sessionId={session.id}
          onCancelled={(onPage) => {
            // Shown before the check, because somebody who closed the dialog early still has to
            // learn that the cancellation went through.
            toast('success', t('sessions.cancel.done'), what)
            if (!onPage) return
            // Has to precede close, which is when the focus target is asked for.
            cancelled.current = true
            close()
          }}
        />
      )}
    </CatalogueDialog>
  )
}

interface CancelFormProps {
  sessionId: number
  /** Told whether the form is still there: it may have been closed before the answer came. */
  onCancelled: (onPage: boolean) => void
}

function CancelForm({ sessionId, onCancelled }: CancelFormProps) {
  const { t } = useTranslation('teachers')
  // Shared state: ReasonField shows and changes it, and the submit sends its id alone.
  const reason = useReason('receipt')
  const onPage = useOnPage()
  // Looks at the ref only once the write has succeeded, so a form closed during the wait reports
  // false.
  const write = useCancelSession(sessionId, () => onCancelled(onPage.current))
  return (
    <form
      noValidate
      onKeyDown={submitOnEnter}
      onSubmit={(event) => {
        // Keeps the browser from submitting the form itself, which would load the page anew.
        event.preventDefault()
        void write.run(reason.id)
      }}
    >
      <p className="paragraph">{t('sessions.cancel.body')}</p>
      <ReasonField
        reason={reason}
        label={t('sessions.cancel.reason')}
        none={t('sessions.cancel.noReason')}
      />
      <ErrorNote error={write.error} />
      <FormButtons closeLabel={t('sessions.cancel.back')}>
        <ActionButton
          type="submit"
          variant="destructive"
          aria-keyshortcuts="Enter"
          pending={write.pending}
        >
          {t('sessions.cancel.confirm')}
          <EnterKey />
        </ActionButton>
      </FormButtons>
    </form>
  )
}
