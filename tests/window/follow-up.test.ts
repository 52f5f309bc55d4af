/*
 * Plays the follow-up of late families in a real page: reminders, contacts, promises, and
 * corrections to dues and prices. In French and Arabic, a beforeEach fills a centre, then shows
 * the page, and the tests compare what it shows with what desk.call returns. By replacing
 * desk.onTheWay they record, delay, lose or invent answers, while the data process behind goes on
 * as usual. The last test stands apart, with its own desk and a list of 120 made-up families.
 */
import type { Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'

import { formatMoney } from '../../src/renderer/src/i18n/formats.ts'
import { addDays } from '../../src/shared/dates.ts'
import { fail, ok } from '../../src/shared/errors.ts'
import { formatDate } from '../../src/shared/formats.ts'
import { LANGUAGES } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'
import { focused } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { addLateFamilies, fillCentre, startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

describe.each(LANGUAGES)('in %s', (language) => {
  const t = textsIn(language)
  const other = language === 'fr' ? 'ar' : 'fr'
  let desk: Desk
  let today: string
  let page: Page

  // Each key waits for the one before, so the page gets them in order; with no keys the promise is
  // settled at once.
  const press = (...keys: string[]) =>
    keys.reduce((before, key) => before.then(() => page.keyboard.press(key)), Promise.resolve())
  const button = (key: TextKey) => page.getByRole('button', { name: t(key) })
  const choice = (key: TextKey) => page.getByRole('radio', { name: t(key) })
  const dialog = () => page.locator('[data-slot=dialog-content]')
  const contacts = (payerId: number) => desk.call('followUp.ofPayer', { payerId })
  // The date field takes bare digits and moves between its parts by itself, so the slashes are
  // dropped.
  const typeDate = (date: string) => page.keyboard.type(formatDate(date).replaceAll('/', ''))
  // Works on the last enrolment of the page. For family 1 that is the one read back as
  // students[1].enrolments[0].
  const act = async (key: TextKey) => {
    await page.getByRole('article').last().getByRole('button').press('Enter')
    await page.getByRole('menuitem', { name: t(key) }).press('Enter')
    await dialog().waitFor()
  }
  const open = async (address: string) => {
    await page.evaluate((to) => void (location.hash = to), address)
    // Keys pressed before the new page has its content would be lost, so the first article or
    // table is awaited.
    await page.locator('article, table').first().waitFor()
  }

  beforeEach(async () => {
    desk = openDesk()
    await startCentre(desk)
    await desk.write('cash.start', { openingC: 500_00 })
    await fillCentre(desk, language)
    await addLateFamilies(desk, language)
    today = (await desk.call('app.status', {})).bizDate
    // Shown last, so that the page's first reads find the centre complete.
    page = await pages.show('', desk, { language, width: 1024, height: 640 })
  })

  test('a late family is called, and promises, without leaving the list', async () => {
    const { late } = await desk.call('dues.unpaid', {})
    // The list is shown in this order, so first and second are also the two top rows.
    const [first, second] = late
    const before = await contacts(second!.payer.id)
    await open('/unpaid')
    const row = page.getByRole('row').filter({ hasText: second!.payer.name })
    // Row 0 is the header, so nth(1) is the first family. ArrowUp must stop there, and ArrowDown
    // then reaches the second.
    await tabTo(page.getByRole('row').nth(1).getByRole('button').first())
    await press('ArrowUp', 'ArrowDown')
    await expect.poll(() => focused(page)).toContain(second!.payer.name)
    await press('Enter')
    await expect.poll(() => focused(page)).toContain(second!.payer.name)
    // The row and the pane's heading both contain the name, so the focus alone doesn't prove that
    // the pane is open.
    await page.getByRole('heading', { level: 2, name: second!.payer.name }).waitFor()
    // Rows have a copy button of their own; the pane's comes last.
    await tabTo(button('followup:reminder.copy').last())
    await press('Enter')
    await tabTo(button('followup:reminder.note'))
    await press('Enter')
    await page.getByText(t('followup:reminder.noted')).waitFor()
    // The button that noted the reminder has done its work, and the focus must go to a neighbour
    // instead of being lost.
    await expect.poll(() => focused(page)).toBe(t('followup:reminder.copy'))

    await tabTo(choice('followup:how.phone'))
    // Enter is tried with the outcome missing, then with the promise's date missing. Each refusal
    // moves the focus to what is lacking, so the next keys need no Tab.
    await press('Space', 'Enter')
    await page.getByText(t('followup:note.chooseOutcome')).waitFor()
    await press('ArrowDown', 'ArrowDown', 'Enter')
    await page.getByText(t('common:form.required')).waitFor()
    await typeDate(addDays(today, 3))
    await expectOpenToAll(page)
    await press('Enter')
    await page.getByText(t('followup:note.saved')).waitFor()
    // Two more than before: the reminder and the call. The newest comes first, as the expected
    // list shows.
    await expect.poll(() => page.locator('ol > li').count()).toBe(before.length + 2)
    expect(await contacts(second!.payer.id)).toMatchObject([
      { how: 'phone', outcome: 'promised', promisedOn: addDays(today, 3) },
      { how: 'whatsapp', outcome: 'reminder_sent', promisedOn: null },
      ...before,
    ])

    await press('Escape')
    await expect.poll(() => focused(page)).toContain(second!.payer.name)
    await expect
      .poll(() => textOf(row))
      .toContain(`${t('payments:unpaid.promised')} ${formatDate(addDays(today, 3))}`)
    // From the second row up to the first, then on to its copy button. The clipboard must hold the
    // first family's name, not that of the family just opened.
    await press('ArrowUp', 'Tab', 'Enter')
    await page.getByText(t('followup:reminder.copiedShort')).waitFor()
    expect(desk.clipboard).toContain(first!.payer.name)
  })

  test('a contact noted on the family’s page shows in its two places at once', async () => {
    await open('/families/1')
    await button('followup:note.open').press('Enter')
    await tabTo(choice('followup:how.phone'))
    // Two steps down from the phone is in person; Tab goes on to the outcomes, where Space takes
    // the reminder that was sent.
    await press('ArrowDown', 'ArrowDown', 'Tab', 'Space')
    await expectOpenToAll(page)
    const asked: string[] = []
    // Set just before the save, so that the reads made while the page opened aren't counted.
    desk.onTheWay = (channel, result) => {
      asked.push(channel)
      return result
    }
    await press('Enter')
    await expect.poll(() => focused(page)).toBe(t('followup:note.open'))
    // count() doesn't wait: both places must show the contact as soon as the focus is back, and
    // without followUp.ofPayer having been asked again.
    expect(await page.getByText(t('followup:outcome.reminder_sent')).count()).toBe(2)
    expect(await page.getByText(t('followup:how.in_person')).count()).toBe(2)
    expect(asked).not.toContain('followUp.ofPayer')
  })

  test('the reminder is copied in the language that is shown', async () => {
    await open('/families/1')
    await button('people:family.reminder').press('Enter')
    const { text } = await desk.call('followUp.reminder', { payerId: 1, language: other })
    await tabTo(choice(`common:languages.${language}`))
    // French stands above Arabic, so the other language is one step down from French and one step
    // up from Arabic.
    await press(language === 'fr' ? 'ArrowDown' : 'ArrowUp')
    await page.getByRole('figure').getByText(text.split('\n')[0]!).waitFor()
    await expectOpenToAll(page)
    await tabTo(button('followup:reminder.copy'))
    await press('Enter')
    await page.getByText(t('followup:reminder.copied')).waitFor()
    expect(desk.clipboard).toBe(text)

    // A copy that is still on its way says nothing of a language chosen since.
    const held = Promise.withResolvers<void>()
    // Holds back the answer to the copy alone; the other channels go on, so the language can be
    // changed meanwhile.
    desk.onTheWay = async (channel, result) => {
      if (channel === 'followUp.copyReminder') await held.promise
      return result
    }
    await press('Enter')
    await choice(`common:languages.${language}`).check()
    held.resolve()
    // Nothing is busy once the late answer has arrived. Without this wait, the count of 0 below
    // could be taken before the message had its chance to appear.
    await expect.poll(() => dialog().locator('[aria-busy]').count()).toBe(0)
    expect(await page.getByText(t('followup:reminder.copied')).count()).toBe(0)
    await press('Escape')
    await expect.poll(() => focused(page)).toBe(t('people:family.reminder'))
  })

  test('the admin corrects a due for a new reason, then cancels another', async () => {
    // The amounts of the open dues, asked anew each time because the test changes them twice.
    const openDues = async () => {
      const { students } = await desk.call('dues.ofPayer', { payerId: 1 })
      return students[1]!.enrolments[0]!.dues.map(({ amountC }) => amountC)
    }
    const reason = `Geste ${language}`
    await open('/families/1')
    await act('people:enrolment.actions.fixDue')
    // Sent empty on purpose, to be told that a month must be chosen. Space then takes the first
    // month and Tab goes to the amount.
    await press('Enter')
    await page.getByText(t('payments:admin.chooseMonth')).waitFor()
    await press('Space', 'Tab')
    // The comma is the decimal sign: this is 100,000.01 and is refused, while 450,50 further down
    // is stored as 450_50.
    await page.keyboard.type('100000,01')
    await press('Enter')
    await page.getByText(t('common:form.invalid')).waitFor()
    await expectOpenToAll(page)
    await press('Control+a')
    await page.keyboard.type('450,50')
    await press('Enter')
    await page
      .getByRole('alert')
      .filter({ hasText: t('payments:admin.reasonChoose') })
      .waitFor()
    // End goes to the last entry of the reasons, which opens a field for a new one. The field must
    // have the focus before the typing starts.
    await press('End')
    await expect.poll(() => page.locator('input:focus').count()).toBe(1)
    await page.keyboard.type(reason)
    await press('Enter')
    const list = page.getByRole('combobox', { name: t('payments:admin.reason') })
    // Saving the reason also selects it in the list, so the next Enter sends the correction
    // itself.
    await expect.poll(() => textOf(list.locator(':checked'))).toBe(reason)
    await press('Enter')
    await dialog().waitFor({ state: 'detached' })
    expect(await openDues()).toEqual([450_50, 500_00])
    await page.getByText(formatMoney(1500_50, language)).first().waitFor()

    await act('people:enrolment.actions.cancelDue')
    // Space takes the first month, the one just corrected to 450.50, and ArrowDown a reason. A
    // cancelled due leaves the list, so only 500.00 remains.
    await press('Space', 'Tab', 'ArrowDown', 'Enter')
    await dialog().waitFor({ state: 'detached' })
    expect(await openDues()).toEqual([500_00])
  })

  test('the agreed price changes from a month on, for a reason when it falls', async () => {
    // Three months ahead give the three amounts compared at the end.
    await desk.write('settings.setPayAhead', { months: 3 })
    await open('/families/1')
    await act('people:enrolment.actions.changePrice')
    // One step down chooses the second month, so the first keeps its price.
    await press('ArrowDown', 'Tab')
    await page.keyboard.type('600,01')
    await press('Enter')
    await page.getByText(t('errors:price_above_list')).waitFor()
    await press('Control+a')
    await page.keyboard.type('550')
    await press('Enter')
    // 550.00 is more than the 500.00 agreed so far but still under the list price, and so needs a
    // reason.
    await page.getByText(t('errors:reason_required')).waitFor()
    await expectOpenToAll(page)
    await press('ArrowDown', 'Enter')
    await dialog().waitFor({ state: 'detached' })
    const { students } = await desk.call('dues.ofPayer', { payerId: 1 })
    const ahead = students[1]!.enrolments[0]!.ahead.map(({ amountC }) => amountC)
    expect(ahead).toEqual([500_00, 550_00, 550_00])
  })

  test.runIf(language === 'fr')(
    'a contact whose answer was lost is noted once, and another like it when it is meant',
    async () => {
      const before = (await contacts(3)).length
      // Good for one loss: the first answer of followUp.note takes the name out of the array, and
      // later answers pass unchanged.
      const lost = ['followUp.note']
      desk.onTheWay = (channel, result) =>
        lost.includes(channel) && lost.pop() ? fail('internal') : result
      await open('/families/3')
      await button('followup:note.open').press('Enter')
      await choice('followup:how.phone').check()
      await choice('followup:outcome.no_answer').check()
      await press('Enter')
      await page.getByText(t('errors:internal')).waitFor()
      const section = page.locator('section', { hasText: t('followup:history.intro') })
      // nth counts from 0, so this is the row after those there before. It shows that the contact
      // was written although the page was told of a failure.
      await section.locator('tbody tr').nth(before).waitFor()
      await press('Enter')
      // The second Enter doesn't write but warns of the contact already there, so the count stays
      // at one more. The third, given with the warning in view, writes a second one.
      await dialog().locator('[data-slot=alert]').waitFor()
      expect(await contacts(3)).toHaveLength(before + 1)
      await expectOpenToAll(page)
      await press('Enter')
      await dialog().waitFor({ state: 'detached' })
      expect(await contacts(3)).toHaveLength(before + 2)
    },
  )
})

test('far down a long list, a double click opens its own family, whose row stays in place', async () => {
  const desk = openDesk()
  await startCentre(desk)
  await desk.write('cash.start', { openingC: 0 })
  await fillCentre(desk, 'fr')
  const unpaid = await desk.call('dues.unpaid', {})
  // A real row serves as the pattern, so the copies have the fields the page expects; only id,
  // name and promise differ.
  const [family] = unpaid.late
  // With a promise, a row grows when the pane takes its room.
  const late = Array.from({ length: 120 }, (_, at) => ({
    ...family!,
    payer: { ...family!.payer, id: at + 1, name: `Famille ${at + 1}` },
    promisedOn: unpaid.today,
  }))
  desk.onTheWay = (channel, result) =>
    channel === 'dues.unpaid' ? ok({ ...unpaid, late }) : result
  const page = await pages.show('#/unpaid', desk)
  const rowOf = (n: number) => page.locator(`tbody tr:nth-child(${n})`)
  const heading = page.getByRole('heading', { level: 2 })

  await rowOf(120).waitFor()
  await rowOf(1).getByRole('button').first().focus()
  // 119 steps from row 1 lead to row 120, which brings the list to its far end by keyboard.
  for (let n = 1; n < 120; n += 1) await page.keyboard.press('ArrowDown')
  expect(await focused(page)).toContain('Famille 120')

  const row = rowOf(100)
  await row.evaluate((element) => element.scrollIntoView({ block: 'center' }))
  await row.hover()
  const { x, y, width, height } = (await row.boundingBox())!
  // How far the row has shifted up or down from where it was before the double click, in pixels.
  const moved = async () => Math.abs((await row.boundingBox())!.y - y)
  // The second click falls where the pane is by then.
  await page.mouse.dblclick(x + width * 0.8, y + height / 2)
  // The first click opens the pane and the second must not act on what it then hits. Less than 2
  // pixels of shift is allowed for rounding.
  expect(await textOf(heading)).toBe('Famille 100')
  expect(await focused(page)).toBe('Famille 100')
  expect(await moved()).toBeLessThan(2)

  await page.keyboard.press('Escape')
  // Closing the pane gives the rows their width back and can change their heights, so the place is
  // measured again once it is gone.
  await heading.waitFor({ state: 'detached' })
  expect(await moved()).toBeLessThan(2)
})
