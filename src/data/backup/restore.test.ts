/*
 * Runs restores from end to end through the channels: restore.list names the copies,
 * restore.preview brings one into a new database folder and returns a token, and restore.switch
 * spends that token to make the folder live. The tests cover the sources of a copy, refused
 * copies, a switch that fails, damaged live databases and what a restore carries over or leaves
 * behind. Several look into the data folder afterwards, because a refused or failed restore must
 * leave nothing there.
 */
import {
  cpSync,
  mkdirSync,
  readdirSync,
  readFileSync,
  rmSync,
  symlinkSync,
  truncateSync,
  writeFileSync,
} from 'node:fs'
import { join } from 'node:path'

import { expect, test, vi } from 'vitest'

import type { RestoreSource } from '../../shared/answers/backup.ts'
import type { Answer } from '../../shared/types/channels.ts'
import { chainHead } from '../chain.ts'
import { openDb } from '../db/adapter.ts'
import { newId, openCentre, type TestCentre } from '../testing.ts'
import { encryptedCopies } from './encrypted-copy.ts'
import { backupName, manifestText } from './manifest.ts'
import { listPairs, placeOf } from './pairs.ts'
import { sha256OfFileSync } from './plain-files.ts'
import { backupState } from './state.ts'
import {
  alterByte,
  openBusyCentre,
  openCentreWithCopies,
  PASSPHRASE,
  writeEntries,
} from './testing.ts'

test('a backup can be restored from every place that holds a copy', async () => {
  const centre = await openCentreWithCopies()
  const { service } = centre
  await centre.call('backup.runNow', {})

  const leftBehind: number[] = []
  for (const source of ['protected', 'usb', 'encrypted', 'previous'] as const) {
    writeEntries(centre, 2)
    const { folder } = service.database
    const { manifest, liveWritesAfterBackup, token, users } = await preview(centre, source)
    expect(users).toEqual([{ id: 1, name: 'Salma', role: 'admin' }])
    // A preview works in a folder of its own, so the live database is still the one from before.
    expect(service.database.folder).toBe(folder)

    const request = { token, clientId: newId() }
    await centre.call('restore.switch', request)
    expect(service.session).toBeNull()
    expect(service.chain).toMatchObject({ ok: true, headHash: manifest.headHash })
    // The restored chain ends where the copy ended, plus the one entry that records the switch.
    expect(chainHead(service.db).seq).toBe(manifest.headSeq + 1)
    centre.as('admin')
    // The same token and clientId again, as after a lost answer: it succeeds although the token is
    // spent, and the next line shows that no second entry was written.
    expect(await centre.call('restore.switch', request)).toEqual({})
    expect(chainHead(service.db).seq).toBe(manifest.headSeq + 1)
    expect(service.alarms()).toEqual([])
    // In the first round the live head is 3 and the copy's is 1, which gives 2. Afterwards the
    // live chain has forked from the copy, so its whole length counts: restoring heads 1, 3 and 4
    // adds one entry for the switch and two more each time, which makes 4, 6 and 7.
    leftBehind.push(liveWritesAfterBackup)
  }
  // Each copy after the first is of a database that was left, so every later entry stays with it.
  expect(leftBehind).toEqual([2, 4, 6, 7])
})

