import { randomUUID } from 'node:crypto'

import type { PrintDocument, PrintJob, PrintPaper } from '../../src/shared/answers/printing.ts'
import type { ChannelName } from '../../src/shared/types/channels.ts'
import type { Language } from '../../src/shared/types/limits.ts'
import type { PaperMode } from '../../src/shared/types/rules.ts'
import { Host, type Pages } from '../window/pages.ts'

interface PrintOptions {
  paper: PrintPaper
  mode?: PaperMode
  /** The interface's, which no sheet follows. */
  language?: Language
}

/** Has a document drawn as the print queue does, and answers it as a PDF. */
export async function printed(
  pages: Pages,
  document: PrintDocument,
  { paper, mode = 'measured', language = 'fr' }: PrintOptions,
): Promise<{ pdf: Buffer; heightMm: number }> {
  const queue = new Queue({ id: randomUUID(), paper, mode, ...document })
  const page = await pages.show(`#/print/${queue.job.id}`, queue, { language })
  const heightMm = await queue.drawn.promise
  const pdf = await page.pdf({ preferCSSPageSize: true, printBackground: true })
  await page.close()
  return { pdf, heightMm }
}

/** Holds one job and hears that it is drawn. */
class Queue extends Host {
  readonly job: PrintJob
  readonly drawn = Promise.withResolvers<number>()

  constructor(job: PrintJob) {
    super({ 'print.getJob': job, 'print.ready': {} })
    this.job = job
  }

  override answer(channel: ChannelName, input: { heightMm?: number }) {
    if (channel === 'print.ready') this.drawn.resolve(input.heightMm!)
    return super.answer(channel, input)
  }
}
