/*
 * Plays days at the cash desk in the window, with the admin or the secretary logged in, and checks
 * the page against what the desk has recorded. `openCentre` sets up the centre, `pay` brings money
 * in without the window, and `screen` gives the presses and texts for one language. The tests
 * cover a full day up to its printed sheet, a day left open overnight, and answers that are lost
 * or late. `desk.onTheWay` stands between the desk's work and the page, so an answer can be lost
 * although its work is done. Amounts are whole hundredths: `350_00` is 350,00.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'

import { formatMoney } from '../../src/renderer/src/i18n/formats.ts'
import type { AppStatus } from '../../src/shared/answers/core.ts'
import { fail, type Result } from '../../src/shared/errors.ts'
import { formatAmount, formatDate } from '../../src/shared/formats.ts'
import { type Language, LANGUAGES } from '../../src/shared/types/limits.ts'
import type { PaymentMethod } from '../../src/shared/types/rules.ts'
import { linesOf, withoutSpaces } from '../sheets/reading.ts'
import type { Desk } from './desk.ts'
import { type Answering, focused, readAmount } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { logIn, PASSWORD, startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

/**
 * The price of the one offer that `openCentre` makes, and so what each call of `pay` brings in.
 */
const MONTH_C = 350_00
const CASH: PaymentMethod = { kind: 'cash' }
/**
 * Bank 1 is the one that `openCentre` saves.
 */
const CHEQUE: PaymentMethod = { kind: 'cheque', bankId: 1, chequeNo: '0045121' }
/** How the text that tells of it begins. */
const NOTED_BEFORE = { fr: 'Cette dépense était déjà notée', ar: 'كان هذا المصروف مسجلا من قبل' }

