/*
 * Drives the real print handlers and queue against a fake shell whose pages the test draws, kills
 * or lets print by hand. `ask` answers from the `answers` table, which a test can change before it
 * sends a request, and `opened` collects the pages in the order the queue opens them. Timers are
 * faked so that the long limits pass at once, while saved PDFs land in a real temporary folder.
 */
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import type { PrintDocument } from '../../shared/answers/printing.ts'
import type { AppFailure } from '../../shared/errors.ts'
import type { DesktopShell, PrintPage } from '../../shell/shell.ts'
import type { Ask, HandlerContext } from '../ipc.ts'
import { savingWith } from '../save-as.ts'
import { pdfFileName } from './file-names.ts'
import { printing } from './printing.ts'

const ADMIN = { id: 1, name: 'Salma', role: 'admin' } as const
const MAIN_PAGE = 1
const TICKET = { name: 'Roll', paper: 'ticket80', mode: 'measured' } as const
const OFFICE = { name: 'Laser', paper: 'a5', mode: 'printer_default' } as const
const CENTRE = { name: 'Centre Exemple' }

/** A page of the shell that the test draws, and a printer that it lets answer. */
class FakePage implements PrintPage {
  /**
   * Read before the page is pushed, so the first page is 10 and the second 11, and none can equal
   * `MAIN_PAGE`. `opened` must therefore be set before a page is built.
   */
  readonly pageId = 10 + opened.length
  readonly jobId: string
  readonly #death = Promise.withResolvers<never>()
  readonly failed = this.#death.promise
  readonly paper = Promise.withResolvers<void>()
  /**
   * Stays pending until the test settles `paper`, which is how a printer that accepts, refuses or
   * keeps silent is played.
   */
  readonly print = vi.fn<PrintPage['print']>(() => this.paper.promise)
  readonly toPdf = vi.fn<PrintPage['toPdf']>(async () => new Uint8Array([1, 2, 3]))
  readonly destroy = vi.fn<PrintPage['destroy']>()

  constructor(url: string) {
    // Keeps a page's death from surfacing as an unhandled rejection when nothing is listening to
    // `failed` any more.
    this.failed.catch(() => {})
    this.jobId = url.replace('app://local/print/', '')
  }

  job = () => host.handlers['print.getJob']({ jobId: this.jobId }, by(this.pageId))
  draw = (heightMm = 200) =>
    void host.handlers['print.ready']({ jobId: this.jobId, heightMm }, by(this.pageId))
  die = () => this.#death.reject(new Error('the page stopped'))
}

let opened: FakePage[]
let host: ReturnType<typeof printing>
let folder: string
let answers: Record<string, unknown>
const asked = vi.fn<(channel: string, input: object) => void>()
const askWhereToSave = vi.fn<DesktopShell['askWhereToSave']>()

/**
 * Records each question before answering it, so a test can check what was asked and in which
 * order. A channel absent from `answers` resolves to undefined.
 */
const ask = ((channel: string, input: object) => {
  asked(channel, input)
  return Promise.resolve(answers[channel])
}) as unknown as Ask
const by = (senderId: number): HandlerContext => ({ user: ADMIN, senderId, ask })

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'error').mockImplementation(() => {})
  folder = mkdtempSync(join(tmpdir(), 'printing-'))
  opened = []
  answers = {
    'settings.get': { print: { ticket: TICKET, office: OFFICE }, centre: CENTRE, hasLogo: false },
    'settings.centreOf': { centre: CENTRE, logo: null },
    'receipt.get': { number: '2026-000123' },
    'reports.month': { month: '2026-03' },
    'teacherPay.statement': { rows: [], payout: null },
  }
  asked.mockClear()
  askWhereToSave.mockReset().mockResolvedValue(null)
  const places = { resources: '', home: folder, accountData: '', documents: async () => '/cloud' }
  const shell = {
    printers: async () => [{ name: 'Roll' }],
    openPrintPage: (url: string) => {
      opened.push(new FakePage(url))
      return opened.at(-1)!
    },
  }
  // Built anew for each test, so no queued job or remembered receipt carries over.
  host = printing({
    shell,
    pageUrl: (path) => `app://local${path}`,
    saveAs: savingWith({ places, askWhereToSave }, undefined),
    printToFolder: undefined,
  })
})
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  rmSync(folder, { recursive: true })
})

