/*
 * Puts the collecting pass through its refusals, its limits and its clearing out, with real files
 * in the folders of a test centre. Several tests begin with a backup left waiting in the drop
 * folder, then harm it or change what surrounds it, and run the pass from another centre or
 * process over the same paths. What counts afterwards is which pairs the protected folder lists
 * and whether the waiting files are still there. Tests that reopen the folders close the first
 * centre before they do so.
 */
import { execFileSync } from 'node:child_process'
import { copyFileSync, rmSync, symlinkSync, truncateSync, utimesSync, writeFileSync } from 'node:fs'

import { expect, test } from 'vitest'

import type { SkipReason } from '../../shared/answers/backup.ts'
import { openCentre, type TestCentre } from '../testing.ts'
import { collectOnce } from './collect.ts'
import { databasesToKeep } from './keeping.ts'
import type { CollectLimits } from './limits.ts'
import { backupName, manifestText } from './manifest.ts'
import { type BackupPair, listManifests, listPairs, placeOf } from './pairs.ts'
import { nameTaken } from './plain-files.ts'
import { backupState } from './state.ts'
import { alterByte, expectWholePairs, openBusyCentre } from './testing.ts'

const DAY_MS = 86_400_000

// The first three cases harm the waiting files, the last two occupy a name in the protected
// folder. There a taken name is compared and never overwritten, so the pair stays unacknowledged.
test.each<[string, (waiting: BackupPair, vaultDir: string) => void]>([
  ['one altered byte', ({ dbFile }) => alterByte(dbFile)],
  ['a truncated file', ({ dbFile }) => truncateSync(dbFile, 100_000)],
  [
    'a link in place of the database',
    ({ dbFile }) => {
      // The link leads to a copy with the very same bytes, so a checksum alone would accept it.
      copyFileSync(dbFile, `${dbFile}.elsewhere`)
      rmSync(dbFile)
      symlinkSync(`${dbFile}.elsewhere`, dbFile)
    },
  ],
  [
    'something else under its name in the protected folder',
    ({ name }, vaultDir) => writeFileSync(placeOf(vaultDir, name).dbFile, 'something else'),
  ],
  [
    'a damaged manifest under its name there',
    ({ name }, vaultDir) => writeFileSync(placeOf(vaultDir, name).manifestFile, '{}'),
  ],
])('%s: the backup is not taken for protected, and nothing is removed', async (_, harm) => {
  const before = await centreWithWaitingBackup()
  const { paths } = before.service
  const [waiting] = listPairs(paths.dropDir)
  before.service.close()
  harm(waiting!, paths.vaultDir)

  // This centre collects in its own process, so one call both makes a new backup and runs the pass
  // over the harmed one.
  const centre = openCentre({ paths })
  const { manifest } = await centre.call('backup.runNow', {})
  expect(listPairs(paths.vaultDir).map((pair) => pair.manifest)).toEqual([manifest])
  expectWholePairs(paths.vaultDir)
  // Only an acknowledged pair may leave the drop folder, so both files of the refused one must
  // still be there.
  expect(nameTaken(waiting!.dbFile)).toBe(true)
  expect(nameTaken(waiting!.manifestFile)).toBe(true)
})

/** A pass in a process of its own, since one that hangs can only be killed. */
const PASS_WITH_A_SWAP = `
  import { execSync } from 'node:child_process'
  import fs from 'node:fs'
  import { syncBuiltinESMExports } from 'node:module'
  import { collect } from './collect.ts'
  import { limitsFor } from './limits.ts'

  const { paths, atMs, dbFile, swap } = JSON.parse(process.argv[1])
  const { openSync } = fs
  fs.openSync = (file, ...rest) => {
    if (file === dbFile) execSync(swap, { env: { ...process.env, FILE: file } })
    return openSync(file, ...rest)
  }
  syncBuiltinESMExports()
  collect({ paths, atMs, collectLimits: limitsFor({ shipped: false }) })`

// Opening a named pipe for reading blocks until somebody writes to it, which would stall the pass.
// The second swap has the same bytes as the original, so the checksum could not tell them apart.
test.each([
  ['a named pipe', 'rm "$FILE" && mkfifo "$FILE"'],
  ['another file', 'cp "$FILE" "$FILE.other" && mv "$FILE.other" "$FILE"'],
])(
  '%s that is swapped in after the look neither holds up the pass nor is copied',
  async (_, swap) => {
    const centre = await centreWithWaitingBackup()
    const { paths } = centre.service
    const [{ dbFile }] = listPairs(paths.dropDir) as [BackupPair]
    // The second backup waits unharmed beside the first. Its arrival shows that the pass went on
    // after it met the swapped file.
    centre.nowMs += 1000
    const { manifest: next } = await centre.call('backup.runNow', {})

    const pass = JSON.stringify({ paths, atMs: centre.nowMs, dbFile, swap })
    // Code given with -e resolves its relative imports from the working directory, hence the cwd.
    // The time limit turns a pass that hangs into a failure.
    execFileSync(process.execPath, ['--input-type=module', '-e', PASS_WITH_A_SWAP, pass], {
      cwd: import.meta.dirname,
      timeout: 25_000,
    })
    expect(listPairs(paths.vaultDir).map(({ manifest }) => manifest)).toEqual([next])
  },
)

