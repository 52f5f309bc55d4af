/*
 * Offers a month's report as a PDF or on the printer. Both buttons run the same action with a
 * different destination, so they go pending together while either is at work, and the one
 * PrintNote below reports on whichever ran last.
 */
import { FileDown, Printer } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../../components/action-button.tsx'
import { type Destination, PrintNote } from '../../components/print-actions.tsx'
import { call } from '../../lib/call.ts'
import { useAction } from '../../lib/submission.ts'

/** The same sums on paper, for whoever is logged in. */
export function MonthReportPrint({ month }: { month: string }) {
  const { t } = useTranslation(['reports', 'common'])
  // The destination is sent for a PDF alone; for the printer the spread adds nothing, and the
  // request carries just the month.
  const print = useAction((destination: Destination) =>
    call('print.monthReport', { month, ...(destination === 'pdf' && { destination }) }),
  )
  return (
    <div className="flex flex-col items-end gap-1.5">
      <div className="flex flex-wrap gap-3">
        <ActionButton
          variant="outline"
          pending={print.pending}
          onClick={() => void print.run('pdf')}
        >
          <FileDown />
          {t('common:print.pdf')}
        </ActionButton>
        <ActionButton pending={print.pending} onClick={() => void print.run('printer')}>
          <Printer />
          {t('month.print')}
        </ActionButton>
      </div>
      <PrintNote action={print} />
    </div>
  )
}
