/*
 * Takes lists saved by a spreadsheet through the import page: file, columns, names, preview,
 * result. The tests choose a file through the real file dialog, move from step to step by waiting
 * for the focus, and then ask the desk what was written. `hold` delays one answer, which lets the
 * tests check that late answers don't override newer choices and that an abandoned or repeated
 * creation writes nothing extra. The catalogue made before each test is left incomplete on
 * purpose, as the missing names and prices are what the steps ask for.
 */
import { readFileSync } from 'node:fs'

import type { Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'

import { fail } from '../../src/shared/errors.ts'
import type { ChannelName } from '../../src/shared/types/channels.ts'
import { LANGUAGES } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'
import { focused } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

/** As a French spreadsheet saves it. */
const saved = (rows: string[][]) => '\ufeff' + rows.map((row) => row.join(';') + '\r\n').join('')

/**
 * Each row has its part. The two Bennani rows share a parent and phone and become one family;
 * 'Maths' and 'Samedi' are not in the catalogue yet; the phone '06' keeps its row out; and the
 * title 'Inscrit' is not recognised as the student's name. An empty price means the offer's own.
 */
const LIST = [
  ['Parent', 'Téléphone', 'Inscrit', 'Matière', 'Groupe', 'Début', 'Prix'],
  ['Nadia Bennani', '0612345678', 'Omar', 'Français', 'Mercredi', '01/10/2026', ''],
  ['Nadia Bennani', '0612345678', 'Yasmine', 'Maths', 'Samedi', '15/09/2026', '300'],
  ['Hassan Alaoui', '06', 'Reda', 'Maths', 'Samedi', '01/09/2026', ''],
  ['كريمة التازي', '0677889900', 'ياسين التازي', 'Français', 'Mercredi', '01/10/2026', ''],
]

describe.each(LANGUAGES)('in %s', (language) => {
  const t = textsIn(language)
  let desk: Desk
  let page: Page

  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  const button = (key: TextKey) => page.getByRole('button', { name: t(key) })
  const list = (key: TextKey) => page.getByRole('combobox', { name: t(key) })
  const field = (key: TextKey) => page.getByRole('textbox', { name: t(key) })
  // A step is reached when the element with this text has the focus, so this also checks where the
  // focus lands after a dialog closes.
  const step = (key: TextKey) => expect.poll(() => focused(page)).toBe(t(key))
  // The text carries a mark where the page puts the name, replaced here to get the button's full
  // label.
  const create = (name: string) =>
    page.getByRole('button', { name: t('import:names.create').replace('<name/>', name) })
  const closed = () => page.getByRole('dialog').waitFor({ state: 'detached' })
  const choose = async (text: string, name = 'liste.csv') => {
    // The wait begins before the key is pressed, otherwise the dialog could open before anyone
    // listens for it. It is awaited only afterwards, or the test would block here.
    const chooser = page.waitForEvent('filechooser')
    await tabTo(button('import:file.label'))
    await press('Enter')
    const file = { name, mimeType: 'text/csv', buffer: Buffer.from(text) }
    await (await chooser).setFiles(file)
  }
  /** Holds the next answer of a channel until the function given back is called. */
  const hold = (held: ChannelName) => {
    const { promise, resolve } = Promise.withResolvers<void>()
    desk.onTheWay = async (channel, result) => {
      if (channel !== held) return result
      // The hook steps aside before it waits, so a second answer on the same channel passes at
      // once and can overtake the held one.
      desk.onTheWay = (_, next) => next
      await promise
      return result
    }
    return resolve
  }

  // The later calls rely on ids given in order: category 1, 'Français' as offer 1, 'Physique' as
  // offer 2. Only the second gets a price, 400, so the first must be priced during the preview.
  beforeEach(async () => {
    desk = openDesk()
    await startCentre(desk)
    await desk.write('cash.start', { openingC: 0 })
    const current = { id: null, archived: false }
    await desk.write('catalogue.saveCategory', { ...current, nameFr: 'Lycée', nameAr: null })
    const subject = { kind: 'subject' as const, categoryId: 1, items: [], chooseN: null }
    const group = { ...current, room: null, slots: [] }
    const french = { nameFr: 'Français', nameAr: 'الفرنسية' }
    await desk.write('catalogue.saveOffer', { ...current, ...subject, ...french })
    await desk.write('catalogue.saveGroup', { ...group, offerId: 1, name: 'Mercredi' })
    const physics = { nameFr: 'Physique', nameAr: null }
    await desk.write('catalogue.saveOffer', { ...current, ...subject, ...physics })
    await desk.write('catalogue.saveGroup', { ...group, offerId: 2, name: 'Jeudi' })
    const price = { offerId: 2, validFrom: '2026-09-01', amountC: 400_00 }
    await desk.write('catalogue.setOfferPrice', price)
    page = await pages.show('#/import', desk, { language, width: 1024, height: 640 })
  })

  test('a list becomes families, and what was left out comes in once corrected', async () => {
    await choose(saved(LIST))
    await step('import:mapping.title')
    await expectOpenToAll(page)
    await tabTo(button('import:mapping.next'))
    await press('Enter')
    await expect.poll(() => list('import:fields.studentName').first().inputValue()).toBe('')
    await page.getByText(t('common:form.required'), { exact: true }).waitFor()
    // The refusal leaves the focus on the list, where the letter C chooses the third column,
    // 'Inscrit'.
    await press('C', 'Enter')

    await step('import:names.title')
    await tabTo(create('Maths'))
    await press('Enter')
    // The new offer costs 350 while Yasmine's row says 300, so the preview will ask for a reason
    // for the difference.
    await field('import:create.price').fill('350')
    await expectOpenToAll(page)
    await press('Enter')
    await closed()
    await page.getByText(t('import:names.created.offer')).waitFor()
    await tabTo(create('Samedi'))
    await press('Enter')
    await list('catalogue:groups.form.offer').selectOption({ label: 'Maths' })
    // With a new teacher chosen but no name, Enter is refused and the focus moves to the name,
    // where the typing goes on.
    await list('catalogue:groups.teacherDialog.field').selectOption('new')
    await press('Enter')
    await page.getByText(t('common:form.required'), { exact: true }).waitFor()
    await page.keyboard.type('M. Tazi')
    await press('Enter')
    await closed()
    await tabTo(button('import:names.check'))
    await press('Enter')

    await step('import:preview.title')
    await expectOpenToAll(page)
    // Three things are open: a price for 'Français', a reason for the lower price, and the bad
    // phone. The first two are settled here; the third leaves its row out, hence the button for a
    // partial import.
    await expect.poll(() => button('import:run.open').isDisabled()).toBe(true)
    await tabTo(button('import:preview.prices.set'))
    await press('Enter')
    await page.getByRole('dialog').getByRole('textbox').first().fill('300')
    await press('Enter')
    await closed()
    await tabTo(button('import:preview.reason.create'))
    await press('Enter')
    await page.getByRole('dialog').getByRole('textbox').first().fill('Fratrie')
    await press('Enter')
    await closed()
    await tabTo(button('import:run.openPartial'))
    await press('Enter')
    await page.getByRole('dialog').waitFor()
    await expectOpenToAll(page)
    await press('Escape')
    // Escape closes the dialog without importing and returns to the button, so Enter can open it
    // again.
    await step('import:run.openPartial')
    await press('Enter')
    await page.getByRole('dialog').waitFor()
    await press('Enter')

    await step('import:result.title')
    await expectOpenToAll(page)
    expect(await desk.call('people.search', { query: 'bennani' })).toMatchObject([
      { students: [{ name: 'Omar' }, { name: 'Yasmine' }] },
    ])
    // The row with the bad phone must leave no trace, not even a family without students.
    expect(await desk.call('people.search', { query: 'alaoui' })).toEqual([])
    const { groups, teachers } = await desk.call('catalogue.get', {})
    // The third group, after 'Mercredi' and 'Jeudi'. One student attends: Yasmine, as Reda's row
    // was left out.
    expect(groups[2]).toMatchObject({ name: 'Samedi', offerId: 3, attending: 1 })
    expect(groups[2]!.teachers).toEqual([{ teacherId: teachers[0]!.id, validFrom: '2026-09-01' }])

    await tabTo(button('import:rowsToFix.save'))
    await press('Enter')
    await page.getByText(t('import:saved.saved')).waitFor()
    const left = readFileSync(desk.saved.at(-1)!, 'utf8')
    // The saved file has the titles and the one row left out, in the format of the original, so it
    // can be corrected and chosen again.
    expect(left).toBe(saved([LIST[0]!, LIST[3]!]))

    await tabTo(button('import:result.again'))
    await press('Enter')
    await step('import:file.label')
    // The separators around '06' limit the change to that whole cell. The new title 'Élève' is
    // recognised, so this time the columns need no choice.
    await choose(left.replace(';06;', ';0661000000;').replace('Inscrit', 'Élève'))
    await step('import:mapping.title')
    await tabTo(button('import:mapping.next'))
    await press('Enter')
    await step('import:names.title')
    await tabTo(button('import:names.check'))
    await press('Enter')
    await step('import:preview.title')
    // Nothing is left to fix, so the button is the one for a whole import, and the result offers
    // no rows to save.
    await tabTo(button('import:run.open'))
    await press('Enter')
    await page.getByRole('dialog').waitFor()
    await press('Enter')
    await step('import:result.title')
    expect(await button('import:rowsToFix.save').count()).toBe(0)
    expect(await desk.call('people.search', { query: 'alaoui' })).toHaveLength(1)
  })

  test('the file or reason chosen last counts, however late the one before is answered', async () => {
    const reasons = ['Ancien élève', 'Geste']
    for (const labelFr of reasons) {
      // The offer costs 400 and the row says 350, so a reason for the price is required. Two are
      // made, to tell the first choice from the last.
      const reason = { id: null, use: 'price' as const, labelFr, labelAr: null, archived: false }
      await desk.write('catalogue.saveReason', { ...reason, suggestC: null, suggestBp: null })
    }
    await page.reload()
    const titles = ['Parent', 'Téléphone', 'Élève', 'Offre', 'Groupe', 'Début', 'Prix']
    const row = ['Rachid Fassi', '0655443322', 'Ali', 'Physique', 'Jeudi', '01/12/2026', '350']

    // Holds the answer for the old file; the new file's answer passes and opens the columns. When
    // the old one is let go, it must not replace the list on screen.
    const answerFile = hold('import.preview')
    await choose(saved([['Autre liste'], ['x']]), 'ancienne.csv')
    await choose(saved([titles, row]), 'nouvelle.csv')
    await step('import:mapping.title')
    answerFile()
    await button('import:mapping.next').click()
    await button('import:names.check').click()
    await step('import:preview.title')
    expect(await textOf(page.getByRole('main'))).not.toContain('ancienne.csv')

    // The same again for the reason: the answer for 'Ancien élève' is held and the import stays
    // disabled, then the answer for 'Geste' enables it. The late one must not bring the first
    // reason back.
    const answerReason = hold('import.preview')
    const reason = list('import:preview.reason.label')
    await reason.selectOption(reasons[0]!)
    expect(await button('import:run.open').isDisabled()).toBe(true)
    await reason.selectOption(reasons[1]!)
    await expect.poll(() => button('import:run.open').isEnabled()).toBe(true)
    answerReason()
    await button('import:run.open').press('Enter')
    await page.getByRole('dialog').waitFor()
    await press('Enter')
    await step('import:result.title')
    const [family] = await desk.call('people.search', { query: 'fassi' })
    const { students } = await desk.call('people.getFamily', { payerId: family!.payer.id })
    const { reasons: known } = await desk.call('catalogue.get', {})
    // The enrolment keeps the reason's id, so the catalogue is needed to compare its label.
    const chosen = known.find(({ id }) => id === students[0]!.enrolments[0]!.reasonId)
    expect(chosen?.labelFr).toBe(reasons[1])
  })

  // Both cases give up the creation while the category's answer is held. They differ in when that
  // answer arrives: with the dialog closed, or once it is open again.
  test.each(['closed', 'open again'])(
    'an offer whose creation was given up is not created later, its dialog %s',
    async (dialog) => {
      const named = (name: string) => ({ nameFr: name })
      await choose(
        saved([
          ['Parent', 'Élève', 'Offre', 'Début'],
          ['A', 'B', 'SVT', '01/12/2026'],
        ]),
      )
      await step('import:mapping.title')
      await button('import:mapping.next').click()
      await create('SVT').press('Enter')
      const fill = async (category: string, price: string) => {
        await list('catalogue:offers.form.category').selectOption(category)
        await field('import:create.price').fill(price)
      }

      // The category is written even though its answer is held, so it must appear in both cases.
      // The offer that would have followed must not.
      const answer = hold('catalogue.saveCategory')
      await fill('new', '2500')
      await field('import:create.categoryNameFr').fill('Collège')
      // Enter sends the form and Escape closes it at once, before the category's answer could lead
      // to the offer.
      await press('Enter', 'Escape')
      await closed()
      if (dialog === 'closed') answer()
      await expect
        .poll(async () => (await desk.call('catalogue.get', {})).categories)
        .toMatchObject([named('Lycée'), named('Collège')])
      await expect.poll(() => focused(page)).toContain('SVT')

      await press('Enter')
      await page.getByRole('dialog').waitFor()
      if (dialog === 'open again') answer()
      // The category now exists and is chosen by its name. The price differs from the 2500 of the
      // first try, so an offer left over from that one could be told apart.
      await fill('Collège', '250')
      // The try after a lost answer writes nothing twice.
      desk.onTheWay = (channel, result) =>
        channel === 'catalogue.saveOffer' ? fail('internal') : result
      await press('Enter')
      await page.getByText(t('errors:internal')).waitFor()
      desk.onTheWay = (_, result) => result
      await press('Enter')
      await closed()
      await page.getByText(t('import:names.created.offer')).waitFor()
      const { offers } = await desk.call('catalogue.get', {})
      // Exactly one offer may match, at 250: neither the abandoned try at 2500 nor a copy from the
      // repeated Enter.
      expect(offers.filter(({ nameFr }) => nameFr === 'SVT')).toMatchObject([{ priceC: 250_00 }])
    },
  )
})
