/*
 * Shows a payout that was made, with its month, amount and day, and offers to print the slip.
 * Nothing is written here: the print request names only the teacher and the month, so the amount
 * on the screen isn't sent along.
 */
import { CircleCheck } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { PrintActions } from '../../components/print-actions.tsx'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { Money } from '../../i18n/money.tsx'
import { useLanguage } from '../../i18n/use-language.ts'
import { call } from '../../lib/call.ts'

interface PayoutSlipProps {
  statement: TeacherStatement
  /**
   * Handed over apart from the statement, whose own payout may be missing: the type makes the
   * caller check that there is one before showing this.
   */
  payout: NonNullable<TeacherStatement['payout']>
}

/** What was handed over, and the paper that both sides sign. */
export function PayoutSlip({ statement: { teacherId, month }, payout }: PayoutSlipProps) {
  const { t } = useTranslation('teachers')
  const { language } = useLanguage()
  // The amount is shown without its sign, so -5000 centimes read like 5000. The destination is
  // sent along only when it is pdf; for any other the field is left out of the request altogether.
  return (
    <Section title={t('statement.slip.title')}>
      <div className="flex flex-col gap-4">
        <div>
          <p className="flex items-center gap-2 text-sm text-ink-2">
            <CircleCheck aria-hidden className="text-ok" />
            <span>
              <Sentence
                text={t('statement.screen.monthPaid')}
                parts={{ month: formatMonth(month, language) }}
              />
            </span>
          </p>
          <p>
            <Money centimes={Math.abs(payout.amountC)} className="text-4xl" />
          </p>
          <p className="text-sm text-ink-2">
            <Sentence
              text={t('statement.screen.paidOnDay')}
              parts={{ date: <Day date={payout.onDate} /> }}
            />
          </p>
        </div>
        <PrintActions
          printLabel={t('statement.slip.print')}
          send={(destination) =>
            call('print.payoutSlip', {
              teacherId,
              month,
              ...(destination === 'pdf' && { destination }),
            })
          }
        />
        <p className="text-sm paragraph text-ink-2">{t('statement.slip.hint')}</p>
      </div>
    </Section>
  )
}
