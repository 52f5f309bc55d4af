/*
 * Shows the report of one month, chosen in the header, with its main figures, its income by offer
 * and by way of payment, and its other sums. The page holds the chosen month; changing it makes
 * useMonthReport read another report, and the parts below draw from that one answer without
 * reading anything themselves. What is said about how far the sums reach depends on the role: an
 * administrator reads it in the header's pill, others in a note above the figures.
 */
import { Info } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { MonthSums } from '../../../../shared/answers/reports.ts'
import { monthOf } from '../../../../shared/dates.ts'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import { Day } from '../../components/values.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { useIsAdmin, useStatus } from '../../lib/app-status.ts'
import { Figure, FigureCard } from './figure.tsx'
import { IncomeByMethod } from './income-by-method.tsx'
import { IncomeByOffer } from './income-by-offer.tsx'
import { MonthHeader } from './month-header.tsx'
import { MonthReportPrint } from './month-report-print.tsx'
import { useMonthReport } from './month-report.ts'
import { MonthStepper } from './month-stepper.tsx'
import { monthChoices } from './months.ts'
import { OtherSums } from './other-sums.tsx'

/** What a month of cash days brought in, by offer and by way of payment, and what it cost. */
export function ReportsPage() {
  const { t } = useTranslation('reports')
  const isAdmin = useIsAdmin()
  const { bizDate: today } = useStatus()
  // Starts at the month of the business date. The initial value counts on the first render alone,
  // so a later change of that date leaves the chosen month as it is.
  const [month, setMonth] = useState(monthOf(today))
  const { data, error } = useMonthReport(month)
  // A query can keep its earlier data after a failed refresh. Dropping it here means that an error
  // replaces the report, its state and its print buttons, and old sums never stand beside the
  // error note.
  const report = error ? undefined : data
  // The print buttons are keyed by the report's month, so moving to another month mounts them anew
  // and the outcome of printing the last one doesn't linger.
  return (
    <>
      <MonthHeader
        title={t('month.title')}
        month={
          <MonthStepper
            label={t('month.choose')}
            previousLabel={t('screen.previous')}
            nextLabel={t('screen.next')}
            months={monthChoices(today)}
            value={month}
            onChange={setMonth}
          />
        }
        state={report && <MonthState {...{ report, today }} />}
        intro={t('month.intro')}
        actions={report && <MonthReportPrint key={report.month} month={report.month} />}
      />
      {error ? <ErrorNote error={error} /> : !report && <Loading />}
      {report && (
        <>
          {!isAdmin && <UpTo report={report} />}
          <MonthFigures report={report} />
          <div className="flex flex-col gap-4 lg:flex-row lg:items-start">
            <div className="min-w-0 flex-1">
              <IncomeByOffer report={report} />
            </div>
            <div className="lg:w-85">
              <OtherSums report={report} />
            </div>
          </div>
          <IncomeByMethod report={report} />
        </>
      )}
    </>
  )
}

/**
 * Tells a finished month from the running one by comparing it with the month of today. On
 * 2027-03-31, a report for 2027-03 is running and one for 2027-02 has ended.
 */
function MonthState({ report: { month, upTo }, today }: { report: MonthSums; today: string }) {
  const { t } = useTranslation('reports')
  // Others than administrators get the plain wording, because the UpTo note already gives them the
  // date.
  const isAdmin = useIsAdmin()
  if (month !== monthOf(today)) return <StatusPill tone="mute">{t('screen.ended')}</StatusPill>
  return (
    <StatusPill tone="info">
      <span>
        {upTo && isAdmin ? (
          <Sentence text={t('screen.runningUpTo')} parts={{ date: <Day date={upTo} /> }} />
        ) : (
          t('screen.running')
        )}
      </span>
    </StatusPill>
  )
}

/** The secretary's sums hold closed cash days alone. */
function UpTo({ report: { upTo } }: { report: MonthSums }) {
  // With no upTo there is no date to put into the sentence, so a text of its own is used.
  const { t } = useTranslation('reports')
  return (
    <Alert role="note">
      <Info />
      <p className="paragraph">
        {upTo ? (
          <Sentence text={t('month.upTo')} parts={{ date: <Day date={upTo} /> }} />
        ) : (
          t('month.upToNone')
        )}
      </p>
    </Alert>
  )
}

/**
 * The three figures lead up to the net: paid, cancelled, then the net itself, which comes last and
 * so takes the wider column that main="last" sets aside. The card's grid has exactly three
 * columns, so a fourth figure would wrap to a new line.
 */
function MonthFigures({ report }: { report: MonthSums }) {
  const { t } = useTranslation('reports')
  // receiptCount is used twice in the first hint: as count it lets the translation choose singular
  // or plural, and as a part it is drawn as an isolated number. When aheadC isn't 0, the hint
  // under the net names that amount instead of the general explanation.
  const { paidC, cancelledC, netC, aheadC, receiptCount } = report
  return (
    <FigureCard main="last">
      <Figure
        title={t('month.paid')}
        hint={
          <Sentence
            text={t('screen.receipts', { count: receiptCount })}
            parts={{ count: <Ltr>{receiptCount}</Ltr> }}
          />
        }
      >
        <Money centimes={paidC} className="text-2xl" />
      </Figure>
      <Figure title={t('month.cancelled')} hint={t('screen.cancelledHint')}>
        <Money centimes={cancelledC} className={`text-2xl ${cancelledC < 0 ? 'text-bad' : ''}`} />
      </Figure>
      <Figure
        tone="info"
        title={t('screen.net')}
        hint={
          aheadC === 0 ? (
            t('screen.netHint')
          ) : (
            <Sentence text={t('screen.netAhead')} parts={{ amount: <Money centimes={aheadC} /> }} />
          )
        }
      >
        <Money centimes={netC} className="text-4xl" />
      </Figure>
    </FigureCard>
  )
}
