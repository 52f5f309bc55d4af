import type { PrintSettings } from '../../../../shared/answers/core.ts'
import type { PrinterInfo } from '../../../../shared/answers/printing.ts'
import type { PrinterSetting } from '../../../../shared/types/rules.ts'

/** The printer offered before anybody chose one: the office's, else the system's own choice. */
export const offeredPrinter = (printers: readonly PrinterInfo[], { office }: PrintSettings) =>
  (printers.find(({ name }) => name === office?.name) ?? printers.find((one) => one.isDefault))
    ?.name ?? ''

/** A printer that serves for nothing else prints on whatever sheet it holds. */
export const settingFor = (name: string, { office, ticket }: PrintSettings): PrinterSetting =>
  [office, ticket].find((setting) => setting?.name === name) ?? {
    name,
    paper: 'a5',
    mode: 'printer_default',
  }
