/*
 * Checks the health page in each language: the technical report and the supplier's contact, the
 * write test, and the faults the page tells. Each test starts from a fresh desk with an open cash
 * drawer and the page already shown. Answers are delayed or replaced through `desk.onTheWay`, so
 * the tests decide what the page knows at a given moment. Afterwards the page is compared with
 * what the desk itself reports.
 */
import type { Locator, Page } from 'playwright-core'
import { beforeEach, describe, expect, test } from 'vitest'

import type { HealthReport } from '../../src/shared/answers/core.ts'
import { ok } from '../../src/shared/errors.ts'
import { LANGUAGES } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'
import { focused } from './pages.ts'
import { expectOpenToAll, tabTo, textOf } from './person.ts'
import { startCentre } from './sample-centre.ts'
import { openDesk, pages } from './set-up.ts'
import { type TextKey, textsIn } from './texts.ts'

describe.each(LANGUAGES)('in %s', (language) => {
  const t = textsIn(language)
  let desk: Desk
  let page: Page

  // Keys go one after the other, as each may move the focus that the next one relies on.
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  const button = (key: TextKey) => page.getByRole('button', { name: t(key) })
  const field = (key: TextKey) => page.getByRole('textbox', { name: t(key) })
  const said = (key: TextKey) => page.getByText(t(key)).first().waitFor()
  const start = async (target: Locator) => {
    await tabTo(target)
    await press('Enter')
  }
  // The chain's count stands for the number of entries written, so comparing it before and after
  // shows whether a save wrote anything.
  const writes = async () => (await desk.call('health.report', {})).chain.count

  beforeEach(async () => {
    desk = openDesk()
    await startCentre(desk)
    await desk.write('cash.start', { openingC: 500_00 })
    page = await pages.show('#/health', desk, { language, width: 1024, height: 640 })
  })

  test('the technical report is copied, and the supplier’s name and phone are saved', async () => {
    await start(button('health:report.copy'))
    await said('health:report.done')
    expect(desk.clipboard).toContain('rapport technique')
    await start(button('health:chain.verify'))
    await expectOpenToAll(page)

    const held = Promise.withResolvers<void>()
    // The save is done but its answer waits for `held`, which leaves time to go on typing. Once
    // resolved, the promise lets later saves through at once.
    desk.onTheWay = async (channel, result) => {
      if (channel === 'settings.setSupplier') await held.promise
      return result
    }
    await tabTo(field('health:supplier.name'))
    await page.keyboard.type('Atlas Info')
    await press('Tab')
    await page.keyboard.type('123')
    await press('Enter')
    await said('common:form.invalid')
    // The refused phone keeps the focus, so the new number replaces '123'.
    await press('Control+A')
    await page.keyboard.type('05.22.11.22.33')
    // Enter sends 'Atlas Info', then the cursor goes back to the end of the name, where 'rmatique'
    // makes it 'Atlas Informatique' before the answer comes.
    await press('Enter', 'Shift+Tab', 'End')
    await page.keyboard.type('rmatique')
    held.resolve()
    // The contact is told beside the verdict.
    await page.getByText('Atlas Info', { exact: true }).waitFor()
    // The late answer must not overwrite what was typed meanwhile, nor say that it is saved.
    expect(await field('health:supplier.name').inputValue()).toBe('Atlas Informatique')
    expect(await page.getByText(t('health:supplier.saved')).count()).toBe(0)

    await press('Control+A')
    // With its last space removed the name equals the saved one, so the page says it is saved
    // though the count of entries stays the same.
    await page.keyboard.type('Atlas Info ')
    const before = await writes()
    await press('Enter')
    await said('health:supplier.saved')
    expect(await writes()).toBe(before)
  })

  test('the write test starts once it is confirmed, and shows each number written', async () => {
    await start(button('health:writeTest.start'))
    await page.getByRole('dialog').getByText('1\u00a0800').waitFor()
    await expectOpenToAll(page)
    // The dialog opens with the focus on the button that gives up, so a hasty Enter starts
    // nothing. The focus then returns to the start button, which the next Enter presses again.
    await press('Enter')
    await page.getByRole('dialog').waitFor({ state: 'detached' })
    expect(await desk.call('health.writeTestStatus', {})).toMatchObject({ running: false })

    await press('Enter')
    await start(page.getByRole('dialog').getByRole('button', { name: t('health:writeTest.start') }))
    await said('health:writeTest.running')
    await expect.poll(() => focused(page)).toBe(t('health:writeTest.stop'))
    const confirmed = page.locator('dt', { hasText: t('health:writeTest.lastConfirmed') })
    // Reads the value beside its label. Text that isn't a plain number gives NaN, which fails the
    // comparison, so the poll keeps trying.
    const number = async () => Number(await confirmed.locator('+ dd').innerText())
    await expect.poll(number).toBeGreaterThan(1)
    await press('Enter')
    await said('health:writeTest.stopped')
    const { lastConfirmed } = await desk.call('health.writeTestStatus', {})
    // After the stop, the number left on the page must be the last one the desk confirmed, not one
    // behind it.
    expect(await number()).toBe(lastConfirmed)
  })

  test('the health page shows each fault, and reads again until Windows has answered', async () => {
    // Waits for the first report before the hook is set, so that `asked` counts from the reload.
    await said('health:chain.ok')
    let asked = 0
    const windowsAnswers = Promise.withResolvers<void>()
    desk.onTheWay = (channel, result) => {
      if (channel !== 'health.report' || !result.ok) return result
      const report = result.data as HealthReport
      asked += 1
      // The first read after the reload gets the faults below and `askingWindows`; the second
      // waits until the test lets Windows answer, then gets the real report.
      if (asked > 1) return windowsAnswers.promise.then(() => result)
      return ok<HealthReport>({
        ...report,
        askingWindows: true,
        startupWarnings: ['Warning: a first one', 'Warning: another'],
        chain: { ...report.chain, ok: false, brokenAt: 57, reason: 'unreadable row' },
        clock: { ...report.clock, osOffsetMatches: false },
        folders: {
          ...report.folders,
          data: { path: 'D:\\Orbelane', exists: false, writable: false, owner: null },
        },
        fuses: { runAsNode: false },
      })
    }
    await page.reload()
    await said('health:verdict.call')
    const main = await textOf(page.getByRole('main'))
    for (const text of ['57', 'unreadable row', 'Warning: another', 'D:\\Orbelane', 'runAsNode']) {
      expect(main).toContain(text)
    }
    await said('health:folders.missing')
    await said('health:clock.osOffsetWarning')
    await said('health:folders.ownerAsking')
    await expectOpenToAll(page)
    windowsAnswers.resolve()
    await page.getByText(t('health:folders.ownerAsking')).first().waitFor({ state: 'detached' })
    await said('health:chain.ok')
    // One read with the question open and one with the answer: the page stops asking once nothing
    // is pending.
    expect(asked).toBe(2)
  })
})
