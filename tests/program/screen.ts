import { type ChildProcess, execFileSync, spawn } from 'node:child_process'
import { once } from 'node:events'

import { soon } from './program.ts'

/** A screen with a keyboard of its own, for a window that is really shown. */
export class Screen {
  readonly address: string
  readonly #server: ChildProcess

  constructor(server: ChildProcess, address: string) {
    this.#server = server
    this.address = address
  }

  static async open(): Promise<Screen> {
    const server = spawn('Xvfb', ['-displayfd', '1', '-screen', '0', '1600x1000x24'], {
      stdio: ['ignore', 'pipe', 'ignore'],
    })
    const [number] = (await once(server.stdout, 'data')) as [Buffer]
    return new Screen(server, `:${number.toString().trim()}`)
  }

  /** What `xdotool` answers to these orders. */
  do(...orders: string[]): string {
    const env = { ...process.env, DISPLAY: this.address }
    return execFileSync('xdotool', orders, { env, encoding: 'utf8' }).trim()
  }

  /** The window of that title, once it is shown. */
  window(title: string): Promise<string> {
    return soon(() => this.do('search', '--onlyvisible', '--name', `^${title}$`))
  }

  close(): void {
    this.#server.kill()
  }
}
