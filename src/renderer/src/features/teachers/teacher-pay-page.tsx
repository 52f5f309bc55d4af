/*
 * Shows the pay of the teachers for a chosen month, to administrators alone. The outer component
 * settles who is looking and passes on the business day; the inner one holds the chosen month,
 * reads its pay and spreads the result over figures and table. Whether the month has ended is
 * worked out once from the month and that day, then drives the pill, the hint and both views of
 * the pay.
 */
import { ChevronRight, Info } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { ErrorNote, Loading } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Day } from '../../components/values.tsx'
import { useIsAdmin, useStatus } from '../../lib/app-status.ts'
import { MonthHeader } from '../reports/month-header.tsx'
import { MissingTerms } from './missing-terms-card.tsx'
import { MonthChooser } from './month-chooser.tsx'
import { PayFigures } from './pay-figures.tsx'
import { firstDayAfter, monthEnded, useChosenMonth } from './pay-months.ts'
import { PayTable } from './pay-table.tsx'
import { usePayMonth } from './teacher-readings.ts'

/** What the teachers earned in a month, and what is left to pay them. */
export function TeacherPayPage() {
  const { t } = useTranslation('teachers')
  const { bizDate: today } = useStatus()
  // The reading of the pay sits in a component of its own, so it isn't started for someone who is
  // not an administrator. Moving `usePayMonth` up here would start it before this check, as hooks
  // can't come after an early return.
  if (!useIsAdmin()) {
    return <PageHeader title={t('pay.title')} subtitle={t('pay.adminOnly')} />
  }
  return <PayMonth today={today} />
}

/**
 * An error outranks pay that was read earlier: when a later reading fails, the query can still
 * hold the old data, and the figures are then hidden behind the error note. The card for missing
 * terms stands outside this choice and is drawn in each case.
 */
function PayMonth({ today }: { today: string }) {
  const { t } = useTranslation('teachers')
  const { month, choose } = useChosenMonth(today)
  const { data: pay, error } = usePayMonth(month)
  // Compares with the business day from the app status, not with the clock of the machine, so that
  // the page agrees with the day it names in the header.
  const ended = monthEnded(month, today)
  return (
    <>
      <MonthHeader
        title={t('pay.title')}
        month={<MonthChooser {...{ month, today }} onChoose={choose} />}
        state={
          ended ? (
            <StatusPill tone="mute">{t('pay.screen.ended')}</StatusPill>
          ) : (
            <StatusPill tone="info">
              <span>
                <Sentence text={t('pay.screen.running')} parts={{ date: <Day date={today} /> }} />
              </span>
            </StatusPill>
          )
        }
        intro={t('pay.intro')}
        actions={
          <Button asChild variant="outline">
            <Link to="/catalogue?tab=teachers">
              {t('pay.screen.rates')}
              <ChevronRight className="turns" />
            </Link>
          </Button>
        }
      />
      {!ended && (
        <Alert role="note">
          <Info />
          <p className="paragraph">
            <Sentence
              text={t('pay.notEnded')}
              parts={{ date: <Day date={firstDayAfter(month)} /> }}
            />
          </p>
        </Alert>
      )}
      <MissingTerms />
      {error ? <ErrorNote error={error} /> : !pay && <Loading />}
      {pay && !error && (
        <>
          <PayFigures {...{ today, ended, pay }} />
          <PayTable {...{ ended, pay }} />
          <div className="flex flex-col gap-1 text-sm text-ink-2">
            {pay.totals.overpaidC > 0 && (
              <p className="paragraph text-bad">{t('pay.screen.overpaidNote')}</p>
            )}
            <p className="paragraph">{t('pay.screen.earnedNote')}</p>
          </div>
        </>
      )}
    </>
  )
}