test('a damaged or altered copy is refused, and nothing is removed for it', async () => {
  const centre = await openCentreWithCopies()
  const { paths } = centre.service
  const { manifest } = await centre.call('backup.runNow', {})
  const [pair] = listPairs(paths.vaultDir)
  const [copy] = encryptedCopies(centre.service)
  const saved = join(paths.root, 'saved')
  // An intact copy kept outside the backup folders, used below as the target of a link, as a path
  // that is no candidate, and as the base of a newer database.
  cpSync(pair!.dbFile, saved)
  const line = vi.spyOn(console, 'error').mockReturnValue()
  // Goes through handle, which returns a failure as a result, so that code and params can be
  // compared.
  const ask = async (candidateId: string, passphrase?: string) => {
    const result = await centre.service.handle('restore.preview', { candidateId, passphrase })
    return result.ok ? 'ok' : result.error
  }
  const protectedId = `protected:${pair!.dbFile}`

  alterByte(pair!.dbFile)
  expect(await ask(protectedId)).toEqual({ code: 'restore_failed' })
  truncateSync(pair!.dbFile, 100_000)
  expect(await ask(protectedId)).toEqual({ code: 'restore_failed' })
  rmSync(pair!.dbFile)
  // The link leads to an intact database, but filesIn lists regular files and no links, so the
  // pair is no longer there.
  symlinkSync(saved, pair!.dbFile)
  expect(await ask(protectedId)).toEqual({ code: 'not_found' })

  // Leaving out the passphrase gives the same code as a wrong one.
  expect(await ask(`encrypted:${copy!.file}`)).toEqual({ code: 'passphrase_wrong' })
  expect(await ask(`encrypted:${copy!.file}`, 'une autre phrase')).toEqual({
    code: 'passphrase_wrong',
  })
  // The right passphrase does not help a path that is not among the encrypted copies.
  expect(await ask(`encrypted:${saved}`, PASSPHRASE)).toEqual({ code: 'not_found' })

  const newer = openDb(saved)
  newer.exec('PRAGMA user_version = 9')
  newer.close()
  const name = backupName(centre.nowMs, 'close', 1)
  const { dbFile, manifestFile } = placeOf(paths.dropDir, name)
  cpSync(saved, dbFile)
  // Hashed after the version was changed, so the copy passes the SHA-256 check and is refused for
  // its version alone.
  const sha256 = sha256OfFileSync(dbFile)
  writeFileSync(manifestFile, manifestText({ ...manifest, file: `${name}.db`, sha256 }))
  expect(await ask(`drop:${dbFile}`)).toEqual({
    code: 'db_newer_than_app',
    params: { database: 9, app: 8 },
  })
  line.mockRestore()
  // The refused previews have removed their own folders, and the live database is untouched.
  expect(readdirSync(paths.dataDir)).toEqual(['current.json', 'db-000001'])
  expect(await ask(`encrypted:${copy!.file}`, PASSPHRASE)).toBe('ok')
})

test('a switch that fails leaves the centre as it was, and its token is spent', async () => {
  const centre = openBusyCentre()
  const { service, events } = centre
  await centre.call('backup.runNow', {})
  const switchTo = (token: string) => centre.call('restore.switch', { token, clientId: newId() })
  const first = await preview(centre, 'protected')
  const second = await preview(centre, 'protected')
  // The pointer, the live folder and the folder of the second preview: that preview discarded the
  // first one, whose token is therefore unknown below.
  expect(readdirSync(service.paths.dataDir)).toHaveLength(3)
  await expect(switchTo(first.token)).rejects.toThrow('not_found')

  const line = vi.spyOn(console, 'error').mockReturnValue()
  const inTheWay = join(service.paths.dataDir, 'current.json.tmp')
  // A folder under this name makes the switch fail after the token was accepted.
  mkdirSync(inTheWay)
  await expect(switchTo(second.token)).rejects.toThrow('restore_failed')
  rmSync(inTheWay, { recursive: true })
  line.mockRestore()
  expect(service.database.folder).toBe('db-000001')
  expect(chainHead(service.db).seq).toBe(1)
  expect(service.session).not.toBeNull()
  expect(readdirSync(service.paths.dataDir)).toEqual(['current.json', 'db-000001'])
  // The token was cleared before the switch was tried, so a failed attempt needs a new preview.
  await expect(switchTo(second.token)).rejects.toThrow('not_found')

  await switchTo((await preview(centre, 'protected')).token)
  expect(events.slice(-2)).toEqual([{ type: 'status_changed' }, { type: 'backup_changed' }])
})

test.each([
  'event',
  'event_kind',
  'sqlite_autoindex_event_1',
  'sqlite_autoindex_setting_1',
  'health_write_test',
  'meta',
  'recovery',
  'cash_period_seq',
])(
  'a database with a lost page opens with its alarm, and a restore replaces it: %s',
  async (page) => {
    const before = openBusyCentre()
    await before.call('backup.runNow', {})
    const { db, database, paths } = before.service
    // SQLite counts pages from 1, so with pages of 4096 bytes a root page of 3 starts at byte
    // 8192. The 4096 bytes from there are overwritten below, once the database is closed.
    const { at } = db.get<{ at: number }>(
      'SELECT 4096 * (rootpage - 1) AS at FROM sqlite_master WHERE name = ?',
      [page],
    )!
    before.service.close()
    writeFileSync(database.file, readFileSync(database.file).fill(0xff, at, at + 4096))

    const line = vi.spyOn(console, 'error').mockReturnValue()
    const centre = openCentre({ paths })
    const { alarms } = await centre.call('app.status', {})
    expect(alarms).toContainEqual({ kind: 'integrity_failed', blocking: true })
    // A database that can't be read properly must not be reported as lacking its backups.
    expect((await centre.call('backup.status', {})).notContained).toEqual([])
    const { token } = await preview(centre, 'protected')
    await centre.call('restore.switch', { token, clientId: newId() })
    line.mockRestore()
    expect(centre.service.alarms()).toEqual([])
  },
)

