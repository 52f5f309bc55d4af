/*
 * Builds a job request for each kind of document and hands it to one shared queue. Documents that
 * can also be saved go through `send`, which chooses between paper and PDF; calibration, sample
 * and recovery sheets go straight to the queue. `print.getJob` and `print.ready` pass a job id and
 * its sender on to that same queue. Receipts also depend on the copies register: unless
 * `receiptWritten` was called for a receipt first, it prints as a duplicate.
 */
import type { PrinterInfo, SendOutcome } from '../../shared/answers/printing.ts'
import { atCentre } from '../../shared/centre.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { ChannelTo, Input } from '../../shared/types/channels.ts'
import type { DesktopShell } from '../../shell/shell.ts'
import type { HandlerContext, MainHandlers } from '../ipc.ts'
import type { SaveAs } from '../save-as.ts'
import {
  closeSheetRequest,
  familyStatementRequest,
  layoutOf,
  monthReportRequest,
  payoutSlipRequest,
  receiptRequest,
} from './documents.ts'
import { pdfFileName } from './file-names.ts'
import { type JobRequest, NoAnswer, PrintQueue } from './print-queue.ts'
import { ReceiptCopies } from './receipt-copies.ts'

/**
 * A channel added under `print.` joins this union by itself, so the returned `handlers` must then
 * answer it to type-check.
 */
type PrintChannel = Extract<ChannelTo<'main'>, `print.${string}`>

const PAGE_SIZE = { width: 900, height: 1200 }
const PDF = { name: 'PDF', ending: 'pdf' }

interface PrintingOptions {
  shell: Pick<DesktopShell, 'openPrintPage' | 'printers'>
  /** The address of one of the program's own pages. */
  pageUrl: (path: string) => string
  saveAs: SaveAs
  printToFolder: string | undefined
}

/** Everything that goes out on paper or as a PDF. */
export function printing({ shell, pageUrl, saveAs, printToFolder }: PrintingOptions): {
  handlers: Pick<MainHandlers, PrintChannel>
  receiptWritten: (receiptId: number) => void
} {
  // The claims live in this one object, so a second call of `printing` would start a register that
  // knows none of them.
  const copies = new ReceiptCopies()
  const queue = new PrintQueue({
    openPrintPage: (jobId) => shell.openPrintPage(pageUrl(`/print/${jobId}`), PAGE_SIZE),
    printToFolder,
  })

  /** The document is whole before anybody is asked where to save it. */
  async function send(
    request: JobRequest,
    { destination }: Pick<Input<'print.receipt'>, 'destination'>,
    { senderId }: HandlerContext,
  ): Promise<SendOutcome> {
    // Paper gives an empty answer: `pdf` stays unset, which `sendReceipt` counts as gone out.
    if (destination !== 'pdf') {
      await queue.submit(request)
      return {}
    }
    const saveTo = await saveAs(pdfFileName(request), PDF, senderId)
    // Cancelling is an answer and no failure, and nothing has reached the queue by then.
    if (saveTo === null) return { pdf: 'cancelled' }
    await queue.submit({ ...request, saveTo })
    return { pdf: 'saved' }
  }

  // Say receipt 7 was just written. The first request claims the original, and a second one
  // meanwhile gets a duplicate. If the first is cancelled in the save dialog, `settle(false)`
  // makes the next request the original again.
  async function sendReceipt(input: Input<'print.receipt'>, context: HandlerContext) {
    // Claimed before anything is asked: two requests at once can't both be the original.
    const { copy, settle } = copies.claim(input.receiptId, input.copy)
    // Building the request stands inside the `try` too: if it failed without settling, the receipt
    // would stay on its way and print only as a duplicate from then on.
    try {
      const outcome = await send(await receiptRequest(input, copy, context.ask), input, context)
      settle(outcome.pdf !== 'cancelled')
      return outcome
    } catch (failure) {
      // `NoAnswer` is looked for as the cause of an `AppFailure`. With it, a paper receipt counts
      // as out and the next copy is a duplicate; after another failure the original can be asked
      // for again.
      const unanswered = failure instanceof AppFailure && failure.cause instanceof NoAnswer
      // A PDF is written here or not at all, but a printer may have taken what it never confirmed.
      settle(unanswered && input.destination !== 'pdf')
      throw failure
    }
  }

  return {
    // The arrow keeps `written` on its object, whose private field it reads.
    receiptWritten: (receiptId) => copies.written(receiptId),
    handlers: {
      'print.listPrinters': () => installedPrinters(shell),
      'print.calibration': async ({ printer }) => {
        await queue.submit({ kind: 'calibration', payload: {}, ...layoutOf(printer) })
        return {}
      },
      'print.sampleReceipt': async ({ printer, lines }) => {
        await queue.submit({ kind: 'sample_receipt', payload: { lines }, ...layoutOf(printer) })
        return {}
      },
      'print.recoverySheet': async ({ printer, code, issuedAtMs, adminName }, { ask }) => {
        // The code is checked before anything is queued, so a mistyped one never gets onto a
        // sheet.
        const { ok } = await ask('auth.recoveryCodeMatches', { code })
        if (!ok) throw new AppFailure('recovery_code_mismatch')
        // With a folder set, `AB12-CD34` becomes `XXXX-XXXX`: hyphens and spaces stay, so the code
        // keeps its shape on the sheet.
        const payload = {
          // The code never reaches a file.
          code: printToFolder ? code.replace(/[^-\s]/g, 'X') : code,
          adminName,
          issuedOn: atCentre(issuedAtMs).date,
        }
        await queue.submit({ kind: 'recovery_sheet', payload, ...layoutOf(printer) })
        return {}
      },
      'print.receipt': sendReceipt,
      'print.closeSheet': async (input, context) =>
        send(await closeSheetRequest(input, context.ask), input, context),
      'print.payoutSlip': async (input, context) =>
        send(await payoutSlipRequest(input, context.ask), input, context),
      'print.familyStatement': async (input, context) =>
        send(await familyStatementRequest(input, context.ask), input, context),
      'print.monthReport': async (input, context) => {
        // The role comes from the context and not from the input, so the page can't choose it.
        const upToShown = context.user?.role === 'secretary'
        return send(await monthReportRequest(input, upToShown, context.ask), input, context)
      },
      'print.getJob': ({ jobId }, { senderId }) => queue.getJob(jobId, senderId),
      'print.ready': ({ jobId, heightMm }, { senderId }) => {
        queue.ready(jobId, heightMm, senderId)
        return {}
      },
    },
  }
}

async function installedPrinters(shell: Pick<DesktopShell, 'printers'>): Promise<PrinterInfo[]> {
  try {
    // The `await` has to be inside the `try`, or a rejected listing would get past the `catch`
    // without becoming `printer_error`.
    return (await shell.printers()).map(({ name, displayName, isDefault }) => ({
      name,
      displayName: displayName || name,
      isDefault: isDefault === true,
    }))
  } catch (cause) {
    throw new AppFailure('printer_error', undefined, { cause })
  }
}
