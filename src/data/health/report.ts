/*
 * Gathers the health report from the service's options, the database, the folders, the clock and
 * what Windows answers about owners and the time offset. Warnings of the runtime are collected
 * separately, in a list shared by the whole process, and handed out with each report.
 */
import { statSync } from 'node:fs'

import type { HealthReport } from '../../shared/answers/core.ts'
import { TIME_ZONE } from '../../shared/centre.ts'
import { excusedBackups } from '../backup/excused.ts'
import { bizDateOf, centreOffsetMinutes, osOffsetMatches } from '../clock.ts'
import { type NodeSqliteDb, sqliteVersion } from '../db/adapter.ts'
import type { Service } from '../service.ts'
import { checkFolder } from '../system/folders.ts'
import { askedOfWindows } from '../system/windows.ts'

/** The facts of this installation, for the health page and for whoever helps from afar. */
export async function healthOf(ctx: Service): Promise<HealthReport> {
  const { options, paths, database } = ctx
  const nowMs = ctx.clock.nowMs()
  // May come back empty when Windows hasn't answered in time. The report is then given anyway,
  // without its answers and with askingWindows set.
  const windows = await askedOfWindows(ctx, nowMs)
  // Null makes the clock check below fall back on osOffsetMatches. A number is compared with the
  // centre's own offset at this moment, so 60 matches only while the centre is at 60.
  const offsetMinutes = windows?.offsetMinutes ?? null
  return {
    appVersion: options.appVersion,
    build: options.build,
    packaged: options.shipped,
    platform: process.platform,
    arch: process.arch,
    // The host adds what it alone can know.
    versions: { shell: '', renderer: '', node: process.versions.node, sqlite: sqliteVersion() },
    startupWarnings,
    database: {
      path: database.file,
      sizeBytes: sizeOf(database.file),
      schemaVersion: database.schemaVersion,
      installId: database.installId,
      ...sqliteSettings(ctx.db),
    },
    folders: {
      data: checkFolder(paths.dataDir, windows?.owners.data),
      drop: checkFolder(paths.dropDir, windows?.owners.drop),
      vault: checkFolder(paths.vaultDir, windows?.owners.vault),
    },
    excusedBackups: excusedBackups(ctx),
    chain: ctx.verifyChainNow(),
    clock: {
      nowMs,
      bizDate: bizDateOf(nowMs),
      timeZone: TIME_ZONE,
      osOffsetMatches:
        offsetMinutes === null
          ? osOffsetMatches(nowMs)
          : offsetMinutes === centreOffsetMinutes(nowMs),
    },
    fuses: null,
    readingFuses: false,
    askingWindows: !windows,
  }
}

/**
 * Lives as long as the process, not the database: warnings stay listed after another database is
 * opened.
 */
const startupWarnings: string[] = []
let listening = false

/** Collects what the runtime warns of in this process; a sound installation has nothing. */
export function listenForWarnings(): void {
  // Called at every opening of a database; without this check a second listener would list each
  // warning twice.
  if (listening) return
  listening = true
  process.on('warning', ({ name, message }) => startupWarnings.push(`${name}: ${message}`))
}

function sqliteSettings(db: NodeSqliteDb) {
  const found = db.get<{
    journalMode: string
    synchronous: number
    foreignKeys: number
    recursiveTriggers: number
  }>(
    `SELECT journal_mode AS journalMode, synchronous, foreign_keys AS foreignKeys,
            recursive_triggers AS recursiveTriggers
     FROM pragma_journal_mode, pragma_synchronous, pragma_foreign_keys, pragma_recursive_triggers`,
  )!
  // SQLite answers with numbers: 1 becomes true, and a synchronous of 2 becomes 'full'.
  return {
    journalMode: found.journalMode,
    synchronous: SYNCHRONOUS[found.synchronous] ?? ('unknown' as const),
    foreignKeys: found.foreignKeys === 1,
    recursiveTriggers: found.recursiveTriggers === 1,
  }
}

/**
 * The position is SQLite's own number for the mode, so the order must not change.
 */
const SYNCHRONOUS = ['off', 'normal', 'full', 'extra'] as const

/**
 * A file that can't be read counts as 0 bytes, so that the rest of the report still arrives.
 */
function sizeOf(file: string): number {
  try {
    return statSync(file).size
  } catch {
    return 0
  }
}
