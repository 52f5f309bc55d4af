/*
 * Plays whole working scenes at the desk, mostly by keyboard, then checks them twice: by what the
 * page shows and focuses, and by what desk.call reads back. Each test begins with openCentre,
 * which fills a new desk step by step; the records it makes are then addressed by id 1, so the
 * order of its writes matters. screen turns text keys into buttons and presses for one language.
 * Tests that lose an answer put a function in desk.onTheWay, which swaps what the page receives
 * while the desk keeps what it has written. Focus is polled before a key is pressed, because the
 * key goes to whatever holds the focus.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'

import { formatMoney } from '../../src/renderer/src/i18n/formats.ts'
import { addDays } from '../../src/shared/dates.ts'
import { fail } from '../../src/shared/errors.ts'
import { formatAmount, formatDate } from '../../src/shared/formats.ts'
import { addMonths } from '../../src/shared/periods.ts'
import { type Language, LANGUAGES, TERM_MODES } from '../../src/shared/types/limits.ts'
import { linesOf, withoutSpaces } from '../sheets/reading.ts'
import { focused, readAmount } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { logIn, PASSWORD, startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

const TEACHER = 'Karim Tazi'
/**
 * Amounts are in centimes: 350_00 is 350.00. At HOUR_C, a session of 90 minutes earns 120.00 × 1.5
 * = 180.00, the figure behind the sums below.
 */
const MONTH_C = 350_00
const HOUR_C = 120_00

test.for(LANGUAGES)(
  'the secretary notes what the timetable plans and takes a session back, in %s',
  async (language) => {
    const { desk, today } = await openCentre()
    // openCentre leaves the admin at the desk, so the secretary has to log in before the page is
    // shown.
    await logIn(desk, 'secretary')
    const page = await pages.show('#/sessions', desk, { language })
    const { t, press } = screen(language, page)
    await expectOpenToAll(page)

    // The slots of today that are not noted yet. Noting one takes it off this list, and cancelling
    // its session puts it back.
    const planned = page.getByRole('list', { name: t('teachers:sessions.record.todo') })
    await tabTo(planned.getByRole('button', { name: '18:30' }))
    await page.keyboard.press('Enter')
    // The second Enter is meant for the save button, so the test waits until the focus has moved
    // there.
    await expect.poll(() => focused(page)).toContain(t('teachers:sessions.record.save'))
    await page.getByText(TEACHER).waitFor()
    await page.keyboard.press('Enter')
    await page.getByRole('heading', { name: t('teachers:sessions.record.done') }).waitFor()
    await expect.poll(() => focused(page)).toContain(t('teachers:sessions.record.choose'))
    // The morning's lesson of the same group is still to note.
    await expect.poll(() => planned.getByRole('button').count()).toBe(1)
    // A function, so that the same question can be asked again after the session is cancelled.
    const sessions = () => desk.call('sessions.list', { from: today, to: today, groupId: null })
    // Minutes count from midnight: 1110 is 18 × 60 + 30, so 18:30, and 1200 is 20:00.
    expect(await sessions()).toMatchObject([{ startMin: 1110, endMin: 1200, cancelled: false }])

    const date = formatDate(today)
    const menu = page.getByRole('button', { name: date })
    await tabTo(menu)
    await page.keyboard.press('Enter')
    // Enter must fall on the first item of the menu; pressed sooner, it would still reach the
    // button that opened it.
    await page.locator('[role=menuitem]:focus').waitFor()
    await page.keyboard.press('Enter')
    await page.getByRole('dialog', { name: t('teachers:sessions.cancel.title') }).waitFor()
    await expectOpenToAll(page)
    await press('teachers:sessions.cancel.confirm')
    await page.getByRole('heading', { name: t('teachers:sessions.cancel.done') }).waitFor()
    await expect.poll(() => focused(page)).toBe(t('teachers:sessions.list.title'))
    // A cancelled session stays in the list with its mark. It loses its menu, and its slot can be
    // noted again.
    expect(await sessions()).toMatchObject([{ cancelled: true }])
    expect(await menu.count()).toBe(0)
    await planned.getByRole('button', { name: '18:30' }).waitFor()
  },
)

