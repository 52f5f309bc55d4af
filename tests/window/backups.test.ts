/*
 * Drives the backups page by keyboard in each language, against a desk that keeps real folders on
 * disk. Before each test `openCentre` makes a new centre with its cash started, and the page is
 * shown with that desk as its host. The tests press and type through the small helpers and then
 * look at the page, at the files or at the desk's own answers. Where a state is hard to bring
 * about, `desk.onTheWay` changes or delays an answer between the desk and the page, so the desk's
 * own state can differ from what the page shows.
 */
import { cpSync, mkdirSync, readdirSync } from 'node:fs'
import { join } from 'node:path'

import type { Locator, Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'

import type { BackupStatus } from '../../src/shared/answers/backup.ts'
import type { AppStatus } from '../../src/shared/answers/core.ts'
import { addDays } from '../../src/shared/dates.ts'
import { ok } from '../../src/shared/errors.ts'
import { formatDate } from '../../src/shared/formats.ts'
import type { ChannelName } from '../../src/shared/types/channels.ts'
import { LANGUAGES } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'
import { focused } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { PASSWORD, startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

/**
 * It has accents, a curly apostrophe, a comma and spaces, so it must come through typing
 * unchanged. Its upper-case form serves as the wrong passphrase further down.
 */
const PASSPHRASE = 'l’été à Fès, 1998'

/**
 * Each call opens another desk, which lets one test hold two centres side by side.
 */
async function openCentre(): Promise<Desk> {
  const desk = openDesk()
  await startCentre(desk)
  await desk.write('cash.start', { openingC: 500_00 })
  return desk
}

describe.each(LANGUAGES)('in %s', (language) => {
  const t = textsIn(language)
  let desk: Desk
  let page: Page

  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  // A name given without `exact` also matches a longer name that contains it. The text fields ask
  // for the exact name, so that one label can't also find a field whose label merely contains it.
  const button = (key: TextKey) => page.getByRole('button', { name: t(key) })
  const field = (key: TextKey) => page.getByRole('textbox', { name: t(key), exact: true })
  const said = (key: TextKey) => page.getByText(t(key)).waitFor()
  const start = async (target: Locator) => {
    await tabTo(target)
    await press('Enter')
  }

  // Setting the hash doesn't load the document again, so a test that needs the page to ask anew
  // reloads afterwards. The address is handed over as an argument because the function runs in the
  // browser and can't see this scope.
  const open = (address: string) => page.evaluate((to) => void (location.hash = to), address)
  const typeInto = async (key: TextKey, text: string) => {
    await tabTo(field(key))
    await page.keyboard.type(text)
  }
  const row = (text: string) => page.getByRole('row').filter({ hasText: text })
  // Focus may move a moment after the press that causes it, so this asks repeatedly until the
  // element has it.
  const hasFocus = (target: Locator) =>
    expect.poll(() => target.evaluate((element) => element === document.activeElement)).toBe(true)
  /** Puts other facts into what the page is answered. */
  const answerWith = <Data>(changed: ChannelName, facts: Partial<Data>) => {
    // The facts are laid over the top level of the real answer, and a failed answer passes
    // unchanged. There is one `onTheWay` for each desk, so a second call replaces the first.
    desk.onTheWay = (channel, result) =>
      channel === changed && result.ok ? ok({ ...(result.data as Data), ...facts }) : result
  }

  beforeEach(async () => {
    desk = await openCentre()
    page = await pages.show('#/backups', desk, { language, width: 1024, height: 640 })
  })

  test('each backup is copied to a USB drive and, encrypted, to a folder', async () => {
    const drive = join(desk.root, 'drive')
    const away = join(desk.root, 'away')
    for (const folder of [drive, away]) mkdirSync(folder)
    await page.getByRole('heading', { name: t('backups:status.noBackup') }).waitFor()
    // No drive or folder is set up yet, so this backup must say that it has not been copied to
    // USB.
    await start(button('backups:status.runNow'))
    await said('backups:status.notCopiedToUsb')
    await expectOpenToAll(page)

    await start(button('backups:usb.add'))
    await said('backups:usb.noCandidate')
    // The drive turns up after the first search has found nothing, so the page has to search again
    // when asked.
    desk.drives = [{ root: drive, label: 'E:' }]
    await start(button('backups:usb.find'))
    await hasFocus(field('backups:usb.candidateLabel'))
    // Empties the proposed label and sends it. The new label is then typed without a Tab, so focus
    // must still be in the refused field.
    await press('Control+A', 'Backspace', 'Enter')
    await said('common:form.required')
    await page.keyboard.type(' Bleue ')
    await expectOpenToAll(page)
    await press('Enter')
    await said('backups:usb.added')
    expect(await page.getByText(t('backups:usb.noCandidate')).count()).toBe(0)
    await press('Escape')
    await hasFocus(button('backups:usb.add'))
    await row('Bleue').getByText(t('common:states.never')).waitFor()

    await start(button('backups:encrypted.configure'))
    // Sends the form with nothing typed, and two fields must say that they are required. The
    // folder is typed next without a Tab, so focus has to be in its field after the refusal.
    await press('Space', 'Enter')
    await expect.poll(() => page.getByText(t('common:form.required')).count()).toBe(2)
    await page.keyboard.type(away)
    await typeInto('backups:encrypted.passphrase', PASSPHRASE)
    await typeInto('backups:encrypted.passphraseConfirm', PASSPHRASE)
    await expectOpenToAll(page)
    await press('Enter')
    await said('backups:encrypted.saved')
    await hasFocus(button('backups:encrypted.configure'))

    await start(button('backups:status.runNow'))
    await said('backups:status.encryptedWritten')
    const run = page.getByRole('status').filter({ hasText: t('backups:status.done') })
    expect(await textOf(run)).toContain(`${t('backups:status.copiedToUsb')} Bleue`)
    // The encrypted copy is named after its backup with `.obenc` added. Without that ending, the
    // name must be found among the copies on the USB drive, which shows that both came from the
    // same backup.
    const [copy] = readdirSync(away)
    const backup = copy!.replace('.obenc', '')
    expect(readdirSync(join(drive, 'Orbelane-backups'))).toContain(backup)

    await start(button('backups:encrypted.check.open'))
    // The path is typed with a space in front, and the check must still find the file: the first
    // try may fail on the passphrase alone.
    await page.keyboard.type(` ${join(away, copy!)}`)
    await typeInto('backups:encrypted.check.passphrase', PASSPHRASE.toUpperCase())
    await press('Enter')
    await said('errors:passphrase_wrong')
    // Replaces the wrong passphrase without going back to its field, so focus has to be there
    // after the refusal.
    await press('Control+A')
    await page.keyboard.type(PASSPHRASE)
    await press('Enter')
    await said('backups:encrypted.check.ok')
    await page.getByRole('dialog').getByText(backup).waitFor()
    await expectOpenToAll(page)
    await press('Escape')

    await start(row('Bleue').getByRole('button'))
    await hasFocus(page.getByRole('menuitem'))
    await press('Enter')
    // The drive's row goes away together with the button that had focus, so focus must move to the
    // section's title.
    await said('backups:usb.noneHint')
    expect(await focused(page)).toBe(t('backups:usb.title'))
  })

  test('a backup of another centre blocks this one until it is set aside', async () => {
    const foreign = await openCentre()
    await foreign.call('backup.runNow', {})
    // Puts the other centre's backups among this one's own. The page reloads afterwards so that it
    // asks for its state again and raises the alarm.
    cpSync(join(foreign.root, 'vault'), join(desk.root, 'vault'), { recursive: true })
    await page.reload()
    const alarm = page.getByText(t('shell:alarms.database_older_than_backup.title'))
    await alarm.waitFor()
    await start(button('backups:status.runNow'))
    // As long as the foreign backups are in the vault, a new backup is refused; setting them aside
    // must end both the refusal's cause and the alarm.
    await said('errors:chain_broken')
    await start(button('backups:setAside.action'))
    await expectOpenToAll(page)
    await start(button('backups:setAside.confirm.yes'))
    await said('backups:setAside.done')
    await expect.poll(() => focused(page)).toBe(t('backups:setAside.title'))
    await alarm.waitFor({ state: 'detached' })
    const { excusedBackups } = await desk.call('health.report', {})
    // The list must have exactly one entry, while the entry itself may hold more than `how`.
    expect(excusedBackups).toMatchObject([{ how: 'set_aside' }])
  })

  test('backups in the red show each of their reasons', async () => {
    // A real backup comes first, because the invented status below is built on its `lastVerified`.
    await desk.call('backup.runNow', {})
    const { lastVerified } = await desk.call('backup.status', {})
    const { bizDate } = await desk.call('app.status', {})
    const yesterday = lastVerified!.createdAtMs - 24 * 60 * 60 * 1000
    const drive = { present: false, lastCopyAtMs: yesterday }
    answerWith<BackupStatus>('backup.status', {
      level: 'red',
      reasons: ['protected_folder_not_receiving', 'protected_copy_skipped', 'away_drive_stale'],
      running: true,
      lastProtected: { ...lastVerified!, file: 'older.db', createdAtMs: yesterday },
      taskHeartbeatAtMs: null,
      taskSkipped: [{ file: lastVerified!.file, reason: 'disk_low' }],
      usbDrives: [
        { ...drive, driveId: 'a', label: 'Bleue' },
        { ...drive, driveId: 'b', label: 'Rouge', lastCopyAtMs: null },
      ],
    })
    await page.reload()
    const head = page.getByRole('alert').filter({ hasText: t('backups:hero.red') })
    await head.getByText(t('backups:status.running')).waitFor()
    await head.getByText(t('backups:status.reasons.away_drive_stale')).waitFor()
    await said('backups:status.neverCopied')
    const text = await textOf(page.getByRole('main'))
    expect(text).toContain(t('backups:skipped.reasons.disk_low'))
    expect(text).toContain(t('backups:status.protectedStopped'))
    // The text holds `<date/>` where the page puts the date. It is the desk's business date less
    // one day, the same day as the invented times 24 hours before the last backup.
    expect(text).toContain(
      t('backups:day.yesterday').replace('<date/>', formatDate(addDays(bizDate, -1))),
    )
    await expectOpenToAll(page)
  })

  test('the secretary makes a backup, and nothing more', async () => {
    const { user } = await desk.call('app.status', {})
    // The role changes in the answer alone; the desk still has its first user logged in. What is
    // tested is therefore what the page offers to a secretary.
    answerWith<AppStatus>('app.status', { user: { ...user!, role: 'secretary' } })
    await open('/backups#restore')
    await page.reload()
    await start(button('backups:status.runNow'))
    await said('backups:status.notCopiedToUsb')
    // The address asks for the restore dialog, which must stay closed for this role.
    expect(await page.getByRole('dialog').count()).toBe(0)
    expect(await page.getByRole('main').getByRole('button').count()).toBe(1)
    await open('/health')
    await expect.poll(() => page.evaluate(() => location.hash)).toBe('#/')
  })

  test('a restore refused by the lock is told after it, and then made', async () => {
    await desk.call('backup.runNow', {})
    await open('/backups#restore')
    await page.getByRole('dialog').getByRole('radio').first().press('Space')
    await expectOpenToAll(page)
    await press('Enter')
    await said('backups:restore.summary.checksPassed')
    await start(button('backups:restore.next'))
    await tabTo(page.getByRole('checkbox'))
    await press('Space')

    // The lock comes just before the press, which the window can't know yet.
    const told = Promise.withResolvers<void>()
    // Holds back each answer about the app's status until `told` is resolved. The page thus still
    // believes that it is unlocked when the restore is pressed, and learns of the lock from the
    // refusal.
    desk.onTheWay = async (channel, result) => {
      if (channel === 'app.status') await told.promise
      return result
    }
    desk.lock()
    await start(button('backups:restore.confirm.yes'))
    await said('errors:locked')
    // From here the status answers pass at once, as the promise stays resolved, and the lock
    // screen can come up.
    told.resolve()
    await button('auth:lock.submit').waitFor()
    await page.keyboard.type(PASSWORD)
    await press('Enter')
    await said('backups:restore.refused')
    expect(await page.getByRole('dialog').count()).toBe(0)

    // The refusal has closed the dialog, so the choice, the checks and the checkbox are all gone
    // through again. This time the restore goes through and ends at the login.
    await start(page.getByRole('button', { name: t('backups:restore.openHint') }))
    await page.getByRole('dialog').getByRole('radio').first().press('Space')
    await press('Enter')
    await said('backups:restore.summary.checksPassed')
    await start(button('backups:restore.next'))
    await tabTo(page.getByRole('checkbox'))
    await press('Space')
    await start(button('backups:restore.confirm.yes'))
    await button('auth:login.submit').waitFor()
  })
})
