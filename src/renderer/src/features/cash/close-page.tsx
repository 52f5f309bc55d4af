/*
 * Leads through closing the open day: a question about papers, the count, its confirmation and the
 * result. The step state carries what the later steps need, so the counted day and the typed text
 * survive a way back from the confirmation. Before a step is drawn, the page checks that there is
 * a day to close and that it is still the open one. The confirmed count goes through useClose,
 * which checks the open day once more, writes, and hands the written close to the last step.
 */
import { useQueryClient } from '@tanstack/react-query'
import { ArrowLeft, Info } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { CashStatus, CloseView, DatedRow } from '../../../../shared/answers/cash.ts'
import { PageHeader } from '../../components/page-header.tsx'
import { StepBars } from '../../components/step-bars.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { Button } from '../../components/ui/button.tsx'
import { AppError, call } from '../../lib/call.ts'
import { reading, useRefresh } from '../../lib/readings.ts'
import { useSubmission } from '../../lib/submission.ts'
import { newClientId } from '../../lib/write.ts'
import { useCashRefusal } from './cash-writes.ts'
import { Closed } from './closed.tsx'
import { ConfirmCount } from './confirm-count.tsx'
import { CountStep } from './count-step.tsx'
import { StepCard, StepFoot } from './step-card.tsx'
import { DayName } from './when.tsx'

/**
 * Typed is the text as it stood in the field, kept so that a correction starts from it; countedC
 * is the same amount in centimes. The day is fixed when the count starts and no longer follows the
 * status.
 */
type Step =
  | { at: 'paper' | 'paperPending' }
  | { at: 'count'; day: DatedRow; typed: string }
  | { at: 'confirm'; day: DatedRow; typed: string; countedC: number }
  | { at: 'done'; close: CloseView }

/**
 * Positions in the steps list of Frame. Both paper steps share 0, since the pending one is a side
 * way of the same question.
 */
const BARS = { paper: 0, paperPending: 0, count: 1, confirm: 2, done: 3 }

/**
 * Ends the open day with what is counted in the box. Until the count is written, nothing here tells
 * what it should come to, to either role: nobody counts towards a known amount.
 */
export function ClosePage({ status }: { status: CashStatus }) {
  const { t } = useTranslation('cash')
  const [step, setStep] = useState<Step>({ at: 'paper' })
  // The result comes from the answer to the write, not from the status, which by then has no
  // reason to show this day as open.
  const close = useClose((written) => setStep({ at: 'done', close: written }))

  if (step.at === 'done') {
    return (
      <Frame date={step.close.bizDate} bar={BARS.done}>
        <Closed close={step.close} />
      </Frame>
    )
  }
  // The count and confirm steps hold their own day; the paper steps take the open day of the
  // status. With neither, there is nothing to close and the bars are left out.
  const day = 'day' in step ? step.day : status.open
  if (!day) {
    return (
      <Frame date={status.today}>
        <Question
          title={t('close.noneOpen')}
          body={t('close.noneOpenBody')}
          buttons={<BackButton>{t('close.back')}</BackButton>}
        />
      </Frame>
    )
  }
  // Only a count or confirm step can get here with another day, or none, open: the paper steps
  // took theirs from this same status. While the close is being written, the status may already
  // show the day as gone, and without the pending check this notice would replace the confirmation
  // before the result is there.
  if (status.open?.id !== day.id && !close.pending) {
    return (
      <Frame date={day.bizDate}>
        <Question
          title={t('close.already')}
          body={t('close.alreadyBody')}
          buttons={<BackButton>{t('close.toSheet')}</BackButton>}
        />
      </Frame>
    )
  }
  return (
    <Frame date={day.bizDate} bar={BARS[step.at]}>
      {step.at === 'paper' && (
        <Question
          title={t('close.paperTitle')}
          body={t('close.paperBody')}
          buttons={
            <>
              <Button variant="outline" size="lg" onClick={() => setStep({ at: 'paperPending' })}>
                {t('close.paperYes')}
              </Button>
              <Button size="lg" onClick={() => setStep({ at: 'count', day, typed: '' })}>
                {t('close.paperNo')}
              </Button>
            </>
          }
        />
      )}
      {step.at === 'paperPending' && (
        <Question
          key="pending"
          title={t('close.paperPendingTitle')}
          body={t('close.paperPendingBody')}
          buttons={
            <>
              <Button variant="outline" size="lg" onClick={() => setStep({ at: 'paper' })}>
                {t('close.toQuestion')}
              </Button>
              <Button asChild size="lg">
                <Link to="/families">{t('close.toFamilies')}</Link>
              </Button>
            </>
          }
        />
      )}
      {step.at === 'count' && (
        <CountStep
          status={status}
          initial={step.typed}
          onNext={(typed, countedC) => setStep({ at: 'confirm', day, typed, countedC })}
        />
      )}
      {step.at === 'confirm' && (
        <ConfirmCount
          bizDate={day.bizDate}
          countedC={step.countedC}
          pending={close.pending}
          error={close.error}
          onConfirm={() => void close.run({ day, countedC: step.countedC })}
          onFix={() => {
            // Drops the outcome of the last try, so that its error doesn't stand beside the next
            // amount to be confirmed.
            close.reset()
            setStep({ at: 'count', day, typed: step.typed })
          }}
        />
      )}
      <p className="flex items-center justify-center gap-2 text-sm text-ink-2">
        <Info aria-hidden />
        {t('close.calm')}
      </p>
    </Frame>
  )
}

