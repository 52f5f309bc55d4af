/*
 * Lists the month's figures that stand apart from its income table, such as the receipt count, the
 * expenses and the differences, as label and value pairs. Sum gives each pair the same dashed look
 * on top of the Total used for cash days.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { MonthSums } from '../../../../shared/answers/reports.ts'
import { Section } from '../../components/section.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { Total } from '../cash/day-totals.tsx'

/** What the month says beside its income. */
export function OtherSums({ report }: { report: MonthSums }) {
  const { t } = useTranslation('reports')
  // Only the amount ahead is left out when it is 0; the other rows stay, even at zero. Differences
  // carry a sign and turn red below zero.
  const { aheadC, receiptCount, expensesC, collectionsC, differencesC } = report
  return (
    <Section title={t('month.others')}>
      <dl className="[--amount-width:9ch]">
        {aheadC !== 0 && (
          <Sum label={t('month.ahead')}>
            <Money centimes={aheadC} />
          </Sum>
        )}
        <Sum label={t('month.receipts')}>
          <Ltr>{receiptCount}</Ltr>
        </Sum>
        <Sum label={t('month.expenses')}>
          <Money centimes={expensesC} />
        </Sum>
        <Sum label={t('month.collections')}>
          <Money centimes={collectionsC} />
        </Sum>
        <Sum label={t('month.differences')}>
          <Money
            signed
            centimes={differencesC}
            className={differencesC < 0 ? 'text-bad' : undefined}
          />
        </Sum>
      </dl>
    </Section>
  )
}

/**
 * Borders and outer padding follow the position in the list, so the first row looks right whether
 * or not the optional one is there.
 */
const Sum = ({ label, children }: { label: string; children: ReactNode }) => (
  <Total
    label={label}
    className="border-dashed border-line py-2 not-first:border-t first:pt-0 last:pb-0"
  >
    {children}
  </Total>
)
