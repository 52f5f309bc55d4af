import { useTranslation } from 'react-i18next'

import { bidiText } from '../../../i18n/isolate.ts'
import type { PrinterChoice } from './printers.ts'

export interface PrinterOptionProps {
  value: string
  choice: PrinterChoice
}

/** It begins with the printer's own letters, so that typing them finds it in the list. */
export function PrinterOption({ value, choice: { displayName, mark } }: PrinterOptionProps) {
  const { t } = useTranslation('settings')
  return (
    <option value={value}>
      {displayName}
      {mark && ` ${bidiText(`(${t(`printers.${mark}`)})`)}`}
    </option>
  )
}
