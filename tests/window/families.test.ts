/*
 * Plays the work on the families screen in a real page, once in French and once in Arabic, against
 * a Desk with the real handlers and data process. Before a test, the outer beforeEach writes
 * offers, groups and a price reason, and the inner one then shows the page. The tests act by
 * keyboard and mouse, then ask desk.call what was stored, so that the screen and the data are
 * checked separately. The variables desk, today, offers and groups are filled anew each time, and
 * the helpers at the end need desk and today to be set.
 */
import type { Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'

import { formatMoney } from '../../src/renderer/src/i18n/formats.ts'
import type { Family } from '../../src/shared/answers/people.ts'
import { addDays } from '../../src/shared/dates.ts'
import { fail } from '../../src/shared/errors.ts'
import { LANGUAGES } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'
import { focused, readAmount } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

/** What is typed, and what the centre calls its offers. */
const WORDS = {
  fr: {
    parent: 'Karima Bennani',
    known: ['Nadia Benjelloun', '+212661020304'],
    namesake: ['Nadia B.', 'Nadia Berrada'],
    typed: { physics: 'phys coll', french: 'franç', pack: 'deux' },
    maths: 'Mathématiques',
    pack: 'Deux matières',
  },
  ar: {
    parent: 'خديجة التازي',
    known: ['نادية بنجلون', '+212661020305'],
    namesake: ['نادية ب.', 'نادية برادة'],
    typed: { physics: 'فيزياء', french: 'فرنسية', pack: 'مادتان' },
    maths: 'الرياضيات',
    pack: 'مادتان',
  },
} as const

let desk: Desk
let today: string
/**
 * Ids as the data process gave them; the expectations name offers and groups by these.
 */
let offers: Record<'maths' | 'french' | 'physics' | 'pack', number>
let groups: Record<'maths' | 'evening' | 'french' | 'physics', number>

/** A centre with a few offers, and its admin at the desk. */
beforeEach(async () => {
  desk = openDesk()
  await startCentre(desk)
  await desk.write('cash.start', { openingC: 0 })
  await desk.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  // The day is asked of the program because its data process gets a clock shifted by
  // CLOCK_AHEAD_MS; the test's own clock could name another day.
  today = (await desk.call('app.status', {})).bizDate
  const category = { id: null, nameFr: 'Collège', nameAr: 'الإعدادي', archived: false }
  // addOffer files its offers under categoryId 1, which counts on this being the first category of
  // a fresh centre.
  await desk.write('catalogue.saveCategory', category)

  // Amounts are in hundredths, so 350_00 is 350.00. The offers are added one after another:
  // addOffer takes the last of the list as its own, and the pack needs the ids of its two
  // subjects.
  const maths = await addOffer('Mathématiques', 'الرياضيات', 350_00)
  const french = await addOffer('Français', 'الفرنسية', 300_00)
  const physics = await addOffer('Physique', 'الفيزياء', 250_00)
  const pack = await addOffer('Deux matières', 'مادتان', 600_00, [maths, french])
  offers = { maths, french, physics, pack }
  // Only the pack has a fee of its own, which is why its confirmation shows 200.00 on top of the
  // price while that of physics shows the price alone.
  await desk.write('catalogue.setOfferFee', { offerId: pack, validFrom: today, amountC: 200_00 })
  // Maths has two groups, so that a student can change from A to B. Each await ends before the
  // next group is saved, which addGroup needs to find its id.
  groups = {
    maths: await addGroup(maths, 'A'),
    evening: await addGroup(maths, 'B'),
    french: await addGroup(french, 'F'),
    physics: await addGroup(physics, 'P'),
  }
  // suggestBp counts hundredths of a percent: 10_00 is 10 %, which turns the pack's 600.00 into
  // 540.00. As the first reason of the centre it is expected to have id 1.
  await desk.write('catalogue.saveReason', {
    id: null,
    use: 'price',
    labelFr: 'Fratrie',
    labelAr: 'إخوة',
    suggestC: null,
    suggestBp: 10_00,
    archived: false,
  })
})

describe.each(LANGUAGES)('in %s', (language) => {
  const t = textsIn(language)
  const words = WORDS[language]
  let page: Page
  // The outer beforeEach has run by now, so the page opens on a centre that has its offers and
  // groups.
  beforeEach(async () => {
    page = await pages.show('#/families', desk, { language, width: 1024, height: 640 })
  })

  // Changing the hash moves within the loaded page. The address is passed as an argument because
  // the function runs in the browser, where variables of the test don't exist.
  const open = (address: string) => page.evaluate((hash) => void (location.hash = hash), address)
  // Exact, so that a longer name which merely contains these words doesn't match.
  const button = (key: TextKey) => page.getByRole('button', { name: t(key), exact: true })
  /** With the key beside its words. */
  const mainButton = (key: TextKey) => page.getByRole('button', { name: t(key) })
  const dialog = () => page.getByRole('dialog')
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  // Focus moves only once the page has drawn its next step, so it is polled; a key pressed earlier
  // would go to the wrong element.
  const reaches = (key: TextKey) => expect.poll(() => focused(page)).toContain(t(key))

  // Nothing is clicked here, and the typing starts without focusing a field, so the test also
  // fails if the page doesn't put the focus in its search. The name searched for in vain becomes
  // the name of the new family, by which familyOf finds it later.
  test('a new family is enrolled by keyboard alone', async () => {
    await page.keyboard.type(words.parent)
    await page.getByText(t('people:families.none')).waitFor()
    await expectOpenToAll(page)
    await press('Control+n')
    await dialog().waitFor()
    await expectOpenToAll(page)
    await press('Enter')

    // Each step leaves the focus on the next.
    await addChild(`Yassine ${language}`)
    await press('Enter')
    await page.keyboard.type(words.typed.physics)
    await expectOpenToAll(page)
    // The first Enter takes the offer found by the typed words, the second goes on to the
    // confirmation.
    await press('Enter', 'Enter')
    await confirm(250_00)

    await tabTo(button('people:family.students.add'), 'Shift+Tab')
    await addChild(`Salma ${language}`)
    await press('Enter')
    await page.keyboard.type(words.typed.pack)
    // ArrowDown chooses maths group A. No French group is chosen, so the enrolment is expected to
    // hold a single group.
    await press('Enter', 'ArrowDown')
    await tabTo(page.getByRole('combobox', { name: t('people:enrol.reason') }))
    await press('ArrowDown', 'Enter')
    // 600.00 less 10 % is 540.00, and the fee of 200.00 makes 740.00 to start with.
    await confirm(540_00 + 200_00)

    const family = await familyOf(words.parent)
    const [yassine, salma] = family.students.map(({ enrolments }) => enrolments)
    // toMatchObject compares the length of arrays too, so an enrolment written twice would fail
    // here.
    expect(yassine).toMatchObject([{ offerId: offers.physics, priceC: 250_00, reasonId: null }])
    expect(salma).toMatchObject([
      { offerId: offers.pack, priceC: 540_00, reasonId: 1, groups: [{ groupId: groups.maths }] },
    ])
    const { lateC } = await desk.call('dues.ofPayer', { payerId: family.payer.id })
    // The page reads its data again after a write, so the total is polled. Once it is right, the
    // other amounts can be read from one text.
    await expect.poll(() => textOf(page.getByRole('main'))).toContain(formatMoney(lateC, language))
    const shown = await textOf(page.getByRole('main'))
    // Both the agreed and the list price must be on the page: for Salma these are 540.00 and
    // 600.00.
    const amounts = [...yassine!, ...salma!].flatMap(({ priceC, listC }) => [priceC, listC])
    for (const amountC of amounts) expect(shown).toContain(formatMoney(amountC, language))
    await expectOpenToAll(page)

    // Expects the focus on the button that adds a student and leaves it on the one that enrols, so
    // that an Enter can follow directly.
    async function addChild(name: string) {
      await reaches('people:family.students.add')
      await press('Enter')
      await page.keyboard.type(name)
      await press('Enter')
      await reaches('people:student.enrol')
    }
    // Takes the amount due at the start, checks that the dialog shows it, and writes the enrolment
    // with Enter. Escape then declines to go on to the payment and brings the focus back to the
    // enrol button.
    async function confirm(startC: number) {
      await reaches('people:enrol.confirm.yes')
      await expect.poll(() => textOf(dialog())).toContain(formatMoney(startC, language))
      await expectOpenToAll(page)
      await readAmount(mainButton('people:enrol.confirm.yes'))
      await press('Enter')
      await reaches('people:enrol.written.pay')
      await press('Escape')
      await reaches('people:student.enrol')
    }
  })

  test('somebody who has that phone already is shown before anything is saved', async () => {
    const [known, phone1] = words.known
    // The phone is stored as +212661020304 but typed as 0661020304, so the search has to treat
    // both forms as one number.
    const typed = phone1.replace('+212', '0')
    const [close, other] = words.namesake
    const family = { id: null, name: known, nameAlt: null, phone1, phone2: null }
    await desk.write('people.saveFamily', family)
    await open('#/families')
    await page.getByRole('searchbox').pressSequentially(typed)
    // The number typed in the search is carried into the new family, which is why the warning can
    // speak of the same phone though only a name is filled in.
    await press('Control+n')
    const name = page.getByLabel(t('people:person.parentName'))
    await name.fill(close)
    await press('Enter')
    const warning = page.getByRole('region', { name: t('people:similar.title') })
    // innerText is read from a single list item, so a second likeness would make this fail. Any
    // white space may stand between the name and the reason.
    expect(await warning.getByRole('listitem').innerText()).toMatch(
      new RegExp(`${known}\\s+${t('people:similar.samePhone')}`),
    )
    await expectOpenToAll(page)
    await name.fill(other)
    // The warning belongs to the name it was given for and goes when that changes. The search
    // still finds one family, so the first Enter saved nothing.
    await warning.waitFor({ state: 'detached' })
    expect(await desk.call('people.search', { query: typed })).toHaveLength(1)

    // The new name is checked in its turn, and only the explicit button saves it, after which two
    // families share the phone.
    await press('Enter')
    await button('people:similar.saveAnyway').press('Enter')
    await page.getByRole('heading', { name: other }).waitFor()
    expect(await desk.call('people.search', { query: typed })).toHaveLength(2)
  })

  test('a group is changed, a subject dropped, and an end typed and taken back', async () => {
    const { payer, students } = await addAdult('Souad Kabbaj')
    await enrol(students[0]!.id, offers.maths, [groups.maths], 350_00)
    await enrol(students[0]!.id, offers.pack, [groups.maths, groups.french], 600_00)
    await open(`#/families/${payer.id}`)
    // Read afresh at each call, since each act changes them. The pack was enrolled last and comes
    // first: index 0 is the pack, 1 is maths.
    const enrolments = async () =>
      (await desk.call('people.getFamily', { payerId: payer.id })).students[0]!.enrolments
    // Opens the menu of one enrolment and picks an act. Several items may bear the same text, and
    // first() then takes the topmost; for the pack, the first of its groups is the one found
    // ended.
    const choose = async (offer: string, act: TextKey) => {
      const item = page.getByRole('article', { name: offer, exact: true })
      await item.getByRole('button').press('Enter')
      await page
        .getByRole('menuitem', { name: t(act) })
        .first()
        .press('Enter')
      await dialog().waitFor()
      await expectOpenToAll(page)
    }
    // The dialog goes once the write has been answered, so a read after this sees its result.
    const send = async () => {
      await press('Enter')
      await dialog().waitFor({ state: 'detached' })
    }

    // It was joined today, so tomorrow is the first day on which it can be left.
    await choose(words.maths, 'people:enrolment.actions.changeGroup')
    await page.getByRole('radio', { name: 'B' }).press('Space')
    await send()
    // The old group keeps today as its last day and the new one starts tomorrow, so no day is left
    // out or counted twice.
    expect((await enrolments())[1]!.groups).toMatchObject([
      { groupId: groups.maths, lastDate: today },
      { groupId: groups.evening, fromDate: addDays(today, 1), lastDate: null },
    ])
    // After the dialog the focus must be back on the enrolment it was opened from.
    expect(await focused(page)).toContain(words.maths)

    await choose(words.pack, 'people:enrolment.actions.dropSubject')
    await send()
    expect((await enrolments())[0]!.groups).toMatchObject([{ lastDate: today }, { lastDate: null }])

    const later = addDays(today, 20)
    await choose(words.maths, 'people:enrolment.actions.end')
    await page.getByLabel(t('people:action.lastDate')).fill(later)
    await send()
    // An end 20 days ahead is only a date: the enrolment stays active, and its menu then offers to
    // correct the end.
    expect((await enrolments())[1]).toMatchObject({ status: 'active', lastDate: later })
    await choose(words.maths, 'people:enrolment.actions.fixEnd')
    await button('people:action.fixEnd.takeBack').press('Enter')
    await dialog().waitFor({ state: 'detached' })
    expect((await enrolments())[1]).toMatchObject({ status: 'active', lastDate: null })
  })

  test('a group whose answer was lost is added by the next try, and once', async () => {
    const { payer, students } = await addAdult('Souad Kabbaj')
    await enrol(students[0]!.id, offers.pack, [groups.maths], 600_00)
    await open(`#/families/${payer.id}`)
    await page.getByRole('article', { name: words.pack }).getByRole('button').click()
    await page.getByRole('menuitem', { name: t('people:enrolment.actions.addGroup') }).click()
    // check() needs exactly one match, so this also shows that only the French group is left to
    // choose.
    await page.getByRole('radio').check()

    // The handlers have done their work before onTheWay is asked, so the group is written and only
    // the answer turns into a failure.
    desk.onTheWay = (channel, result) =>
      channel === 'enrolment.addGroup' ? fail('internal') : result
    await press('Enter')
    // The group appears behind the dialog although the answer failed, which shows that the write
    // was made before the second try starts.
    await page.locator('article').getByText('F', { exact: true }).waitFor()
    desk.onTheWay = (_, result) => result
    await mainButton('people:action.add.yes').click()
    await dialog().waitFor({ state: 'detached' })
    const [adult] = (await desk.call('people.getFamily', { payerId: payer.id })).students
    // Group A from the start and F from the two tries together; a third would mean that the retry
    // wrote again.
    expect(adult!.enrolments[0]!.groups).toHaveLength(2)
  })

  test('neither a held Enter nor a double click confirms what nobody has read', async () => {
    const { payer } = await addAdult('Omar Tazi')
    await open(`#/families/${payer.id}`)
    await page.getByRole('heading', { name: 'Omar Tazi', level: 1 }).waitFor()
    const confirm = mainButton('people:enrol.confirm.yes')
    await button('people:student.enrol').press('Enter')
    await page.keyboard.type(words.typed.physics)
    await press('Enter')

    // This press goes on to the confirmation and isn't released. Each further down of a held key
    // is sent as a repeat, and none of the five may confirm, even after the amount has been read.
    await page.keyboard.down('Enter')
    await readAmount(confirm)
    for (let repeat = 0; repeat < 5; repeat += 1) await page.keyboard.down('Enter')
    await page.keyboard.up('Enter')
    await button('people:enrol.confirm.back').click()

    await mainButton('people:enrol.next').click()
    await readAmount(confirm)
    const { x, y, width, height } = (await confirm.boundingBox())!
    await page.mouse.move(x + width / 2, y + height / 2)
    // A clickCount of 2 makes this the second click of a double click, as if the first had fallen
    // on the button that led here.
    await page.mouse.down({ clickCount: 2 })
    await page.mouse.up({ clickCount: 2 })
    // There is no way back from a write, made or under way.
    await button('people:enrol.confirm.back').click()
    await mainButton('people:enrol.next').waitFor()
    const { students } = await desk.call('people.getFamily', { payerId: payer.id })
    expect(students).toMatchObject([{ enrolments: [] }])
    await press('Escape')
  })

  test('half a date, or a day that doesn’t exist, never passes for no date', async () => {
    const { payer } = await addAdult('Omar Tazi')
    await open(`#/families/${payer.id}`)
    await button('people:student.enrol').press('Enter')
    await page.keyboard.type(words.typed.physics)
    await press('Enter')
    await button('people:enrol.paid.open').click()
    const paidUntil = page.getByLabel(t('people:enrol.paid.label'))
    const invalid = page.getByText(t('common:form.invalid'))

    // The first is 30 November without a year, the second 31 November of the current year, a day
    // no calendar has.
    for (const typed of ['3011', `3111${today.slice(0, 4)}`]) {
      // A refusal puts the focus in the field, so it is left first and the second date is typed
      // from a fresh entry.
      await paidUntil.blur()
      await paidUntil.pressSequentially(typed)
      await mainButton('people:enrol.next').click()
      await invalid.waitFor()
      expect(await focused(page)).toBe(await paidUntil.getAttribute('id'))
    }

    await paidUntil.fill(today)
    await invalid.waitFor({ state: 'detached' })
    await press('Enter')
    // The note appears only if the date went along to the confirmation.
    await page.getByText(t('people:enrol.confirm.paidUntilNote')).waitFor()
  })

  test('a refused enrolment can be chosen anew, and one whose answer was lost is written once', async () => {
    const { payer, students } = await addAdult('Hicham Amrani')
    await enrol(students[0]!.id, offers.physics, [groups.physics], 250_00)
    await open(`#/families/${payer.id}`)
    await page.getByRole('heading', { name: 'Hicham Amrani', level: 1 }).waitFor()
    await button('people:student.enrol').press('Enter')
    await page.keyboard.type(words.typed.physics)
    await press('Enter', 'Enter')
    // The student already takes physics, so the confirmation refuses and offers the way back in
    // place of a yes.
    await reaches('people:enrol.confirm.back')
    await press('Enter')
    await page.keyboard.type(words.typed.french)
    await press('Enter', 'Enter')
    await reaches('people:enrol.confirm.yes')
    await readAmount(mainButton('people:enrol.confirm.yes'))

    // The page behind is read again too, and fails as well.
    desk.onTheWay = () => fail('internal')
    await press('Enter')
    await page.getByText(t('errors:internal')).first().waitFor()
    desk.onTheWay = (_, result) => result
    // The same dialog sends again. The list below must hold French once, beside the physics
    // enrolled before.
    await press('Enter')
    await reaches('people:enrol.written.pay')
    const [adult] = (await desk.call('people.getFamily', { payerId: payer.id })).students
    expect(adult!.enrolments).toMatchObject([
      { offerId: offers.french },
      { offerId: offers.physics },
    ])
    await press('Escape')
  })
})

/**
 * An offer with items is a pack, one without is a subject. The new id is read from the end of the
 * returned list, so calls must not overlap. The price holds from today, the day on which enrol
 * starts.
 */
async function addOffer(nameFr: string, nameAr: string, amountC: number, items: number[] = []) {
  const kind = items.length > 0 ? ('pack' as const) : ('subject' as const)
  const offer = { id: null, categoryId: 1, kind, items, chooseN: null, archived: false }
  const { offers: all } = await desk.write('catalogue.saveOffer', { ...offer, nameFr, nameAr })
  const offerId = all.at(-1)!.id
  await desk.write('catalogue.setOfferPrice', { offerId, validFrom: today, amountC })
  return offerId
}

async function addGroup(offerId: number, name: string) {
  // Times are minutes since midnight: 1020 is 17:00 and 1110 is 18:30. All groups share this slot,
  // and a student can still be in A and F together.
  const slots = [{ weekday: 3, startMin: 17 * 60, endMin: 18 * 60 + 30 }]
  const group = { id: null, offerId, name, room: null, slots, archived: false }
  return (await desk.write('catalogue.saveGroup', group)).groups.at(-1)!.id
}

/** An adult: one write makes a student and a payer. */
const addAdult = (name: string) =>
  desk.write('people.saveStudent', { id: null, payerId: null, name, nameAlt: null, phone: null })

/**
 * No reason is given, so the tests pass the full list price as the amount.
 */
const enrol = (studentId: number, offerId: number, groupIds: number[], amountC: number) =>
  desk.write('enrolment.create', {
    studentId,
    offerId,
    startDate: today,
    groupIds,
    amountC,
    reasonId: null,
  })

/**
 * Takes the first family found, so the name must be found in one family only; with no match it
 * throws.
 */
async function familyOf(payerName: string): Promise<Family> {
  const [found] = await desk.call('people.search', { query: payerName })
  return desk.call('people.getFamily', { payerId: found!.payer.id })
}
