/*
 * Replays lists of backup answers through watched, as a page would receive them, and checks the
 * state that backupStateOf gives at the end.
 */
import { expect, test } from 'vitest'

import type { BackupStatus } from '../../../../shared/answers/backup.ts'
import { backupStateOf, UNWATCHED, watched } from './backup-watch.ts'

const CLOSED_AT_MS = 1000
/**
 * Holds just the two fields that the watch reads. The default time 0 lies before the close at
 * 1000, so such a backup doesn't count as holding it.
 */
const answer = (running: boolean, createdAtMs = 0) =>
  ({ running, lastVerified: { createdAtMs } }) as BackupStatus
const [idle, running] = [answer(false), answer(true)]

test.for<[string, BackupStatus[], string]>([
  ['no answer yet', [], 'running'],
  ['a backup of the very moment of the close', [answer(false, CLOSED_AT_MS)], 'made'],
  ['nine answers without a backup', Array(9).fill(idle), 'running'],
  ['ten of them', Array(10).fill(idle), 'unconfirmed'],
  ['ten of them, then one that runs', [...Array(10).fill(idle), running], 'running'],
  ['a run that ended with nothing', [running, idle], 'unconfirmed'],
  ['a later backup after all', [running, idle, answer(false, 5000)], 'made'],
])('%s', ([, answers, state]) => {
  // Arrival times are simply 1, 2, 3 and so on. An empty list leaves UNWATCHED and no last answer,
  // which gives 'running'.
  const watch = answers.reduce((before, status, at) => watched(before, status, at + 1), UNWATCHED)
  expect(backupStateOf(answers.at(-1), watch, CLOSED_AT_MS)).toBe(state)
})