test.for(LANGUAGES)(
  'the secretary closes the day without being told what to find, in %s',
  async (language) => {
    const desk = await openCentre()
    // The admin who has left the guided start finds its cash step on the page of the cash.
    desk.onTheWay = (channel, result) =>
      channel === 'app.status' && result.ok
        ? { ok: true, data: { ...(result.data as AppStatus), setupDone: true } }
        : result
    // The page belongs to one login: it is closed and shown anew whenever somebody else logs in at
    // the desk.
    let page = await pages.show('#/cash', desk, { language })
    const { t, button, press, confirm } = screen(language)
    await expectOpenToAll(page)
    await tabTo(page.getByRole('textbox'))
    await page.keyboard.type('517,30')
    await page.keyboard.press('Enter')
    await expect.poll(() => focused(page)).toBe(t('cash:start.confirmTitle'))
    await confirm(page, 'cash:start.confirm')
    await expect.poll(() => focused(page)).toBe(t('cash:title'))
    await page.close()

    await logIn(desk, 'secretary')
    // Four payments in cash and one by cheque. The cheque is no movement of the cash, so it counts
    // neither in the list nor in the sum expected at the end.
    for (const method of [CASH, CASH, CHEQUE, CASH, CASH]) await pay(desk, method)
    const heard: string[] = []
    // Passes everything on to the desk and keeps a copy of each question with its answer. It is
    // used for the secretary's pages and not for the admin's, because the admin may see the
    // expected sum.
    const listener: Answering = {
      shown: (shown) => desk.shown(shown),
      answer: async (channel, input, from) => {
        const result = await desk.answer(channel, input, from)
        heard.push(JSON.stringify([channel, input, result]))
        return result
      },
    }
    page = await pages.show('#/cash', listener, { language })
    await press(page, 'cash:expense.new')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Tab')
    // Above the limit of 200,00 that `openCentre` sets. The expense is taken all the same, but the
    // secretary's page must not say that it is above the limit, while the admin's must.
    await page.keyboard.type('250,50')
    await expectOpenToAll(page)
    await page.keyboard.press('Enter')
    await page.getByText(t('cash:notice.expense')).waitFor()
    const main = () => textOf(page.getByRole('main'))
    await expect.poll(main).toContain(formatAmount(-250_50))
    expect(await main()).not.toContain(t('cash:movements.aboveLimit'))
    await page.close()

    await logIn(desk, 'admin')
    page = await pages.show('#/cash', desk, { language })
    await page.getByRole('cell', { name: t('cash:movements.aboveLimit') }).waitFor()
    await expectOpenToAll(page)
    await press(page, 'cash:collect.new')
    await page.keyboard.type('900')
    // The second click lands where the button that sends comes up.
    await button(page, 'cash:collect.next').dblclick()
    await page.getByText(t('cash:collect.confirmTitle')).waitFor()
    // Four cash payments and one expense: the collection must not be recorded before it is
    // confirmed.
    expect(await movements(desk)).toHaveLength(5)
    await confirm(page, 'cash:collect.save')
    await page.getByText(t('cash:notice.collect')).waitFor()
    // 517,30 + 4 × 350,00 − 250,50 − 900,00 = 766,80.
    const expectedC = 517_30 + 4 * MONTH_C - 250_50 - 900_00
    await page.getByText(formatAmount(expectedC)).waitFor()
    await page.close()

    await logIn(desk, 'secretary')
    page = await pages.show('#/cash', listener, { language })
    await tabTo(page.getByRole('link', { name: t('cash:close.start') }))
    await page.keyboard.press('Enter')
    await expect.poll(() => focused(page)).toBe(t('cash:close.paperTitle'))
    await press(page, 'cash:close.paperNo')
    await expectOpenToAll(page)
    await tabTo(page.getByRole('textbox', { name: t('cash:close.coinsLabel') }))
    await page.keyboard.type('16,80')
    // Goes back from the coins to the third box on the page. Seven there and 16,80 in coins make
    // 716,80 below, so that box counts notes of 100.
    await tabTo(page.getByRole('textbox').nth(2), 'Shift+Tab')
    await page.keyboard.type('7')
    await page.keyboard.press('Enter')
    await expect.poll(() => focused(page)).toBe(t('cash:close.confirmTitle'))
    await page.keyboard.press('Escape')
    // Leaving the confirmation must keep the count, and the first box shows its total. Enter then
    // sends the same count again.
    expect(await page.getByRole('textbox').first().inputValue()).toBe('716,80')
    await page.keyboard.press('Enter')
    await expect.poll(() => focused(page)).toBe(t('cash:close.confirmTitle'))
    await expectOpenToAll(page)
    // Looks for the expected sum in both its forms, 76680 as a number and 766,80 as text. No
    // message may carry it before the close is confirmed, or the secretary could match the count
    // to it; after the close exactly one does.
    const told = () => heard.filter((message) => /76680|766,80/.test(message))
    expect(told()).toEqual([])

    await confirm(page, 'cash:close.confirm')
    await expect.poll(() => focused(page)).toBe(t('cash:close.doneTitle'))
    expect(told()).toHaveLength(1)
    const result = await main()
    // What was expected, what was counted and the difference: 716,80 − 766,80 = −50,00, a
    // shortage.
    for (const amountC of [expectedC, 716_80, -50_00]) {
      // The page's text is compared without the left-to-right mark that the formatted amount may
      // hold.
      expect(result).toContain(formatMoney(amountC, language).replace('\u200e', ''))
    }
    expect(result).toContain(t('cash:difference.shortage'))
    await page.getByText(t('cash:backup.done')).waitFor()
    await press(page, 'cash:sheet.print')
    await page.getByText(t('cash:sheet.printed')).waitFor()
    const [sheet] = desk.printed
    // The sheet that was sent to the printer must show the expected sum too, so its PDF is read
    // back.
    expect(linesOf(Buffer.from(sheet!.pdf)).join('\n')).toContain(
      withoutSpaces(formatAmount(expectedC)),
    )
    await expectOpenToAll(page)
  },
)

test.for(LANGUAGES)(
  'a day left open overnight is closed before any money moves, in %s',
  async (language) => {
    const desk = await openCentre()
    await desk.write('cash.start', { openingC: 0 })
    await logIn(desk, 'secretary')
    // Read before the night passes, as `today` would be another day afterwards.
    const yesterday = (await desk.call('cash.status', {})).today
    const { t, button, press, confirm } = screen(language)
    const page = await pages.show('#/cash', desk, { language })
    await press(page, 'cash:expense.new')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('Tab')
    await page.keyboard.type('20')
    // The night passes while the form is filled in, so the page sends an expense for a day that
    // the desk no longer takes. The refusal comes from the desk.
    desk.sleep()
    await page.keyboard.press('Enter')

    // The refusal stays to be read, though the button of its dialog has gone.
    const alarm = page.getByText(t('cash:mustCloseFirst.body'))
    await alarm.waitFor()
    await page.getByText(t('errors:cash_previous_day_open')).waitFor()
    await page.keyboard.press('Escape')
    await page.getByRole('dialog').waitFor({ state: 'detached' })
    // Once the page knows that the earlier day is open, it offers the close and no new expense.
    expect(await button(page, 'cash:expense.new').count()).toBe(0)
    await expectOpenToAll(page)
    await button(page, 'cash:mustCloseFirst.paper').waitFor()

    await page.getByRole('link', { name: t('cash:mustCloseFirst.close') }).press('Enter')
    await page.getByRole('heading', { name: formatDate(yesterday) }).waitFor()
    await press(page, 'cash:close.paperNo')
    // The day opened with 0 and its expense was refused, so a count of 0 leaves no difference.
    await page.keyboard.type('0')
    await page.keyboard.press('Enter')
    await confirm(page, 'cash:close.confirm')
    await page.getByText(t('cash:difference.even')).waitFor()
    expect(await desk.call('cash.status', {})).toMatchObject({
      open: null,
      lastClose: { bizDate: yesterday },
    })
  },
)

