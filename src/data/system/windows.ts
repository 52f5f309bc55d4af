import { execFile } from 'node:child_process'
import { existsSync } from 'node:fs'
import { promisify } from 'node:util'

import { centreOffsetMinutes } from '../clock.ts'
import type { Service } from '../service.ts'

interface WindowsAnswer {
  /** Security identifiers; null where Windows could not tell. */
  owners: Record<'data' | 'drop' | 'vault', string | null>
  /** How far the PC's clocks are ahead of UTC by the rules that Windows has. */
  offsetMinutes: number | null
}

interface Asked {
  asking?: Promise<void>
  /** `askedAt` is told by a clock that nobody can set. */
  last?: { askedAt: number; answer: WindowsAnswer }
}

const ANSWER_KEPT_MS = 600_000
const PATIENCE_MS = 1500

/**
 * What only Windows knows. It may take seconds to answer, so a report waits for a moment, makes do
 * with the last answer or goes out without one, and leaves the new answer to the next report.
 */
export async function askedOfWindows(
  ctx: Service,
  nowMs: number,
): Promise<WindowsAnswer | undefined> {
  const asked = ctx.state<Asked>('core.asked', () => ({}))
  // A wrong time zone is asked about again each time, so that its correction shows at once.
  if (!asked.asking && (!freshAnswer(asked) || hasWrongOffset(asked, nowMs))) {
    asked.asking = ask(ctx, asked)
  }
  if (asked.asking) {
    const patience = new Promise<void>((resolve) => setTimeout(resolve, PATIENCE_MS).unref())
    await Promise.race([asked.asking, patience])
  }
  return freshAnswer(asked)
}

const freshAnswer = ({ last }: Asked) =>
  last && performance.now() - last.askedAt <= ANSWER_KEPT_MS ? last.answer : undefined

function hasWrongOffset({ last }: Asked, nowMs: number): boolean {
  const offsetMinutes = last?.answer.offsetMinutes ?? null
  return offsetMinutes !== null && offsetMinutes !== centreOffsetMinutes(nowMs)
}

async function ask(ctx: Service, asked: Asked): Promise<void> {
  const askedAt = performance.now()
  const { ownerSidOf, windowsOffsetMinutes } = ctx.state('core.probes', () => PROBES)
  const { dataDir, dropDir, vaultDir } = ctx.paths
  const [data, drop, vault, offsetMinutes] = await Promise.all([
    ownerSidOf(dataDir),
    ownerSidOf(dropDir),
    ownerSidOf(vaultDir),
    windowsOffsetMinutes(),
  ])
  asked.last = { askedAt, answer: { owners: { data, drop, vault }, offsetMinutes } }
  delete asked.asking
}

const PROBES = { ownerSidOf: folderOwnerSid, windowsOffsetMinutes: windowsUtcOffsetMinutes }

/** Who owns a folder, as a security identifier; null when it can't be told. */
export async function folderOwnerSid(folder: string): Promise<string | null> {
  if (process.platform !== 'win32' || !existsSync(folder)) return null
  // The path travels beside the command, where none of its characters can be read as one.
  const sid = await askWindows(
    '[IO.Directory]::GetAccessControl($env:CENTRE_FOLDER).GetOwner([Security.Principal.SecurityIdentifier]).Value',
    { CENTRE_FOLDER: folder },
  )
  return sid && /^S-\d+-\d+(-\d+)+$/.test(sid) ? sid : null
}

/**
 * Asked of Windows itself: the runtime takes only the zone's name from it and brings its own rules,
 * so it can't see that those of Windows are out of date.
 */
async function windowsUtcOffsetMinutes(): Promise<number | null> {
  if (process.platform !== 'win32') return null
  const minutes = await askWindows(
    '[int][TimeZoneInfo]::Local.GetUtcOffset([DateTime]::UtcNow).TotalMinutes',
  )
  return minutes && /^-?\d{1,4}$/.test(minutes) ? Number(minutes) : null
}

/** Never looked up by name: a person can make the search path lead to another program. */
const POWERSHELL_EXE = 'C:\\Windows\\System32\\WindowsPowerShell\\v1.0\\powershell.exe'
const POWERSHELL_TIMEOUT_MS = 15_000

async function askWindows(
  command: string,
  variables: Record<string, string> = {},
): Promise<string | null> {
  if (!existsSync(POWERSHELL_EXE)) return null
  try {
    const { stdout } = await promisify(execFile)(
      POWERSHELL_EXE,
      ['-NoProfile', '-NonInteractive', '-Command', command],
      {
        env: { ...process.env, ...variables },
        timeout: POWERSHELL_TIMEOUT_MS,
        windowsHide: true,
      },
    )
    return stdout.trim()
  } catch {
    return null
  }
}