/**
 * Advancing by zero lets pending promise callbacks run without bringing the page or printer limits
 * any closer.
 */
const settled = () => vi.advanceTimersByTimeAsync(0)
const sendReceipt = (destination?: 'pdf') =>
  host.handlers['print.receipt'](
    { receiptId: 7, copy: 'original', printer: 'ticket', destination },
    by(MAIN_PAGE),
  )
const copyOf = (page: FakePage) => (page.job() as { payload: { copy: string } }).payload.copy

test('a document is printed on a page of its own, which alone can read it, one after the other', async () => {
  const first = host.handlers['print.calibration']({ printer: TICKET }, by(MAIN_PAGE))
  const second = host.handlers['print.monthReport']({ month: '2026-03' }, by(MAIN_PAGE))
  await settled()
  expect(opened).toHaveLength(1)
  const [page] = opened
  expect(page!.job()).toMatchObject({ kind: 'calibration', paper: 'ticket80', mode: 'measured' })
  const { jobId } = page!
  // Knowing the job's id isn't enough: the sender is 1 while the job belongs to page 10.
  expect(() => host.handlers['print.getJob']({ jobId }, by(MAIN_PAGE))).toThrow('forbidden')

  page!.draw(412)
  await settled()
  // On the roll, the height the page measured becomes the length of the sheet.
  expect(page!.print).toHaveBeenCalledWith('Roll', { widthMm: 80, heightMm: 412 })
  page!.paper.resolve()
  expect(await first).toEqual({})
  expect(page!.destroy).toHaveBeenCalled()
  // The finished job is no longer the current one, so even its own page finds nothing.
  expect(() => page!.job()).toThrow('not_found')

  await settled()
  // The default height of 200 leaves no trace in the sheet checked below, because the report goes
  // out on a full A4.
  opened[1]!.draw()
  await settled()
  // Its printer holds A5, whose default sheet would shrink the report.
  expect(opened[1]!.print).toHaveBeenCalledWith('Laser', { widthMm: 210, heightMm: 297 })
  opened[1]!.paper.resolve()
  expect(await second).toEqual({})
})

// The last column tells which copy follows each outcome. A print that surely didn't come out
// leaves the original available, whereas silence or a page lost during printing may have left
// paper behind, so the next one is a duplicate. The waits of 15,000 and 60,000 ms match the
// queue's limits for the page and for the printer.
test.each<[string, (page: FakePage) => unknown, 'original' | 'duplicate']>([
  ['the page is never ready', () => vi.advanceTimersByTimeAsync(15_000), 'original'],
  ['the page stops while it draws', (page) => page.die(), 'original'],
  [
    'the printer refuses',
    (page) => (page.draw(), page.paper.reject(new Error('no such printer'))),
    'original',
  ],
  [
    'the printer never answers',
    async (page) => (page.draw(), await vi.advanceTimersByTimeAsync(60_000)),
    'duplicate',
  ],
  [
    'the page stops while it prints',
    async (page) => (page.draw(), await settled(), page.die()),
    'duplicate',
  ],
  ['it has printed', (page) => (page.draw(), page.paper.resolve()), 'duplicate'],
])('after %s, the next copy is the %3$s', async (_, happens, next) => {
  host.receiptWritten(7)
  // The failure is turned into its code straight away, so the rejection is handled before the test
  // gets round to awaiting it.
  const first = Promise.resolve(sendReceipt()).catch((failure: AppFailure) => failure.code)
  const meanwhile = sendReceipt()
  await settled()
  expect(copyOf(opened[0]!)).toBe('original')
  await happens(opened[0]!)
  expect(await first).toEqual(_ === 'it has printed' ? {} : 'printer_error')

  // The queue has gone on to the copy asked for at the same time.
  await settled()
  // This copy is a duplicate in every row, even where the first print failed: it was requested
  // while the original was still under way.
  expect(copyOf(opened[1]!)).toBe('duplicate')
  opened[1]!.draw()
  opened[1]!.paper.resolve()
  await meanwhile

  // Announcing the same receipt again doesn't bring the original back by itself: the rows in which
  // paper may be out still expect a duplicate.
  host.receiptWritten(7)
  void sendReceipt()
  await settled()
  expect(copyOf(opened[2]!)).toBe(next)
})

