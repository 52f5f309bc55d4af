/*
 * Drives the guided start of a new centre in a page, from the first step to the catalogue, and
 * checks both what the admin meets and what reaches the desk. Each test opens a centre, sets a
 * hook on `desk.onTheWay` to record writes or replace answers, then works the page through the
 * helpers of `guide`. The hook sees an answer on its way back, so a failure put there changes what
 * the page hears, while the write behind it may already be done. Steps depend on where the focus
 * was left, so the order of key presses matters throughout.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'

import { fail, ok } from '../../src/shared/errors.ts'
import type { ChannelName } from '../../src/shared/types/channels.ts'
import { type Language, LANGUAGES } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'
import { readAmount } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { PASSWORD, startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

/**
 * Looks at the verb right after the dot: 'settings.setCentre' and 'setup.finish' match, while
 * 'settings.get', 'cash.status' and 'auth.login' don't. A writing channel with another verb would
 * be missed by the lists of writes below.
 */
const WRITES = /\.(set|save|create|start|finish)/

test.for(LANGUAGES)(
  'a new centre is started by keyboard alone, and a lock on the way loses nothing, in %s',
  async (language) => {
    const desk = await openCentre()
    const written: ChannelName[] = []
    // Must be in place before the first step is sent, since the test ends by comparing the whole
    // sequence of writes.
    desk.onTheWay = (channel, result) => {
      if (!WRITES.test(channel)) return result
      written.push(channel)
      // The channel has just been pushed, so the last entry is left out of the search. The first
      // 'setup.finish' finds no earlier one and is refused; the second finds the first and goes
      // through.
      const isFirstEnd = channel === 'setup.finish' && !written.slice(0, -1).includes(channel)
      return isFirstEnd ? fail('setup_incomplete', { missing: 'bank' }) : result
    }
    const page = await pages.show('', desk, { language })
    const { t, type, pick, isAt, panel } = guide(page, language)
    const enter = () => page.keyboard.press('Enter')

    await isAt('centre')
    await enter()
    // The step is sent with its name still empty. The text typed next has no `tabTo` before it, so
    // it reaches the name only if the refusal moves the focus there.
    await tabTo(page.getByRole('button', { name: t('setup:guide.next') }))
    await enter()
    await expectOpenToAll(page)
    await page.keyboard.type('Centre Amandier')
    await type('settings:centre.identity.phone', '+212 5-37-11-22-33')
    await enter()

    await isAt('printers')
    // Typing in a focused list chooses the option that begins with the text, so 'Bureau' and
    // 'Ticket' must name printers the desk offers.
    await tabTo(page.getByRole('combobox').first())
    await page.keyboard.type('Bureau')
    await pick('office-paper', 0)
    await tabTo(page.getByRole('combobox').last())
    await page.keyboard.type('Ticket')
    await expectOpenToAll(page)
    await enter()

    await isAt('receipts')
    await pick('receipts-start', 1)
    // The number is typed with a space, as people write it. 1234 is the last receipt used, so the
    // example to wait for ends in 001235: one more, padded to six digits, after any four-digit
    // year.
    await type('settings:receipts.start.lastNo', '1 234')
    await enter()
    await page.getByText(/^\d{4}-001235$/).waitFor()
    await tabTo(page.getByRole('button', { name: t('settings:receipts.start.confirm') }))
    await enter()

    await isAt('months')
    // The lock falls after three steps were sent and before this one is answered. The password is
    // typed without a `tabTo`, so its field must hold the focus, and unlocking must lead back to
    // the same step.
    desk.lock()
    await page.getByLabel(t('auth:lock.password'), { exact: true }).waitFor()
    await page.keyboard.type(PASSWORD)
    await enter()
    await isAt('months')
    await pick('months-count', 1)
    await pick('registration-fee', 0)
    await expectOpenToAll(page)
    await enter()

    await isAt('payments')
    // The first answer accepts cheques and the second refuses transfers, read back below as
    // `cheque: true` and `transfer: false`. The limit '300,50' has a decimal comma and is kept as
    // 30050 centimes.
    await pick('cheques', 0)
    await pick('transfers', 1)
    await type('setup:guide.payments.limit', '300,50')
    await enter()

    await isAt('lists')
    await tabTo(page.getByRole('button', { name: t('setup:guide.lists.add') }).first())
    await enter()
    // This name is refused. Control+a then replaces whatever the field holds, so 'Robotique' is
    // what joins the categories, as the last of the nine expected below.
    await page.keyboard.type(' PRIMAIRE')
    await enter()
    await page.getByText(t('common:form.invalid')).waitFor()
    await expectOpenToAll(page)
    await page.keyboard.press('Control+a')
    await page.keyboard.type('Robotique')
    await enter()
    // The boxes come before the field in tab order, hence the way back with Shift+Tab.
    await tabTo(page.getByRole('checkbox').first(), 'Shift+Tab')
    await page.keyboard.press('Space')
    await enter()

    await isAt('secretary')
    await pick('secretary-when', 0)
    await type('settings:secretary.name', 'Samira Alami')
    await type('settings:secretary.password', PASSWORD)
    await type('settings:password.confirm', PASSWORD)
    await enter()

    await isAt('cash')
    await type('cash:start.amount', '500')
    await enter()
    const confirm = page.getByRole('button', { name: t('cash:start.confirm') })
    await tabTo(confirm)
    await readAmount(confirm)
    await enter()

    await isAt('end')
    await expectOpenToAll(page)
    expect(await textOf(page.locator('dl'))).toContain('Samira Alami')
    await type('setup:guide.end.supplierPhone', '06 12 34 56 78')
    await enter()
    // The steps' list already has a button with this name, so the second one is that of the
    // refusal, which points to the step where the bank is missing. Enter follows without a
    // `tabTo`: the button must have taken the focus.
    await page
      .getByRole('button', { name: t('setup:guide.steps.payments') })
      .nth(1)
      .waitFor()
    await enter()
    await isAt('payments')
    await tabTo(panel('end'), 'Shift+Tab')
    await enter()
    await isAt('end')
    // Sends the end a second time, now with success, and opens the catalogue instead of the home
    // page.
    await tabTo(page.getByRole('button', { name: t('setup:guide.end.catalogue') }))
    await enter()
    await page.getByRole('navigation', { name: t('shell:nav.label') }).waitFor()
    expect(await page.evaluate(() => location.hash)).toBe('#/catalogue')

    expect(await desk.call('settings.get', {})).toMatchObject({
      centre: { name: 'Centre Amandier', phone: '+212537112233', address: null },
      print: {
        office: { name: 'Bureau', paper: 'a4_two_a5', mode: 'printer_default' },
        ticket: { name: 'Ticket', paper: 'ticket80', mode: 'measured' },
      },
      billing: {
        calendarMonths: { firstMonth: 'prorata' },
        registrationFee: null,
        methods: { cheque: true, transfer: false },
      },
      expenseLimitC: 300_50,
      supplier: { name: null, phone: '0612345678' },
    })
    const { categories, reasons, expenseKinds, banks } = await desk.call('catalogue.get', {})
    expect(categories.map(({ nameFr }) => nameFr)).toEqual([
      expect.stringContaining('collège'),
      ...Array(7).fill(expect.any(String)),
      'Robotique',
    ])
    // Lists are checked by their length because the catalogue's writes are filtered out of the
    // sequence below.
    expect([reasons, expenseKinds, banks].map(({ length }) => length)).toEqual([11, 7, 9])
    expect((await desk.call('cash.status', {})).started).toBe(true)
    // What is as saved is never sent: each of these is an entry for good.
    expect(written.filter((channel) => !channel.startsWith('catalogue.'))).toEqual([
      'settings.setCentre',
      'settings.setPrint',
      'settings.setReceiptStart',
      'settings.setCalendarMonths',
      'settings.setPaymentMethods',
      'settings.setExpenseLimit',
      'auth.createSecretary',
      'cash.start',
      'settings.setSupplier',
      'setup.finish',
      'setup.finish',
    ])
  },
)

