/*
 * Renders the sums of a cash day as rows of label and amount, ending on the expected figure. The
 * sums arrive ready made with the day, except the collections, which countsOf adds up from the
 * movements so that they can stand apart from the other money going out. The row component is
 * exported and gives other lists of sums in this folder the same layout.
 */
import { Hand } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { CashDayView, CashTotals } from '../../../../shared/answers/cash.ts'
import { Section } from '../../components/section.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Money } from '../../i18n/money.tsx'
import { countsOf } from './open-day.ts'

interface DayTotalsProps {
  /**
   * Both halves are needed: the totals bring openingC, inC, outC and expectedC, while the day view
   * brings the movements that countsOf reads.
   */
  day: CashDayView & CashTotals
  /** Missing while no money may move. */
  onCollect: (() => void) | undefined
}

/** What the box should hold, and how it came to that. For the admin alone. */
export function DayTotals({ day, onCollect }: DayTotalsProps) {
  const { t } = useTranslation('cash')
  // collectedC is 0 or less and is already part of outC, so the row of money out takes it off
  // again. With outC at -50000 and collectedC at -30000, that row shows -20000 and the collections
  // row -30000, and nothing is listed twice.
  const { collectedC } = countsOf(day)
  return (
    <Section
      title={t('totals.title')}
      footer={
        onCollect && (
          <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
            <Button variant="outline" size="sm" onClick={onCollect}>
              <Hand />
              {t('collect.new')}
            </Button>
            <span className="text-sm text-ink-2">{t('totals.collectHint')}</span>
          </div>
        )
      }
    >
      <dl className="flex flex-col gap-2.5 [--amount-width:9ch]">
        <Total label={t('totals.opening')}>
          <Money centimes={day.openingC} />
        </Total>
        <Total label={t('totals.in')}>
          <Money signed centimes={day.inC} className="text-ok" />
        </Total>
        <Total label={t('totals.out')}>
          <Money centimes={day.outC - collectedC} />
        </Total>
        <Total label={t('totals.collections')}>
          <Money centimes={collectedC} />
        </Total>
        <Total
          label={t('totals.expected')}
          className="border-t border-line-strong pt-3 font-semibold"
        >
          <Money centimes={day.expectedC} className="text-2xl" />
        </Total>
      </dl>
    </Section>
  )
}

interface TotalProps {
  label: string
  className?: string
  children: ReactNode
}

/** One line of a list of sums. */
export const Total = ({ label, className = '', children }: TotalProps) => (
  <div className={`flex items-baseline justify-between gap-4 ${className}`}>
    <dt>{label}</dt>
    <dd>{children}</dd>
  </div>
)
