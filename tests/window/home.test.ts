/*
 * Checks the home page, the attention page and the search, in each language, against a centre
 * filled with sample data. Most expected figures are asked of the desk at run time, so they follow
 * the sample data instead of repeating it. A test logs in and shows the page through `open`, which
 * leaves it free to move the clock beforehand. Much of the rest is about the focus: where it goes
 * when a dialog closes or a pressed button disappears.
 */
import type { Locator, Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'

import { formatMoney } from '../../src/renderer/src/i18n/formats.ts'
import { formatDate } from '../../src/shared/formats.ts'
import type { Role } from '../../src/shared/types/access.ts'
import { LANGUAGES } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'
import { focused } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import {
  addLateFamilies,
  fillCentre,
  logIn,
  PASSWORD,
  spendDay,
  startCentre,
} from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

describe.each(LANGUAGES)('in %s', (language) => {
  const t = textsIn(language)
  let desk: Desk
  let page: Page

  // Chains the presses so that each waits for the one before; with no keys it resolves at once.
  const press = (...keys: string[]) =>
    keys.reduce((before, key) => before.then(() => page.keyboard.press(key)), Promise.resolve())
  const address = () => page.evaluate(() => location.hash)
  const main = () => page.getByRole('main')
  const dialog = () => page.locator('[data-slot=dialog-content]')
  const tile = (label: TextKey) =>
    main()
      .getByRole('link', { name: t(label) })
      .first()
  const card = (title: TextKey) => main().getByRole('region', { name: t(title) })
  // Polls because figures arrive after the page is drawn. The text is turned into a string, so
  // that counts and formatted amounts can be given alike.
  const shows = (place: Locator, text: string | number) =>
    expect.poll(() => textOf(place)).toContain(`${text}`)
  // Uses the page's own formatter, so the amounts match in each language, separators included.
  const money = (centimes: number) => formatMoney(centimes, language)
  const sumC = (lines: readonly { totalC: number }[]) =>
    lines.reduce((sum, { totalC }) => sum + totalC, 0)

  // The order counts: the secretary must exist before a test logs in as one, and the cash is
  // started before the day's payments and expenses are made.
  beforeEach(async () => {
    desk = openDesk()
    await startCentre(desk)
    await desk.write('auth.createSecretary', { name: 'Samira Alami', password: PASSWORD })
    await desk.write('cash.start', { openingC: 500_00 })
    await fillCentre(desk, language)
    await addLateFamilies(desk, language)
    await spendDay(desk)
  })
  // The login comes first, so the page finds a user when it loads. `page` is set here and not
  // before each test: a test that forgets `open` would use the page of an earlier one.
  const open = async (role: Role, path = '/') => {
    await logIn(desk, role)
    page = await pages.show(`#${path}`, desk, { language, width: 1024, height: 640 })
  }

  test('the secretary sees whom to remind, what is still to note and the last receipts', async () => {
    await open('secretary')
    const { late } = await desk.call('dues.unpaid', {})
    await shows(tile('shell:nav.cash'), 3)
    await shows(tile('shell:home.late.label'), late.length)
    await shows(tile('shell:home.late.label'), money(sumC(late)))
    await shows(tile('shell:home.sessions.label'), '16:30')
    await shows(tile('shell:home.promises.label'), 1)
    await expectOpenToAll(page)

    // Who promised to pay today comes before whoever is late the longest.
    const promised = late.find(({ promisedOn }) => promisedOn)!
    // The first reminder must be the family that promised to pay today, which is why its name is
    // looked up in the desk's answer and not taken from the top of that list.
    const reminder = card('shell:home.remind.title').getByRole('button').first()
    await tabTo(reminder)
    await press('Enter')
    await dialog().getByText(promised.payer.name).first().waitFor()
    await press('Escape')
    // Closing the dialog gives the focus back to the line it was opened from, so the admin or
    // secretary can go on down the list.
    await expect.poll(() => focused(page)).toContain(promised.payer.name)

    const receipt = card('shell:home.receipts.title').getByRole('button').first()
    await tabTo(receipt)
    await press('Enter')
    await dialog().getByRole('heading').first().waitFor()
    await press('Escape')
    await expect.poll(() => focused(page)).toContain('2026-')
  })

  test('the admin’s figures are those of the data', async () => {
    await open('admin')
    const { bizDate: today } = await desk.call('app.status', {})
    const { expectedC } = await desk.call('cash.expected', {})
    const { late } = await desk.call('dues.unpaid', {})
    // The first seven characters of the date are its month: '2026-12-05' gives '2026-12'.
    const { netC } = await desk.call('reports.month', { month: today.slice(0, 7) })
    const { items } = await desk.call('attention.list', { from: today, to: today })
    await shows(tile('shell:nav.cash'), money(expectedC))
    await shows(tile('shell:home.late.label'), money(sumC(late)))
    await shows(tile('attention:title'), items.length)
    // The months run from oldest to newest, so the current one is the last row.
    const lastMonth = card('shell:home.income.title').getByRole('row').last()
    await expect.poll(() => textOf(lastMonth)).toContain(money(netC))
    await main()
      .getByRole('link', { name: money(netC) })
      .waitFor()
    await expectOpenToAll(page)
  })

  test('after a long break, confirming the date shows the months that fell due meanwhile', async () => {
    const lateC = async () => sumC((await desk.call('dues.unpaid', {})).late)
    // The clock moves on 70 days before the page is opened, so that it meets the gap when it
    // loads.
    desk.sleep(70)
    await open('admin')
    const beforeC = await lateC()
    // Until the date is confirmed, the tile still shows the dues as they stood before the break.
    await shows(tile('shell:home.late.label'), money(beforeC))

    const confirm = page.getByRole('button', { name: t('shell:alarms.date_gap.confirm') })
    await confirm.press('Enter')
    await confirm.waitFor({ state: 'detached' })
    const afterC = await lateC()
    expect(afterC).toBeGreaterThan(beforeC)
    // The tile must follow without a reload, as confirming the date changes what is due.
    await shows(tile('shell:home.late.label'), money(afterC))
    // The confirmed button is gone, and the focus must land on the main part instead of being lost
    // with it.
    await expect.poll(() => page.evaluate(() => document.activeElement!.id)).toBe('main')
  })

  test('the admin looks at what happened, then marks it as seen', async () => {
    await open('admin', '/attention')
    const side = page.getByRole('link', { name: t('shell:nav.attention') })
    const { bizDate: today } = await desk.call('app.status', {})
    const { items } = await desk.call('attention.list', { from: today, to: today })
    await expect.poll(() => main().getByRole('listitem').count()).toBe(items.length)
    await shows(side, items.length)
    await expectOpenToAll(page)

    const filter = main().getByRole('combobox')
    // With the list narrowed to one kind, the button is not offered: marking would also cover
    // entries that are out of sight. The empty value brings the whole list back.
    await filter.selectOption('receipt_void')
    await expect.poll(() => main().getByRole('listitem').count()).toBe(1)
    const markSeen = main().getByRole('button', { name: t('attention:markSeen') })
    expect(await markSeen.count()).toBe(0)
    await filter.selectOption('')

    await tabTo(markSeen)
    await press('Enter')
    await main().getByText(t('attention:markedSeen')).waitFor()
    expect(await focused(page)).toBe(t('attention:title'))
    expect(await markSeen.count()).toBe(0)
    // An exact match, unlike the earlier check: once all is seen, the link holds its name with no
    // count after it.
    expect(await textOf(side)).toBe(t('shell:nav.attention'))
  })

  test('what a wrong clock dated a year ahead is shown too, and can be marked as seen', async () => {
    await logIn(desk, 'admin')
    // Confirms a date one year ahead, then returns and confirms the earlier date. This leaves an
    // entry dated later than today, which a list ending today would not show.
    desk.sleep(365)
    await desk.write('clock.confirm', { kind: 'gap' })
    const { bizDate: ahead } = await desk.call('app.status', {})
    desk.sleep(-365)
    await desk.write('clock.confirm', { kind: 'behind' })
    await open('admin', '/attention')

    const markSeen = main().getByRole('button', { name: t('attention:markSeen') })
    // The first press marks what was listed and brings up the day that lies ahead, with a notice
    // that something is left. The second press marks that too, and the link loses its count.
    await markSeen.press('Enter')
    await main()
      .getByRole('heading', { name: formatDate(ahead) })
      .waitFor()
    await main().getByText(t('attention:leftUnseen')).waitFor()
    await markSeen.press('Enter')
    await main().getByText(t('attention:markedSeen')).waitFor()
    const side = page.getByRole('link', { name: t('shell:nav.attention') })
    expect(await textOf(side)).toBe(t('shell:nav.attention'))
  })

  test('a family and a receipt are found and opened from the keyboard alone', async () => {
    await open('secretary')
    const { payer } = await desk.call('people.getFamily', { payerId: 1 })
    await press('Control+k')
    // Waits for the options shown before any text is typed, so that Enter has an earlier list it
    // could wrongly open.
    await dialog().getByRole('option').nth(2).waitFor()
    // Nothing opens while the list is that of an earlier text.
    const answerSearch = desk.hold('people.search')
    await page.keyboard.type(payer.name)
    await press('Enter')
    answerSearch()
    await dialog().getByRole('option', { name: payer.name }).first().waitFor()
    expect(await address()).toBe('#/')
    await expectOpenToAll(page)
    // Down and up again come back to the first option, which shows that the arrows work before
    // Enter opens it.
    await press('ArrowDown', 'ArrowUp', 'Enter')
    await expect.poll(address).toBe('#/families/1')
    await main().getByRole('heading', { name: payer.name }).first().waitFor()
    await expect.poll(() => page.evaluate(() => document.activeElement!.id)).toBe('main')

    const pay = page.getByRole('button', { name: t('payments:family.pay') })
    await tabTo(pay)
    await press('Control+k')
    // A receipt is found by its bare number: '1' gives the one ending in '-000001'.
    await page.keyboard.type('1')
    await dialog().getByRole('option', { name: '-000001' }).waitFor()
    await press('Enter')
    await dialog().getByRole('heading', { name: '-000001' }).waitFor()
    // Enter is now the receipt's, and presses nothing behind it.
    await press('Enter')
    // No printer was chosen for this desk, so this message proves that Enter reached the receipt's
    // print button.
    await dialog().getByText(t('errors:printer_not_set')).waitFor()
    await press('Escape')
    // The search gave way to the receipt, yet closing that still returns the focus to the button
    // held before the search was opened.
    await expect.poll(() => focused(page)).toContain(t('payments:family.pay'))
  })
})