// The answers chosen here for printers, receipts and months write nothing, so the banks begin
// right after two writes. That is what makes the count in the hook point to the second bank.
test('a step that was stopped half-way sends the rest, and nothing twice', async () => {
  const desk = await openCentre()
  const page = await pages.show('', desk)
  const { t, pick, isAt, next, panel } = guide(page, 'fr')
  const written: ChannelName[] = []
  desk.onTheWay = (channel, result) => {
    if (WRITES.test(channel)) written.push(channel)
    // The second bank is created, but its answer is lost.
    return channel === 'catalogue.saveBank' && written.length === 4 ? fail('internal') : result
  }
  await page.getByLabel(t('settings:centre.identity.name')).fill('Centre Amandier')
  await page.getByLabel(t('settings:centre.identity.phone')).fill('0537112233')
  await next()
  await page.getByRole('combobox').first().selectOption('none')
  await page.getByRole('combobox').last().selectOption('none')
  await next()
  await pick('receipts-start', 0)
  await next()
  // The first click leaves the receipts; the second tries to leave the months with neither
  // question answered, hence two messages.
  await next()
  expect(await page.getByText(t('setup:guide.choose')).count()).toBe(2)
  await pick('months-count', 0)
  await pick('registration-fee', 0)
  await next()
  await isAt('payments')
  await pick('cheques', 0)
  await pick('transfers', 0)
  await next()
  await page.getByText(t('errors:internal')).waitFor()
  // The list is read again, and no longer offers the two that are there.
  await page.getByRole('checkbox', { disabled: true }).nth(1).waitFor()
  // Sends the seven banks that remain. With the two already created this makes nine, and a bank
  // sent again would show both in the catalogue and in `written`.
  await next()
  await isAt('lists')
  expect((await desk.call('catalogue.get', {})).banks).toHaveLength(9)

  await panel('receipts').click()
  await isAt('receipts')
  expect(await page.getByRole('radio').first().isChecked()).toBe(true)
  // A step already reached can be opened again from the list, while one still ahead has no button
  // there.
  expect(await panel('lists').count()).toBe(1)
  expect(await panel('secretary').count()).toBe(0)
  await panel('centre').click()
  await next()
  await isAt('printers')
  // Going back to the centre and on again adds no second 'settings.setCentre', since nothing was
  // changed.
  expect(written).toEqual([
    'settings.setCentre',
    'settings.setPaymentMethods',
    ...Array(9).fill('catalogue.saveBank'),
  ])
})

