import { randomUUID } from 'node:crypto'
import { mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'

import type { PrintDocument, PrintJob, PrintPaper } from '../../shared/answers/printing.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { PaperMode } from '../../shared/types/rules.ts'
import type { PrintPage } from '../../shell/shell.ts'
import { log } from '../log.ts'
import { pdfSheet, printerSheet } from './paper.ts'

/** A document with the printer and the sheet it is meant for. */
export type JobRequest = PrintDocument & {
  paper: PrintPaper
  mode: PaperMode
  /** Empty for a PDF. */
  printerName: string
  /** The full path of the PDF that a person saves. */
  saveTo?: string
}

/** How long the page may take to load, draw and measure itself. */
const READY_LIMIT_MS = 15_000
/** How long the printer, or the writer of the PDF, has to answer. */
const PRINT_LIMIT_MS = 60_000

/** The recovery code exists on paper alone, and the other kinds only try a printer. */
const PDF_KINDS: ReadonlySet<PrintDocument['kind']> = new Set([
  'receipt',
  'close_sheet',
  'payout_slip',
  'family_statement',
  'month_report',
])

/** The document may be out all the same: only the printer itself can tell that it isn't. */
export class NoAnswer extends Error {}

export interface QueueOptions {
  /** Opens the hidden page that draws the job of that id. */
  openPrintPage: (jobId: string) => PrintPage
  /** While developing, documents can become files in this folder instead of reaching a printer. */
  printToFolder?: string | undefined
}

/** Prints one document after the other, each on a page of its own that alone can read it. */
export class PrintQueue {
  readonly #options: QueueOptions
  #last: Promise<void> = Promise.resolve()
  #current: { job: PrintJob; pageId: number; drawn: (heightMm: number) => void } | undefined

  constructor(options: QueueOptions) {
    this.#options = options
  }

  /** Answers once the printer has taken the document, or its PDF is written. */
  submit(request: JobRequest): Promise<void> {
    if (request.saveTo !== undefined && !PDF_KINDS.has(request.kind)) {
      return Promise.reject(new AppFailure('forbidden'))
    }
    const done = this.#last.then(() => this.#run(request))
    this.#last = done.catch(() => {})
    return done
  }

  /** What the page that asks has to draw. */
  getJob(jobId: string, senderId: number): PrintJob {
    return this.#currentOf(jobId, senderId).job
  }

  /** The page has drawn its document, that many millimetres high. */
  ready(jobId: string, heightMm: number, senderId: number): void {
    this.#currentOf(jobId, senderId).drawn(heightMm)
  }

  #currentOf(jobId: string, senderId: number) {
    if (this.#current?.job.id !== jobId) throw new AppFailure('not_found')
    if (this.#current.pageId !== senderId) throw new AppFailure('forbidden')
    return this.#current
  }

  async #run({ printerName, saveTo, ...document }: JobRequest): Promise<void> {
    const job: PrintJob = { id: randomUUID(), ...document }
    const drawn = Promise.withResolvers<number>()
    let page: PrintPage | undefined
    try {
      page = this.#options.openPrintPage(job.id)
      this.#current = { job, pageId: page.pageId, drawn: drawn.resolve }
      const heightMm = await Promise.race([
        drawn.promise,
        page.failed,
        after(READY_LIMIT_MS, 'the page was not ready in time'),
      ])
      const silence = Promise.race([
        page.failed,
        after(PRINT_LIMIT_MS, 'the printer did not answer in time'),
      ])
      await Promise.race([
        this.#print(page, job, { heightMm, printerName, saveTo }),
        silence.catch(({ message }: Error) => Promise.reject(new NoAnswer(message))),
      ])
    } catch (cause) {
      log(`${job.kind} failed`, cause, 'print')
      const code = saveTo === undefined ? 'printer_error' : 'pdf_failed'
      throw new AppFailure(code, undefined, { cause })
    } finally {
      this.#current = undefined
      page?.destroy()
    }
  }

  async #print(
    page: PrintPage,
    { id, paper, mode }: PrintJob,
    {
      heightMm,
      printerName,
      saveTo,
    }: Pick<JobRequest, 'printerName' | 'saveTo'> & {
      heightMm: number
    },
  ): Promise<void> {
    const { printToFolder } = this.#options
    const file = saveTo ?? (printToFolder && join(printToFolder, `${id}.pdf`))
    if (!file) return page.print(printerName, printerSheet(paper, mode, heightMm))

    const pdf = await page.toPdf(pdfSheet(paper, mode, heightMm))
    if (pdf.length === 0) throw new Error('the PDF is empty')
    if (saveTo === undefined) await mkdir(dirname(file), { recursive: true })
    await writeFile(file, pdf)
  }
}

const after = (ms: number, message: string) =>
  new Promise<never>((_, reject) => setTimeout(() => reject(new Error(message)), ms).unref())
