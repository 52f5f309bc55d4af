/*
 * Gives lines for a list of totals without the list itself, so the caller must place them inside
 * its own `dl`; the amounts are shown as the statement has them.
 */
import { useTranslation } from 'react-i18next'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { Money } from '../../i18n/money.tsx'
import { Total } from '../cash/day-totals.tsx'

/** What the balance is made of. */
export function Sums({ statement }: { statement: TeacherStatement }) {
  const { t } = useTranslation('teachers')
  return (
    <>
      {(['carried', 'earned', 'advances'] as const).map((sum) => (
        <Total key={sum} label={t(`statement.${sum}`)}>
          <Money centimes={statement[`${sum}C`]} />
        </Total>
      ))}
    </>
  )
}

/** The fixed amounts that the payout will write. */
export function MonthlyDue({ statement: { monthlyDueC } }: { statement: TeacherStatement }) {
  const { t } = useTranslation('teachers')
  // Zero is treated like a missing amount: there is no line at all, rather than one that reads 0.
  if (!monthlyDueC) return null
  return (
    <Total label={t('statement.monthlyDue')}>
      <Money centimes={monthlyDueC} />
    </Total>
  )
}