test.for(LANGUAGES)(
  'the admin agrees on the pay, pays the month and hands over its slip, in %s',
  async (language) => {
    const { desk, lastMonth } = await openCentre()
    // The day is added to the first of the month: note(2) is held on the 3rd and note(9) on the
    // 10th. Both run from 10:00 to 11:30, thus 90 minutes.
    const note = (day: number) =>
      desk.write('sessions.record', {
        groupId: 1,
        heldOn: addDays(`${lastMonth}-01`, day),
        startMin: 600,
        endMin: 690,
      })
    const page = await pages.show('#/teacher-pay', desk, { language })
    const { t, button, press, confirm } = screen(language, page)
    const main = () => textOf(page.locator('main'))
    // The left-to-right mark is taken out so that the amount can be looked for in the page's text.
    const money = (centimes: number) => formatMoney(centimes, language).replace('\u200e', '')

    await button('teachers:pay.missingTerms.fix').waitFor()
    await expectOpenToAll(page)
    await press('teachers:pay.missingTerms.fix')
    const dialog = page.getByRole('dialog')
    // One agreement for each mode, made in the same dialog. Each pass ends with the focus back on
    // the button that starts the next.
    for (const mode of TERM_MODES) {
      await press('teachers:terms.new')
      const target = dialog.getByRole('combobox')
      // The keys typed below go to the focused element, so the list of targets must have the focus
      // first.
      await expect
        .poll(() => target.evaluate((element) => element === document.activeElement))
        .toBe(true)
      // The monthly mode needs the target of that name; for the others, typing the start of a
      // group's name selects the group in the list.
      if (mode === 'monthly') await target.selectOption(t('teachers:terms.monthly'))
      else await page.keyboard.type('Groupe')
      await dialog.getByRole('radio', { name: t(`teachers:modes.${mode}`) }).press('Space')
      if (mode === 'percent') await expectOpenToAll(page)
      // The mode "none" has no figure to fill in. A percentage is typed as 40, an amount with a
      // decimal comma.
      if (mode !== 'none') {
        await tabTo(dialog.getByRole('textbox').first())
        await page.keyboard.type(mode === 'percent' ? '40' : '120,00')
      }
      await page.keyboard.press('Enter')
      await dialog.getByText(t('teachers:terms.saved')).waitFor()
      await expect.poll(() => focused(page)).toBe(t('teachers:terms.new'))
    }
    const terms = await desk.call('teachers.terms', { teacherId: 1 })
    // Sorted on both sides, since the order is of no matter here; a mode that was missing or saved
    // twice would still fail.
    expect(terms.map(({ mode }) => mode).toSorted()).toEqual(TERM_MODES.toSorted())
    await page.keyboard.press('Escape')
    await dialog.waitFor({ state: 'detached' })
    await page.getByText(t('teachers:pay.missingTerms.allDone')).waitFor()

    // From then on by the hour, and nothing else.
    const since = { teacherId: 1, rateBp: null, validFrom: `${lastMonth}-01` }
    await desk.write('teachers.setTerm', {
      ...since,
      groupId: 1,
      mode: 'per_hour',
      amountC: HOUR_C,
    })
    await note(2)
    await page.getByRole('link', { name: TEACHER }).press('Enter')
    await expect.poll(() => focused(page)).toBe(TEACHER)

    await press('teachers:statement.advance.open')
    await page.keyboard.type('50')
    await page.keyboard.press('Enter')
    await dialog.getByText(t('teachers:statement.advance.confirmTitle')).waitFor()
    // Its answer gets lost: once the page shows the advance, the next press is taken for another.
    desk.onTheWay = (channel, result) => {
      if (channel !== 'teacherPay.advance') return result
      desk.onTheWay = (_, other) => other
      return fail('internal')
    }
    await confirm('teachers:statement.advance.save')
    await dialog.getByText(t('errors:internal')).waitFor()
    // The amount shows that the advance was kept although its answer said otherwise.
    await expect.poll(main).toContain(formatAmount(-50_00))
    await confirm('teachers:statement.advance.save')
    // The second press is met with a notice instead of a second advance. Escape leaves it there,
    // and the 130.00 below confirms that 50.00 was deducted once.
    await dialog.getByText(t('teachers:statement.advance.known')).waitFor()
    await page.keyboard.press('Escape')
    await dialog.waitFor({ state: 'detached' })

    await press('teachers:statement.payoutAction.open')
    // One session at 180.00 less the advance of 50.00 leaves 130.00.
    await dialog.getByText(formatAmount(130_00)).waitFor()
    await expectOpenToAll(page)
    // A lesson is noted late, while the admin reads the amount.
    await note(9)
    // The dialog still offers 130.00 while the desk now reckons 310.00, so the payment is refused.
    // The dialog then shows the new amount, which takes a second confirmation.
    await confirm('teachers:statement.payoutAction.save')
    await dialog.getByText(t('errors:pay_changed')).waitFor()
    // Two sessions make 360.00, less 50.00: 310.00.
    await dialog.getByText(formatAmount(310_00)).waitFor()
    await confirm('teachers:statement.payoutAction.save')
    await page.getByText(t('teachers:statement.payoutAction.done')).waitFor()
    await expect.poll(() => focused(page)).toContain(TEACHER)
    expect(await button('teachers:statement.payoutAction.open').count()).toBe(0)
    await expectOpenToAll(page)

    await press('teachers:statement.slip.print')
    await page.getByText(t('common:print.sent')).waitFor()
    const slip = linesOf(Buffer.from(desk.printed[0]!.pdf)).join('\n')
    // Splitting by a text found n times gives n + 1 pieces, so more than two pieces means that the
    // amount stands on the slip at least twice.
    expect(slip.split(withoutSpaces(formatAmount(310_00))).length).toBeGreaterThan(2)

    await press('teachers:statement.cancelAdvance.open')
    await press('teachers:statement.cancelAdvance.confirm')
    await dialog.waitFor({ state: 'detached' })
    await expect.poll(() => focused(page)).toContain(TEACHER)

    await page.getByRole('link', { name: t('teachers:statement.back') }).press('Enter')
    await page.getByRole('cell', { name: t('teachers:pay.states.paid') }).waitFor()
    // The two sessions at 180.00 each, without the advance taken off.
    expect(await main()).toContain(money(360_00))
  },
)

