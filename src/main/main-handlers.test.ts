/*
 * Runs the main process's handlers with a faked shell and canned answers from the data process,
 * then reads what reached the clipboard or the disk. Each test builds its handlers through
 * `handlersAnswering`, which also empties the record of the shared clipboard mock. The technical
 * report is compared as text, so a change of wording, order or limits in it has to be made here
 * too.
 */
import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { expect, onTestFinished, test, vi } from 'vitest'

import type { BackupStatus } from '../shared/answers/backup.ts'
import type { Alarm, HealthReport } from '../shared/answers/core.ts'
import { readCsv } from '../shared/csv.ts'
import { AppFailure } from '../shared/errors.ts'
import type { DesktopShell } from '../shell/shell.ts'
import type { Ask, HandlerContext } from './ipc.ts'
import { mainHandlers } from './main-handlers.ts'

const putOnClipboard = vi.fn<DesktopShell['putOnClipboard']>(async () => {})
const copied = () => putOnClipboard.mock.lastCall![0]

/**
 * Builds the handlers over a record of answers by channel. A channel that isn't in the record is
 * refused as `forbidden`, so a test provokes a refusal by leaving an answer out.
 */
function handlersAnswering(answers: Record<string, unknown>) {
  const folder = mkdtempSync(join(tmpdir(), 'host-'))
  onTestFinished(() => rmSync(folder, { recursive: true }))
  // The mock outlives a test, so without this a copy made earlier would count in the check that
  // nothing was copied.
  putOnClipboard.mockClear()
  const ask = ((channel: string) =>
    channel in answers
      ? Promise.resolve(answers[channel])
      : Promise.reject(new AppFailure('forbidden'))) as unknown as Ask
  const context: HandlerContext = { user: null, senderId: 1, ask }
  // Files to save land in this folder, where `saved` reads them back.
  const { handlers } = mainHandlers({
    shell: {
      putOnClipboard,
      // The report's engine line takes these two from the shell, and the node and sqlite versions
      // from the health report.
      versions: async () => ({ shell: '156.0', renderer: '537.36' }),
    } as unknown as DesktopShell,
    pageUrl: String,
    development: { ORBELANE_SAVE_PDF_DIR: folder },
  })
  return { handlers, context, saved: (name: string) => readFileSync(join(folder, name), 'utf8') }
}

const NOW = Date.parse('2026-11-12T13:30:00Z')
const REPORT: HealthReport = {
  appVersion: '1.0.0',
  build: 'abc',
  packaged: true,
  platform: 'win32',
  arch: 'x64',
  versions: { shell: '', renderer: '', node: '26.15.1', sqlite: '3.54.1' },
  startupWarnings: [],
  database: {
    path: 'D:\\Centre\\data\\centre.db',
    sizeBytes: 4096,
    schemaVersion: 8,
    installId: 'i-1',
    journalMode: 'wal',
    synchronous: 'full',
    foreignKeys: true,
    recursiveTriggers: true,
  },
  folders: {
    data: { path: 'D:\\Centre\\data', exists: true, writable: true, owner: 'S-1-5' },
    drop: { path: 'D:\\Centre\\drop', exists: true, writable: true, owner: null },
    vault: { path: 'D:\\Centre\\vault', exists: true, writable: false, owner: null },
  },
  excusedBackups: [],
  chain: { ok: true, count: 42, headSeq: 42, headHash: 'ff00', tookMs: 3 },
  clock: {
    nowMs: NOW,
    bizDate: '2026-11-12',
    timeZone: 'Africa/Casablanca',
    osOffsetMatches: true,
  },
  fuses: null,
  readingFuses: false,
  askingWindows: false,
}
/**
 * An amber level with no USB drive still counts as sound: the verdict expected from it is `ok`.
 */
const BACKUPS: BackupStatus = {
  lastVerified: null,
  lastProtected: null,
  taskHeartbeatAtMs: null,
  usbDrives: [],
  encryptedCopy: { enabled: false, folder: null, lastCopyAtMs: null },
  level: 'amber',
  reasons: ['no_usb_drive_registered'],
  running: false,
  taskSkipped: [],
  notContained: [],
}