test('a backup that the disk has no room for waits, and the status says why', async () => {
  const centre = await centreWithWaitingBackup()
  const { paths } = centre.service
  const [{ manifest }] = listPairs(paths.dropDir) as [BackupPair]
  centre.service.close()
  const { sizeBytes } = manifest

  // All cases meet the same waiting backup, so the one that is taken has to come last. It sits
  // exactly on each limit: one day ahead, as large as allowed, and with 10 bytes left free where
  // 10 must remain. The cases before it miss by one: a millisecond more, a byte too large, or 9
  // bytes left.
  const cases: [Partial<CollectLimits>, number, SkipReason | 'taken'][] = [
    [{}, -DAY_MS - 1, 'dated_ahead'],
    [{ largestDbBytes: sizeBytes - 1 }, 0, 'too_large'],
    [{ freeBytesOf: () => sizeBytes + 9, keepFreeBytes: 10 }, 0, 'disk_low'],
    [
      { largestDbBytes: sizeBytes, freeBytesOf: () => sizeBytes + 10, keepFreeBytes: 10 },
      -DAY_MS,
      'taken',
    ],
  ]
  for (const [limits, laterMs, expected] of cases) {
    const after = openCentre({ paths })
    after.nowMs = manifest.createdAtMs + laterMs
    // Each case has a newly opened centre, so limits set for one do not carry over to the next.
    Object.assign(backupState(after.service).collectLimits, limits)
    collectOnce(after.service)
    const { taskSkipped } = await after.call('backup.status', {})
    expect(taskSkipped).toEqual(
      expected === 'taken' ? [] : [{ file: manifest.file, reason: expected }],
    )
    after.service.close()
  }
  expect(listPairs(paths.vaultDir)).toHaveLength(1)
  expect(listPairs(paths.dropDir)).toEqual([])
})

test('the protected folder keeps the newest, thirty days, twelve months, and every update', () => {
  const nowMs = Date.parse('2026-09-15T12:00:00Z')
  const collected = (daysAgo: number, trigger: 'close' | 'before_migration' = 'close') => ({
    name: `${trigger} ${daysAgo}`,
    trigger,
    collectedAtMs: nowMs - daysAgo * DAY_MS,
  })
  // Half-day steps give thirty backups from 0 to 14.5 days old, which fill the count of the
  // newest. The one of 29.9 days therefore stays for its age alone, while the one of exactly 30
  // goes. By month, 46 days back is 31 July and wins over 47, which is 30 July.
  const kept = [
    ...Array.from({ length: 30 }, (_, i) => collected(i / 2)),
    ...[25, 29.9].map((daysAgo) => collected(daysAgo)),
    // The last ones of July and of last October.
    ...[46, 320].map((daysAgo) => collected(daysAgo)),
    ...[41, 900].map((daysAgo) => collected(daysAgo, 'before_migration')),
  ]
  // The last one of last September is a year old by its month.
  const gone = [30, 40, 47, 340, 350, 700].map((daysAgo) => collected(daysAgo))
  const names = new Set(kept.map(({ name }) => name))
  expect(databasesToKeep([...gone, ...kept], nowMs)).toEqual(names)

  // A clock that runs a year ahead ages nobody by more than a day.
  const thisMonth = kept.filter(({ collectedAtMs }) => nowMs - collectedAtMs < 29 * DAY_MS)
  // Reckoned from this clock alone, they would all be at least 365 days old. The one of 29.9 days
  // is left out of the check, since one more day takes it past thirty.
  const later = databasesToKeep([...gone, ...kept], nowMs + 365 * DAY_MS)
  expect(thisMonth.every(({ name }) => later.has(name))).toBe(true)
})

test('an old backup’s database is removed, and its manifest is kept', async () => {
  const centre = openBusyCentre()
  const { manifest } = await centre.call('backup.runNow', {})
  const { vaultDir } = centre.service.paths
  // By their names these 31 backups are 0 to 30 days old, but their file times say they were
  // collected 40 to 70 days ago. The pass goes by the file times.
  for (let day = 0; day <= 30; day += 1) {
    const name = backupName(centre.nowMs - day * DAY_MS, 'close', 1)
    const { dbFile, manifestFile } = placeOf(vaultDir, name)
    writeFileSync(dbFile, '')
    writeFileSync(manifestFile, manifestText({ ...manifest, file: `${name}.db` }))
    const collectedAt = (centre.nowMs - (40 + day) * DAY_MS) / 1000
    utimesSync(dbFile, collectedAt, collectedAt)
  }
  await centre.call('backup.runNow', {})
  // Two new ones and 28 old ones, with the last of each month among them.
  expect(listPairs(vaultDir)).toHaveLength(30)
  // One backup from before the loop, 31 from it and one from the last call make 33 manifests,
  // though three databases are gone.
  expect(listManifests(vaultDir)).toHaveLength(33)
})

/**
 * With collecting in the process turned off, collectOnce returns at once, so the finished backup
 * stays in the drop folder.
 */
async function centreWithWaitingBackup(): Promise<TestCentre> {
  const centre = openBusyCentre({ collectInProcess: false })
  await centre.call('backup.runNow', {})
  return centre
}
