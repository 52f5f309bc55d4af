import * as z from 'zod'

import type { PrintSettings } from '../../../../../shared/answers/core.ts'
import type { PrinterInfo } from '../../../../../shared/answers/printing.ts'
import type { PaperKind, PaperMode, PrinterSetting } from '../../../../../shared/types/rules.ts'
import { atMost } from '../../../lib/form-rules.ts'

export const PRINTER_ROLES = ['ticket', 'office'] as const satisfies (keyof PrintSettings)[]
export type PrinterRole = (typeof PRINTER_ROLES)[number]

export interface PrinterValues {
  /** The system's names; empty without a printer. */
  ticketName: string
  ticketPaper: PaperKind
  ticketMode: PaperMode
  officeName: string
  officePaper: PaperKind
}

const name = z.string().check(atMost(260))
export const printersRule = z.looseObject({ ticketName: name, officeName: name })

export const valuesOf = ({ ticket, office }: PrintSettings): PrinterValues => ({
  ticketName: ticket?.name ?? '',
  ticketPaper: ticket?.paper ?? 'ticket80',
  ticketMode: ticket?.mode ?? 'measured',
  officeName: office?.name ?? '',
  officePaper: office?.paper ?? 'a5',
})

/** The printer that a card describes. The office's always takes the size that it is set up for. */
export function printerOf(values: PrinterValues, role: PrinterRole): PrinterSetting | null {
  const { ticketName, ticketPaper, ticketMode, officeName, officePaper } = values
  const printer: PrinterSetting =
    role === 'ticket'
      ? { name: ticketName, paper: ticketPaper, mode: ticketMode }
      : { name: officeName, paper: officePaper, mode: 'printer_default' }
  return printer.name ? printer : null
}

export const isSamePrinter = (one: PrinterSetting | null, other: PrinterSetting | null) =>
  one?.name === other?.name && one?.paper === other?.paper && one?.mode === other?.mode

export interface PrinterChoice {
  name: string
  displayName: string
  /** The system no longer lists it, or prints on it when nobody chooses. */
  mark?: 'missing' | 'default'
}

/** The printers to choose from. The saved one stays among them, also when it has gone. */
export function printerChoices(
  printers: readonly PrinterInfo[],
  savedName: string | undefined,
): PrinterChoice[] {
  const listed = printers.map(({ name, displayName, isDefault }) => ({
    name,
    displayName,
    ...(isDefault && { mark: 'default' as const }),
  }))
  const isMissing = savedName && !printers.some(({ name }) => name === savedName)
  return isMissing
    ? [{ name: savedName, displayName: savedName, mark: 'missing' }, ...listed]
    : listed
}