test('the technical report of a sound installation', async () => {
  const { handlers, context } = handlersAnswering({
    'health.report': REPORT,
    'app.status': { alarms: [] },
    'backup.status': BACKUPS,
  })
  await handlers['health.copyReport']({}, context)
  const text = copied()
  // The whole text is compared, so a line added, dropped or moved fails here.
  expect(text.split('\r\n')).toEqual([
    'Halvissa 1.0.0 - rapport technique',
    'verdict: ok',
    '',
    'app: build abc, schema 8, installed',
    'engine: chromium 156.0, node 26.15.1, blink 537.36, sqlite 3.54.1',
    'platform: win32 x64',
    'database: D:\\Centre\\data\\centre.db, 4096 bytes',
    'database settings: journal wal, synchronous full, foreign keys on, recursive triggers on',
    'installation id: i-1',
    'chain: ok, 42 writes, head 42 ff00, 3 ms',
    'clock: 2026-11-12T13:30:00.000Z, day 2026-11-12, zone Africa/Casablanca, Windows offset matches',
    'folder data D:\\Centre\\data: exists, writable, owner S-1-5',
    'folder drop D:\\Centre\\drop: exists, writable, owner unknown',
    'folder vault D:\\Centre\\vault: exists, read-only, owner unknown',
    'alarms: none',
    'backups: amber (no_usb_drive_registered)',
    'last verified backup: none',
    'last protected backup: none',
    'task heartbeat: never',
    'usb drives: 0, present 0',
    'encrypted copy: off, last never',
    'not contained: none',
    'left in the drop folder: none',
    'excused backups: none',
    'start-up warnings: none',
    'fuses: unavailable',
  ])
})

test('the technical report names the faults, holds no personal data and is cut when long', async () => {
  const alarms: Alarm[] = [{ kind: 'chain_broken', blocking: true, params: { at: 42 } }]
  // The reason is free text that carries a name and a sum. The report must replace it with a fixed
  // phrase and keep only the position and the counts.
  const chain = { ...REPORT.chain, ok: false, brokenAt: 42, reason: 'Salma paid 250 DH' }
  // Two limits at once: each warning of 400 characters is cut to 300 and an ellipsis, and of the
  // 25 only 20 are listed, which leaves the line `5 more`.
  const startupWarnings = Array.from({ length: 25 }, () => 'x'.repeat(400))
  const notContained = Array.from({ length: 60 }, () => 'f'.repeat(300))
  const { handlers, context } = handlersAnswering({
    'health.report': { ...REPORT, chain, startupWarnings },
    'app.status': { alarms },
    'backup.status': { ...BACKUPS, notContained: [] },
  })
  await handlers['health.copyReport']({}, context)
  const text = copied()
  const lines = text.split('\r\n')
  expect(lines).toContain('verdict: call (alarm, chain, warnings)')
  expect(lines).toContain('alarms: chain_broken (blocking, at=42)')
  expect(lines).toContain(
    'chain: BROKEN at 42: other reason (shown on the screen), 42 writes checked, head 42 ff00, 3 ms',
  )
  expect(lines.slice(-3)).toEqual([`  - ${'x'.repeat(300)}…`, '  - 5 more', 'fuses: unavailable'])

  // Sixty names of 300 characters make 18,000, more than the report may hold, so it is copied at
  // 12,001 characters.
  const long = handlersAnswering({
    'health.report': REPORT,
    'app.status': { alarms },
    'backup.status': { ...BACKUPS, notContained },
  })
  await long.handlers['health.copyReport']({}, long.context)
  expect(copied()).toHaveLength(12_001)
})

test('a refusal leaves the clipboard as it was', async () => {
  // Only the health report is answered. The refusal of a later question must reject the whole copy
  // rather than leave a partial report on the clipboard.
  const { handlers, context } = handlersAnswering({ 'health.report': REPORT })
  await expect(handlers['health.copyReport']({}, context)).rejects.toThrow('forbidden')
  const reminder = handlers['followUp.copyReminder']({ payerId: 1, language: 'ar' }, context)
  await expect(reminder).rejects.toThrow('forbidden')
  expect(putOnClipboard).not.toHaveBeenCalled()
})

test('the import’s template and the rows to fix are saved with their byte-order mark and line ends', async () => {
  const { handlers, context, saved } = handlersAnswering({})
  expect(await handlers['import.saveTemplate']({}, context)).toEqual({ file: 'saved' })
  const template = saved('Modele-import.csv')
  expect(template.startsWith('\ufeffNom du parent;')).toBe(true)
  // Counts line feeds without a carriage return before them: one for the header and one for each
  // of the four sample rows.
  expect(template.match(/[^\r]\n/g)).toHaveLength(5)
  const { header, records } = readCsv(template)
  // A semicolon too many or too few in a sample row would shift its cells under the wrong
  // headings.
  expect([header, ...records.map(({ cells }) => cells)].map((cells) => cells.length)).toEqual(
    Array(5).fill(12),
  )

  // A byte-order mark, a quoted separator, Arabic letters and Windows line ends: the text must
  // come back unchanged, since the handler only writes what it is given.
  const text = '\ufeffÉlève;"a;b"\r\nسلمى;\r\n'
  await handlers['import.saveRowsToFix']({ text }, context)
  expect(saved('Lignes-a-corriger.csv')).toBe(text)
})
