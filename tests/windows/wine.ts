import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { closeSync, mkdtempSync, openSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { withWine } from './debian-wine.ts'

/** A Windows PC on which nothing is installed yet, as far as Wine is one. */
export class Wine {
  readonly folder = mkdtempSync(join(tmpdir(), 'wine-'))
  readonly #command = withWine()

  static async start(): Promise<Wine> {
    const wine = new Wine()
    await wine.succeed(['wineboot', '--init'])
    // Its services, the one for tasks among them, work only after a restart.
    wine.#stop()
    // It would otherwise end, and have to start again, between two commands.
    wine.#server('--persistent')
    return wine
  }

  /** Where Linux finds a file of drive C. */
  path(onWindows: string): string {
    return join(this.folder, 'prefix/drive_c', ...onWindows.split('\\').slice(1))
  }

  /** Answers once the program has ended. */
  async run(args: string[], variables: Record<string, string> = {}) {
    // Node.js for Windows can't write into a pipe of Linux.
    const log = join(this.folder, `${crypto.randomUUID()}.log`)
    const output = openSync(log, 'w')
    const child = spawn(...this.#command('wine', ...args), {
      env: { ...this.#environment, ...variables },
      stdio: ['ignore', output, output],
    })
    closeSync(output)
    const [code] = (await once(child, 'exit')) as [number | null]
    return { code, said: readFileSync(log, 'utf8') }
  }

  async succeed(args: string[]): Promise<string> {
    const { code, said } = await this.run(args)
    if (code !== 0) throw new Error(`${args.join(' ')} ended with ${code}\n${said}`)
    return said
  }

  close(): void {
    this.#stop()
    rmSync(this.folder, { recursive: true, force: true })
  }

  #stop(): void {
    this.#server('--kill')
    this.#server('--wait')
  }

  #server(order: string): void {
    spawnSync(...this.#command('wineserver', order), { env: this.#environment, stdio: 'ignore' })
  }

  get #environment() {
    return {
      PATH: `${process.env.PATH}:/usr/sbin`,
      LANG: 'C.UTF-8',
      HOME: this.folder,
      XDG_RUNTIME_DIR: this.folder,
      WINEPREFIX: join(this.folder, 'prefix'),
      WINEDEBUG: '-all',
      // It would offer to download these two.
      WINEDLLOVERRIDES: 'mscoree,mshtml=',
    }
  }
}