test('a saved receipt is the original, a closed dialog or a lost page changes nothing', async () => {
  host.receiptWritten(7)
  expect(await sendReceipt('pdf')).toEqual({ pdf: 'cancelled' })
  expect(opened).toHaveLength(0)

  const file = join(folder, 'chosen.pdf')
  askWhereToSave.mockResolvedValue(file)
  const lost = sendReceipt('pdf')
  await vi.waitFor(() => expect(opened).toHaveLength(1))
  // Leaves the PDF unfinished, so that the page's death is what ends the job.
  opened[0]!.toPdf.mockReturnValue(new Promise(() => {}))
  opened[0]!.draw()
  await settled()
  opened[0]!.die()
  await expect(lost).rejects.toThrow('pdf_failed')

  const saving = sendReceipt('pdf')
  await vi.waitFor(() => expect(opened).toHaveLength(2))
  // A page lost while making a PDF doesn't use up the original, unlike one lost while printing.
  expect(copyOf(opened[1]!)).toBe('original')
  opened[1]!.draw()
  expect(await saving).toEqual({ pdf: 'saved' })
  expect([...readFileSync(file)]).toEqual([1, 2, 3])
  // The sheet is A5 although the ticket printer holds an 80 mm roll, because a PDF ignores the
  // printer's paper.
  expect(opened[1]!.toPdf).toHaveBeenCalledWith({ widthMm: 148, heightMm: 210 })
  // The Documents folder is copied to a cloud, so the dialog starts beside it.
  const proposed = join(folder, 'Halvissa', 'Recu-2026-000123.pdf')
  const kind = { name: 'PDF', ending: 'pdf' }
  // The three calls are the cancelled, the lost and the saved attempt, each with the same
  // proposal.
  expect(askWhereToSave.mock.calls).toEqual(Array(3).fill([MAIN_PAGE, proposed, kind]))
  expect(existsSync(join(folder, 'Halvissa'))).toBe(true)
})

test('a print that lacks its data, its printer or the right code is refused before a page opens', async () => {
  const slip = () =>
    host.handlers['print.payoutSlip']({ teacherId: 1, month: '2026-03' }, by(MAIN_PAGE))
  await expect(slip()).rejects.toThrow('payout_missing')
  // The list is exact: without a payout, neither the catalogue nor the logo is requested.
  expect(asked.mock.calls.map(([channel]) => channel)).toEqual([
    'settings.get',
    'teacherPay.statement',
  ])

  const settings = answers['settings.get'] as object
  for (const [changed, code] of [
    [{ print: { ticket: TICKET, office: null } }, 'printer_not_set'],
    [{ print: { ticket: TICKET, office: TICKET } }, 'office_printer_roll'],
    [{ centre: null }, 'centre_not_set'],
  ] as const) {
    // Each round starts from the untouched settings, so changes don't add up. The payout is still
    // missing here, yet the settings' codes come out, which shows that printer and centre are
    // checked first.
    answers['settings.get'] = { ...settings, ...changed }
    await expect(slip()).rejects.toThrow(code)
  }
  answers['auth.recoveryCodeMatches'] = { ok: false }
  const sheet = { printer: TICKET, code: 'AAAA-BBBB', issuedAtMs: 0, adminName: 'Salma' }
  await expect(host.handlers['print.recoverySheet'](sheet, by(MAIN_PAGE))).rejects.toThrow(
    'recovery_code_mismatch',
  )
  expect(opened).toHaveLength(0)
})

// Refused characters and runs of spaces become one space, the hidden U+200F goes, and trailing
// dots are cut. Nothing remains of `./..`, so its part is left out along with its hyphen. In the
// last row the cut at 60 characters keeps 59 letters and the dot, which is then removed as well.
test.each([
  ['Salma / Nadia: "les   deux"...', 'Releve-Salma Nadia les deux-2026-11-12.pdf'],
  ['سلمى\u200f الإدريسي', 'Releve-سلمى الإدريسي-2026-11-12.pdf'],
  ['./..', 'Releve-2026-11-12.pdf'],
  [`${'é'.repeat(59)}. Salma`, `Releve-${'é'.repeat(59)}-2026-11-12.pdf`],
])('a statement of %s is saved as %s', (name, file) => {
  const statement = { payer: { name }, today: '2026-11-12' }
  const document = { kind: 'family_statement', payload: { statement } } as PrintDocument
  expect(pdfFileName(document)).toBe(file)
})
