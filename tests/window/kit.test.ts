/*
 * Drives the kit page in a real browser and checks that it stays open to everybody, fits its
 * window, handles focus and times, and sends each write once. Each test opens its own page with a
 * new `Host`, so nothing carries over from one to the next. A test scripts the answers in
 * `host.next` before the page asks, acts as a person would, then reads `host.asked` to see what
 * was really sent. Pages come in French and with reduced motion unless a test says otherwise,
 * which is why most labels are French.
 */
import { describe, expect, test } from 'vitest'

import { fail, ok } from '../../src/shared/errors.ts'
import { barriers, focused, Host, overflow } from './pages.ts'
import { pages } from './set-up.ts'

describe.each([
  ['fr', { expense: 'Noter une dépense', menu: 'Actions', clock: 'Choisir l’heure' }],
  ['ar', { expense: 'تسجيل مصروف', menu: 'العمليات', clock: 'اختيار الوقت' }],
] as const)('in %s', (language, names) => {
  test('no piece of the kit bars anybody, open or closed', async () => {
    const page = await pages.show('kit.html', new Host(), { language })
    // The page is checked with everything shut first, then once more with each piece open, since
    // what a closed piece holds may not be in the page yet.
    expect(await barriers(page)).toEqual([])
    for (const name of Object.values(names)) {
      await page.getByRole('button', { name }).first().click()
      expect(await barriers(page)).toEqual([])
      await page.keyboard.press('Escape')
    }
  })

  // A window at twice the size has half as many CSS pixels each way: 1024 by 640 becomes 512 by
  // 320.
  test.each([
    ['the smallest window', 1024, 640],
    ['twice the size', 512, 320],
  ])('nothing runs out of %s', async (_, width, height) => {
    const page = await pages.show('kit.html', new Host(), { language, width, height })
    // Only the width counts here: the page may scroll down, but not sideways.
    expect(await overflow(page)).toBe(0)
  })
})

test('a dialog takes the focus to its first field and gives it back', async () => {
  const page = await pages.show('kit.html', new Host())
  const opener = page.getByRole('button', { name: 'Noter une dépense' })
  await opener.focus()
  await page.keyboard.press('Enter')
  // Focus can move after the key press has returned, so it is polled for rather than read once.
  await expect.poll(() => page.locator('[role=dialog] input:focus').count()).toBe(1)
  await page.keyboard.press('Escape')
  await expect.poll(() => focused(page)).toBe('Noter une dépense')
})

test('a key that comes before a slow PC has drawn a dialog goes into it', async () => {
  const page = await pages.show('kit.html', new Host())
  await page.getByRole('button', { name: 'Noter une dépense' }).focus()
  // From here on no frame callback ever runs, so a dialog that waited for one to take the focus
  // would miss the keys below. It must come after the page is shown and before Enter.
  await page.evaluate(() => void (globalThis.requestAnimationFrame = () => 0))
  await page.keyboard.press('Enter')
  // Selects what the field already holds, so that 250 replaces it instead of joining it.
  await page.keyboard.press('Control+a')
  await page.keyboard.type('250')
  expect(await page.getByRole('dialog').getByRole('textbox').inputValue()).toBe('250')
})

test('neither a double click nor a held Enter sends a write twice', async () => {
  const host = new Host()
  // One answer more than the two writes expected: a repeated write would succeed like the others,
  // and only the count of `asked` would tell.
  host.next.push(ok({}), ok({}), ok({}))
  const page = await pages.show('kit.html', host)
  const opener = page.getByRole('button', { name: 'Noter une dépense' })

  await opener.click()
  await page.getByRole('button', { name: 'Enregistrer', exact: true }).dblclick()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(host.asked).toHaveLength(1)

  await opener.click()
  await page.getByRole('dialog').getByRole('textbox').focus()
  // Pressing down again without letting go counts as a key repeat, so this is one held Enter, not
  // thirty presses.
  for (let press = 0; press < 30; press += 1) await page.keyboard.down('Enter')
  await page.keyboard.up('Enter')
  await page.getByText('Dépenses notées : 2').waitFor()
  // One write from the double click and one from the held key.
  expect(host.asked).toHaveLength(2)
})