test('a guided start that can’t go on lets the admin try again or restore, and the secretary leave', async () => {
  const desk = await openCentre()
  let isDown = true
  // Settings fail until `isDown` is cleared, while each successful status gains a blocking alarm,
  // which brings the way to the restore page.
  desk.onTheWay = (channel, result) => {
    if (channel === 'settings.get' && isDown) return fail('internal')
    return channel === 'app.status' && result.ok
      ? ok({ ...(result.data as object), alarms: [{ kind: 'integrity_failed', blocking: true }] })
      : result
  }
  const page = await pages.show('', desk)
  const { t, isAt } = guide(page, 'fr')
  const retry = page.getByRole('button', { name: t('common:actions.retry') })
  await retry.and(page.locator(':focus')).waitFor()
  isDown = false
  await page.keyboard.press('Enter')
  await isAt('centre')
  await page.getByRole('button', { name: t('shell:alarms.toRestore') }).click()
  await page.getByText(t('backups:restore.choose')).waitFor()
  await expectOpenToAll(page)
  await page.getByRole('button', { name: t('setup:restore.back') }).click()
  await isAt('centre')

  await desk.write('auth.createSecretary', { name: 'Samira Alami', password: PASSWORD })
  const { users } = await desk.call('app.status', {})
  await desk.call('auth.logout', {})
  // The admin is the first user and the secretary, created just above, the second.
  await desk.call('auth.login', { userId: users[1]!.id, password: PASSWORD })
  await page.getByText(t('setup:guide.pending.title')).waitFor()
  await expectOpenToAll(page)
  expect(await page.getByRole('link').count()).toBe(0)
  // Enter is pressed straight away, so the button to leave must already have the focus.
  await page.keyboard.press('Enter')
  await page.getByRole('button', { name: t('auth:login.submit') }).waitFor()
})

/** A centre whose admin has the recovery sheet on paper, and nothing else yet. */
async function openCentre(): Promise<Desk> {
  const desk = openDesk()
  await startCentre(desk)
  return desk
}

/**
 * Takes the step names from the text keys: 'setup:guide.steps.payments' gives 'payments'. A
 * misspelt step is then a type error, not a wait that runs out.
 */
type Step =
  Extract<TextKey, `setup:guide.steps.${string}`> extends `setup:guide.steps.${infer Name}`
    ? Name
    : never

/** What the admin sees and presses, by the texts' own keys. */
function guide(page: Page, language: Language) {
  const t = textsIn(language)
  // The cash step's heading has a text of its own, unlike its button in the list, which `panel`
  // finds by the common key.
  const titleOf = (step: Step) =>
    t(step === 'cash' ? 'setup:guide.cash.title' : `setup:guide.steps.${step}`)
  return {
    t,
    /** A new step's title takes the focus. */
    isAt: (step: Step) =>
      page
        .getByRole('heading', { name: titleOf(step) })
        .and(page.locator(':focus'))
        .waitFor(),
    next: () => page.getByRole('button', { name: t('setup:guide.next') }).click(),
    panel: (step: Step) =>
      page.getByRole('listitem').getByRole('button', { name: t(`setup:guide.steps.${step}`) }),
    type: async (key: TextKey, text: string) => {
      await tabTo(page.getByLabel(t(key), { exact: true }))
      await page.keyboard.type(text)
    },
    /** Chooses one of a question's answers with the arrow keys. */
    pick: async (name: string, at: number) => {
      // A group of radio buttons is a single tab stop, on the checked one if there is one. Tabbing
      // to the first therefore needs a group with no answer yet, or with the first chosen.
      const answers = page.locator(`input[name="${name}"]`)
      await tabTo(answers.first())
      await page.keyboard.press('Space')
      // Space chooses the first answer and each arrow moves the choice one further: `at` 0 presses
      // none, 1 presses one and ends on the second.
      for (let step = 0; step < at; step += 1) await page.keyboard.press('ArrowDown')
    },
  }
}
