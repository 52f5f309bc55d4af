/*
 * Starts from one healthy report and breaks parts of it, to show which facts call for the
 * supplier, which only for the date and which change nothing. The verdict rests on the list of
 * reasons, and one of those reasons on the folder problems, which are also tested alone.
 */
import { expect, test } from 'vitest'

import type { Alarm, HealthReport } from './answers/core.ts'
import { folderProblems, supportReasons, supportVerdict } from './support.ts'

const folder = { path: '', exists: true, writable: true, owner: null }
const missing = { ...folder, exists: false, writable: false }
const closed = { ...folder, writable: false }
/**
 * A healthy vault cannot be written to, the reverse of the other two folders. The cast lets the
 * object hold just the fields that the tested functions read.
 */
const healthy = {
  folders: { data: folder, drop: folder, vault: closed },
  chain: { ok: true },
  clock: { osOffsetMatches: true },
  startupWarnings: [] as string[],
} as HealthReport

const clockBehind: Alarm = { kind: 'clock_behind', blocking: true }
const logoDamaged: Alarm = { kind: 'logo_damaged', blocking: false }

test('the supplier is called for what the people of the centre cannot settle', () => {
  const facts = { report: healthy, alarms: [], backups: null }
  expect(supportVerdict(facts)).toBe('ok')
  expect(supportVerdict({ ...facts, backups: 'amber' })).toBe('ok')
  expect(supportVerdict({ ...facts, alarms: [clockBehind] })).toBe('date')

  const everything = {
    report: {
      ...healthy,
      folders: { ...healthy.folders, data: missing },
      chain: { ...healthy.chain, ok: false },
      clock: { ...healthy.clock, osOffsetMatches: false },
      startupWarnings: ['DeprecationWarning: old'],
    },
    alarms: [clockBehind, logoDamaged],
    backups: 'red' as const,
  }
  // One reason is enough for a call, which outranks the date alarm that is also present.
  expect(supportVerdict(everything)).toBe('call')
  // The reasons come in the order in which supportReasons writes its conditions, not by weight.
  expect(supportReasons(everything)).toEqual([
    'alarm',
    'chain',
    'folders',
    'clock',
    'warnings',
    'backups',
  ])
})

// A missing folder is not writable either, yet it is reported as missing alone, since notWritable
// looks only at folders that exist.
test.each([
  [{}, []],
  [{ data: missing }, ['missing']],
  [{ vault: folder }, ['vaultWritable']],
  [{ drop: closed }, ['notWritable']],
  [{ data: missing, drop: closed, vault: folder }, ['missing', 'vaultWritable', 'notWritable']],
])('folders %j have the problems %j', (folders, problems) => {
  expect(folderProblems({ folders: { ...healthy.folders, ...folders } })).toEqual(problems)
})
