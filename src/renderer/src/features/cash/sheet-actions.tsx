/*
 * Sends a close's sheet to the printer or to a file over one channel, `print.closeSheet`.
 * `SheetActions` puts that call behind the shared print buttons, while the table of past closes
 * calls `printSheet` from buttons of its own.
 */
import { useTranslation } from 'react-i18next'

import {
  type Destination,
  PrintActions,
  type PrintActionsProps,
} from '../../components/print-actions.tsx'
import { call } from '../../lib/call.ts'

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