test('an advance that repeats one whose answer was lost is never told as new, even after a lock', async () => {
  const { desk, today, lastMonth } = await openCentre()
  // It counts in the month before the one on screen.
  const page = await pages.show(`#/teacher-pay/1?month=${today.slice(0, 7)}`, desk)
  const { t, button, press, confirm } = screen('fr', page)
  // Used twice with the same 200, which makes the second advance look like a repeat of the first.
  const give = async () => {
    await press('teachers:statement.advance.open')
    await page.getByRole('dialog').getByRole('textbox').fill('200')
    await page.keyboard.press('Enter')
    await confirm('teachers:statement.advance.save')
  }
  const advances = async () =>
    (await desk.call('teacherPay.statement', { teacherId: 1, month: lastMonth })).rows

  // The desk has done its work by the time this runs: the advance is written and just its answer
  // turns into a failure.
  desk.onTheWay = (channel, result) =>
    channel === 'teacherPay.advance' ? fail('internal') : result
  await give()
  await page.getByText(t('errors:internal')).waitFor()
  desk.onTheWay = (_, result) => result
  // Locking and unlocking must not make the page forget that an answer is outstanding.
  desk.lock()
  await page.getByLabel(t('auth:lock.password'), { exact: true }).fill(PASSWORD)
  await button('auth:lock.submit').click()

  await give()
  await page.getByText(t('teachers:statement.advance.known')).waitFor()
  // Still one row: the first attempt was written, and the second has been held back by the notice.
  expect(await advances()).toHaveLength(1)
  // Confirming after the notice means that a second advance is really wanted, so now there are
  // two.
  await confirm('teachers:statement.advance.save')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await advances()).toHaveLength(2)
})

test('a lost answer is still told when the statement can’t be read either, and takes its dialog away', async () => {
  const { desk } = await openCentre()
  const page = await pages.show('#/teacher-pay/1', desk)
  const { t, button, press, confirm } = screen('fr', page)
  await press('teachers:statement.payoutAction.open')
  // Set once the dialog is open, because from here on reading the statement fails as well as
  // paying.
  desk.onTheWay = (channel, result) =>
    channel.startsWith('teacherPay.') ? fail('internal') : result
  await confirm('teachers:statement.payoutAction.save')
  // Its save button stands for the dialog: once it is gone, the error has to be readable elsewhere
  // on the page.
  await button('teachers:statement.payoutAction.save').waitFor({ state: 'detached' })
  await expect.poll(() => textOf(page.locator('body'))).toContain(t('errors:internal'))
})