test('nothing that lands on a dialog while it closes is sent', async () => {
  const host = new Host()
  host.next.push(ok({}), ok({}), ok({}))
  // The closing has to last a while, or there would be no moment at which the dialog is closing
  // but still there.
  const page = await pages.show('kit.html', host, { motion: true })
  await page.getByRole('button', { name: 'Noter une dépense' }).click()
  // All of it runs inside the page, so no round trip to the test can outlast the closing.
  await page.getByRole('dialog').evaluate(async (dialog) => {
    const send = dialog.querySelector<HTMLElement>('[type=submit]')!
    send.click()
    while (!dialog.hasAttribute('data-closed')) await new Promise(requestAnimationFrame)
    send.click()
    // A second way in, which goes past the button: the form itself has to refuse, not just its
    // button.
    dialog.querySelector('form')!.requestSubmit()
  })
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(host.asked).toHaveLength(1)
})

test('a dialog stays while its write runs, and a lost answer is asked for under the same id', async () => {
  const host = new Host()
  // In order: an answer that leaves the outcome unknown, a plain refusal, then success.
  host.next.push(fail('internal'), fail('cash_not_started'), ok({}))
  const page = await pages.show('kit.html', host)
  await page.getByRole('button', { name: 'Noter une dépense' }).click()

  for (const refusal of ['n’a pas répondu', 'n’a pas encore été démarrée']) {
    const answered = Promise.withResolvers<void>()
    // `Host` notes the request and then waits for this promise, so the write stays under way until
    // `answered.resolve()`. Each round needs a new promise, as a resolved one holds nothing back.
    host.held = answered.promise
    await page.keyboard.press('Enter')
    await page.locator('[role=dialog] [aria-busy=true]').waitFor()
    await page.keyboard.press('Escape')
    answered.resolve()
    await page.getByRole('alert').filter({ hasText: refusal }).waitFor()
  }
  await page.getByLabel('Reçu papier').last().press('Enter')
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  // After `internal` the write may or may not have been done, so the second try repeats its id.
  // `cash_not_started` is a clear refusal, so the third try gets a new one.
  const [lost, refused, sent] = host.asked.map(({ input }) => input.clientId)
  expect(refused).toBe(lost)
  expect(sent).not.toBe(lost)
})

test('a time is typed, pasted or chosen on the clock', async () => {
  const page = await pages.show('kit.html', new Host())
  const field = page.getByRole('textbox', { name: 'Début' })
  await field.fill('')
  // The 9 becomes the hour 09, the x leaves no trace, and the 5 begins the minutes.
  await field.pressSequentially('9x5')
  expect(await field.inputValue()).toBe('09:5')
  // 1830 in Arabic digits, put in at once as a paste would; it reads 18:30 once the field is left.
  await field.fill('١٨٣٠')
  await page.keyboard.press('Tab')
  expect(await field.inputValue()).toBe('18:30')

  // Tab has moved on to the clock, which opens at 18. ArrowRight goes to 19 and Enter takes it;
  // End goes to the last minutes, 55, and Enter takes those.
  await page.keyboard.press('Enter')
  await page.getByRole('option', { name: '18' }).waitFor()
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Enter')
  await page.keyboard.press('End')
  await page.keyboard.press('Enter')
  await expect.poll(() => field.inputValue()).toBe('19:55')
  await expect.poll(() => page.locator('input:focus').inputValue()).toBe('19:55')

  const end = page.getByRole('textbox', { name: 'Fin' }).first()
  await page.getByRole('button', { name: 'Choisir l’heure' }).nth(1).click()
  // The same name is clicked twice, first for the hour and then for the minutes. As an end,
  // midnight is 24:00, not 00:00.
  await page.getByRole('option', { name: '00' }).click()
  await page.getByRole('option', { name: '00' }).click()
  await expect.poll(() => end.inputValue()).toBe('24:00')
})

test('a blank date shows the interface’s words until something is typed', async () => {
  const page = await pages.show('kit.html', new Host(), { language: 'ar' })
  const placeholder = page.getByText('يوم / شهر / سنة')
  await placeholder.waitFor()
  await page.getByLabel('التاريخ').first().focus()
  await page.keyboard.type('1')
  // A single digit is no date yet, but the words must already give way to it.
  await expect.poll(() => placeholder.count()).toBe(0)
  await page.keyboard.press('Backspace')
  await expect.poll(() => placeholder.count()).toBe(1)
})
