import { execFileSync } from 'node:child_process'
import { chownSync, cpSync, mkdtempSync, readdirSync, readFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

const project = join(import.meta.dirname, '../..')
const NOBODY = 65_534

/**
 * Whom to start the program as. The browser treats root differently from every person at a desk,
 * so root lends the start to an account that has no rights.
 */
export const ORDINARY = process.getuid?.() === 0 ? { uid: NOBODY, gid: NOBODY } : {}

/** An empty home folder of that account. */
export function newAccount(): string {
  const home = mkdtempSync(join(tmpdir(), 'program-'))
  if (ORDINARY.uid) chownSync(home, ORDINARY.uid, ORDINARY.gid)
  return home
}

/** Copies these parts of the project, which may lie where the account can't read; answers where. */
export function handOver(home: string, parts: string[]): string {
  const copy = join(home, 'program')
  for (const part of parts) {
    cpSync(join(project, part), join(copy, part), { recursive: true, force: false })
  }
  execFileSync('chmod', ['-R', 'a+rX', copy])
  return copy
}

/** Every process that still runs for that account: their variables name it. */
export function processesOf(home: string): { pid: number; command: string }[] {
  return readdirSync('/proc').flatMap((pid) => {
    try {
      if (!readFileSync(`/proc/${pid}/environ`, 'utf8').includes(home)) return []
      return [{ pid: Number(pid), command: readFileSync(`/proc/${pid}/cmdline`, 'utf8') }]
    } catch {
      return []
    }
  })
}
