/*
 * Sums up the teachers' pay in two lines, one for the previous month and one for the current
 * month. Both months are read apart, but the lines appear together, once both are there and
 * neither failed. Each line works out a state from its teachers; that state picks the pill's
 * colour and word as well as the text below the month. A click leads to the pay page with that
 * month chosen.
 */
import { ChevronRight } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { TeacherPayMonth } from '../../../../shared/answers/teachers.ts'
import { monthOf } from '../../../../shared/dates.ts'
import { previousMonth } from '../../../../shared/periods.ts'
import { Pieces } from '../../components/pieces.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StatusPill } from '../../components/status.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { STATE_TONES } from '../teachers/pay-state.ts'
import { usePayMonth } from '../teachers/teacher-readings.ts'
import { HomeCard } from './home-card.tsx'

/** The teachers' pay of the month that just ended, and what they have earned since. */
export function PayCard() {
  const { t } = useTranslation(['teachers', 'shell'])
  const { bizDate: today } = useStatus()
  // Both months are counted from the business date of the app status, so they move on together.
  const ended = usePayMonth(previousMonth(today))
  const running = usePayMonth(monthOf(today))
  // One failure is enough to hide both lines; if both fail, only that of the ended month is
  // mentioned.
  const error = ended.error ?? running.error
  return (
    <HomeCard
      title={t('pay.title')}
      to="/teacher-pay"
      link={t('shell:home.open')}
      linkLabel={`${t('shell:home.open')} ${t('pay.title')}`}
      error={error}
    >
      {!error && ended.data && running.data && (
        <div className="divide-y divide-row-line">
          <PayMonthLine pay={ended.data} ended />
          <PayMonthLine pay={running.data} />
        </div>
      )}
    </HomeCard>
  )
}

interface PayMonthLineProps {
  pay: TeacherPayMonth
  /**
   * Left out for the current month, which then stays `running` however many teachers are paid.
   */
  ended?: boolean
}

function PayMonthLine({ pay, ended = false }: PayMonthLineProps) {
  const { t } = useTranslation('teachers')
  const { month, teachers } = pay
  const paid = teachers.filter((teacher) => teacher.paid).length
  // With 3 of 4 teachers paid an ended month is `toPay`, with 4 of 4 it is `paid`. Without
  // teachers 0 equals 0 and gives `paid` too, which is why the text and the pill below test for an
  // empty list first.
  const state = !ended ? 'running' : paid === teachers.length ? 'paid' : 'toPay'
  return (
    <Link
      to={`/teacher-pay?month=${month}`}
      className="flex items-center gap-3 px-4 py-3 -outline-offset-2 transition-colors hover:bg-canvas"
    >
      <span className="min-w-0 flex-1">
        <span className="block font-semibold first-letter:uppercase">{formatMonth(month)}</span>
        <span className="block text-sm text-ink-2">
          {teachers.length === 0 ? t('pay.none') : <PayText {...{ pay, paid, state }} />}
        </span>
      </span>
      {teachers.length > 0 && (
        <StatusPill tone={STATE_TONES[state]}>{t(`pay.states.${state}`)}</StatusPill>
      )}
      <ChevronRight aria-hidden className="turns text-ink-3" />
    </Link>
  )
}

interface PayTextProps {
  pay: TeacherPayMonth
  /**
   * How many teachers are paid, counted by the line so that text and state rest on the same
   * number.
   */
  paid: number
  state: 'running' | 'paid' | 'toPay'
}

function PayText({ pay: { teachers, totals }, paid, state }: PayTextProps) {
  const { t } = useTranslation('teachers')
  if (state === 'paid') return t('pay.screen.allPaid')
  // A running month tells what was earned in it, not what is left to pay.
  if (state === 'running') {
    const parts = { amount: <Money centimes={totals.monthEarnedC} /> }
    return <Sentence text={t('pay.home.earned')} parts={parts} />
  }
  // Only `toPay` gets this far: it tells how many of the teachers are paid, such as 3 of 4, and
  // the sum still to pay.
  return (
    <Pieces>
      <Sentence
        text={t('pay.home.paidOf', { count: paid })}
        parts={{ done: <Ltr>{paid}</Ltr>, all: <Ltr>{teachers.length}</Ltr> }}
      />
      <Sentence text={t('pay.home.left')} parts={{ amount: <Money centimes={totals.toPayC} /> }} />
    </Pieces>
  )
}
