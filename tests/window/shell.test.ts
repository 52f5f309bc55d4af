/*
 * Tests the frame around the pages (navigation, alarms, search, lock and failures) against a host
 * with canned answers instead of a real desk. A test builds the host with its own changes, shows a
 * page, then acts through the keyboard, a new answer or the clock. What the window asked for is
 * counted on the host, which tells a fresh reading from something merely left on screen.
 */
import { expect, test } from 'vitest'

import type { AppStatus, Phase } from '../../src/shared/answers/core.ts'
import { fail } from '../../src/shared/errors.ts'
import { type Answers, barriers, focused, Host, overflow, tell } from './pages.ts'
import { pages } from './set-up.ts'

/**
 * A logged-in admin in a finished set-up is the ground state. Changes are spread last, so a test
 * names only the fields that differ.
 */
const status = (changes: Partial<AppStatus> = {}): AppStatus => ({
  phase: 'ready',
  appVersion: '1.0.0',
  user: { id: 1, name: 'Hind Berrada', role: 'admin' },
  users: [],
  alarms: [],
  lockMinutes: 10,
  bizDate: '2026-11-12',
  setupDone: true,
  ...changes,
})

/**
 * The ground state has two things to warn about: the cash day of the 11th is still open on the
 * 12th, and no backup was ever made. An entry in `more` replaces the whole answer of its channel;
 * it isn't merged into it.
 */
const centre = (changes: Partial<AppStatus> = {}, more: Answers = {}) =>
  new Host({
    'app.status': status(changes),
    'settings.get': { supplier: { name: 'Atlas Info', phone: '0522112233' } },
    'dues.unpaid': { late: [] },
    'cash.status': {
      started: true,
      open: { id: 1, bizDate: '2026-11-11' },
      mustCloseFirst: true,
      today: '2026-11-12',
      lastClose: null,
    },
    'backup.status': {
      level: 'none',
      running: false,
      lastVerified: null,
      lastProtected: null,
      usbDrives: [],
      reasons: [],
      encryptedCopy: { enabled: false, folder: null, lastCopyAtMs: null },
    },
    'attention.list': { items: [], lastSeenSeq: 0 },
    'auth.lockNow': {},
    ...more,
  })

/**
 * One blocking alarm and two others. Their order matters, since the actions expected further down
 * are listed in the same order.
 */
const ALARMS: AppStatus['alarms'] = [
  { kind: 'chain_broken', blocking: true, params: { at: 57 } },
  { kind: 'date_gap', blocking: false },
  { kind: 'protected_folder_unsafe', blocking: false },
]

test.each(['fr', 'ar'] as const)(
  'the shell bars nobody and fits its window in %s',
  async (language) => {
    // The second size is half the first both ways, the room that a zoom of 200% would leave. With
    // the alarms shown, the shell also has more to fit in.
    for (const [width, height] of [
      [1024, 640],
      [512, 320],
    ]) {
      const host = centre({ alarms: ALARMS })
      const page = await pages.show('#/nowhere', host, { language, width, height })
      expect(await overflow(page)).toBe(0)
      expect(await barriers(page)).toEqual([])
      await page.close()
    }
  },
)

test('the Tab key goes through the shell in its reading order, then into the page', async () => {
  const page = await pages.show('#/nowhere', centre())
  // Both warnings depend on answers that arrive after the first drawing. Tabbing before they stand
  // would miss their stops and shift those after them.
  for (const read of ['À clôturer', 'Jamais sauvegardé']) await page.getByText(read).waitFor()
  const stops: string[] = []
  for (let stop = 0; stop < 19; stop += 1) {
    await page.keyboard.press('Tab')
    // Only the first line, up to a " · ", is kept, so that details beside a name don't enter the
    // comparison.
    stops.push(((await focused(page)).split('\n')[0] ?? '').split(' · ')[0]!)
  }
  expect(stops).toEqual([
    'Aller au contenu',
    'Accueil',
    'Familles',
    'Impayés',
    'Caisse',
    'Séances',
    'À surveiller',
    'Rapports',
    'Paie',
    'Catalogue',
    'Sauvegardes',
    'Réglages',
    'Verrouiller',
    'Se déconnecter',
    'Rechercher une famille, un reçu',
    'À clôturer',
    'Jamais sauvegardé',
    'العربية',
    'Retour à l’accueil',
  ])

  // Pages live in the hash, so the skip link has to move the focus without writing #main there,
  // which would leave the current page.
  await page.getByRole('link', { name: 'Aller au contenu' }).press('Enter')
  expect(await page.evaluate(() => [document.activeElement!.id, location.hash])).toEqual([
    'main',
    '#/nowhere',
  ])
  // Following a link moves the focus to the content too, so the next Tab doesn't start over from
  // the top of the navigation.
  await page.getByRole('link', { name: 'Caisse', exact: true }).press('Enter')
  expect(await page.evaluate(() => [document.activeElement!.id, location.hash])).toEqual([
    'main',
    '#/cash',
  ])
})

test('Ctrl K opens and closes the search, and a held Ctrl L locks once', async () => {
  const host = centre()
  const page = await pages.show('#/cash', host)
  await page.keyboard.press('Control+Shift+k')
  expect(await page.getByRole('dialog').count()).toBe(0)
  await page.keyboard.press('Control+k')
  await page.getByRole('dialog').waitFor()
  await page.keyboard.press('Control+k')
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  await page.keyboard.down('Control')
  // Pressing the key down again without letting go is how the browser sees a held key: five
  // presses, of which four are repeats.
  for (let press = 0; press < 5; press += 1) await page.keyboard.down('l')
  await page.keyboard.up('Control')
  // A second reading of the status shows that the lock has run its course. Counting the lock
  // requests earlier could miss a late one.
  await expect.poll(() => host.of('app.status').length).toBeGreaterThan(1)
  expect(host.of('auth.lockNow')).toHaveLength(1)
})

