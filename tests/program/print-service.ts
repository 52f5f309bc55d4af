/*
 * Gives the tests a CUPS printer whose output can be read back as PDF files. It uses a print
 * service that is running already or spawns one, and close ends just the one that it spawned. Jobs
 * are tied to their files by the number that lpstat lists and the file name carries.
 */
import { type ChildProcess, execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'
import { readdirSync, readFileSync, rmSync } from 'node:fs'
import { userInfo } from 'node:os'
import { join } from 'node:path'

import { soon } from './program.ts'

const DRIVER = '/usr/share/ppd/cups-pdf/CUPS-PDF_opt.ppd'

/** The system's own print service, with a printer that turns what it prints into PDF files. */
export class PrintService {
  /**
   * The process id keeps printers of test processes that run side by side apart.
   */
  readonly printer = `Essai-${process.pid}`
  readonly #service: ChildProcess | undefined
  readonly #printed = join(userInfo().homedir, 'PDF')

  constructor(service: ChildProcess | undefined) {
    this.#service = service
  }

  static async start(): Promise<PrintService> {
    // With -f the service stays in the foreground, so this child is the service itself and close
    // can end it.
    const service = new PrintService(isRunning() ? undefined : spawn('cupsd', ['-f']))
    await soon(() => {
      if (!isRunning()) throw new Error('the print service does not answer')
    })
    run('lpadmin', '-p', service.printer, '-E', '-v', 'cups-pdf:/', '-P', DRIVER)
    return service
  }

  /** What came out last, once the printer has finished it. */
  lastPrinted(): Promise<Buffer> {
    const job = this.#jobs().at(-1)!
    return soon(() => {
      // As long as the job has no file, this read throws and soon tries again.
      const pdf = readFileSync(this.#fileOf(job)!)
      // A finished PDF ends with this five-letter mark; six bytes leave room for a line break
      // after it.
      if (!pdf.subarray(-6).includes('%%EOF')) throw new Error('still printing')
      return pdf
    })
  }

  async close(): Promise<void> {
    for (const job of this.#jobs()) rmSync(this.#fileOf(job) ?? '', { force: true })
    run('lpadmin', '-x', this.printer)
    // kill answers false when the process has already ended, and waiting for its exit would then
    // never finish.
    if (this.#service?.kill()) await once(this.#service, 'exit')
  }

  #jobs(): string[] {
    // In "Essai-4711-23 root" the match is 23: 4711 also follows a dash, but no space comes after
    // it.
    return run('lpstat', '-W', 'all', '-o', this.printer).match(/(?<=-)\d+(?= )/g) ?? []
  }

  #fileOf(job: string): string | undefined {
    const name = readdirSync(this.#printed).find((file) => file.endsWith(`-job_${job}.pdf`))
    return name && join(this.#printed, name)
  }
}

function isRunning(): boolean {
  try {
    return run('lpstat', '-r').includes('is running')
  } catch {
    return false
  }
}

/**
 * The C locale keeps the answers in English, which isRunning searches for.
 */
const run = (program: string, ...args: string[]) =>
  execFileSync(program, args, {
    encoding: 'utf8',
    env: { ...process.env, LC_ALL: 'C' },
    stdio: 'pipe',
  })