test.for(LANGUAGES)(
  'an answer lost on its way makes neither a second close nor a second expense, in %s',
  async (language) => {
    const desk = await openCentre()
    await desk.write('cash.start', { openingC: 500_00 })
    const { t, button, press, confirm, noteExpense } = screen(language)
    const page = await pages.show('#/cash', desk, { language })
    const dialog = page.getByRole('dialog', { name: t('cash:expense.new') })
    // Loses one answer on the given channel and lets the others pass. The desk has already done
    // the work when this runs, so the page hears of a failure that didn't happen. It first puts a
    // plain pass in its own place, so the next try gets its real answer.
    const lose = (lost: string) => {
      desk.onTheWay = (channel, answer) => {
        if (channel !== lost) return answer
        desk.onTheWay = (_, other) => other
        return fail('internal')
      }
    }

    lose('cash.expense')
    await noteExpense(page, '20')
    await dialog.getByText(t('errors:internal')).waitFor()
    // The expense stands in the list behind the dialog, where it is hidden from the roles that a
    // person can reach; hence `includeHidden`.
    await page.getByRole('row', { name: /Fournitures|لوازم/, includeHidden: true }).waitFor()
    // Sending the same form again must bring the hint that this expense was noted before, and no
    // second movement. The next Enter, pressed with the hint in view, does make a second one.
    await page.keyboard.press('Enter')
    await dialog.getByText(NOTED_BEFORE[language]).waitFor()
    expect(await movements(desk)).toHaveLength(1)
    await page.keyboard.press('Enter')
    await dialog.waitFor({ state: 'detached' })
    expect(await movements(desk)).toHaveLength(2)

    const count = async () => {
      await page.getByRole('link', { name: t('cash:close.start') }).click()
      await press(page, 'cash:close.paperNo')
      // 500,00 less the two expenses of 20,00 leaves 460,00, so the first close has no difference.
      await page.keyboard.type('460')
      await page.keyboard.press('Enter')
      await confirm(page, 'cash:close.confirm')
    }
    lose('cash.close')
    await count()
    // The close was made although its answer was lost. The page must find this out and say so,
    // with no button for a correction.
    await page.getByText(t('cash:close.already')).waitFor()
    expect(await button(page, 'cash:close.fix').count()).toBe(0)
    await expectOpenToAll(page)
    await page.getByRole('link', { name: t('cash:close.toSheet') }).click()
    await page.getByRole('heading', { name: t('cash:lastClose.title') }).waitFor()
    expect(await desk.call('cash.closes', {})).toMatchObject([{ differenceC: 0 }])

    // The same count ends the next day too, and is no second try of the first.
    await noteExpense(page, '20')
    await dialog.waitFor({ state: 'detached' })
    await count()
    await page.getByText(t('cash:close.doneTitle')).waitFor()
    // The newest close comes first. The second day begins with the 460,00 counted before and
    // spends 20,00, so 440,00 is expected and the same count of 460,00 is 20,00 too much.
    expect(await desk.call('cash.closes', {})).toMatchObject([
      { differenceC: 20_00 },
      { differenceC: 0 },
    ])
  },
)

test('the outcome of an expense is told even when its form was closed before the answer', async () => {
  const desk = await openCentre()
  await desk.write('cash.start', { openingC: 500_00 })
  const { t, noteExpense } = screen('fr')
  const page = await pages.show('#/cash', desk)
  const dialog = page.getByRole('dialog', { name: t('cash:expense.new') })
  // Sends an expense, holds its answer back and closes the form meanwhile. The function that it
  // answers ends the wait: given `undefined` it lets the desk's real answer through, given a
  // failure it puts that in its place.
  const sendAndClose = async () => {
    const { promise, resolve } = Promise.withResolvers<Result | undefined>()
    desk.onTheWay = async (channel, result) =>
      (channel === 'cash.expense' && (await promise)) || result
    await noteExpense(page, '20')
    await page.keyboard.press('Escape')
    await dialog.waitFor({ state: 'detached' })
    return resolve
  }

  // The same again, while the first is on its way: another taxi, or the same one?
  const first = await sendAndClose()
  // This second expense waits on the same promise as the first, so the next line releases both
  // answers.
  await noteExpense(page, '20')
  first(undefined)
  await dialog.getByText(NOTED_BEFORE.fr).waitFor()
  // The second was answered with a question and not recorded.
  expect(await movements(desk)).toHaveLength(1)
  await page.keyboard.press('Escape')

  // Sets up a new promise, so the release of the first one has no effect here.
  const refused = await sendAndClose()
  refused(fail('date_gap'))
  // The dialog has gone, so the page itself must tell of the refusal.
  await page.getByText(t('errors:date_gap')).waitFor()
})

