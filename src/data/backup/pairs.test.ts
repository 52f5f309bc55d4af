/*
 * Checks which files in a folder are listed as backups. Each case writes a database and a manifest
 * into a fresh folder and compares the listing with what was written. The last test separates
 * listPairs, which needs both files, from listManifests, which needs the manifest alone.
 */
import { rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test } from 'vitest'

import type { Manifest } from '../../shared/answers/backup.ts'
import { temporaryPaths } from '../testing.ts'
import { backupName, manifestText } from './manifest.ts'
import { listManifests, listPairs, placeOf } from './pairs.ts'

const NAME = 'ob-20260915-120000-close-s000012'
/**
 * createdAtMs doesn't fit the date in the name, and sizeBytes doesn't fit the empty database
 * written below: listing compares neither.
 */
const MANIFEST: Manifest = {
  formatVersion: 1,
  file: `${NAME}.db`,
  installId: 'install',
  appVersion: '1.0.0',
  schemaVersion: 8,
  createdAtMs: 1,
  bizDate: '2026-09-15',
  trigger: 'close',
  sizeBytes: 1,
  sha256: 'a'.repeat(64),
  headSeq: 12,
  headHash: 'GENESIS',
}

// A changed name applies to both files and to the manifest's file field, so such a case tests the
// name alone. Month 13 passes because Date.UTC rolls it over into the next year, while
// 9007199254740992 is one above the largest safe integer. Padding with spaces keeps the JSON
// valid, so 65,536 against 65,537 tests only the size.
test.each<[string, boolean, { name?: string; changes?: object; text?: string }]>([
  ['as the program writes it', true, {}],
  ['a longer chain', true, { name: 'ob-20260915-120000-close-s1234567' }],
  ['a month that no calendar has', true, { name: 'ob-20261315-120000-close-s000012' }],
  ['too few digits', false, { name: 'ob-20260915-120000-close-s00012' }],
  ['an unknown trigger', false, { name: 'ob-20260915-120000-closed-s000012' }],
  ['something after the name', false, { name: `${NAME}-copy` }],
  ['a number beyond all entries', false, { name: 'ob-20260915-120000-close-s9007199254740992' }],
  [
    'the manifest of another file',
    false,
    { changes: { file: 'ob-20260915-120001-close-s000012.db' } },
  ],
  ['a path in place of a name', false, { changes: { file: `../${NAME}.db` } }],
  ['a version as a text', false, { changes: { formatVersion: '1' } }],
  ['a hash in capitals', false, { changes: { sha256: 'A'.repeat(64) } }],
  ['an instant beyond all dates', false, { changes: { createdAtMs: 8_640_000_000_000_001 } }],
  ['no manifest', false, { text: 'null' }],
  ['a manifest too large to be one', false, { text: manifestText(MANIFEST).padEnd(65_537) }],
  ['just small enough', true, { text: manifestText(MANIFEST).padEnd(65_536) }],
])(
  'a backup is listed only when its name and its manifest agree: %s',
  (_, isOne, { name = NAME, changes, text }) => {
    const { root } = temporaryPaths()
    const { dbFile, manifestFile } = placeOf(root, name)
    const manifest = { ...MANIFEST, file: `${name}.db`, ...changes }
    writeFileSync(dbFile, '')
    // The unknown field must be gone from the listed manifest, which is compared without it.
    writeFileSync(manifestFile, text ?? manifestText({ ...manifest, more: 1 } as Manifest))
    expect(listPairs(root).map((pair) => pair.manifest)).toEqual(isOne ? [manifest] : [])
  },
)

test('neither a link nor a manifest without its database is listed as a backup', () => {
  const { root } = temporaryPaths()
  const { dbFile, manifestFile } = placeOf(root, NAME)
  writeFileSync(dbFile, '')
  writeFileSync(join(root, 'elsewhere'), manifestText(MANIFEST))
  // The link leads to a valid manifest, so only its being a link can keep it off the list.
  symlinkSync(join(root, 'elsewhere'), manifestFile)
  expect(listManifests(root)).toEqual([])
  rmSync(manifestFile)
  writeFileSync(manifestFile, manifestText(MANIFEST))
  rmSync(dbFile)
  expect(listPairs(root)).toEqual([])
  expect(listManifests(root)).toHaveLength(1)
  // Months count from 0 in Date.UTC, so 8 is September, and the head 12 is padded to 000012.
  expect(backupName(Date.UTC(2026, 8, 15, 12), 'close', 12)).toBe(NAME)
})
