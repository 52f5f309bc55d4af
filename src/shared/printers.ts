import type { PaperKind, PrinterSetting } from './types/rules.ts'

/** The papers that are sheets, not a roll. */
const SHEETS: ReadonlySet<PaperKind> = new Set(['a5', 'a4_two_a5'])

/** One printer serves as both, and holds sheets. */
export const ticketPrintsAsOffice = (
  ticket: PrinterSetting | null,
  office: PrinterSetting | null,
): boolean => ticket !== null && ticket.name === office?.name && SHEETS.has(office.paper)

/** How a document sent to the ticket printer is laid out; null when there is no such printer. */
export const ticketLayout = (ticket: PrinterSetting | null, office: PrinterSetting | null) =>
  ticketPrintsAsOffice(ticket, office) ? office : ticket
