/*
 * Checks the two functions that turn a cash or backup answer into a tone, a text key and an
 * optional day or time, and the rule that tells whether one address lies under another. A table
 * row gives just the fields that differ from a quiet default, beside the state they must lead to.
 */
import { expect, test } from 'vitest'

import type { BackupStatus } from '../../../../shared/answers/backup.ts'
import type { CashStatus } from '../../../../shared/answers/cash.ts'
import { backupState, cashState } from './chip-states.ts'
import { isUnder } from './side-link.tsx'

const TODAY = '2026-11-12'
const day = (bizDate: string) => ({ id: 1, bizDate })

test.for<[Partial<CashStatus>, ReturnType<typeof cashState>]>([
  [{ started: false }, { tone: 'mute', key: 'notStarted' }],
  [
    { open: day('2026-11-11'), mustCloseFirst: true },
    { tone: 'bad', key: 'closeFirst', date: '2026-11-11' },
  ],
  [{ open: day(TODAY) }, { tone: 'ok', key: 'open', date: TODAY }],
  [{ lastClose: day(TODAY) }, { tone: 'mute', key: 'closed', date: TODAY }],
  [{ lastClose: day('2026-11-11') }, { tone: 'mute', key: 'ready', date: TODAY }],
])('a cash box with %o shows %o', ([status, state]) => {
  // A started box with nothing open and no earlier close. The row is spread last, so its fields
  // win.
  const closed = { started: true, open: null, mustCloseFirst: false, lastClose: null, today: TODAY }
  expect(cashState({ ...closed, ...status })).toEqual(state)
})

// Date.UTC counts months from 0, so 10 is November.
test.for<[Partial<BackupStatus> & { madeAt?: number }, ReturnType<typeof backupState>]>([
  [{}, { tone: 'bad', key: 'never' }],
  [{ running: true }, { tone: 'info', key: 'running', time: undefined }],
  [{ madeAt: Date.UTC(2026, 10, 12, 9, 2) }, { tone: 'ok', key: 'none', time: '09:02' }],
  [
    { madeAt: Date.UTC(2026, 10, 11, 18, 5), level: 'amber' },
    { tone: 'warn', key: 'amber', time: '11/11 18:05' },
  ],
])('backups with %o show %o', ([{ madeAt, ...status }, state]) => {
  // madeAt exists in the table alone: it becomes lastVerified here, and is taken out of status
  // before backupState sees it.
  const lastVerified = madeAt ? { createdAtMs: madeAt } : null
  const quiet = { running: false, level: 'none', lastVerified } as BackupStatus
  expect(backupState({ ...quiet, ...status }, TODAY)).toEqual(state)
})

test('an address is under a page only when it goes on from it after a slash', () => {
  expect(isUnder('/families/12', '/families')).toBe(true)
  expect(isUnder('/families-old', '/families')).toBe(false)
  expect(isUnder('/families', '/')).toBe(false)
})
