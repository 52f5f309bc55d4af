/*
 * Pays an advance from a dialog and tells a new payment from one that was already there. The form
 * gives the write a function that stores the teacher's statements in a ref, and the answer is then
 * looked up among them. A new answer goes to the parent and closes the dialog; a known one keeps
 * it open with a warning.
 */
import { useQueryClient } from '@tanstack/react-query'
import { Hand } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { CatalogueDialog } from '../../components/catalogue-dialog.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { useOnPage } from '../../lib/on-page.ts'
import { positiveAmount } from '../cash/amount-rules.ts'
import { AmountSteps } from '../cash/amount-steps.tsx'
import { isAmong, statementsBefore } from './known-advance.ts'
import { useAdvance } from './teacher-writes.ts'

interface AdvanceDialogProps {
  statement: TeacherStatement
  /** Given the statement of the month into which the advance went. */
  onGiven: (statement: TeacherStatement) => void
}

/** Pays a teacher a part of the next pay ahead. */
export function AdvanceDialog({ statement, onGiven }: AdvanceDialogProps) {
  const { t } = useTranslation('teachers')
  return (
    <CatalogueDialog
      icon={<Hand />}
      title={t('statement.advance.title')}
      description={<Bidi>{statement.teacherName}</Bidi>}
      trigger={
        <Button type="button" variant="outline">
          <Hand />
          {t('statement.advance.open')}
        </Button>
      }
    >
      {(close) => <AdvanceForm {...{ statement, onGiven, close }} />}
    </CatalogueDialog>
  )
}

function AdvanceForm({ statement, onGiven, close }: AdvanceDialogProps & { close: () => void }) {
  const { t } = useTranslation('teachers')
  const onPage = useOnPage()
  const client = useQueryClient()
  // The business date of the app, not the clock of the computer.
  const { bizDate: today } = useStatus()
  // A ref, because the answer's callback must see what readBefore stored without waiting for a
  // render.
  const before = useRef<TeacherStatement[]>([])
  // The last answer that turned out to be known already. It is never cleared: the warning shows
  // only while it is still the very result of the write, so a later result hides it.
  const [known, setKnown] = useState<TeacherStatement>()
  const readBefore = async () => {
    before.current = await statementsBefore(client, statement.teacherId, today)
  }
  const write = useAdvance(statement.teacherId, readBefore, (answer) => {
    // A statement equal to one read beforehand means that this write added nothing, so onGiven is
    // not called for it.
    if (!isAmong(before.current, answer)) {
      onGiven(answer)
      // The parent is told even if the dialog was closed in the meantime; only the closing depends
      // on the form still being there.
      if (onPage.current) close()
    } else {
      setKnown(answer)
    }
  })
  return (
    <AmountSteps
      inDialog
      rule={positiveAmount}
      label={t('statement.advance.amount')}
      hint={t('statement.advance.amountHint')}
      nextLabel={t('statement.advance.next')}
      title={t('statement.advance.confirmTitle')}
      body={t('statement.advance.confirmBody')}
      fixLabel={t('statement.advance.fix')}
      confirmLabel={t('statement.advance.save')}
      note={
        known &&
        known === write.result && <Alert variant="warn">{t('statement.advance.known')}</Alert>
      }
      write={write}
    />
  )
}
