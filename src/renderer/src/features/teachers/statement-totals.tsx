/*
 * Shows how the balance of a month leads to the amount to pay, and opens the payout from there.
 * The amounts come ready from the statement, and this code merely decides which of them to show.
 * One condition, that the month has ended and is not yet paid, governs both the button and the
 * line with the amount to pay. The payout itself is left to the dialog, which reports back through
 * `onPaid`.
 */
import { Check } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Day } from '../../components/values.tsx'
import { Money } from '../../i18n/money.tsx'
import { Total } from '../cash/day-totals.tsx'
import { PayoutDialog } from './payout-dialog.tsx'
import { MonthlyDue, Sums } from './statement-sums.tsx'

interface StatementTotalsProps {
  statement: TeacherStatement
  onPaid: () => void
  focusAfter: () => HTMLElement | null
}

/** How the month comes to what is left to pay. */
export function StatementTotals({ statement, onPaid, focusAfter }: StatementTotalsProps) {
  const { t } = useTranslation('teachers')
  // Held here because the button that opens the dialog and the dialog itself are siblings. The
  // dialog stays mounted and is told by `open` whether to show.
  const [paying, setPaying] = useState(false)
  // Rests on `paid` and not on `payout`, because a month can count as paid without a payout of its
  // own. Going by `payout` would offer the button again for such a month.
  const mayPay = statement.ended && !statement.paid
  return (
    <Section
      title={t('statement.totals')}
      footer={
        mayPay && (
          <div className="flex flex-col gap-1.5 py-1">
            <Button size="lg" className="w-full" onClick={() => setPaying(true)}>
              <Check />
              {t('statement.payoutAction.open')}
            </Button>
            <p className="text-center text-sm text-ink-2">{t('statement.screen.payHint')}</p>
          </div>
        )
      }
    >
      <dl className="flex flex-col gap-2.5 [--amount-width:9ch]">
        <Sums statement={statement} />
        <Total label={t('statement.balance')} className="border-t border-line pt-2.5 font-semibold">
          <Money centimes={statement.balanceC} />
        </Total>
        <MonthlyDue statement={statement} />
        <Total label={t('statement.payout')} className="text-ink-2 [--amount-width:auto]">
          <PayoutText statement={statement} />
        </Total>
        {mayPay && (
          <Total label={t('pay.toPay')} className="border-t border-line-strong pt-3 font-semibold">
            <Money centimes={statement.toPayC} className="text-2xl" />
          </Total>
        )}
      </dl>
      <PayoutDialog {...{ statement, onPaid, focusAfter }} open={paying} onOpenChange={setPaying} />
    </Section>
  )
}

/**
 * Three cases: a payout of its own gives the sentence with day and amount, `paid` without one
 * gives `paidLater`, and neither gives `notPaid`.
 */
function PayoutText({ statement: { payout, paid } }: { statement: TeacherStatement }) {
  const { t } = useTranslation('teachers')
  if (!payout) return t(paid ? 'statement.paidLater' : 'statement.notPaid')
  // The sign is dropped because the sentence already says that money was paid: a payout row of
  // -50000 centimes is shown as the amount 50000.
  const parts = {
    date: <Day date={payout.onDate} />,
    amount: <Money centimes={Math.abs(payout.amountC)} />,
  }
  return <Sentence text={t('statement.paidOn')} parts={parts} />
}
