import { useTranslation } from 'react-i18next'

import type { CashStatus } from '../../../../shared/answers/cash.ts'
import {
  type Destination,
  PrintActions,
  type PrintActionsProps,
} from '../../components/print-actions.tsx'
import { Section } from '../../components/section.tsx'
import { call } from '../../lib/call.ts'
import { DayName } from './day-name.tsx'

/** The day closed last, with its sheet. */
export function LastClose({ close }: { close: NonNullable<CashStatus['lastClose']> }) {
  const { t } = useTranslation('cash')
  return (
    <Section title={t('lastClose.title')}>
      <div className="flex flex-col gap-3">
        <p>
          <DayName date={close.bizDate} />
        </p>
        <SheetActions
          closeId={close.id}
          printLabel={t('lastClose.print')}
          size="sm"
          printVariant="outline"
        />
      </div>
    </Section>
  )
}

/** Prints a close's sheet, or saves it as a file. */
export function SheetActions({
  closeId,
  ...look
}: { closeId: number } & Omit<PrintActionsProps, 'send' | 'printed'>) {
  const { t } = useTranslation('cash')
  return (
    <PrintActions
      {...look}
      send={(destination) => printSheet(closeId, destination)}
      printed={t('sheet.printed')}
    />
  )
}

export const printSheet = (closeId: number, destination: Destination) =>
  call('print.closeSheet', { closeId, destination })