test('a restore leaves behind the backups of years, and none of them blocks the centre', async () => {
  const centre = openBusyCentre()
  const { service } = centre
  const { manifest } = await centre.call('backup.runNow', {})
  // Manifests without databases, with heads from 2 to 1501, so the live chain is behind them all.
  // The minute taken off for each keeps their names apart.
  for (let i = 1; i <= 1500; i += 1) {
    const name = backupName(centre.nowMs - i * 60_000, 'close', 1 + i)
    const { manifestFile } = placeOf(service.paths.vaultDir, name)
    writeFileSync(manifestFile, manifestText({ ...manifest, file: `${name}.db`, headSeq: 1 + i }))
  }
  await centre.call('backup.status', {})
  expect(service.alarms()).toMatchObject([{ kind: 'database_older_than_backup' }])

  const { token } = await preview(centre, 'protected')
  await centre.call('restore.switch', { token, clientId: newId() })
  expect(service.alarms()).toEqual([])
  service.close()
  const restarted = openCentre({ paths: service.paths })
  // The backups left behind stay excused after a restart, so this does not depend on what the
  // first process had in memory.
  expect(restarted.service.alarms()).toEqual([])
  expect((await restarted.call('health.report', {})).excusedBackups).toHaveLength(1500)
})

test('a new PC takes up the records of the one it replaces, before anybody has a login', async () => {
  const old = await openCentreWithCopies()
  await old.call('backup.runNow', {})
  const [copy] = encryptedCopies(old.service)

  const centre = openCentre()
  const { service } = centre
  service.setSession(null)
  // Without a session and without users the centre is in its setup.
  service.db.exec('DELETE FROM app_user')
  // Nothing is listed before there is a login, so the id of the candidate is put together from the
  // path of the file.
  expect(await centre.call('restore.list', {})).toEqual([])
  const { token } = await centre.call('restore.preview', {
    candidateId: `encrypted:${copy!.file}`,
    passphrase: PASSPHRASE,
  })
  await centre.call('restore.switch', { token, clientId: newId() })

  expect(service.database.installId).toBe(old.service.database.installId)
  expect(await centre.call('app.status', {})).toMatchObject({ phase: 'login' })
  const detail = service.db.get<{ detail: string }>(
    'SELECT detail FROM event ORDER BY seq DESC LIMIT 1',
  )
  // No admin was logged in, so the entry says that it happened during setup and names no backups
  // left behind.
  expect(JSON.parse(detail!.detail)).toMatchObject({ duringSetup: true, leftBehind: [] })
  expect(listPairs(service.paths.vaultDir)).toEqual([])
})

test('where encrypted copies go outlives a restore of this database, and of no other', async () => {
  const other = await openCentreWithCopies()
  await other.call('backup.runNow', {})
  const [foreign] = encryptedCopies(other.service)
  const centre = openBusyCentre()
  await centre.call('backup.runNow', {})
  backupState(centre.service).scryptCost = 2
  const folder = join(centre.service.paths.root, 'away')
  mkdirSync(folder)
  const choice = { enabled: true, folder, passphrase: PASSPHRASE }
  await centre.call('backup.configureEncryptedCopy', choice)
  // The switch ends the session, so an admin has to log in before the status can be asked for.
  const folderAfter = async ({ token }: { token: string }) => {
    await centre.call('restore.switch', { token, clientId: newId() })
    return (await centre.as('admin').call('backup.status', {})).encryptedCopy.folder
  }

  // The backup was made before the folder was chosen and doesn't contain the choice; the switch
  // has to carry it over.
  expect(await folderAfter(await preview(centre, 'protected'))).toBe(folder)
  // This copy comes from another chain, so nothing is carried and the setting inside the copy
  // applies.
  const candidateId = `encrypted:${foreign!.file}`
  const taken = await centre.call('restore.preview', { candidateId, passphrase: PASSPHRASE })
  expect(await folderAfter(taken)).toBe(join(other.service.paths.root, 'away'))
})

async function preview(
  centre: TestCentre,
  source: RestoreSource,
): Promise<Answer<'restore.preview'>> {
  // Takes the first copy listed for the source; if there is none, reading its id throws and the
  // test fails.
  const copies = await centre.call('restore.list', {})
  return centre.call('restore.preview', {
    candidateId: copies.find((copy) => copy.source === source)!.id,
    ...(source === 'encrypted' && { passphrase: PASSPHRASE }),
  })
}
