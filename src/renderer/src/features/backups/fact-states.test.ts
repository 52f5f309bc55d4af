/*
 * Checks which drive is picked as the oldest and how the protected folder is described.
 */
import { expect, test } from 'vitest'

import type { BackupStatus, DriveStatus, Manifest } from '../../../../shared/answers/backup.ts'
import { oldest, protectedState } from './fact-states.ts'

const drive = (label: string, lastCopyAtMs: number | null): DriveStatus => ({
  driveId: label,
  label,
  present: false,
  lastCopyAtMs,
})

// Ties keep the earlier drive: b and c both have 1, and b wins. A null counts as older than 0, so
// b beats a in the last row.
test.each([
  [[], undefined],
  [[drive('a', 2), drive('b', 1), drive('c', 1)], 'b'],
  [[drive('a', 0), drive('b', null), drive('c', null)], 'b'],
])('of %j, %s has waited longest for a copy', (drives, label) => {
  expect(oldest(drives)?.label).toBe(label)
})

const [older, newer] = ['older.db', 'newer.db'].map((file) => ({ file }) as Manifest)
/**
 * A status with nothing wrong; a row replaces just the fields it is about. The last one has both
 * reasons, and stopped must win over skipped.
 */
const sound = { reasons: [], lastProtected: newer, lastVerified: newer } as Partial<BackupStatus>

test.each<[Partial<BackupStatus>, string]>([
  [{}, 'upToDate'],
  [{ lastProtected: older! }, 'protectedWaiting'],
  [{ lastProtected: null }, 'none'],
  [{ lastProtected: null, reasons: ['protected_copy_skipped'] }, 'protectedSkipped'],
  [{ reasons: ['protected_folder_not_receiving', 'protected_copy_skipped'] }, 'protectedStopped'],
])('with %j the protected folder is told as %s', (facts, key) => {
  expect(protectedState({ ...sound, ...facts } as BackupStatus).key).toBe(key)
})
