import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'

import { formatMoney } from '../../src/renderer/src/i18n/formats.ts'
import { i18n } from '../../src/renderer/src/i18n/i18n.ts'
import type { Family } from '../../src/shared/answers/people.ts'
import { addDays } from '../../src/shared/dates.ts'
import type { Language } from '../../src/shared/types/limits.ts'
import { Desk } from './desk.ts'
import { barriers, focused, Pages } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { type TextKey, textsIn } from './texts.ts'

let pages: Pages
let desk: Desk
let today: string
let offers: Record<'maths' | 'french' | 'physics' | 'pack', number>
let groups: Record<'maths' | 'evening' | 'french', number>

/** A centre with a few offers, and its admin at the desk. */
beforeAll(async () => {
  pages = await Pages.open()
  desk = new Desk(pages)
  await desk.write('setup.createAdmin', { name: 'Hind Berrada', password: 'atlas 1998' })
  await desk.call('setup.confirmRecoverySheet', {})
  await desk.write('cash.start', { openingC: 0 })
  await desk.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  today = (await desk.call('app.status', {})).bizDate
  const category = { id: null, nameFr: 'Collège', nameAr: 'الإعدادي', archived: false }
  await desk.write('catalogue.saveCategory', category)

  const maths = await addOffer('Mathématiques', 'الرياضيات', 350_00)
  const french = await addOffer('Français', 'الفرنسية', 300_00)
  const physics = await addOffer('Physique', 'الفيزياء', 250_00)
  const pack = await addOffer('Deux matières', 'مادتان', 600_00, [maths, french])
  offers = { maths, french, physics, pack }
  await desk.write('catalogue.setOfferFee', { offerId: pack, validFrom: today, amountC: 200_00 })
  groups = {
    maths: await addGroup(maths, 'A'),
    evening: await addGroup(maths, 'B'),
    french: await addGroup(french, 'F'),
  }
  await addGroup(physics, 'P')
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
afterAll(async () => {
  await pages.close()
  await desk.close()
})

test.each<[Language, { parent: string; physics: string; pack: string }]>([
  ['fr', { parent: 'Karima Bennani', physics: 'phys coll', pack: 'deux' }],
  ['ar', { parent: 'خديجة التازي', physics: 'فيزياء', pack: 'مادتان' }],
])('a new family is enrolled by keyboard alone in %s', async (language, typed) => {
  const t = i18n.getFixedT(language, 'people')
  const page = await pages.show('#/families', desk, { language, width: 1024, height: 640 })
  const { keyboard } = page
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  const dialog = page.getByRole('dialog')

  await keyboard.type(typed.parent)
  await page.getByText(t('families.none')).waitFor()
  await expectOpenToAll(page)
  await keyboard.press('Control+n')
  await dialog.waitFor()
  await expectOpenToAll(page)
  await keyboard.press('Enter')

  // Each step leaves the focus on the next.
  await addChild(`Yassine ${language}`)
  await keyboard.press('Enter')
  await keyboard.type(typed.physics)
  await expectOpenToAll(page)
  await keyboard.press('Enter')
  await keyboard.press('Enter')
  await confirm(250_00)

  await tabTo(button(t('family.students.add')), 'Shift+Tab')
  await addChild(`Salma ${language}`)
  await keyboard.press('Enter')
  await keyboard.type(typed.pack)
  await keyboard.press('Enter')
  await keyboard.press('ArrowDown')
  await tabTo(page.getByRole('combobox', { name: t('enrol.reason') }))
  await keyboard.press('ArrowDown')
  await keyboard.press('Enter')
  await confirm(540_00 + 200_00)

  const family = await familyOf(typed.parent)
  const [yassine, salma] = family.students.map(({ enrolments }) => enrolments)
  expect(yassine).toMatchObject([{ offerId: offers.physics, priceC: 250_00, reasonId: null }])
  expect(salma).toMatchObject([
    { offerId: offers.pack, priceC: 540_00, reasonId: 1, groups: [{ groupId: groups.maths }] },
  ])
  const { lateC } = await desk.call('dues.ofPayer', { payerId: family.payer.id })
  await expect.poll(() => textOf(page.getByRole('main'))).toContain(formatMoney(lateC, language))
  const shown = await textOf(page.getByRole('main'))
  const amounts = [...yassine!, ...salma!].flatMap(({ priceC, listC }) => [priceC, listC])
  for (const amountC of amounts) expect(shown).toContain(formatMoney(amountC, language))
  await expectOpenToAll(page)
  await page.close()

  async function addChild(name: string) {
    await expect.poll(() => focused(page)).toBe(t('family.students.add'))
    await keyboard.press('Enter')
    await keyboard.type(name)
    await keyboard.press('Enter')
    await expect.poll(() => focused(page)).toBe(t('student.enrol'))
  }
  async function confirm(startC: number) {
    await expect.poll(() => focused(page)).toContain(t('enrol.confirm.yes'))
    expect(await textOf(dialog)).toContain(formatMoney(startC, language))
    await expectOpenToAll(page)
    await keyboard.press('Enter')
    await expect.poll(() => focused(page)).toContain(t('enrol.written.pay'))
    await keyboard.press('Escape')
    await expect.poll(() => focused(page)).toBe(t('student.enrol'))
  }
})

test('somebody who has that phone already is shown before anything is saved', async () => {
  const names = { nameAlt: null, phone1: '+212661020304', phone2: null }
  await desk.write('people.saveFamily', { id: null, name: 'Nadia Benjelloun', ...names })
  const page = await pages.show('#/families', desk)
  const { t, button } = screen(page)
  await page.keyboard.type('06 61 02 03 04')
  await page.keyboard.press('Control+n')
  const name = page.getByLabel(t('people:person.parentName'))
  await name.fill('Nadia B.')
  await page.keyboard.press('Enter')
  const warning = page.getByRole('region', { name: t('people:similar.title') })
  expect(await warning.getByRole('listitem').innerText()).toMatch(
    new RegExp(`Nadia Benjelloun\\s+${t('people:similar.samePhone')}`),
  )
  expect(await barriers(page)).toEqual([])
  await name.fill('Nadia Berrada')
  await warning.waitFor({ state: 'detached' })
  expect(await desk.call('people.search', { query: '0661020304' })).toHaveLength(1)

  await page.keyboard.press('Enter')
  await button('people:similar.saveAnyway').press('Enter')
  await page.getByRole('heading', { name: 'Nadia Berrada' }).waitFor()
  expect(await desk.call('people.search', { query: '0661020304' })).toHaveLength(2)
  await page.close()
})

test('a group is changed, a subject dropped, and an end typed and taken back', async () => {
  const { payer, students } = await addAdult('Souad Kabbaj')
  await enrol(students[0]!.id, offers.maths, [groups.maths], 350_00)
  await enrol(students[0]!.id, offers.pack, [groups.maths, groups.french], 600_00)
  const page = await pages.show(`#/families/${payer.id}`, desk)
  const { t, button } = screen(page)
  const enrolments = async () =>
    (await desk.call('people.getFamily', { payerId: payer.id })).students[0]!.enrolments
  const choose = async (offer: string, act: TextKey) => {
    await page.getByRole('article', { name: offer }).getByRole('button').press('Enter')
    await page
      .getByRole('menuitem', { name: t(act) })
      .first()
      .press('Enter')
    await page.getByRole('dialog').waitFor()
    expect(await barriers(page)).toEqual([])
  }
  const send = async () => {
    await page.keyboard.press('Enter')
    await page.getByRole('dialog').waitFor({ state: 'detached' })
  }

  // It was joined today, so tomorrow is the first day on which it can be left.
  await choose('Mathématiques', 'people:enrolment.actions.changeGroup')
  await page.getByRole('radio', { name: 'B' }).press('Space')
  await send()
  expect((await enrolments())[1]!.groups).toMatchObject([
    { groupId: groups.maths, lastDate: today },
    { groupId: groups.evening, fromDate: addDays(today, 1), lastDate: null },
  ])
  expect(await focused(page)).toContain('Mathématiques')

  await choose('Deux matières', 'people:enrolment.actions.dropSubject')
  await send()
  expect((await enrolments())[0]!.groups).toMatchObject([{ lastDate: today }, { lastDate: null }])

  const later = addDays(today, 20)
  await choose('Mathématiques', 'people:enrolment.actions.end')
  await page.getByLabel(t('people:action.lastDate')).fill(later)
  await send()
  expect((await enrolments())[1]).toMatchObject({ status: 'active', lastDate: later })
  await choose('Mathématiques', 'people:enrolment.actions.fixEnd')
  await button('people:action.fixEnd.takeBack').press('Enter')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect((await enrolments())[1]).toMatchObject({ status: 'active', lastDate: null })
  await page.close()
})

test('neither a held Enter nor a double click confirms what nobody has read', async () => {
  const { payer } = await addAdult('Omar Tazi')
  const page = await pages.show(`#/families/${payer.id}`, desk)
  const { t, button } = screen(page)
  const confirm = button('people:enrol.confirm.yes')
  await button('people:student.enrol').press('Enter')
  await page.keyboard.type('phys')
  await page.keyboard.press('Enter')

  await page.keyboard.down('Enter')
  await confirm.waitFor()
  for (let repeat = 0; repeat < 5; repeat += 1) await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  await button('people:enrol.confirm.back').click()

  await button('people:enrol.next').click()
  await confirm.waitFor()
  const { x, y, width, height } = (await confirm.boundingBox())!
  await page.mouse.move(x + width / 2, y + height / 2)
  await page.mouse.down({ clickCount: 2 })
  await page.mouse.up({ clickCount: 2 })
  await page.waitForTimeout(100)
  expect(await page.getByText(t('people:enrol.written.title')).count()).toBe(0)
  const { students } = await desk.call('people.getFamily', { payerId: payer.id })
  expect(students).toMatchObject([{ enrolments: [] }])
  await page.close()
})

async function addOffer(nameFr: string, nameAr: string, amountC: number, items: number[] = []) {
  const kind = items.length > 0 ? ('pack' as const) : ('subject' as const)
  const offer = { id: null, categoryId: 1, kind, items, chooseN: null, archived: false }
  const { offers: all } = await desk.write('catalogue.saveOffer', { ...offer, nameFr, nameAr })
  const offerId = all.at(-1)!.id
  await desk.write('catalogue.setOfferPrice', { offerId, validFrom: today, amountC })
  return offerId
}

async function addGroup(offerId: number, name: string) {
  const slots = [{ weekday: 3, startMin: 17 * 60, endMin: 18 * 60 + 30 }]
  const group = { id: null, offerId, name, room: null, slots, archived: false }
  return (await desk.write('catalogue.saveGroup', group)).groups.at(-1)!.id
}

/** An adult: one write makes a student and a payer. */
const addAdult = (name: string) =>
  desk.write('people.saveStudent', { id: null, payerId: null, name, nameAlt: null, phone: null })

const enrol = (studentId: number, offerId: number, groupIds: number[], amountC: number) =>
  desk.write('enrolment.create', {
    studentId,
    offerId,
    startDate: today,
    groupIds,
    amountC,
    reasonId: null,
  })

async function familyOf(payerName: string): Promise<Family> {
  const [found] = await desk.call('people.search', { query: payerName })
  return desk.call('people.getFamily', { payerId: found!.payer.id })
}

function screen(page: Page) {
  const t = textsIn('fr')
  const button = (key: TextKey) => page.getByRole('button', { name: t(key) })
  return { t, button }
}
