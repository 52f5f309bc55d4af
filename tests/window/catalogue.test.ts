/*
 * Drives the catalogue page from a browser page, once for each language, and checks what the
 * window shows against what the desk answers. Before each test, beforeEach prepares a centre and
 * leaves the page on the families list; a test then writes the records it needs through `desk`,
 * enters the catalogue with `open`, and acts mainly by keyboard. The helpers share `desk` and
 * `page`, so they work only once beforeEach has run. They look controls up by their translated
 * names, and wait for focus or text before the next key is sent, because a key goes to whatever
 * has the focus.
 */
import type { Locator, Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'

import { addDays } from '../../src/shared/dates.ts'
import { fail } from '../../src/shared/errors.ts'
import { formatAmount } from '../../src/shared/formats.ts'
import { LANGUAGES } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'
import { readAmount } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { PASSWORD, startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

/**
 * User ids for `auth.login`. They depend on beforeEach creating the secretary right after the
 * centre's admin.
 */
const [ADMIN, SECRETARY] = [1, 2]
/**
 * Spread into what is saved: a null id asks for a new record, not a change to an existing one.
 */
const CURRENT = { id: null, archived: false }

describe.each(LANGUAGES)('in %s', (language) => {
  const t = textsIn(language)
  let desk: Desk
  let page: Page

  /** A centre at work that has nothing to teach yet, with its admin at the desk. */
  beforeEach(async () => {
    desk = openDesk()
    await startCentre(desk)
    await desk.write('auth.createSecretary', { name: 'Samira Alami', password: PASSWORD })
    await desk.write('settings.setPaymentMethods', { cheque: true, transfer: false })
    await desk.write('cash.start', { openingC: 0 })
    page = await pages.show('#/families', desk, { language, width: 1024, height: 640 })
  })

  /** The window stays open all day: a page is read again when somebody comes back to it. */
  const open = async (address = '#/catalogue') => {
    // The families list has a search box and the catalogue has none, so its coming and going shows
    // which page is drawn. The detour matters: setting the hash to the value it already has fires
    // no event, and the page would not be read again.
    const elsewhere = page.getByRole('searchbox')
    await goTo('#/families')
    await elsewhere.waitFor()
    await goTo(address)
    await elsewhere.waitFor({ state: 'detached' })
  }
  // Changes the hash alone, so the window is not reloaded and keeps its state, as it does when
  // somebody follows a link.
  const goTo = (address: string) => page.evaluate((hash) => void (location.hash = hash), address)
  const button = (key: TextKey) => page.getByRole('button', { name: t(key) })
  // Dialogs can be stacked, as when a missing subject is added from inside a pack, and both then
  // hold a field of this name. The last one belongs to the dialog on top.
  const field = (key: TextKey) => page.getByRole('textbox', { name: t(key) }).last()
  const list = (key: TextKey) => page.getByRole('combobox', { name: t(key) })
  const row = (text: string) => page.getByRole('row').filter({ hasText: text })
  // Takes the topmost dialog. Waiting for it to be detached therefore waits until no dialog at all
  // is left.
  const dialog = () => page.getByRole('dialog').last()
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  const typeInto = async (key: TextKey, text: string) => {
    await tabTo(field(key))
    await page.keyboard.type(text)
  }
  // Waits until the focus arrives instead of looking once, since it moves only after a save has
  // been answered or a dialog drawn.
  const hasFocus = (target: Locator) => target.and(page.locator(':focus')).waitFor()
  const openTab = async (key: TextKey) => {
    const tabs = page.getByRole('navigation', { name: t('catalogue:tabs.label') })
    await tabTo(tabs.getByRole('link', { name: t(key) }), 'Shift+Tab')
    await press('Enter')
    // Without this wait the next step could find its button on the tab being left.
    await tabs.locator('[aria-current=page]', { hasText: t(key) }).waitFor()
  }
  // Returns a locator that has waited for nothing yet: pressing a key on an item waits for it, but
  // reading all the texts does not, so `offered` waits first. The row must hold a single button,
  // or the locator is refused as ambiguous.
  const menuOf = async (text: string) => {
    await row(text).getByRole('button').press('Enter')
    return page.getByRole('menuitem')
  }

  // The centre has no category before this, so the new one gets id 1, which `addSubject` relies
  // on.
  const addCategory = () =>
    desk.write('catalogue.saveCategory', { ...CURRENT, nameFr: 'Lycée', nameAr: null })

  async function addSubject(nameFr: string) {
    await addCategory()
    // The day comes from the desk, whose clock can be put forward, and not from the clock of the
    // test run.
    const { bizDate: today } = await desk.call('app.status', {})
    const subject = { kind: 'subject' as const, categoryId: 1, items: [], chooseN: null }
    const names = { ...CURRENT, nameFr, nameAr: null }
    const { offers } = await desk.write('catalogue.saveOffer', { ...subject, ...names })
    // Relies on the answer listing the newest offer last.
    const offerId = offers.at(-1)!.id
    // Amounts are counted in hundredths: 300_00 is a price of 300.
    await desk.write('catalogue.setOfferPrice', { offerId, validFrom: today, amountC: 300_00 })
    return { offerId, today }
  }

  test('a first price whose answer was lost keeps its day for the next try', async () => {
    await addCategory()
    await open()
    await button('catalogue:offers.new').click()
    await list('catalogue:offers.form.category').selectOption('Lycée')
    await field('catalogue:offers.form.nameFr').fill('Maths')
    await field('catalogue:offers.form.nameFr').press('Enter')
    await field('catalogue:prices.amountField').fill('350')

    // The hook is handed a result that already exists, so the price is written and only its answer
    // turns into a failure.
    desk.onTheWay = (channel, result) =>
      channel === 'catalogue.setOfferPrice' ? fail('internal') : result
    await press('Enter')
    // The row behind the dialog shows 350 although the dialog was told of a failure: the price did
    // get through.
    await page.locator('main tr', { hasText: '350' }).waitFor()
    // Put back before the second try, which would otherwise fail like the first.
    desk.onTheWay = (_, result) => result
    await press('Enter')
    await dialog().waitFor({ state: 'detached' })
    const { offers } = await desk.call('catalogue.get', {})
    // Arrays must match in length too, so a second price left by the retry would fail here as well
    // as a different day.
    expect(offers[0]!.prices).toMatchObject([{ validFrom: '2026-09-01' }])
  })

  test('a whole catalogue is typed in from nothing, by keyboard alone', async () => {
    await open()
    const { keyboard } = page
    await expectOpenToAll(page)

    // The list of categories is empty: its last entry makes the first one.
    await tabTo(button('catalogue:offers.new'))
    await press('Enter')
    await hasFocus(list('catalogue:offers.form.category'))
    await press('ArrowDown')
    await hasFocus(field('catalogue:categories.form.nameFr'))
    await keyboard.type('Lycée')
    await press('Tab')
    await keyboard.type('الثانوي')
    await expectOpenToAll(page)
    await press('Enter')
    await hasFocus(list('catalogue:offers.form.category'))
    await typeInto('catalogue:offers.form.nameFr', 'Maths')
    await press('Enter')
    await hasFocus(field('catalogue:prices.amountField'))
    await keyboard.type('350')
    await press('Enter')
    // The next Enter is pressed with no tabbing in between, so it opens the second offer only if
    // the focus has come back to this button.
    await hasFocus(button('catalogue:offers.new'))

    // A pack needs a subject that is missing, and whose price can wait.
    await press('Enter')
    await tabTo(list('catalogue:offers.form.kind'))
    // Three steps down the list of kinds end on the one stored as `pack_choice`.
    await press('ArrowDown', 'ArrowDown', 'ArrowDown')
    await typeInto('catalogue:offers.form.nameFr', 'Deux matières')
    await press('Enter')
    await hasFocus(page.getByRole('checkbox', { name: 'Maths' }))
    await press('Space')
    await tabTo(button('catalogue:spot.new.subject'))
    await press('Enter')
    await typeInto('catalogue:offers.form.nameFr', 'Physique')
    await press('Enter')
    await hasFocus(field('catalogue:prices.amountField'))
    // Leaves the price step only. Physique was saved by the Enter before it, and stays with a null
    // price.
    await press('Escape')
    const physics = page.getByRole('checkbox', { name: 'Physique' })
    await hasFocus(physics)
    // The new subject comes back already ticked; with Maths ticked by hand, the pack gets items 1
    // and 2.
    expect(await physics.isChecked()).toBe(true)
    await press('Enter')
    await hasFocus(field('catalogue:prices.amountField'))
    // The comma is a decimal mark: 600,50 is stored as 60050 hundredths.
    await keyboard.type('600,50')
    await press('Enter')
    await hasFocus(button('catalogue:offers.new'))
    await expectOpenToAll(page)

    await openTab('catalogue:tabs.groups')
    await tabTo(button('catalogue:groups.new'))
    await press('Enter')
    await hasFocus(list('catalogue:groups.form.offer'))
    await press('ArrowDown')
    await typeInto('catalogue:groups.form.name', 'Groupe A')
    await tabTo(button('catalogue:groups.form.addSlot'))
    await press('Enter')
    await hasFocus(list('catalogue:groups.form.day'))
    await press('ArrowDown')
    // A bare hour is enough: 18 is read as 18:00, stored as 18 × 60 = 1080 minutes.
    await typeInto('catalogue:groups.form.start', '18')
    // Read as 17:30, or 1050 minutes, which is before the start at 1080, so the form must refuse
    // it.
    await typeInto('catalogue:groups.form.end', '1730')
    await press('Enter')
    await page.getByText(t('common:form.invalid')).waitFor()
    // The refusal leaves the focus in the end field. Selecting its text makes 2400 replace 1730
    // instead of being added to it; 24:00 is a valid end, stored as 1440.
    await press('Control+a')
    await keyboard.type('2400')
    await expectOpenToAll(page)
    await press('Enter')
    // Nobody teaches here yet.
    await hasFocus(list('catalogue:groups.teacherDialog.field'))
    await press('ArrowDown')
    await hasFocus(field('catalogue:teachers.form.name'))
    await keyboard.type('Karim Tazi')
    await press('Tab')
    // The space, hyphen and dots are dropped on saving, as the stored number at the end shows.
    await keyboard.type('+212 6-12.34.56.78')
    await press('Enter')
    await hasFocus(list('catalogue:groups.teacherDialog.field'))
    await press('Enter')
    await hasFocus(button('catalogue:groups.new'))
    expect(await textOf(row('Groupe A'))).toContain('18:00–24:00')
    await expectOpenToAll(page)

    await openTab('catalogue:tabs.reasons')
    await tabTo(button('catalogue:reasons.new'))
    await press('Enter')
    await typeInto('catalogue:reasons.form.labelFr', 'Fratrie')
    await tabTo(page.getByRole('radio').first())
    // Arrow keys both move and choose within a group of radio buttons; two steps reach the choice
    // that takes a percentage.
    await press('ArrowDown', 'ArrowDown')
    // Stored in hundredths of a percent: 12,5 % becomes 1250, and the fixed amount stays null.
    await typeInto('catalogue:reasons.form.percentField', '12,5 %')
    await press('Enter')
    await hasFocus(button('catalogue:reasons.new'))
    await expectOpenToAll(page)

    for (const [tab, add, name] of [
      ['cash:kinds.tab', 'cash:kinds.new', 'Loyer'],
      ['catalogue:tabs.banks', 'catalogue:banks.new', 'CIH'],
    ] as const) {
      await openTab(tab)
      await tabTo(button(add))
      await press('Enter')
      // Taken by position because the two dialogs name their field differently.
      await hasFocus(dialog().getByRole('textbox').first())
      await keyboard.type(name)
      await press('Enter')
      await hasFocus(button(add))
    }
    await expectOpenToAll(page)

    // Fields left out here are ignored, but the length and order of each list count. The ids 1 and
    // 2 in `items` are Maths and Physique, in the order they were saved.
    expect(await desk.call('catalogue.get', {})).toMatchObject({
      categories: [{ nameFr: 'Lycée', nameAr: 'الثانوي' }],
      offers: [
        { kind: 'subject', nameFr: 'Maths', priceC: 350_00 },
        { kind: 'subject', nameFr: 'Physique', categoryId: 1, priceC: null },
        { kind: 'pack_choice', nameFr: 'Deux matières', items: [1, 2], priceC: 600_50 },
      ],
      groups: [
        { name: 'Groupe A', teacherId: 1, slots: [{ weekday: 2, startMin: 1080, endMin: 1440 }] },
      ],
      teachers: [{ name: 'Karim Tazi', phone: '+212612345678' }],
      reasons: [{ use: 'price', labelFr: 'Fratrie', suggestC: null, suggestBp: 1250 }],
      expenseKinds: [{ labelFr: 'Loyer' }],
      banks: [{ labelFr: 'CIH' }],
    })
  })

  test('Escape in the middle of a slow save leaves the next item alone', async () => {
    await addCategory()
    const answered = Promise.withResolvers<void>()
    desk.onTheWay = async (channel, result) => {
      if (channel !== 'catalogue.saveOffer') return result
      // The hook removes itself before it waits, so only the first save is held back and the one
      // for Biologie passes straight through.
      desk.onTheWay = (_, other) => other
      await answered.promise
      return result
    }
    await open()
    await button('catalogue:offers.new').press('Enter')
    await field('catalogue:offers.form.nameFr').fill('Chimie')
    await press('Enter')
    // Escape must fall while the save is under way, and the busy button is the sign of it.
    await page.locator('[type=submit][aria-busy=true]').waitFor()
    await press('Escape')
    await dialog().waitFor({ state: 'detached' })
    await button('catalogue:offers.new').press('Enter')
    await field('catalogue:offers.form.nameFr').fill('Biologie')
    answered.resolve()
    // The notice proves that the late answer has been handled. Reading the field before that would
    // pass whatever the answer did to it.
    await page.getByText(t('catalogue:offers.form.saved')).waitFor()
    expect(await field('catalogue:offers.form.nameFr').inputValue()).toBe('Biologie')

    await press('Enter')
    await hasFocus(field('catalogue:prices.amountField'))
    await page.keyboard.type('200')
    await press('Enter')
    await dialog().waitFor({ state: 'detached' })
    const { offers } = await desk.call('catalogue.get', {})
    // Chimie was saved despite Escape, but its dialog closed before the price step, so it has no
    // price.
    expect(offers).toMatchObject([
      { nameFr: 'Chimie', priceC: null },
      { nameFr: 'Biologie', priceC: 200_00 },
    ])
  })

  test('archiving takes the row away and leaves the focus where it stood', async () => {
    await addSubject('Latin')
    await open()
    await (await menuOf('Latin')).first().press('Enter')
    await tabTo(page.getByRole('checkbox', { name: t('catalogue:offers.form.archived') }))
    await press('Space', 'Enter')
    await row('Latin').waitFor({ state: 'detached' })
    await page.getByText(t('catalogue:offers.form.saved')).waitFor()
    // The button that opened the menu went away with its row, so the focus has to land on the
    // region around the list.
    await hasFocus(page.getByRole('region', { name: t('catalogue:tabs.offers') }))

    await page.getByRole('checkbox', { name: t('catalogue:showArchived') }).press('Space')
    expect(await textOf(row('Latin'))).toContain(t('catalogue:archived'))
    await expectOpenToAll(page)
  })

  test('a group opened inside an enrolment is chosen there at once', async () => {
    const { offerId } = await addSubject('Anglais')
    const student = { id: null, payerId: null, name: 'Yasmine Alaoui', nameAlt: null, phone: null }
    const { payer } = await desk.write('people.saveStudent', student)
    await open(`#/families/${payer.id}`)

    await tabTo(button('people:student.enrol'))
    await press('Enter')
    await page.keyboard.type('angl')
    await page.getByRole('option', { name: 'Anglais' }).waitFor()
    await press('Enter')
    await tabTo(button('catalogue:spot.new.group'))
    await press('Enter')
    await hasFocus(field('catalogue:groups.form.name'))
    await page.keyboard.type('Groupe du soir')
    await expectOpenToAll(page)
    await press('Enter')
    await hasFocus(list('catalogue:groups.teacherDialog.field'))
    // Declines only the choice of a teacher: the group was saved by the Enter before.
    await press('Escape')

    const group = page.getByRole('radio', { name: 'Groupe du soir' })
    await hasFocus(group)
    expect(await group.isChecked()).toBe(true)
    await press('Enter')
    await readAmount(button('people:enrol.confirm.yes'))
    await button('people:enrol.confirm.yes').press('Enter')
    await page.getByText(t('people:enrol.written.title')).waitFor()
    const { groups } = await desk.call('catalogue.get', {})
    // One attending shows that the enrolment was written into this new group.
    expect(groups.at(-1)).toMatchObject({ offerId, name: 'Groupe du soir', attending: 1 })
  })

  test('a fee is owed as soon as it is saved, and the sidebar counts the family', async () => {
    const { offerId, today } = await addSubject('Dessin')
    const group = { ...CURRENT, offerId, name: 'D', room: null, slots: [] }
    const groupId = (await desk.write('catalogue.saveGroup', group)).groups.at(-1)!.id
    await desk.write('settings.setRegistrationFee', { yearStartMonth: 9 })
    const student = { id: null, payerId: null, name: 'Omar Tazi', nameAlt: null, phone: null }
    const { students } = await desk.write('people.saveStudent', student)
    const reason = { use: 'price' as const, labelFr: 'Bourse', labelAr: null }
    await desk.write('catalogue.saveReason', {
      ...CURRENT,
      ...reason,
      suggestC: null,
      suggestBp: null,
    })
    // A price of nothing leaves only the fee to pay.
    await desk.write('enrolment.create', {
      studentId: students[0]!.id,
      offerId,
      groupIds: [groupId],
      startDate: today,
      amountC: 0,
      reasonId: 1,
    })
    await open()
    const unpaid = page.getByRole('link', { name: t('shell:nav.unpaid') })
    // The starting point: with nothing to pay for the subject, nobody is late until the fee is
    // saved.
    expect((await desk.call('dues.unpaid', {})).late).toEqual([])

    const items = await menuOf('Dessin')
    await items.filter({ hasText: t('catalogue:offers.menu.fees') }).press('Enter')
    await hasFocus(field('catalogue:fees.amountField'))
    await page.keyboard.type('100')
    await press('Enter')
    await dialog().getByText(t('catalogue:fees.saved')).waitFor()
    await press('Escape')
    // Reading the text does not wait, and the sidebar catches up in its own time after the save,
    // so it is read repeatedly.
    await expect.poll(() => unpaid.innerText()).toContain('1')
  })

  test('a price changes on its day, not before', async () => {
    const { today } = await addSubject('Espagnol')
    await open()
    const openPrices = async () => {
      const items = await menuOf('Espagnol')
      await items.filter({ hasText: t('catalogue:offers.menu.changePrice') }).press('Enter')
      await hasFocus(field('catalogue:prices.amountField'))
    }
    // Turns the listed prices into state names, in the order shown. An entry with no known state
    // gives undefined and fails the comparison.
    const states = async () =>
      (await dialog().getByRole('listitem').allInnerTexts()).map((text) =>
        STATES.find((state) => text.includes(t(`catalogue:prices.${state}`))),
      )
    await openPrices()
    await page.keyboard.type('350')
    await dialog().getByLabel(t('catalogue:prices.fromField')).fill(addDays(today, 2))
    await press('Enter')
    await dialog().getByText(t('catalogue:prices.saved')).waitFor()
    await expectOpenToAll(page)
    await press('Escape')

    // One round for each night. The new price starts two days ahead: after the first night 300
    // still holds and 350 is coming, after the second 350 is in force, and the third changes
    // nothing more.
    for (const [amountC, ...expected] of [
      [300_00, 'coming', 'inForce'],
      [350_00, 'inForce', 'past'],
      [350_00, 'inForce', 'past'],
    ] as const) {
      desk.sleep()
      await open()
      await row('Espagnol').getByText(formatAmount(amountC)).waitFor()
      await openPrices()
      expect(await states()).toEqual(expected)
      await press('Escape')
    }
  })

  test('the secretary changes what the admin lets her change', async () => {
    const { offerId } = await addSubject('Biologie')
    const group = { ...CURRENT, offerId, name: 'Groupe A', room: null, slots: [] }
    await desk.write('catalogue.saveGroup', group)
    await desk.write('settings.setRegistrationFee', { yearStartMonth: 9 })
    const sit = async (userId: number) => {
      await desk.call('auth.logout', {})
      // The login form must be there before the next login, or the wait for the navigation below
      // could be met by the previous user's window.
      await button('auth:login.submit').waitFor()
      await desk.call('auth.login', { userId, password: PASSWORD })
      await page.getByRole('navigation').first().waitFor()
      // Asks for the banks tab whoever sits down. The secretary has no such tab, and the checks
      // below find her on the offers instead.
      await goTo('#/catalogue?tab=banks')
    }
    const offered = async (text: string) => {
      const menu = await menuOf(text)
      await menu.first().waitFor()
      const items = await menu.allInnerTexts()
      await press('Escape')
      return items
    }

    await sit(SECRETARY)
    await page.getByText(t('catalogue:rights.secretaryOff')).waitFor()
    // Counting does not wait, so a zero means something only because the text awaited above shows
    // that the page is drawn.
    expect(await button('catalogue:offers.new').count()).toBe(0)
    expect(await page.getByRole('link', { name: t('catalogue:tabs.banks') }).count()).toBe(0)
    // The whole menu is compared, in order: with the right off she can look at prices but is
    // offered neither editing nor a price change.
    expect(await offered('Biologie')).toEqual([
      t('catalogue:offers.menu.seePrices'),
      t('catalogue:offers.menu.fees'),
    ])
    await openTab('catalogue:tabs.groups')
    expect(await offered('Groupe A')).toEqual([
      t('catalogue:groups.menu.edit'),
      t('catalogue:groups.menu.teacher'),
    ])
    await expectOpenToAll(page)

    await sit(ADMIN)
    await page.getByRole('switch').press('Space')
    await page.getByText(t('catalogue:rights.nowOn')).waitFor()
    expect(await page.getByRole('switch').isChecked()).toBe(true)

    await sit(SECRETARY)
    await page.getByText(t('catalogue:rights.secretaryOn')).waitFor()
    await button('catalogue:offers.new').waitFor()
    // With the right on, editing and changing the price take the place of seeing prices; fees are
    // offered either way.
    expect(await offered('Biologie')).toEqual([
      t('catalogue:offers.menu.edit'),
      t('catalogue:offers.menu.changePrice'),
      t('catalogue:offers.menu.fees'),
    ])
  })
})

/**
 * May stand below the tests because it is read only when one runs, after the whole module has been
 * evaluated. Reading it directly in the describe body would throw.
 */
const STATES = ['coming', 'inForce', 'past'] as const