/**
 * What one run of the close needs: the day that was counted and its amount in centimes.
 */
interface Count {
  day: DatedRow
  countedC: number
}

/**
 * Writes a count for the day that was counted. After a lost answer that day may be closed already,
 * and a second count would open another day and close it at once, for good.
 */
function useClose(onClosed: (close: CloseView) => void) {
  const client = useQueryClient()
  const refresh = useRefresh()
  return useSubmission(
    async ({ day, countedC }: Count) => {
      // Read through the query client when the write starts, instead of trusting the status that
      // the page was drawn with. Say day 7 was closed but the answer got lost: open is now empty
      // or another day, its id is not 7, and the error is thrown before anything is written.
      const { open } = await client.fetchQuery(reading('cash.status', {}))
      if (open?.id !== day.id) throw new AppError('cash_day_closed')
      // So no count of it was written yet. Under an id of before, the close of another day that ended
      // with the same amount would pass for this one's.
      return call('cash.close', { countedC, clientId: newClientId() })
    },
    (close) => {
      // Marks every cash reading as changed, because a close alters the open day as well as the
      // sheets, then moves the page to its last step.
      refresh('cash.')
      onClosed(close)
    },
    useCashRefusal(),
  )
}

interface FrameProps {
  /** The day being closed. */
  date: string
  /** The step that the bars show; none when there is nothing to close. */
  bar?: number
  children: ReactNode
}

function Frame({ date, bar, children }: FrameProps) {
  const { t } = useTranslation('cash')
  // The order must match BARS, as the bar is a position in this list: confirm is 2, and
  // stepConfirm stands third.
  const steps = ['stepPaper', 'stepCount', 'stepConfirm', 'stepDone'] as const
  return (
    <section aria-label={t('close.title')} className="flex flex-col gap-4">
      <div className="flex flex-wrap items-center gap-3">
        <Button asChild variant="ghost" size="icon">
          <Link to="/cash" state={{ fromClose: true }} aria-label={t('close.back')}>
            <ArrowLeft className="turns" />
          </Link>
        </Button>
        <PageHeader eyebrow={t('close.title')} title={<DayName date={date} />} />
        {bar !== undefined && (
          <StepBars
            label={t('close.steps')}
            steps={steps.map((step) => t(`close.${step}`))}
            current={bar}
            className="ms-auto max-w-120 grow basis-80"
          />
        )}
      </div>
      {children}
    </section>
  )
}

/**
 * One question with its buttons; it is also used for the notices that no day is open or that the
 * day is closed already.
 */
const Question = ({
  title,
  body,
  buttons,
}: {
  title: string
  body: string
  buttons: ReactNode
}) => (
  <StepCard>
    <div className="flex flex-col items-center gap-2 px-8 py-10">
      <StepHeading level={2} className="text-2xl">
        {title}
      </StepHeading>
      <p className="max-w-120 paragraph text-balance text-ink-2">{body}</p>
    </div>
    <StepFoot>{buttons}</StepFoot>
  </StepCard>
)

/**
 * Goes to the cash page with the same fromClose mark as the arrow in Frame, so both ways out look
 * alike to that page.
 */
const BackButton = ({ children }: { children: string }) => (
  <Button asChild variant="outline" size="lg">
    <Link to="/cash" state={{ fromClose: true }}>
      {children}
    </Link>
  </Button>
)
