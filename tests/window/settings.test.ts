/*
 * Drives the settings screens as a person would, by label, Tab and shortcut, against a desk that
 * really stores, prints and answers. The first test changes one section after another, then makes
 * a payment and reads the receipt and the reminder to see the settings at work. The second puts a
 * wrapper between page and desk, to refuse one save and delay another. Steps run in order on one
 * desk, so later expectations rest on what was typed earlier.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'

import { fail, type Result } from '../../src/shared/errors.ts'
import { receiptNumber } from '../../src/shared/formats.ts'
import type { ChannelName } from '../../src/shared/types/channels.ts'
import { type Language, LANGUAGES } from '../../src/shared/types/limits.ts'
import { linesOf, withoutSpaces } from '../sheets/reading.ts'
import type { Desk } from './desk.ts'
import { type Answering, focused } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { fillCentre, PASSWORD, startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

test.for(LANGUAGES)('the desk works by what the admin has set, in %s', async (language) => {
  const desk = await openCentre()
  const page = await pages.show('#/settings', desk, { language })
  const { t, field, button, type, press, open, save } = screen(page, language)

  // The page's own screenshot serves as a valid PNG, so no image file has to be kept beside the
  // tests.
  await page.locator('input[type="file"]').setInputFiles({
    name: 'logo.png',
    mimeType: 'image/png',
    buffer: await page.screenshot(),
  })
  await page.getByRole('img', { name: t('settings:centre.logo.chosen') }).waitFor()
  // Focus is placed here on purpose: had the save sent the person to an empty name field, the
  // check after it would find another element focused.
  await tabTo(button('settings:centre.logo.choose'))
  await save('settings:centre.saved')
  // A logo alone asks for no name.
  expect(await focused(page)).toBe(t('settings:centre.logo.choose'))

  await type('settings:centre.identity.name', 'Centre Amandier')
  await type('settings:centre.identity.phone', '05 37 11 22 33')
  await type('settings:receipts.ids.ice', '001 234 567 000 089')
  await type('settings:receipts.footer.fr', 'Ouvert à 9 h')
  await type('settings:receipts.footer.ar', 'مفتوح')
  await expectOpenToAll(page)
  await save('settings:centre.saved')
  await page.getByRole('img', { name: t('settings:centre.logo.current') }).waitFor()
  const { png } = await desk.call('settings.getLogo', {})
  const logo = Buffer.from(png!, 'base64')
  // A PNG holds its width at byte 16 and its height at byte 20, both big-endian. Reading them
  // shows the size of the stored logo without decoding the picture.
  expect([logo.readUInt32BE(16), logo.readUInt32BE(20)]).toEqual([1000, 562])

  await open('receipts')
  const printers = page.getByLabel(t('settings:printers.printer'), { exact: true })
  await printers.first().selectOption('Ticket')
  await press('settings:printers.sampleShort')
  await page.getByText(t('settings:printers.sent')).waitFor()
  expect(desk.printed).toMatchObject([{ printer: 'Ticket' }])
  // The sample went to the printer chosen on screen while the stored choice is still null, so
  // trying a printer doesn't save it.
  expect((await desk.call('settings.get', {})).print.ticket).toBeNull()
  await save('settings:printers.saved')
  // The last number used is typed with a space, as people write it: "1 234" is read as 1234, and
  // the confirmation must announce 1235.
  await type('settings:receipts.start.lastNo', '1 234')
  await page.keyboard.press('Enter')
  await expect.poll(() => focused(page)).toBe(t('settings:receipts.start.confirmTitle'))
  await press('settings:receipts.start.confirm')
  // The year comes from the desk's business date, not from the clock of the test, because receipt
  // numbers are compared with it.
  const year = Number((await desk.call('app.status', {})).bizDate.slice(0, 4))
  const first = receiptNumber(year, 1235)
  await expect.poll(() => focused(page)).toContain(first)

  await open('months')
  await tabTo(page.getByRole('switch', { name: t('settings:methods.cheque') }))
  await page.keyboard.press('Space')
  const wording = field('settings:followUp.templates.fr')
  // {prenom} is not an accepted placeholder: the alert has to name it, and the save button is
  // marked disabled for as long as it stands.
  await type('settings:followUp.templates.fr', '{prenom} : {montant}')
  const saveButton = button('settings:save.save')
  expect(await saveButton.getAttribute('aria-disabled')).toBe('true')
  await page.getByRole('alert').getByText('{prenom}').waitFor()
  await expectOpenToAll(page)
  // With everything selected, the placeholder button replaces the refused text. The typing that
  // follows has no click before it, so focus must be back in the field, after {famille}. The final
  // line break is gone from the saved wording.
  await wording.press('Control+a')
  await button('settings:followUp.placeholders.famille').click()
  await page.keyboard.type(', {montant}\n')
  await save('settings:followUp.saved')
  expect(await wording.inputValue()).toBe('{famille}, {montant}')

  await open('accounts')
  await type('settings:secretary.name', 'Samira Alami')
  await type('settings:secretary.password', 'oubliette')
  await type('settings:password.confirm', 'oubliette')
  await expectOpenToAll(page)
  await page.keyboard.press('Enter')
  await page.getByText('Samira Alami').waitFor()
  // The account is made with one password and given another here. The login further down uses the
  // second, so it fails if the reset did nothing.
  await type('settings:secretary.newPassword', PASSWORD)
  await type('settings:password.confirm', PASSWORD)
  await page.keyboard.press('Enter')
  await page.getByText(t('settings:secretary.resetDone')).waitFor()
  await page.close()

  await fillCentre(desk, language)
  const bank = { id: null, labelFr: 'Banque de l’Atlas', labelAr: null, archived: false }
  await desk.write('catalogue.saveBank', bank)
  const { users } = await desk.call('app.status', {})
  await desk.call('auth.logout', {})
  // From here on the desk is the secretary's: the second user is logged in, and the payment, the
  // print and the last page are all hers.
  await desk.call('auth.login', { userId: users[1]!.id, password: PASSWORD })
  const dues = await desk.call('dues.ofPayer', { payerId: 1 })
  const due = dues.students[0]!.enrolments[0]!.dues.find(({ status }) => status === 'open')!
  const method = { kind: 'cheque' as const, bankId: 1, chequeNo: '0012345' }
  const receipt = await desk.write('pay.create', {
    payerId: 1,
    dueIds: [due.id],
    paper: null,
    method,
  })
  await desk.call('print.receipt', { receiptId: receipt.id, copy: 'original', printer: 'ticket' })
  // Earlier prints, such as the sample, are in the same list, so the last one is taken. Spaces are
  // dropped from the expected texts to match the lines read from the PDF.
  const printed = linesOf(Buffer.from(desk.printed.at(-1)!.pdf)).join('\n')
  for (const text of ['Centre Amandier', '001234567000089', 'Ouvert à 9 h', '0012345']) {
    expect(printed).toContain(withoutSpaces(text))
  }
  // Number 1235 has been used by now, so this receipt carries the next one.
  expect(printed).toContain(receiptNumber(year, 1236))
  const reminder = await desk.call('followUp.reminder', { payerId: 1, language: 'fr' })
  // The saved wording was "{famille}, {montant}": the family's name comes first and the amount
  // ends the text.
  expect(reminder.text).toMatch(/Bennani.*DH$/)

  // The address asks for a section of the admin's, yet she gets her own password form, a single
  // link and nothing to save.
  const hers = await pages.show('#/settings?section=centre', desk, { language })
  await hers.getByLabel(t('settings:password.current')).waitFor()
  expect(await hers.getByRole('button', { name: t('settings:save.save') }).count()).toBe(0)
  expect(
    await hers
      .getByRole('navigation', { name: t('settings:nav.label') })
      .getByRole('link')
      .count(),
  ).toBe(1)
  await expectOpenToAll(hers)
})

test('a save stops at a refusal, and what is typed meanwhile is neither lost nor saved', async () => {
  const desk = await openCentre()
  const asked: ChannelName[] = []
  let isLocked = true
  // Records each channel the page asks for and refuses the registration fee while the lock is on.
  // Other requests reach the desk unchanged.
  const host: Answering = {
    shown: (page) => desk.shown(page),
    answer: async (channel, input, page) => {
      asked.push(channel)
      return channel === 'settings.setRegistrationFee' && isLocked
        ? fail('setting_locked')
        : desk.answer(channel, input, page)
    },
  }
  const page = await pages.show('#/settings?section=billing', host)
  const { t, field, type, open, save } = screen(page, 'fr')
  const state = () => textOf(page.getByRole('status').first())
  const changes = (count: number) =>
    t('settings:save.changes_other').replace('{{count}}', String(count))

  for (const label of [
    'settings:billing.calendar.switch',
    'settings:billing.fee.switch',
  ] as const) {
    await page.getByRole('switch', { name: t(label) }).press('Space')
  }
  await page.getByLabel(t('settings:billing.ahead.months')).selectOption('3')
  expect(await state()).toBe(changes(3))
  // Of three changes the first is stored, the second is refused and the third isn't tried: two
  // stay pending, and payAheadMonths is still 0.
  await page.keyboard.press('Control+s')
  const refusal = page.getByText(t('errors:setting_locked'))
  await refusal.waitFor()
  expect(await state()).toBe(changes(2))
  const { billing } = await desk.call('settings.get', {})
  expect(billing).toMatchObject({ calendarMonths: { firstMonth: 'prorata' }, payAheadMonths: 0 })
  // Pressing the switch again takes the refused change back. What remains can be saved although
  // the lock is still on.
  await page.getByRole('switch', { name: t('settings:billing.fee.switch') }).press('Space')
  await refusal.waitFor({ state: 'detached' })
  await save('settings:billing.saved')

  isLocked = false
  // Emptied so that the dues.unpaid found below can only come from after this point, not from the
  // opening of the page.
  asked.length = 0
  await page.getByRole('switch', { name: t('settings:billing.fee.switch') }).press('Space')
  await save('settings:billing.saved')
  // Fees may be owed now: the sidebar counts the late families again.
  await expect.poll(() => asked).toContain('dues.unpaid')

  const held = Promise.withResolvers<void>()
  // The result is held back after the desk has produced it, so the page is still waiting while the
  // address is typed. Once the promise is resolved, later saves pass without delay.
  desk.onTheWay = async (channel: ChannelName, result: Result) => {
    if (channel === 'settings.setCentre') await held.promise
    return result
  }
  await open('centre')
  await type('settings:centre.identity.name', 'Centre Amandier ')
  await page.keyboard.press('Enter')
  await type('settings:centre.identity.address', 'Salé')
  held.resolve()
  // The stored name, without its trailing space, replaces what was typed, while the address
  // entered meanwhile stays and counts as one change.
  await expect
    .poll(() => field('settings:centre.identity.name').inputValue())
    .toBe('Centre Amandier')
  expect(await field('settings:centre.identity.address').inputValue()).toBe('Salé')
  expect(await state()).toBe(t('settings:save.changes_one').replace('{{count}}', '1'))
  // Leaving the section and coming back must not drop a change that isn't saved yet.
  await open('accounts')
  await open('centre')
  expect(await field('settings:centre.identity.address').inputValue()).toBe('Salé')
  await save('settings:centre.saved')
})

/** A centre whose admin has left the guided start. */
async function openCentre(): Promise<Desk> {
  const desk = openDesk()
  await startCentre(desk)
  await desk.write('cash.start', { openingC: 0 })
  return desk
}

/** What a person sees and presses, by the texts' own keys. */
function screen(page: Page, language: Language) {
  const t = textsIn(language)
  const field = (key: TextKey) => page.getByRole('textbox', { name: t(key) })
  const button = (key: TextKey) => page.getByRole('button', { name: t(key) })
  return {
    t,
    field,
    button,
    // Labels such as the password confirmation can stand more than once on a page, and filling
    // needs a single match: the last is taken. Exact matching keeps out longer labels that contain
    // this one.
    type: (key: TextKey, text: string) =>
      page.getByLabel(t(key), { exact: true }).last().fill(text),
    press: async (key: TextKey) => {
      await tabTo(button(key).first())
      await page.keyboard.press('Enter')
    },
    open: async (group: 'centre' | 'receipts' | 'months' | 'accounts') => {
      await tabTo(page.getByRole('link', { name: t(`settings:nav.${group}`) }))
      await page.keyboard.press('Enter')
    },
    // Waits for the note as well as pressing the keys, so that the desk can be read right after
    // it.
    save: async (note: TextKey) => {
      await page.keyboard.press('Control+s')
      await page.getByRole('status').getByText(t(note)).waitFor()
    },
  }
}