test('a lock brings the person back to the page, a log-out sends the window home', async () => {
  const host = centre()
  const page = await pages.show('#/cash', host)
  // The new answer is put in place before the window is told, because the event only makes it read
  // the status again. Waiting for the navigation then keeps the next step from running on the old
  // screen.
  const become = async (phase: Phase) => {
    host.answers['app.status'] = status({ phase })
    await tell(page, 'status_changed')
    const inShell = page.getByRole('navigation', { name: 'Pages' })
    await inShell.waitFor({ state: phase === 'ready' ? 'visible' : 'detached' })
  }
  const address = () => page.evaluate(() => location.hash)
  const readings = host.of('dues.unpaid').length

  await become('locked')
  await become('ready')
  expect(await address()).toBe('#/cash')
  // The figures may have aged behind the lock, so the late families must be read again and not
  // just shown again.
  await expect.poll(() => host.of('dues.unpaid').length).toBeGreaterThan(readings)

  await become('login')
  await expect.poll(address).toBe('#/')
})

test('a long name never hides the login beside it', async () => {
  const users = [
    { id: 1, name: 'Abderrahmane Benabdelaziz El Mansouri Idrissi', role: 'admin' as const },
    { id: 2, name: 'Samira Alami', role: 'secretary' as const },
  ]
  const page = await pages.show('', centre({ phase: 'login', user: null, users }))
  // Playwright clicks only where the element itself would receive the click, so a long name lying
  // over this login would make the step fail.
  await page.getByRole('radio', { name: 'Samira' }).click()
  expect(await focused(page)).toBe(await page.getByLabel('Mot de passe').first().getAttribute('id'))
})

test('a program that did not start says why, and starts again when asked', async () => {
  const host = centre()
  // The good status is taken out and kept, leaving the start-up refusal to be shown. It goes back
  // before the button is pressed, so the retry has something to find.
  const { 'app.status': ready } = host.answers
  delete host.answers['app.status']
  host.next.push(fail('already_running'))
  const page = await pages.show('', host)
  await page.getByRole('alert').filter({ hasText: 'déjà ouvert' }).waitFor()

  host.answers['app.status'] = ready!
  await page.getByRole('button', { name: 'Réessayer' }).click()
  await page.getByRole('navigation', { name: 'Pages' }).waitFor()
  expect(host.of('app.retryStart')).toHaveLength(1)
})

test('each alarm offers what the person at the screen can do', async () => {
  const actionsOf = async (role: 'admin' | 'secretary') => {
    const user = { id: 1, name: 'Hind Berrada', role }
    const page = await pages.show('', centre({ alarms: ALARMS, user }))
    const alarms = page.getByRole('region', { name: 'Alarmes' }).getByRole('alert')
    // The last child of an alarm is its button or, for someone who can't act on it, the sentence
    // that says whom to tell.
    const actions = await alarms.locator('> :last-child').allInnerTexts()
    await page.close()
    return actions
  }
  expect(await actionsOf('admin')).toEqual([
    'Restaurer une sauvegarde',
    'Confirmer la date',
    'Voir l’état du programme',
  ])
  // A gap in the date can be confirmed by both roles; the other two alarms send the secretary to
  // the management.
  expect(await actionsOf('secretary')).toEqual([
    'Prévenez la direction.',
    'Confirmer la date',
    'Prévenez la direction.',
  ])
})

// Each row gives a name, an address, the answers that break the drawing, and how many navigations
// remain: 1 when only the page fails, 0 when the shell itself does.
test.for<[string, string, Answers, number]>([
  ['a page', '#/catalogue', { 'catalogue.get': {} }, 1],
  [
    'the shell',
    '#/nowhere',
    { 'cash.status': { started: true, open: { id: 1, bizDate: '?' } } },
    0,
  ],
])('where %s can’t be drawn stands a way to draw it again', async ([, address, broken, shells]) => {
  const host = centre({}, broken)
  const page = await pages.show(address, host)
  const shell = page.getByRole('navigation', { name: 'Pages' })
  const failure = page.getByRole('heading', { name: 'Quelque chose n’a pas marché' })
  await failure.waitFor()
  expect(await shell.count()).toBe(shells)

  // Assigning the good answers overwrites a broken cash.status but can't remove a key they don't
  // have, so catalogue.get is deleted by hand.
  delete host.answers['catalogue.get']
  Object.assign(host.answers, centre().answers)
  await page.getByRole('button', { name: 'Réessayer' }).click()
  await failure.waitFor({ state: 'detached' })
  await shell.waitFor()
  await page.getByRole('main').getByRole('heading', { level: 1 }).waitFor()
  // Looked at once more after the heading stands, because a second failure could follow the first
  // one's disappearance.
  expect(await failure.count()).toBe(0)
})

test('a window left open over midnight reads what the new day is', async () => {
  const host = centre()
  const page = await pages.show('#/nowhere', host)
  // Months count from 0, so this is 12 June at 20:00 UTC. The reload lets the page set its timers
  // on the installed clock.
  await page.clock.install({ time: Date.UTC(2026, 5, 12, 20) })
  await page.reload()
  await page.getByRole('heading').first().waitFor()
  const readings = host.of('app.status').length
  // Two hours lead to 22:00 UTC, still the same day, and nothing is read. Two more reach 00:00 UTC
  // on the 13th, and exactly one reading is added.
  await page.clock.runFor('02:00:00')
  expect(host.of('app.status')).toHaveLength(readings)
  await page.clock.runFor('02:00:00')
  await expect.poll(() => host.of('app.status').length).toBe(readings + 1)
})