/** A centre with its two logins, the admin at the desk, and what a day of cash needs. */
async function openCentre(): Promise<Desk> {
  const desk = openDesk()
  const { write } = desk
  await startCentre(desk)
  await write('auth.createSecretary', { name: 'Samira Alami', password: PASSWORD })
  const ticket = { name: 'Ticket', paper: 'ticket80', mode: 'measured' } as const
  await desk.call('settings.setPrint', { ticket, office: null })
  const numbers = { phone: null, ice: null, if: null, rc: null, patente: null }
  await write('settings.setCentre', { name: 'Centre Amandier', address: null, ...numbers })
  await write('settings.setPaymentMethods', { cheque: true, transfer: false })
  // Below the 250,50 of the first test and above the 20,00 of the others.
  await write('settings.setExpenseLimit', { amountC: 200_00 })

  // What is saved without an id is new. The calls below and in `pay` then name the first of each
  // kind as 1, so their order matters: the category comes before its offer, and the offer before
  // its price and group.
  const item = { id: null, archived: false }
  const bank = { ...item, labelFr: 'Banque de l’Atlas', labelAr: null }
  await write('catalogue.saveBank', bank)
  await write('catalogue.saveExpenseKind', { ...item, labelFr: 'Fournitures', labelAr: 'لوازم' })
  await write('catalogue.saveCategory', { ...item, nameFr: 'Lycée', nameAr: null })
  const names = { nameFr: 'Mathématiques', nameAr: null }
  const subject = { ...names, kind: 'subject' as const, categoryId: 1, items: [], chooseN: null }
  await write('catalogue.saveOffer', { ...item, ...subject })
  // The price holds from the desk's own business date, the day on which `pay` enrols.
  const { bizDate: validFrom } = await desk.call('app.status', {})
  await write('catalogue.setOfferPrice', { offerId: 1, validFrom, amountC: MONTH_C })
  await write('catalogue.saveGroup', { ...item, offerId: 1, name: 'A', room: null, slots: [] })
  return desk
}

/** A new student pays a first month. */
async function pay(desk: Desk, method: PaymentMethod) {
  const adult = { id: null, payerId: null, name: 'Souad Kabbaj', nameAlt: null, phone: null }
  // Saves a student together with a new payer, as neither has an id yet. The calls that follow
  // take the ids from this answer.
  const { payer, students } = await desk.write('people.saveStudent', adult)
  await desk.write('enrolment.create', {
    studentId: students[0]!.id,
    offerId: 1,
    startDate: (await desk.call('cash.status', {})).today,
    groupIds: [1],
    amountC: MONTH_C,
    reasonId: null,
  })
  const dues = await desk.call('dues.ofPayer', { payerId: payer.id })
  // Takes all the dues of the new enrolment, which come to one month: the sum in the first test
  // counts 350,00 for each payment.
  const dueIds = dues.students[0]!.enrolments[0]!.dues.map(({ id }) => id)
  await desk.write('pay.create', { payerId: payer.id, dueIds, paper: null, method })
}

/**
 * Asks the desk and not the page, so a test can tell what was recorded from what is shown.
 */
const movements = async (desk: Desk) => (await desk.call('cash.today', {})).movements

/** What a person sees and presses, by the texts' own keys. */
function screen(language: Language) {
  const t = textsIn(language)
  // The page is a parameter because a test may close one page and go on with another.
  const button = (page: Page, key: TextKey) => page.getByRole('button', { name: t(key) })
  const press = async (page: Page, key: TextKey) => {
    await tabTo(button(page, key))
    await page.keyboard.press('Enter')
  }
  return {
    t,
    button,
    press,
    // Picks a kind with the arrow, types the amount and sends. It doesn't wait for an outcome, so
    // a test can act while the answer is still on its way.
    noteExpense: async (page: Page, amount: string) => {
      await press(page, 'cash:expense.new')
      await page.keyboard.press('ArrowDown')
      await page.keyboard.press('Tab')
      await page.keyboard.type(amount)
      await page.keyboard.press('Enter')
    },
    confirm: async (page: Page, key: TextKey) => {
      // Must be done before the press: the button is pressed only after `readAmount` has finished
      // with it.
      await readAmount(button(page, key))
      await press(page, key)
    },
  }
}
