import type { PrintSettings } from '../../../../../shared/answers/core.ts'
import type { PaperKind } from '../../../../../shared/types/rules.ts'
import { chosen } from '../guide-steps.ts'

/** What the office printer can take, in the order of the screen. */
export const OFFICE_PAPERS = ['a4_two_a5', 'a5'] as const satisfies PaperKind[]

/** Printers by the system's names, null where the centre has none; undefined is no answer yet. */
export interface PrinterPicks {
  office: string | null | undefined
  paper: (typeof OFFICE_PAPERS)[number] | undefined
  ticket: string | null | undefined
}

/** The first installation saves A5 without asking, so it counts as nobody's choice. */
export const firstPicks = (
  { office, ticket }: PrintSettings,
  confirmed: boolean,
): PrinterPicks => ({
  office: chosen(office?.name ?? null, null, confirmed),
  paper: chosen(
    OFFICE_PAPERS.find((paper) => paper === office?.paper),
    'a5',
    confirmed,
  ),
  ticket: chosen(ticket?.name ?? null, null, confirmed),
})

export const unanswered = ({ office, paper, ticket }: PrinterPicks) => ({
  office: office === undefined,
  paper: Boolean(office) && paper === undefined,
  ticket: ticket === undefined,
})

/** What the answers make of the saved printers. A ticket printer that stays keeps its settings. */
export const printersOf = (
  { office, paper, ticket }: PrinterPicks,
  saved: PrintSettings,
): PrintSettings => ({
  office: office && paper ? { name: office, paper, mode: 'printer_default' } : null,
  ticket:
    ticket === saved.ticket?.name
      ? saved.ticket
      : ticket
        ? { name: ticket, paper: 'ticket80', mode: 'measured' }
        : null,
})
