/*
 * Shows the totals of a month of teacher pay as three figures in one card. PayFigures chooses the
 * layout: RunningMonth leads with what was earned up to today, EndedMonth with what is left to
 * pay. The amounts come ready from the totals, in centimes; only the number of teachers already
 * paid is worked out here.
 */
import { useTranslation } from 'react-i18next'

import type { TeacherPayMonth } from '../../../../shared/answers/teachers.ts'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { useLanguage } from '../../i18n/use-language.ts'
import { Figure, FigureCard } from '../reports/figure.tsx'

interface PayFiguresProps {
  today: string
  /**
   * Decided by the caller; nothing here compares the month of the pay with today.
   */
  ended: boolean
  pay: TeacherPayMonth
}

/** The month in three figures: once it has ended, what is left to pay counts most. */
export function PayFigures({ today, ended, pay }: PayFiguresProps) {
  // Without teachers, EndedMonth would find nobody unpaid and say that all are paid.
  if (pay.teachers.length === 0) return null
  return (
    <FigureCard main="first">
      {ended ? <EndedMonth pay={pay} /> : <RunningMonth {...{ today, pay }} />}
    </FigureCard>
  )
}

/**
 * Needs today only for the hint, which says up to which day the earnings are counted.
 */
function RunningMonth({ today, pay: { totals } }: Omit<PayFiguresProps, 'ended'>) {
  const { t } = useTranslation('teachers')
  return (
    <>
      <Figure
        tone="info"
        title={t('pay.screen.earnedSoFar')}
        hint={
          <Sentence text={t('pay.screen.earnedSoFarHint')} parts={{ date: <Day date={today} /> }} />
        }
      >
        <Money centimes={totals.monthEarnedC} className="text-4xl" />
      </Figure>
      <Figure title={t('pay.settled')} hint={t('pay.screen.advancesHint')}>
        <Money centimes={totals.settledC} className="text-2xl" />
      </Figure>
      <Figure title={t('pay.screen.leftToPay')} hint={t('pay.screen.balanceHint')}>
        <Money centimes={totals.toPayC} className="text-2xl" />
      </Figure>
    </>
  )
}

function EndedMonth({ pay: { month, teachers, totals } }: { pay: TeacherPayMonth }) {
  const { t } = useTranslation('teachers')
  const { language } = useLanguage()
  // The paid flag alone decides, whatever the amount. With five teachers of whom two are unpaid,
  // the second figure reads 3 out of 5.
  const unpaid = teachers.filter(({ paid }) => !paid)
  // Undefined when everybody is paid, which gives the first figure its calm tone and the hint that
  // all are paid. A single unpaid teacher is named in the hint; two or more are only counted.
  const [first] = unpaid
  return (
    <>
      <Figure
        tone={first ? 'warn' : 'ok'}
        title={t('pay.screen.leftToPay')}
        hint={
          unpaid.length === 1 ? (
            <Bidi>{first!.teacherName}</Bidi>
          ) : (
            t(first ? 'pay.screen.unpaid' : 'pay.screen.allPaid', { count: unpaid.length })
          )
        }
      >
        <Money centimes={totals.toPayC} className="text-4xl" />
      </Figure>
      <Figure
        title={t('pay.screen.paidCount')}
        hint={
          <Sentence
            text={t('pay.screen.paidCountHint')}
            parts={{ month: formatMonth(month, language) }}
          />
        }
      >
        <span className="text-2xl">
          <Sentence
            text={t('pay.screen.outOf')}
            parts={{
              done: <Ltr>{teachers.length - unpaid.length}</Ltr>,
              all: <Ltr>{teachers.length}</Ltr>,
            }}
          />
        </span>
      </Figure>
      <Figure
        title={t('pay.monthEarned')}
        hint={
          <Sentence
            text={t('pay.screen.settledOf')}
            parts={{ amount: <Money centimes={totals.settledC} /> }}
          />
        }
      >
        <Money centimes={totals.monthEarnedC} className="text-2xl" />
      </Figure>
    </>
  )
}
