/*
 * Gathers what a printed document needs and returns it as one job for the queue: the payload
 * together with printer, paper and mode. Each builder asks for the settings first and settles the
 * layout and the centre from them, so a missing printer or centre fails before the document's own
 * data is requested. A PDF goes the same way but looks up no printer.
 */
import type { Centre, PrintSettings, Settings } from '../../shared/answers/core.ts'
import type { PayoutSlipGroup, PrintPaper, ReceiptCopy } from '../../shared/answers/printing.ts'
import type { TeacherStatement } from '../../shared/answers/teachers.ts'
import { AppFailure } from '../../shared/errors.ts'
import { ticketLayout } from '../../shared/printers.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { PrinterSetting } from '../../shared/types/rules.ts'
import type { Ask } from '../ipc.ts'
import type { JobRequest } from './print-queue.ts'

type Layout = Pick<JobRequest, 'printerName' | 'paper' | 'mode'>
type Destination = Input<'print.receipt'>['destination']

/** The page names documents by their ids: each is gathered here, with the rights of who asks. */
export async function receiptRequest(
  { receiptId, printer, destination }: Input<'print.receipt'>,
  copy: ReceiptCopy,
  ask: Ask,
): Promise<JobRequest> {
  const settings = await ask('settings.get', {})
  const { ticket, office } = settings.print
  // The `a5` given here counts for a PDF alone; on a printer the paper comes from its setting.
  // When `ticketLayout` gives null, the job fails with `printer_not_set` and does not move to the
  // office printer.
  const layout = layoutFor(destination, 'a5', () =>
    printer === 'ticket' ? ticketLayout(ticket, office) : office,
  )
  // Called only for its throw: a centre must be set today, although the receipt shows the one
  // recorded for it.
  centreNow(settings)
  const receipt = await ask('receipt.get', { receiptId })
  const then = await ask('settings.centreOf', { document: 'receipt', id: receiptId })
  // A duplicate shows the centre as the original did.
  const payload = { receipt, copy, centre: known(then.centre), logo: then.logo }
  return { kind: 'receipt', payload, ...layout }
}

export async function closeSheetRequest(
  { closeId, destination }: Input<'print.closeSheet'>,
  ask: Ask,
): Promise<JobRequest> {
  const settings = await ask('settings.get', {})
  const { ticket, office } = settings.print
  // Unlike a receipt, the close sheet falls back to the office printer when there is no ticket
  // layout, and fails only when both are absent.
  const layout = layoutFor(destination, 'a5', () => ticketLayout(ticket, office) ?? office)
  centreNow(settings)
  const close = await ask('cash.getClose', { closeId })
  const then = await ask('settings.centreOf', { document: 'close', id: closeId })
  return { kind: 'close_sheet', payload: { close, centre: known(then.centre) }, ...layout }
}

export async function payoutSlipRequest(
  { teacherId, month, destination }: Input<'print.payoutSlip'>,
  ask: Ask,
): Promise<JobRequest> {
  const settings = await ask('settings.get', {})
  const layout = officeLayout(destination, 'a4_two_a5', settings.print)
  const centre = centreNow(settings)
  const statement = await ask('teacherPay.statement', { teacherId, month })
  // Also narrows the type, so that the payload is known to hold a payout. Stopping here spares the
  // questions for the catalogue and the logo.
  if (!isPaidOut(statement)) throw new AppFailure('payout_missing')
  const groups = await groupsOf(statement, ask)
  const logo = await logoNow(settings, ask)
  return { kind: 'payout_slip', payload: { statement, centre, logo, groups }, ...layout }
}

export async function familyStatementRequest(
  { payerId, destination }: Input<'print.familyStatement'>,
  ask: Ask,
): Promise<JobRequest> {
  const settings = await ask('settings.get', {})
  const layout = officeLayout(destination, 'a4', settings.print)
  const centre = centreNow(settings)
  const statement = await ask('reports.familyStatement', { payerId })
  const logo = await logoNow(settings, ask)
  return { kind: 'family_statement', payload: { statement, centre, logo }, ...layout }
}

export async function monthReportRequest(
  { month, destination }: Input<'print.monthReport'>,
  upToShown: boolean,
  ask: Ask,
): Promise<JobRequest> {
  const settings = await ask('settings.get', {})
  const layout = officeLayout(destination, 'a4', settings.print)
  const centre = centreNow(settings)
  const report = await ask('reports.month', { month })
  const logo = await logoNow(settings, ask)
  return { kind: 'month_report', payload: { report, centre, logo, upToShown }, ...layout }
}

/** A setting as it stands, so that it can be tried before it is saved. */
export const layoutOf = ({ name, paper, mode }: PrinterSetting): Layout => ({
  printerName: name,
  paper,
  mode,
})

/**
 * `printer` is a function so that a PDF never runs the lookup or meets its failure. A PDF is
 * always `measured` and carries an empty printer name.
 */
function layoutFor(
  destination: Destination,
  pdfPaper: PrintPaper,
  printer: () => PrinterSetting | null,
): Layout {
  if (destination === 'pdf') return { printerName: '', paper: pdfPaper, mode: 'measured' }
  const setting = printer()
  if (!setting) throw new AppFailure('printer_not_set')
  return layoutOf(setting)
}

/** Office documents have a sheet of their own, whatever the printer usually holds. */
function officeLayout(
  destination: Destination,
  paper: PrintPaper,
  { office }: PrintSettings,
): Layout {
  // For an A4 document, a printer set to `a5` with `printer_default` yields `a4` with `measured`,
  // while one set to `a4` keeps its own mode. For a PDF, the layout already has the requested
  // paper.
  const layout = layoutFor(destination, paper, () => office)
  if (layout.paper === 'ticket80') throw new AppFailure('office_printer_roll')
  // The default sheet of a printer set up for A5 would shrink the document.
  return { ...layout, paper, mode: layout.paper === 'a5' ? 'measured' : layout.mode }
}

const centreNow = ({ centre }: Settings) => known(centre)

/**
 * Turns a centre that may be null into one that is certain, or stops the job with
 * `centre_not_set`.
 */
function known(centre: Centre | null): Centre {
  if (!centre) throw new AppFailure('centre_not_set')
  return centre
}

/**
 * The image is asked for only when the settings say there is one; otherwise the payload carries
 * null.
 */
const logoNow = async ({ hasLogo }: Settings, ask: Ask) =>
  hasLogo ? (await ask('settings.getLogo', {})).png : null

const isPaidOut = (statement: TeacherStatement): statement is TeacherStatement & { payout: {} } =>
  statement.payout !== null

/** Of the catalogue, only what the statement's rows name. */
async function groupsOf({ rows }: TeacherStatement, ask: Ask): Promise<PayoutSlipGroup[]> {
  // Rows for groups 3, 3, null and 5 leave the set {3, 5}: repeats collapse here, and the next
  // line drops the rows without a group.
  const named = new Set(rows.map(({ groupId }) => groupId))
  named.delete(null)
  if (named.size === 0) return []
  const { groups, offers } = await ask('catalogue.get', {})
  // The result follows the catalogue's order, not that of the rows, and an id the catalogue lacks
  // yields no entry. A group whose offer isn't found keeps its name, with an empty French offer
  // name and a null Arabic one.
  return groups
    .filter(({ id }) => named.has(id))
    .map(({ id, name, offerId }) => {
      const offer = offers.find((one) => one.id === offerId)
      return { id, name, offerNameFr: offer?.nameFr ?? '', offerNameAr: offer?.nameAr ?? null }
    })
}
