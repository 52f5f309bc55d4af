/*
 * Follows people in and out of the program on real desks: first set-up, login, lock, recovery by
 * printed code, and restoring on a new installation. Much of it is done by keyboard, with typing
 * that begins where the window has put the focus, so a misplaced focus fails the test. The screen
 * shows what the person is told, while the desk is asked directly whether the step took effect.
 * The helpers at the end search memory, browser storage and files for traces of the recovery code.
 */
import { cpSync, mkdirSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'

import type { Language } from '../../src/shared/types/limits.ts'
import { linesOf } from '../sheets/reading.ts'
import type { Desk } from './desk.ts'
import { expectOpenToAll, tabTo } from './person.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

const PASSWORD = 'atlas 1998'
/**
 * The curly apostrophe, the accents and the comma are deliberate: the phrase must come through
 * typing and encryption with characters beyond plain ASCII.
 */
const PASSPHRASE = 'l’été à Fès, 1998'

/** A centre with its admin, whose recovery code is on paper; nobody is logged in. */
async function openCentre() {
  const desk = openDesk()
  const request = { name: 'Hind Berrada', password: PASSWORD, clientId: crypto.randomUUID() }
  // The code is in this answer, and the tests need it later to recover the account, so it is
  // handed back with the desk.
  const { code } = await desk.call('setup.createAdmin', request)
  await desk.call('setup.confirmRecoverySheet', {})
  return { desk, code }
}

test.each(['fr', 'ar'] as const)(
  'a new centre is set up, left and entered again by keyboard alone in %s',
  async (language) => {
    const desk = openDesk()
    const page = await pages.show('', desk, { language })
    const said: string[] = []
    // Listening starts before anything is typed, so that what the page logs during the whole visit
    // is searched at the end.
    page.on('console', (line) => said.push(line.text()))
    const { button, field, t } = screen(page, language)

    await page.getByRole('radio', { name: 'Bureau' }).waitFor()
    await expectOpenToAll(page)
    await tabTo(page.getByRole('radio').first())
    // The arrow moves the choice from the first printer to the next, Bureau, which is where the
    // sheet must be printed below.
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Enter')

    // The wait matters: keys sent before this step is drawn would go to the previous one. The name
    // is then typed without tabbing to it.
    await field('setup:admin.name').waitFor()
    await page.keyboard.type('Hind Berrada')
    await tabTo(field('setup:admin.password'))
    await page.keyboard.type(PASSWORD)
    await tabTo(field('setup:admin.confirm'))
    await page.keyboard.type('atlas')
    await page.keyboard.press('Enter')
    await page.getByText(t('common:form.passwordMismatch')).waitFor()
    await expectOpenToAll(page)
    // Nothing is focused or cleared first: after the refusal the caret must still be at the end of
    // "atlas", so that these keys complete "atlas 1998".
    await page.keyboard.type(' 1998')
    await page.keyboard.press('Enter')

    await tabTo(button('auth:sheet.print'))
    await page.keyboard.press('Enter')
    await page.getByText(t('auth:sheet.printed')).waitFor()
    await expectOpenToAll(page)
    // The display may break the code over lines, so white space is removed. Five groups of four
    // characters remain, joined by four hyphens: 24 in all, 20 without the hyphens.
    const code = (await page.locator('p.font-mono').innerText()).replace(/\s/g, '')
    expect(code).toMatch(/^(\w{4}-){4}\w{4}$/)
    expect(desk.printed.map(({ printer }) => printer)).toEqual(['Bureau'])
    // A code of wide letters takes two lines.
    expect(linesOf(Buffer.from(desk.printed[0]!.pdf)).join('')).toContain(code)
    await tabTo(page.getByRole('checkbox'))
    await page.keyboard.press('Space')
    await tabTo(button('auth:sheet.confirm'))
    await page.keyboard.press('Enter')
    await isReady(desk)

    // The lock comes from the desk, not from a key. Choosing another user leads to the full login,
    // where the password is typed straight away.
    desk.lock()
    await tabTo(button('auth:lock.changeUser'))
    await page.keyboard.press('Enter')
    await button('auth:login.submit').waitFor()
    await expectOpenToAll(page)
    await page.keyboard.type(PASSWORD)
    await page.keyboard.press('Enter')
    await isReady(desk)

    expect(await memoryOf(page)).not.toContain(code)
    expect(await storedByPage(page)).toEqual({ 'ui.language': language })
    const written = [...said, desk.log, ...textsUnder(desk.root)].join('\n')
    // Finding the name proves that the search really reads the log and the files; without it, the
    // absence of the code would mean little.
    expect(written).toContain('Hind Berrada')
    // The hyphens are optional and case is ignored, so the code is also found when written as one
    // run or in small letters.
    expect(written).not.toMatch(new RegExp(code.split('-').join('-?'), 'i'))
  },
)

test('five wrong passwords bring a wait, and the printed code a new password', async () => {
  const { desk, code } = await openCentre()
  await desk.call('auth.logout', {})
  const page = await pages.show('', desk)
  const { button, field, t } = screen(page, 'fr')

  await page.keyboard.type('atlas 1999')
  for (let attempt = 1; attempt <= 5; attempt += 1) {
    // The answer is held before Enter is pressed; otherwise the busy state could pass too quickly
    // to be seen. Calling the returned function lets it through.
    const answer = desk.hold('auth.login')
    await page.keyboard.press('Enter')
    await page.locator('[aria-busy]').waitFor()
    answer()
    await page.locator('[aria-busy]').waitFor({ state: 'detached' })
    await page.getByText(t('errors:invalid_credentials')).waitFor()
  }
  // The password stayed in the field through five refusals. This sixth attempt meets the wait,
  // given in two-digit seconds.
  await page.keyboard.press('Enter')
  await page.getByText(/^Trop d’essais. Recommencez dans \d\d secondes.$/).waitFor()

  await tabTo(button('auth:login.forgot'))
  await page.keyboard.press('Enter')
  await field('auth:recovery.code').waitFor()
  const { length } = code
  // One character is left out: 23 of 24 are typed, four of them hyphens, hence 19 / 20. Changing
  // the language twice in between must not empty the field.
  await page.keyboard.type(code.slice(0, length - 1))
  await page.getByRole('button', { name: 'العربية' }).click()
  await page.getByRole('button', { name: 'Français' }).click()
  await page.getByText('19 / 20').waitFor()
  await tabTo(field('auth:recovery.newPassword'))
  await page.keyboard.type('rif 2027')
  await tabTo(field('auth:recovery.confirmPassword'))
  await page.keyboard.type('rif 2027')
  await page.keyboard.press('Enter')
  await page.getByText(t('errors:recovery_code_invalid')).waitFor()

  // The code as someone might copy it by hand: a leading space, small letters, spaced dashes, o
  // for 0 and l for 1. It must still count 20 characters and be accepted. The new passwords typed
  // before the refusal are used as they stand.
  await field('auth:recovery.code').fill(
    ` ${code.toLowerCase().replaceAll('-', ' – ').replaceAll('0', 'o').replaceAll('1', 'l')}`,
  )
  await page.getByText('20 / 20').waitFor()
  await page.keyboard.press('Enter')
  await button('auth:sheet.confirm').waitFor()
  const next = (await page.locator('p.font-mono').innerText()).replace(/\s/g, '')
  expect(next).not.toBe(code)
  // The new sheet must appear by itself, not inside the guided set-up that shows a similar one.
  expect(await page.getByText(t('setup:title')).count()).toBe(0)

  await desk.call('auth.logout', {})
  await button('auth:login.submit').waitFor()
  await page.keyboard.type('rif 2027')
  await page.keyboard.press('Enter')
  // The code went with the log-out.
  await button('auth:sheet.reissue').waitFor()
})

test('a lock by key, by the system or after a while gives the page back', async () => {
  const { desk } = await openCentre()
  await desk.call('cash.start', { openingC: 0, clientId: crypto.randomUUID() })
  const page = await pages.show('#/cash', desk)
  const { button, t } = screen(page, 'fr')
  const main = page.getByRole('navigation', { name: t('shell:nav.label') })
  await main.waitFor()

  // The three ways in: the shortcut, a lock coming from the system, and a desk left alone. They go
  // through the same loop because they must end alike.
  const locks = [
    () => page.keyboard.press('Control+l'),
    async () => desk.lock(),
    async () => desk.leaveAlone(),
  ]
  for (const lock of locks) {
    await lock()
    await button('auth:lock.submit').waitFor()
    // The page must be gone from the document, not merely covered, while the address is kept for
    // the return.
    expect(await main.count()).toBe(0)
    await page.keyboard.type(PASSWORD)
    await page.keyboard.press('Enter')
    await main.waitFor()
    expect(await page.evaluate(() => location.hash)).toBe('#/cash')
  }

  desk.lock()
  await button('auth:lock.changeUser').click()
  await button('auth:login.submit').waitFor()
  // Unlike unlocking, changing user gives up the page: the next person starts at home.
  await page.waitForURL((url) => url.hash === '#/')
})

test('a new installation takes over an encrypted copy of the old one', async () => {
  const { desk: old } = await openCentre()
  const folder = join(old.root, 'away')
  mkdirSync(folder)
  const choice = { enabled: true, folder, passphrase: PASSPHRASE }
  await old.call('backup.configureEncryptedCopy', choice)
  await old.call('backup.runNow', {})
  // The folder was made empty for this test and the backup has been awaited, so its first entry is
  // the encrypted copy.
  const copy = join(folder, readdirSync(folder)[0]!)

  const desk = openDesk()
  const page = await pages.show('', desk)
  const { button, field, t } = screen(page, 'fr')
  await tabTo(button('setup:restore.open'))
  await page.keyboard.press('Enter')
  await field('backups:restore.elsewhere.file').waitFor()
  await expectOpenToAll(page)
  await tabTo(button('backups:restore.next'))
  await page.keyboard.press('Enter')
  // Both the file and the passphrase are missing, so the message stands twice.
  expect(await page.getByText(t('common:form.required')).count()).toBe(2)

  // The path is given with spaces around it, as pasting may leave them, and must still be found.
  await field('backups:restore.elsewhere.file').fill(` ${copy} `)
  await field('backups:restore.passphrase').fill('une autre phrase')
  await page.keyboard.press('Enter')
  await page.getByText(t('errors:passphrase_wrong')).waitFor()
  // Only the passphrase is entered again; the path has to survive the refusal. The name that
  // appears next is read from the copy, before anything is restored.
  await field('backups:restore.passphrase').fill(PASSPHRASE)
  await page.keyboard.press('Enter')
  await page.getByText('Hind Berrada').waitFor()
  await expectOpenToAll(page)

  await tabTo(button('backups:restore.next'))
  await page.keyboard.press('Enter')
  const confirm = button('backups:restore.confirm.yes')
  // Restoring stays out of reach until the box is ticked.
  expect(await confirm.isDisabled()).toBe(true)
  await tabTo(page.getByRole('checkbox'))
  await page.keyboard.press('Space')
  await tabTo(confirm)
  await expectOpenToAll(page)
  await page.keyboard.press('Enter')
  await button('auth:login.submit').waitFor()
  // The password belongs to the old installation, so its working here shows that the accounts came
  // over with the copy.
  await page.keyboard.type(PASSWORD)
  await page.keyboard.press('Enter')
  await button('auth:sheet.reissue').waitFor()
})

test('a new installation that finds protected backups offers nothing but to restore them', async () => {
  const { desk: old } = await openCentre()
  await old.call('backup.runNow', {})
  const desk = openDesk()
  // The backups are put in place before the window opens, since what it offers first depends on
  // finding them.
  cpSync(join(old.root, 'vault'), join(desk.root, 'vault'), { recursive: true })

  const page = await pages.show('', desk)
  const { button, t } = screen(page, 'fr')
  await page.getByText(t('setup:found.title')).waitFor()
  await expectOpenToAll(page)
  // No radio means that the printer choice, the first step of a new centre, isn't offered.
  expect(await page.getByRole('radio').count()).toBe(0)
  await button('setup:restore.open').click()
  // Going back and opening again checks that the way to the restore can be taken twice.
  await button('setup:restore.back').click()
  await button('setup:restore.open').click()
  await page.getByRole('radio').first().click()
  await page.keyboard.press('Enter')
  await page.getByText('Hind Berrada').waitFor()
  await button('backups:restore.next').click()
  await page.getByRole('checkbox').check()
  await button('backups:restore.confirm.yes').click()
  await button('auth:login.submit').waitFor()
})

/** What a person sees, by the texts' own keys. */
function screen(page: Page, language: Language) {
  const t = textsIn(language)
  return {
    t,
    button: (key: TextKey) => page.getByRole('button', { name: t(key) }),
    field: (key: TextKey) => page.getByRole('textbox', { name: t(key) }),
  }
}

/**
 * Asks the desk, not the screen, and keeps asking, because the keys just pressed take a moment to
 * arrive.
 */
const isReady = (desk: Desk) =>
  expect.poll(() => desk.call('app.status', {})).toMatchObject({ phase: 'ready' })

/**
 * Returns the page's JavaScript heap as text. Garbage is collected first, so strings nobody holds
 * any more don't count. The pieces arrive as events before the snapshot call is answered, so the
 * listener must be in place beforehand and the text is whole on return.
 */
async function memoryOf(page: Page): Promise<string> {
  const inspector = await page.context().newCDPSession(page)
  let memory = ''
  inspector.on('HeapProfiler.addHeapSnapshotChunk', ({ chunk }) => (memory += chunk))
  await inspector.send('HeapProfiler.collectGarbage')
  await inspector.send('HeapProfiler.takeHeapSnapshot')
  return memory
}

/**
 * Gathers what the page keeps in the browser into one object: stored entries with their values,
 * caches and databases by name. An empty cookie string adds no key, so a page that keeps only its
 * language gives exactly one entry.
 */
const storedByPage = (page: Page) =>
  page.evaluate(async () => ({
    ...Object.fromEntries(Object.entries(localStorage)),
    ...Object.fromEntries(Object.entries(sessionStorage)),
    ...Object.fromEntries((await caches.keys()).map((name) => [name, 'cache'])),
    ...Object.fromEntries((await indexedDB.databases()).map(({ name }) => [name, 'database'])),
    ...(document.cookie && { cookie: document.cookie }),
  }))

/**
 * Latin-1 turns each byte into one character, so databases and other binary files can be searched
 * for plain text too. Folders are filtered out, since reading one as a file throws.
 */
const textsUnder = (folder: string) =>
  readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile())
    .map((entry) => readFileSync(join(entry.parentPath, entry.name), 'latin1'))
