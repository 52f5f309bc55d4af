/*
 * Checks in a real window how the teacher form tells of errors and refusals, and where the focus
 * goes. The set-up leaves a fresh desk with the dialog open and a name typed, so a test alters the
 * desk's answers or a field and then sends. `desk.onTheWay` has to be set before `send()`, or the
 * answer goes through unaltered.
 */
import type { Locator, Page } from 'playwright-core'
import { beforeEach, expect, test } from 'vitest'

import { fail } from '../../src/shared/errors.ts'
import type { Desk } from './desk.ts'
import { startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { textsIn } from './texts.ts'

const t = textsIn('fr')
let desk: Desk
let page: Page

/** Any form would do: this one is taller than its window, and filled in. */
beforeEach(async () => {
  desk = openDesk()
  await startCentre(desk)
  await desk.write('cash.start', { openingC: 0 })
  page = await pages.show('#/catalogue?tab=teachers', desk, { width: 512, height: 320 })
  await page.getByRole('button', { name: t('catalogue:teachers.new') }).click()
  await name().fill('Karim Tazi')
})

/**
 * A function, because `page` is replaced before each test.
 */
const name = () => page.getByRole('textbox', { name: t('catalogue:teachers.form.name') })
const send = () => name().press('Enter')
const close = async () => {
  await page.keyboard.press('Escape')
  await name().waitFor({ state: 'detached' })
}

test('a refusal comes into view, clear of the dialog’s foot', async () => {
  desk.onTheWay = () => fail('conflict')
  await send()
  await expect.poll(() => isInSight(page.getByRole('alert'))).toBe(true)
})

test('a field’s error comes into view each time its form is sent', async () => {
  await page.getByRole('textbox', { name: t('catalogue:teachers.form.phone') }).fill('06')
  const dialog = page.getByRole('dialog')
  const error = page.getByRole('alert')
  await send()
  await expect.poll(() => isInSight(error)).toBe(true)
  // Scrolling up hides the error again, so the last poll can't pass on what the first sending did.
  await dialog.evaluate((element) => element.scrollTo(0, 0))
  expect(await isInSight(error)).toBe(false)
  await dialog.locator('[type=submit]').click()
  await expect.poll(() => isInSight(error)).toBe(true)
})

test('what is typed right after a field’s error stays in that field, however late timers run', async () => {
  await name().fill('')
  await page.getByRole('textbox', { name: t('catalogue:teachers.form.phone') }).fill('06')
  await page.clock.install({ time: 0 })
  // From here the page's timers wait for `runFor`. A focus moved by a timer would then come
  // between the two halves of the name, and the second would land elsewhere.
  await page.clock.pauseAt(3_600_000)
  await page.keyboard.press('Enter')
  await page.getByRole('alert').nth(1).waitFor()
  await page.keyboard.type('Karim')
  await page.getByRole('alert').nth(1).waitFor({ state: 'detached' })
  await page.clock.runFor(1000)
  await page.keyboard.type(' Tazi')
  expect(await name().inputValue()).toBe('Karim Tazi')
})

test('a refusal that comes after its dialog was closed is still told', async () => {
  // `sent` tells that the request is under way and `closed` holds its answer back, so the refusal
  // surely comes after the dialog has gone.
  const [sent, closed] = [Promise.withResolvers<void>(), Promise.withResolvers<void>()]
  desk.onTheWay = () => {
    sent.resolve()
    return closed.promise.then(() => fail('conflict'))
  }
  await send()
  await sent.promise
  await close()
  closed.resolve()
  await expect.poll(() => page.locator('[data-slot=toast]').innerText()).toBe(t('errors:conflict'))
})

test('after a lost answer the list shows what was written all the same', async () => {
  // The hook receives the result, so the teacher is already written when its answer is replaced.
  desk.onTheWay = (channel, result) =>
    channel === 'catalogue.saveTeacher' ? fail('internal') : result
  await send()
  await page.getByText(t('errors:internal')).waitFor()
  await close()
  await expect.poll(() => page.getByRole('row', { name: 'Karim Tazi' }).count()).toBe(1)
})

test('a refusal by an alarm brings up its band, with the way out', async () => {
  desk.sleep(-1 / 24)
  await send()
  await page.getByText(t('errors:clock_behind')).waitFor()
  await close()
  const wayOut = page.getByRole('button', { name: t('shell:alarms.clock_behind.confirm') })
  await expect.poll(() => wayOut.count()).toBe(1)
})

test('when the focused control leaves the page, the focus stays near it', async () => {
  await close()
  // Finding this button also proves that closing gave the focus back. Removing it would normally
  // drop the focus to the body, outside `main`.
  await page.locator('main button:focus').evaluate((button) => button.remove())
  await expect.poll(() => page.locator('main:focus-within').count()).toBe(1)
})

/** Neither scrolled away nor covered, from its first line to its last. */
const isInSight = (note: Locator) =>
  note.evaluate((element) => {
    // Outside the window `elementFromPoint` gives null, and under a cover it gives the cover;
    // `contains` is false for both.
    const { x, width, top, bottom } = element.getBoundingClientRect()
    const at = (y: number) => document.elementFromPoint(x + width / 2, y)
    return element.contains(at(top + 1)) && element.contains(at(bottom - 1))
  })