test('the month report is the same on screen and on paper', async () => {
  const { desk } = await openCentre()
  const main = (page: Page) => textOf(page.getByRole('main'))
  for (const language of LANGUAGES) {
    const page = await pages.show('#/reports', desk, { language })
    const { t, press } = screen(language, page)
    // The 350.00 is the one payment that openCentre takes, dated today; the month before therefore
    // has nothing to report.
    await expect.poll(() => main(page)).toContain(formatAmount(MONTH_C))
    await expectOpenToAll(page)
    await press('reports:month.print')
    await page.getByText(t('common:print.sent')).waitFor()
    await press('reports:screen.previous')
    await page.getByText(t('reports:month.none')).waitFor()
    // What was said of the printing belonged to the other month.
    expect(await page.getByText(t('common:print.sent')).count()).toBe(0)
    await page.close()
  }
  const sheets = desk.printed.map(({ pdf }) => linesOf(Buffer.from(pdf)).join('\n'))
  // One sheet for each language of the loop, in the order of LANGUAGES.
  expect(sheets).toHaveLength(2)
  expect(sheets[0]).toContain(withoutSpaces(formatAmount(MONTH_C)))

  // Until the day is closed, the secretary is not told what the box should hold.
  await logIn(desk, 'secretary')
  const page = await pages.show('#/reports', desk)
  // Waiting for this text first gives the next check its worth: an amount is also absent from a
  // page that has not loaded.
  await page.getByText(textsIn('fr')('reports:month.upToNone')).waitFor()
  expect(await main(page)).not.toContain(formatAmount(MONTH_C))
})

/** A centre with its two logins, the admin at the desk, and a group taught every day. */
async function openCentre() {
  const desk = openDesk()
  const { write } = desk
  await startCentre(desk)
  await write('auth.createSecretary', { name: 'Samira Alami', password: PASSWORD })
  const office = { name: 'Bureau', paper: 'a4_two_a5', mode: 'printer_default' } as const
  await desk.call('settings.setPrint', { ticket: null, office })
  const numbers = { phone: null, ice: null, if: null, rc: null, patente: null }
  await write('settings.setCentre', { name: 'Centre Amandier', address: null, ...numbers })
  // The box opens empty, so the payment below is all the money in it.
  await write('cash.start', { openingC: 0 })

  // All dates follow from the desk's own business day and not from the clock of the test.
  const { bizDate: today } = await desk.call('app.status', {})
  // Three months back, so that the price and the teacher already apply in last month's sessions.
  const since = addMonths(today, -3)
  const named = { id: null, archived: false, nameFr: 'Maths', nameAr: 'الرياضيات' }
  await write('catalogue.saveCategory', named)
  const subject = { kind: 'subject' as const, categoryId: 1, items: [], chooseN: null }
  await write('catalogue.saveOffer', { ...named, ...subject })
  await write('catalogue.setOfferPrice', { offerId: 1, validFrom: since, amountC: MONTH_C })
  // Two slots on all seven weekdays, 9:00 to 10:00 and 18:30 to 20:00, so that the tests find the
  // same timetable whatever day they run on.
  const slots = [1, 2, 3, 4, 5, 6, 7].flatMap((weekday) => [
    { weekday, startMin: 540, endMin: 600 },
    { weekday, startMin: 1110, endMin: 1200 },
  ])
  const item = { id: null, archived: false }
  await write('catalogue.saveGroup', { ...item, offerId: 1, name: 'Groupe A', room: null, slots })
  await write('catalogue.saveTeacher', { ...item, name: TEACHER, phone: null })
  await write('catalogue.setGroupTeacher', { groupId: 1, teacherId: 1, validFrom: since })

  const adult = { id: null, payerId: null, name: 'Souad Kabbaj', nameAlt: null, phone: null }
  await write('people.saveStudent', adult)
  await write('enrolment.create', {
    studentId: 1,
    offerId: 1,
    startDate: today,
    groupIds: [1],
    amountC: MONTH_C,
    reasonId: null,
  })
  await write('pay.create', { payerId: 1, dueIds: [1], paper: null })
  // The first seven characters keep year and month: 2031-03-15 gives 2031-02.
  return { desk, today, lastMonth: addMonths(today, -1).slice(0, 7) }
}

/** What a person sees and presses, by the texts' own keys. */
function screen(language: Language, page: Page) {
  const t = textsIn(language)
  const button = (key: TextKey) => page.getByRole('button', { name: t(key) })
  // Pressing Enter on the button itself takes the way of a keyboard user and needs no mouse.
  const press = (key: TextKey) => button(key).press('Enter')
  return {
    t,
    button,
    press,
    // For the buttons that save an advance or a payout: readAmount comes before the key, a step
    // that press leaves out.
    confirm: async (key: TextKey) => {
      await readAmount(button(key))
      await press(key)
    },
  }
}
