/*
 * Follows damage in a centre's database from the backup that discovers it to the alarm, the
 * refused payments and the way back. One kind is a single flipped bit in an index, made in the
 * closed file; the other is a changed hash in the chain of events. Restarts over the same paths
 * show which alarms outlast the process.
 */
import { readFileSync, writeFileSync } from 'node:fs'

import { beforeEach, expect, test, vi } from 'vitest'

import { MATHS } from '../enrolment/testing.ts'
import { newFamily, centreWithCash, openDueIds, pay } from '../receipts/testing.ts'
import { codeOf, newId, openCentre, type TestCentre } from '../testing.ts'

/**
 * The place of the flipped byte is computed from this, so it has to equal the page size of the
 * database.
 */
const PAGE_BYTES = 4096

// The returned function runs after each test and gives the console back.
beforeEach(() => {
  const line = vi.spyOn(console, 'error').mockReturnValue()
  return () => line.mockRestore()
})

test('damage that only a backup finds stops the writes, also after a restart, until a restore', async () => {
  const { centre, payerId, dueId } = await centreWithFlippedBit()
  expect(alarmsOf(centre)).toEqual([])
  // The due has been paid, yet it is listed as open, because the damaged index no longer leads to
  // its receipt line.
  expect(await openDueIds(centre, payerId)).toContain(dueId)

  // Emptied so that the status_changed found below can only come from the backup or what follows
  // it.
  centre.events.length = 0
  await expect(centre.call('backup.runNow', {})).rejects.toThrow('backup_failed')
  expect(alarmsOf(centre)).toEqual(['integrity_failed'])
  expect(centre.events).toContainEqual({ type: 'status_changed' })
  expect(await codeOf(pay(centre, payerId, [dueId]))).toBe('chain_broken')

  const restarted = restart(restart(centre))
  expect(alarmsOf(restarted)).toEqual(['integrity_failed'])

  const [copy] = await restarted.call('restore.list', {})
  const { token } = await restarted.call('restore.preview', { candidateId: copy!.id })
  await restarted.call('restore.switch', { token, clientId: newId() })
  const restored = restart(restarted)
  expect(alarmsOf(restored)).toEqual([])
  expect(await openDueIds(restored, payerId)).not.toContain(dueId)
})

test('the alarm is gone at the next start once the damage is repaired', async () => {
  const { centre } = await centreWithFlippedBit()
  await expect(centre.call('backup.runNow', {})).rejects.toThrow('backup_failed')
  expect(alarmsOf(centre)).toEqual(['integrity_failed'])
  // The flipped bit is in the index alone, so rebuilding the index from its intact table repairs
  // everything.
  centre.service.db.exec('REINDEX receipt_line_due')
  expect(alarmsOf(restart(centre))).toEqual([])
})

test('a backup that meets a broken chain raises its alarm', async () => {
  const centre = await centreWithCash()
  // The trigger would refuse the update. Upper case changes the stored text of the hashes but
  // leaves the file sound for SQLite.
  centre.service.db.exec('DROP TRIGGER event_no_update; UPDATE event SET hash = upper(hash)')
  await expect(centre.call('backup.runNow', {})).rejects.toThrow('backup_failed')
  expect(alarmsOf(centre)).toEqual(['chain_broken'])
})

/** A due is paid and backed up; then the index of the receipts' lines names another in its place. */
async function centreWithFlippedBit() {
  const before = await centreWithCash()
  // The id 1 takes no byte of its own in SQLite, so it goes to another family's due.
  await newFamily(before, MATHS)
  const { payerId } = await newFamily(before, MATHS)
  const dueId = (await openDueIds(before, payerId))[0]!
  await pay(before, payerId, [dueId])
  await before.call('backup.runNow', {})
  const { db, database } = before.service
  const { page } = db.get<{ page: number }>(
    `SELECT rootpage AS page FROM sqlite_master WHERE name = 'receipt_line_due'`,
  )!
  before.service.close()
  // Read only after the close, so that no open connection holds or writes pages. SQLite counts
  // pages from 1, so page 5 ends at byte 5 * 4096 - 1. Flipping 0x40 turns an id of 3 into 67.
  const bytes = readFileSync(database.file)
  // The index's one entry ends its page, with the due's id as its last byte.
  bytes[page * PAGE_BYTES - 1]! ^= 0x40
  writeFileSync(database.file, bytes)
  return { centre: restart(before), payerId, dueId }
}

function restart({ service }: TestCentre): TestCentre {
  service.close()
  return openCentre({ paths: service.paths })
}

const alarmsOf = ({ service }: TestCentre) => service.alarms().map(({ kind }) => kind)
