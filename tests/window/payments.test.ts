/*
 * Takes payments, cancels receipts and prints in the window's own pages, with a `Desk` answering
 * them instead of a scripted host. Before each test the outer hook sets up a centre and the inner
 * one a family that owes 900.00, then opens that family's page; the inner hook relies on the
 * offer, group and date left by the outer. Tests act mostly by keyboard, then ask the desk itself
 * what was recorded or read the sheets it printed. Some replace or delay the desk's answers to
 * play a lost or slow connection. The suite runs once per language, with a few cases in French
 * only.
 */
import type { Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'

import { formatMoney } from '../../src/renderer/src/i18n/formats.ts'
import { addDays } from '../../src/shared/dates.ts'
import { fail } from '../../src/shared/errors.ts'
import type { ChannelName } from '../../src/shared/types/channels.ts'
import { LANGUAGES } from '../../src/shared/types/limits.ts'
import { linesOf, pagesOf } from '../sheets/reading.ts'
import type { Desk } from './desk.ts'
import { focused, readAmount } from './pages.ts'
import { clickInHaste, expectOpenToAll, tabTo, textOf } from './person.ts'
import { PASSWORD, startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { textsIn } from './texts.ts'

/**
 * Both are set anew before each test, so that no receipt or cash day passes from one test to
 * another.
 */
let desk: Desk
let today: string

/** A centre that teaches one subject, with a registration fee, an admin and a secretary. */
beforeEach(async () => {
  desk = openDesk()
  await startCentre(desk)
  await desk.write('auth.createSecretary', { name: 'Samira Alami', password: PASSWORD })
  // The two printers have different names, so a test can tell from `printed` which one a sheet
  // went to.
  await desk.call('settings.setPrint', {
    ticket: { name: 'Ticket', paper: 'ticket80', mode: 'measured' },
    office: { name: 'Bureau', paper: 'a5', mode: 'measured' },
  })
  const centre = { address: null, phone: null, ice: null, if: null, rc: null, patente: null }
  await desk.write('settings.setCentre', { name: 'Centre Amandier', ...centre })
  await desk.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  // Cash and cheque are then the methods on offer, and the cheque test reaches the second with one
  // ArrowDown from the first.
  await desk.write('settings.setPaymentMethods', { cheque: true, transfer: false })
  // Amounts are whole hundredths: 500_00 is 500.00.
  await desk.write('cash.start', { openingC: 500_00 })

  // The day comes from the desk, not from this process's clock, since dues and receipts are dated
  // by it.
  today = (await desk.call('app.status', {})).bizDate
  // The price and the fee have to hold before the child starts, which is 35 days back; 100 days
  // leaves room.
  const since = { offerId: 1, validFrom: addDays(today, -100) }
  const named = { id: null, nameFr: 'Maths', nameAr: 'الرياضيات', archived: false }
  await desk.write('catalogue.saveCategory', named)
  await desk.write('catalogue.saveOffer', {
    ...named,
    categoryId: 1,
    kind: 'subject',
    items: [],
    chooseN: null,
  })
  await desk.write('catalogue.setOfferPrice', { ...since, amountC: 350_00 })
  await desk.write('catalogue.setOfferFee', { ...since, amountC: 200_00 })
  // The first group of a new centre, which the enrolment below names as 1.
  const group = { id: null, offerId: 1, name: 'A', room: null, slots: [], archived: false }
  await desk.write('catalogue.saveGroup', group)
  // The cancellation tests choose a reason by its radio, so there must be one for receipts.
  await desk.write('catalogue.saveReason', {
    id: null,
    use: 'receipt',
    labelFr: 'Erreur de saisie',
    labelAr: 'خطأ في الإدخال',
    suggestC: null,
    suggestBp: null,
    archived: false,
  })
})

describe.each(LANGUAGES)('in %s', (language) => {
  const t = textsIn(language)
  let payerId: number
  const name = 'Bennani'
  let page: Page

  // These helpers are functions because `page` is replaced before each test, and once more within
  // the secretary's; a locator kept from earlier would point at a closed page.
  const button = (label: string) => page.getByRole('button', { name: label })
  // Chains the presses, so that each key starts only when the one before it is done.
  const press = (...keys: string[]) =>
    keys.reduce((before, key) => before.then(() => page.keyboard.press(key)), Promise.resolve())
  // The button ignores presses until its amount has been shown for half a second, so the wait has
  // to come before Enter.
  const confirm = async () => {
    await readAmount(button(t('payments:pay.confirm.yes')))
    await tabTo(button(t('payments:pay.confirm.yes')))
    await press('Enter')
  }
  // A name given without `exact` also matches inside longer names.
  const printButton = () =>
    page.getByRole('button', { name: t('payments:receipt.print.ticket'), exact: true })
  const receipts = () => desk.call('receipt.ofPayer', { payerId })
  // Receipts come newest first, so the first is the last one made.
  const lastReceipt = async () => desk.call('receipt.get', { receiptId: (await receipts())[0]!.id })

  // Pays the first open due straight at the desk, behind the page's back. Called again, it pays
  // the next one.
  const payMonth = async () => {
    const { students } = await desk.call('dues.ofPayer', { payerId })
    const due = students[0]!.enrolments[0]!.dues.find(({ status }) => status === 'open')
    return desk.write('pay.create', { payerId, dueIds: [due!.id], paper: null })
  }

  /** A family whose child has owed two months and a registration fee, and its page. */
  beforeEach(async () => {
    const phones = { phone1: null, phone2: null }
    const { payer } = await desk.write('people.saveFamily', {
      id: null,
      name,
      nameAlt: null,
      ...phones,
    })
    payerId = payer.id
    const child = { id: null, payerId, name: 'Yassine', nameAlt: null, phone: null }
    const { students } = await desk.write('people.saveStudent', child)
    // Going back 35 days, longer than any month, makes two months due: 350.00 twice and the fee of
    // 200.00 come to 900.00.
    await desk.write('enrolment.create', {
      studentId: students[0]!.id,
      offerId: 1,
      startDate: addDays(today, -35),
      groupIds: [1],
      amountC: 350_00,
      reasonId: null,
    })
    page = await pages.show(`#/families/${payerId}`, desk, { language, width: 1024, height: 640 })
    // Waits until the dues are on the page, so that the first keys of a test don't come before
    // them.
    await page.getByText(formatMoney(900_00, language)).first().waitFor()
  })

  test('two late months and a fee are paid and printed by keyboard alone', async () => {
    await press('Control+p')
    await expect.poll(() => page.locator('input:focus').count()).toBe(1)
    await expectOpenToAll(page)
    // These keys leave all three lines chosen: 350.00, 350.00 and 200.00.
    await press('ArrowDown', 'Space', 'ArrowDown', 'ArrowDown', 'Space')
    expect(await textOf(page.getByRole('status'))).toContain(formatMoney(900_00, language))
    await press('Enter')
    // The focus goes to the title and not to the button that pays, so one Enter too many pays
    // nothing.
    await expect.poll(() => focused(page)).toBe(t('payments:pay.confirm.title'))
    await expectOpenToAll(page)
    await confirm()

    await expect.poll(() => focused(page)).toContain(t('payments:receipt.print.ticket'))
    await expectOpenToAll(page)
    // The poll below watches the length of this same array, so the desk must add to it rather than
    // replace it.
    const { printed } = desk
    await press('Enter')
    // The second Enter has to wait for this button; only then does it ask for a copy.
    await button(t('payments:receipt.print.reprintTicket')).first().waitFor()
    await press('Enter')
    await expect.poll(() => printed.length).toBe(2)
    const [original, copy] = printed.map(({ pdf }) => linesOf(Buffer.from(pdf)))
    const { number, method, totalC, lines } = await lastReceipt()
    expect({ method, totalC, count: lines.length }).toEqual({
      method: { kind: 'cash' },
      totalC: 900_00,
      count: 3,
    })
    // Only the copy bears the mark, so two sheets can't both pass for the original.
    expect(original!.join()).toContain(number)
    expect(original!.join()).not.toContain('DUPLICATA')
    expect(copy!.join()).toContain('DUPLICATA')

    await press('Escape')
    await expect.poll(() => focused(page)).toContain(t('payments:family.pay'))
    await page.getByText(t('payments:family.nothingLate')).waitFor()
  })

  test.runIf(language === 'fr')(
    'one late month takes six keys from the family’s page to the paper',
    async () => {
      // The six are Control+p, Space, Enter, Tab, Enter and Enter; the waits between them add no
      // key.
      await press('Control+p')
      await expect.poll(() => page.locator('input:focus').count()).toBe(1)
      await press('Space', 'Enter')
      await expect.poll(() => focused(page)).toBe(t('payments:pay.confirm.title'))
      await readAmount(button(t('payments:pay.confirm.yes')))
      // A single Tab must lead from the title to the button that pays, or the count of six is
      // broken.
      await press('Tab', 'Enter')
      await expect.poll(() => focused(page)).toContain(t('payments:receipt.print.ticket'))
      await press('Enter')
      await expect.poll(() => desk.printed.length).toBe(1)
      expect(await lastReceipt()).toMatchObject({ totalC: 350_00 })
    },
  )

  test('a cheque is taken from a bank that nobody had paid with', async () => {
    const bank = `Banque ${language}`
    await press('Control+p', 'Space')
    await tabTo(page.getByRole('radio', { name: t('payments:method.cash') }))
    // Moves from cash to cheque and tries to go on without a bank, which must mark the list as
    // invalid.
    await press('ArrowDown', 'Enter')
    const list = page.getByRole('combobox', { name: t('payments:method.bank') })
    await expect.poll(() => list.getAttribute('aria-invalid')).toBe('true')
    // The last entry of the list opens a field for a new bank's name.
    await press('End')
    await expect.poll(() => page.locator('input:focus').count()).toBe(1)
    await page.keyboard.type(bank)
    await press('Enter')
    await expect.poll(() => textOf(list.locator(':checked'))).toBe(bank)
    await press('Tab')
    // Typed in Arabic digits and kept as 0012345: the zeros in front survive, so the number is
    // text.
    await page.keyboard.type('٠٠١٢٣٤٥')
    await expectOpenToAll(page)
    await press('Enter')
    await confirm()
    await printButton().waitFor()
    expect(await lastReceipt()).toMatchObject({
      method: { kind: 'cheque', number: '0012345', bank: { labelFr: bank } },
    })
  })

  test('a payment whose answer is lost is there once, whatever is pressed next', async () => {
    // Holds a single loss. The first `pay.create` finds its name here and takes it out, so its
    // answer turns into a failure; the next finds the list empty and gets the true result. The
    // desk has done its work by then, so the payment exists though the page was told otherwise.
    const lost: ChannelName[] = ['pay.create']
    desk.onTheWay = (channel, result) =>
      lost.includes(channel) && lost.pop() ? fail('internal') : result
    await press('Control+p', 'Space', 'Enter')
    await confirm()
    await page.getByText(t('payments:pay.confirm.lostAnswer')).waitFor()
    expect(await page.getByText(t('payments:pay.confirm.intro')).count()).toBe(0)
    await expectOpenToAll(page)
    await press('Enter')
    await printButton().waitFor()
    // The page must take the payment for its own, not for one that somebody else made meanwhile.
    expect(await page.getByText(t('payments:pay.already')).count()).toBe(0)
    expect(await receipts()).toHaveLength(1)
    const { lateC } = await desk.call('dues.ofPayer', { payerId })
    // One month of 350.00 is paid out of 900.00.
    expect(lateC).toBe(550_00)
  })

  test.runIf(language === 'fr')(
    'whoever goes back after a lost answer finds the month paid, and goes on by keyboard',
    async () => {
      // Unlike in the test above, each answer to a payment is lost, so trying again would never
      // help.
      desk.onTheWay = (channel, result) => (channel === 'pay.create' ? fail('internal') : result)
      await press('Control+p', 'Space', 'Enter')
      // Held before the payment is sent, so that the dues are still on their way when the person
      // goes back. The function it returns lets them through.
      const answerDues = desk.hold('dues.ofPayer')
      await confirm()
      await page.getByText(t('payments:pay.confirm.lostAnswer')).waitFor()
      await button(t('payments:pay.confirm.back')).press('Enter')
      answerDues()
      const { number } = await lastReceipt()
      await page.getByRole('dialog').getByText(number).waitFor()
      await expect.poll(() => page.locator('input:focus').count()).toBe(1)
      // With the first month paid, Space takes the next one, again 350.00.
      await press('Space')
      expect(await textOf(page.getByRole('status'))).toContain(formatMoney(350_00, language))
    },
  )

  test.runIf(language === 'fr')(
    'a month that was paid meanwhile shows its receipt and is not paid again',
    async () => {
      await press('Control+p', 'Space', 'Enter')
      // The page already stands at its confirmation, so it goes on to send a due that is no longer
      // open.
      const { number } = await payMonth()
      await confirm()
      await page.getByText(t('payments:pay.already')).waitFor()
      expect(await textOf(page.getByRole('dialog'))).toContain(number)
      expect(await receipts()).toHaveLength(1)
    },
  )

  test.runIf(language === 'fr')(
    'neither a second click nor a held Enter confirms what nobody has read',
    async () => {
      await press('Control+p', 'Space')
      await clickInHaste(button(t('payments:pay.next')), button(t('payments:pay.confirm.yes')))
      await button(t('payments:pay.confirm.back')).click()
      // The first press leads back to the confirmation; those in the loop are repeats of a key
      // still held, and must not pay.
      await page.keyboard.down('Enter')
      await button(t('payments:pay.confirm.yes')).waitFor()
      for (let repeat = 0; repeat < 5; repeat += 1) await page.keyboard.down('Enter')
      await page.keyboard.up('Enter')
      // Waits out the half second before looking, so that a press which was merely put off would
      // show up as a receipt.
      await readAmount(button(t('payments:pay.confirm.yes')))
      expect(await receipts()).toEqual([])
      expect(await button(t('payments:pay.confirm.yes')).isVisible()).toBe(true)
    },
  )

  test('the secretary cancels a receipt of the open cash day, not one of a closed day', async () => {
    // The cash day is closed between the two payments, so one receipt lies on each side of it.
    const closed = await payMonth()
    await desk.write('cash.close', { countedC: 0 })
    const open = await payMonth()
    // The old page belongs to the admin's session, so it goes before the secretary, user 2, logs
    // in.
    await page.close()
    await desk.call('auth.logout', {})
    await desk.call('auth.login', { userId: 2, password: PASSWORD })
    page = await pages.show(`#/families/${payerId}`, desk, { language, width: 1024, height: 640 })

    const cancel = async (number: string) => {
      await page.getByRole('table').getByRole('button', { name: number }).press('Enter')
      await tabTo(button(t('payments:receipt.cancel.action')))
      await press('Enter')
      await page.getByRole('radio').first().waitFor()
      // This Enter comes with no reason chosen, and must bring a message instead of a
      // cancellation. Space then picks the first reason and Enter sends it.
      await press('Enter')
      await page.getByText(t('payments:receipt.cancel.reasonChoose')).waitFor()
      await press('Space', 'Enter')
    }
    await cancel(open.number)
    await page
      .getByRole('dialog')
      .getByText(t('payments:receipt.status.void'), { exact: true })
      .waitFor()
    await expectOpenToAll(page)
    await press('Escape')
    await expect.poll(() => focused(page)).toContain(open.number)

    await cancel(closed.number)
    await page.getByText(t('errors:cash_day_closed')).waitFor()
    await expectOpenToAll(page)
    // The refusal leaves the receipt as it was, so its cancel button must be back.
    await press('Escape')
    await button(t('payments:receipt.cancel.action')).waitFor()
    expect((await receipts()).map(({ status }) => status)).toEqual(['void', 'valid'])
  })

  test('a family’s account is read once opened, follows a cancellation, and fits A4', async () => {
    const { number } = await payMonth()
    const asked: ChannelName[] = []
    // Changes no answer, only notes which channels were asked. It is set before the reload, so
    // that the page's first requests are noted too.
    desk.onTheWay = (channel, result) => {
      asked.push(channel)
      return result
    }
    await page.reload()
    const section = page.locator('section', { hasText: t('reports:statement.title') })
    const rows = section.getByRole('row')
    await tabTo(button(t('reports:statement.show')))
    // Neither loading the page nor focusing the button may read the account; only pressing it
    // does.
    expect(asked).not.toContain('reports.familyStatement')
    await press('Enter')
    // Its head, two months, the fee and the payment.
    await expect.poll(() => rows.count()).toBe(5)
    await expectOpenToAll(page)

    await section.getByRole('button', { name: number }).press('Enter')
    await tabTo(button(t('payments:receipt.cancel.action')))
    await press('Enter')
    await page.getByRole('radio').first().waitFor()
    await press('Space', 'Enter')
    await page
      .getByRole('dialog')
      .getByText(t('payments:receipt.status.void'), { exact: true })
      .waitFor()
    await press('Escape')
    await expect.poll(() => focused(page)).toContain(number)
    // The cancellation adds a row of its own; the payment it undoes stays in the account.
    await expect.poll(() => rows.count()).toBe(6)

    await tabTo(button(t('reports:statement.print')))
    await press('Enter')
    await expect.poll(() => desk.printed.length).toBe(1)
    const { printer, pdf } = desk.printed.at(-1)!
    const [sheet, ...more] = pagesOf(Buffer.from(pdf))
    // An A4 sheet is 210 mm wide, though the office printer is set to A5 above. An empty `more`
    // means that it all fits on one page.
    expect([printer, Math.round(sheet!.widthMm), more]).toEqual(['Bureau', 210, []])
    // The only payment is void, so the balance is the full 900.00 again. The words are French
    // whatever the interface's language, and come without spaces from `linesOf`.
    expect(linesOf(Buffer.from(pdf)).join()).toContain('Soldefinal900,00')
  })

  test('yesterday’s paper receipt is typed for the cash day left open', async () => {
    await payMonth()
    desk.sleep()
    // Changing the hash alone loads nothing anew, hence the reload after it.
    await page.evaluate(() => void (location.hash = '#/cash'))
    await page.reload()
    await button(t('cash:mustCloseFirst.paper')).press('Enter')
    // An Enter that waits for the families is dropped when the text goes on.
    const answerSearch = desk.hold('people.search')
    await page.keyboard.type('Ben')
    await press('Enter')
    // Types the rest, "nani", while the search is still held, so the Enter before it belongs to a
    // text that has changed.
    await page.keyboard.type(name.slice(3))
    answerSearch()
    await page.getByRole('option', { name }).waitFor()
    // Had the early Enter been kept, it could have chosen a family and left this page.
    expect(await page.evaluate(() => location.hash)).toBe('#/cash')
    await expectOpenToAll(page)
    await press('Enter')

    const date = page.getByLabel(t('payments:pay.paperDate'))
    await date.waitFor()
    // `today` was read before `desk.sleep()`, so the date offered is that of the cash day still
    // open.
    await expect.poll(() => date.inputValue()).toBe(today)
    await press('Space', 'Enter')
    await page.keyboard.type('A-17')
    await press('Enter')
    await confirm()
    await printButton().waitFor()
    expect(await lastReceipt()).toMatchObject({
      paidOn: today,
      paper: { date: today, no: 'A-17' },
    })
  })
})
