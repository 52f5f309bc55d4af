import { Check, Info } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import {
  CatalogueDialog,
  type CatalogueDialogProps,
  FormButtons,
} from '../../components/catalogue-dialog.tsx'
import { ConfirmButton } from '../../components/confirm-button.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { Money } from '../../i18n/money.tsx'
import { answerLost } from '../../lib/call.ts'
import { StatementName } from './statement-name.tsx'
import { MonthlyDue, Sums } from './statement-sums.tsx'
import { usePayout } from './teacher-writes.ts'

interface PayoutDialogProps extends Pick<CatalogueDialogProps, 'open' | 'onOpenChange'> {
  statement: TeacherStatement
  onPaid: () => void
  /** Where the focus goes once the month is paid, as the button that opened the dialog goes then. */
  focusAfter: () => HTMLElement | null
}

/** Pays a month out: what is to be handed over, and how it comes about. */
export function PayoutDialog({ statement, onPaid, focusAfter, ...opening }: PayoutDialogProps) {
  const { t } = useTranslation('teachers')
  const paid = useRef(false)
  return (
    <CatalogueDialog
      icon={<Check />}
      title={t('statement.payoutAction.title')}
      description={<StatementName statement={statement} />}
      finalFocus={() => (paid.current && focusAfter()) || true}
      {...opening}
    >
      {(close) => (
        <Payout
          statement={statement}
          onPaid={() => {
            paid.current = true
            onPaid()
            close()
          }}
        />
      )}
    </CatalogueDialog>
  )
}

function Payout({ statement, onPaid }: Pick<PayoutDialogProps, 'statement' | 'onPaid'>) {
  const { t } = useTranslation(['teachers', 'catalogue'])
  // The statement may be read again behind the dialog: nobody confirms an amount that changes.
  const [shown, setShown] = useState(statement)
  const write = usePayout(shown.teacherId, shown.month, shown.toPayC, onPaid)
  // A clear refusal means that the amount was out of date. After a lost answer the month may be
  // paid, and only the same amount sent again tells.
  const isOutOfDate = write.error !== undefined && !answerLost(write.error)
  if (isOutOfDate && shown !== statement) setShown(statement)
  return (
    <div className="flex flex-col gap-4">
      <StepHeading className="flex flex-wrap items-baseline justify-between gap-x-4 rounded-lg border border-line bg-sunken px-4 py-3">
        <span className="text-ink-2">
          {t('catalogue:withColon', { label: t('statement.payoutAction.amount') })}
        </span>{' '}
        <Money centimes={shown.toPayC} className="text-4xl" />
      </StepHeading>
      <dl className="flex flex-col gap-1.5 text-ink-2 [--amount-width:9ch]">
        <Sums statement={shown} />
        <MonthlyDue statement={shown} />
      </dl>
      {shown.restC < 0 && (
        <p className="paragraph text-warn">
          <Sentence
            text={t('statement.payoutAction.negative')}
            parts={{ amount: <Money centimes={shown.restC} /> }}
          />
        </p>
      )}
      <div className="flex items-start gap-2 text-sm text-ink-2">
        <Info aria-hidden className="mt-px shrink-0" />
        <p className="paragraph">
          {t('statement.payoutAction.body')} {t('statement.payoutAction.fromCash')}{' '}
          <Link to="/cash" className="text-link underline underline-offset-3">
            {t('statement.payoutAction.toCash')}
          </Link>
        </p>
      </div>
      <ErrorNote error={write.error} />
      <FormButtons closeLabel={t('statement.payoutAction.back')}>
        <ConfirmButton
          amountC={shown.toPayC}
          pending={write.pending}
          onClick={() => void write.run()}
        >
          {!write.pending && <Check />}
          {t('statement.payoutAction.save')}
        </ConfirmButton>
      </FormButtons>
    </div>
  )
}
