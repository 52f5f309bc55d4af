/*
 * Checks which first steps a centre still has open and where they lead. The cases begin with
 * readings in which nothing is left to do, then replace some of them. A step that turns up in the
 * result can so be traced to the reading that was changed.
 */
import { expect, test } from 'vitest'

import type { BackupStatus } from '../../../../shared/answers/backup.ts'
import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { UnpaidPayers } from '../../../../shared/answers/dues.ts'
import { startLines, type StartReadings } from './start-lines.ts'

const group = { archived: false, lastDate: null, teacherId: 1, attending: 0 }
const centre = (changes: object = {}) =>
  ({
    today: '2026-11-12',
    offers: [{ archived: false, priceC: 300_00 }],
    groups: [group],
    ...changes,
  }) as unknown as Catalogue
/**
 * The entries are all undefined: startLines reads just the length of the list.
 */
const drives = (count: number) =>
  ({ usbDrives: Array.from({ length: count }) }) as unknown as BackupStatus

/**
 * One late payer settles the families step, as nobody attends the group; two drives are just
 * enough for the usb step.
 */
const settled: StartReadings = {
  catalogue: centre(),
  terms: { groups: [], anyTaught: true, error: null },
  unpaid: { late: [{}], dueSoon: [] } as unknown as UnpaidPayers,
  backups: drives(2),
}

test.each<[string, Partial<StartReadings>, todo: string[]]>([
  ['is settled', {}, []],
  [
    'is new',
    {
      catalogue: centre({ offers: [], groups: [] }),
      terms: { groups: [], anyTaught: false, error: null },
      unpaid: undefined,
      backups: drives(0),
    },
    [
      'offer /catalogue?tab=offers',
      'group /catalogue?tab=groups',
      'terms /catalogue?tab=groups',
      'families /import',
      'usb /backups',
    ],
  ],
  [
    'has an archived offer and a group that ended yesterday',
    {
      catalogue: centre({
        offers: [{ archived: true, priceC: 300_00 }],
        groups: [{ ...group, lastDate: '2026-11-11' }],
      }),
    },
    ['offer /catalogue?tab=offers', 'group /catalogue?tab=groups'],
  ],
  [
    'has agreed on no pay',
    { terms: { groups: [{} as never], anyTaught: true, error: null } },
    ['terms /teacher-pay'],
  ],
  ['can’t be read', { catalogue: undefined, backups: undefined }, []],
])('a centre that %s', (_, changes, todo) => {
  // A step that is done and one left out for want of a reading look alike here, so the unreadable
  // centre expects an empty list.
  const lines = startLines({ ...settled, ...changes })
  expect(lines.filter(({ done }) => !done).map(({ id, to }) => `${id} ${to}`)).toEqual(todo)
})
