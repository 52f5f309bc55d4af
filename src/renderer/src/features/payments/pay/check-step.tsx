/*
 * Draws the last look at a payment before it is made: the total, the way of payment, a table of
 * its lines, the fees those lines bring along and the paper receipt, if there is one. Everything
 * shown comes from one summary, and the confirm button hands that same summary to payment.run, so
 * what is sent can't differ from what was on the screen. The payment object also gives back the
 * pending flag, which blocks the way back during the call, and the error, which shows above the
 * buttons and changes the wording once an answer was lost.
 */
import { useTranslation } from 'react-i18next'

import { ConfirmButton } from '../../../components/confirm-button.tsx'
import { DueLines } from '../../../components/due-text.tsx'
import { EnterKey } from '../../../components/enter-key.tsx'
import { ErrorNote } from '../../../components/notes.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { StepHeading } from '../../../components/step-heading.tsx'
import { Button } from '../../../components/ui/button.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../../components/ui/table.tsx'
import { Day } from '../../../components/values.tsx'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { Money } from '../../../i18n/money.tsx'
import { answerLost } from '../../../lib/call.ts'
import { useCatalogueRead } from '../../catalogue/catalogue.ts'
import { MethodText } from '../method-text.tsx'
import { methodToShow } from '../method.ts'
import { feesBrought, totalOf } from '../selection.ts'
import { OfferName } from './months.tsx'
import { Panes } from './panes.tsx'
import type { PaySummary, usePayment } from './payment.ts'

export interface CheckStepProps {
  summary: PaySummary
  /**
   * Comes from the parent instead of being made here, so unmounting this step doesn't by itself
   * drop the error or the pending flag.
   */
  payment: ReturnType<typeof usePayment>
  onBack: () => void
}

/** Shows the payment as it will be written, to whoever pays it too. */
export function CheckStep({ summary, payment, onBack }: CheckStepProps) {
  const { t } = useTranslation('payments')
  // Empty until the catalogue has been read. Only a payment that isn't cash needs it, when
  // methodToShow prepares the way of payment for display.
  const banks = useCatalogueRead()?.banks ?? []
  const { lines, paper, method } = summary
  // Decides where two texts go. Cash puts the request to count the money under the total and the
  // intro beside the title; any other way puts the intro under the total and names the method
  // beside the title. The intro therefore appears once at most.
  const isCash = method.kind === 'cash'
  // One sum in centimes feeds both the large figure and the confirm button, so the two amounts
  // can't disagree.
  const totalC = totalOf(lines)
  // Stays false while there is no error, as answerLost is asked only about a real one. An error of
  // another kind leaves the intro in place.
  const isLost = payment.error !== undefined && answerLost(payment.error)
  // Once an answer was lost, the payment may well be there.
  const nothingYet = !isLost && t('pay.confirm.intro')
  // After a lost answer nothingYet is false instead of a text, and React draws nothing for false,
  // so its place stays empty while the side column explains the lost answer.
  return (
    <Panes
      side={
        <>
          <h3 className="text-ink-2">{t('pay.confirm.due')}</h3>
          <p className="text-5xl">
            <Money centimes={totalC} />
          </p>
          <p className="mt-2 paragraph text-ink-2">
            {isCash ? t('pay.confirm.count') : nothingYet}
          </p>
        </>
      }
      sideFoot={
        <>
          <ErrorNote error={payment.error} />
          {isLost && <p className="text-sm paragraph text-ink-2">{t('pay.confirm.lostAnswer')}</p>}
          <ConfirmButton
            size="lg"
            amountC={totalC}
            pending={payment.pending}
            aria-keyshortcuts="Enter"
            onClick={() => void payment.run(summary)}
          >
            {t('pay.confirm.yes')}
            <EnterKey />
          </ConfirmButton>
          <Button type="button" variant="outline" disabled={payment.pending} onClick={onBack}>
            {t('pay.confirm.back')}
          </Button>
        </>
      }
    >
      <div className="mb-3 flex flex-wrap items-baseline justify-between gap-x-4 gap-y-1">
        <StepHeading className="text-lg">{t('pay.confirm.title')}</StepHeading>
        <span className="text-ink-2">
          {isCash ? (
            nothingYet
          ) : (
            <>
              {t('method.label')} <MethodText method={methodToShow(method, banks)} />
            </>
          )}
        </span>
      </div>
      <div className="-mx-5 border-y border-line">
        <LinesTable lines={lines} />
      </div>
      <div className="mt-3 flex flex-col gap-1">
        {feesBrought(lines).map(({ student, fee }) => (
          <p key={`${student.studentId} ${fee.schoolYear}`} className="paragraph text-warn">
            <Sentence
              text={t('pay.confirm.bringsFee')}
              parts={{
                student: <Bidi>{student.name}</Bidi>,
                year: <Ltr>{fee.label}</Ltr>,
                amount: <Money centimes={fee.amountC} />,
              }}
            />
          </p>
        ))}
        {paper && (
          <p>
            {t('receipt.paperLabel')} {t('receipt.paper')} <Ltr>{paper.no}</Ltr>{' '}
            {t('receipt.paperOf')} <Day date={paper.date} />
          </p>
        )}
      </div>
    </Panes>
  )
}

/**
 * Keeps each row four columns wide. A line with an enrolment fills 1 + 1 + 1 + 1; a line without
 * one has no offer cell, so its month cell spans two and the row is 1 + 2 + 1. Dropping the
 * colSpan would push the amount under the wrong heading.
 */
function LinesTable({ lines }: Pick<PaySummary, 'lines'>) {
  const { t } = useTranslation('payments')
  return (
    <Table className="[--amount-width:8ch] [--edge:20px]">
      <TableHeader>
        <TableRow>
          <TableHead>{t('pay.confirm.student')}</TableHead>
          <TableHead>{t('pay.confirm.offer')}</TableHead>
          <TableHead>{t('pay.confirm.month')}</TableHead>
          <TableHead className="text-end">{t('pay.confirm.amount')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {lines.map(({ student, enrolment, month }) => (
          <TableRow key={month.key}>
            <TableCell className="font-medium whitespace-normal">
              <Bidi>{student.name}</Bidi>
            </TableCell>
            {enrolment && (
              <TableCell className="whitespace-normal">
                <OfferName enrolment={enrolment} />
              </TableCell>
            )}
            <TableCell colSpan={enrolment ? 1 : 2}>
              <DueLines due={month} />
            </TableCell>
            <TableCell className="text-end font-semibold">
              <Money centimes={month.amountC} />
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}
