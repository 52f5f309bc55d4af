import type { Page } from 'playwright-core'

import { addDays } from '../../src/shared/dates.ts'
import { Pages } from '../window/pages.ts'
import { middle, print } from './figures.ts'
import { inCentre, type MeasuredCentre } from './measured-centre.ts'

const ROUNDS = 9

/** What the secretary waits for on the longest pages, in a grown centre and in a small one. */
export async function measureScreens(): Promise<void> {
  const pages = await Pages.open()
  const inCentreOf = (students: number) =>
    inCentre({ years: 1, students }, 'secretary', async (centre) => {
      const receipts = students / 20
      const late = await spendDay(centre, receipts)
      const page = await pages.show('#/families', {
        answer: (channel, input) => centre.service.handle(channel, input),
      })
      const times = await measure(page, late)
      await page.close()
      return { times, size: `${late} late families and ${receipts} receipts in the day` }
    })
  const small = await inCentreOf(60)
  const grown = await inCentreOf(3000)
  await pages.close()

  console.log(`From a key or a click to its picture, with ${grown.size}`)
  for (const [what, times] of grown.times) {
    const floor = middle(small.times.get(what)!)
    print(`  ${what}`, 'ms', { taken: middle(times), floor, of: `with ${small.size}` })
  }
}

/** Some of the late families pay, and one in four of the others promises to. Gives how many are left. */
async function spendDay(centre: MeasuredCentre, receipts: number): Promise<number> {
  centre.today = addDays(centre.today, 1)
  const { late } = await centre.ask('dues.unpaid', {})
  for (const [at, { payer }] of late.entries()) {
    const write = { payerId: payer.id, clientId: `bench-late-${at}` }
    if (at < receipts) {
      const { students } = await centre.ask('dues.ofPayer', { payerId: payer.id })
      const dueIds = students
        .flatMap(({ enrolments }) => enrolments.flatMap(({ dues }) => dues))
        .filter(({ status }) => status === 'open')
        .map(({ id }) => id)
      await centre.ask('pay.create', { ...write, dueIds, paper: null })
    } else if (at % 4 === 0) {
      const promise = { how: 'phone', outcome: 'promised', promisedOn: centre.today } as const
      await centre.ask('followUp.note', { ...write, ...promise })
    }
  }
  return late.length - receipts
}

async function measure(page: Page, late: number): Promise<Map<string, number[]>> {
  const times = new Map<string, number[]>()
  /** Each picture is named, and known by a selector that finds something from then on. */
  const time = async (act: () => Promise<void>, pictures: Record<string, string>) => {
    const watch = await page.evaluateHandle(watchFor, Object.values(pictures))
    await act()
    const taken = await watch.evaluate(({ drawn }) => drawn)
    for (const [at, what] of Object.keys(pictures).entries()) {
      times.set(what, [...(times.get(what) ?? []), taken[at]!])
    }
  }
  const goTo = (address: string) => () => page.locator(`nav a[href="#${address}"]`).click()
  const families = '[data-focus^=unpaid-]'
  const pane = '[data-focus=follow-up]'

  for (let round = 0; round < ROUNDS; round += 1) {
    await time(goTo('/unpaid'), {
      'the unpaid list': families,
      'its last row, far out of view': `tbody tr:nth-child(${late}) ${families}`,
    })
    const family = page.locator(families).nth(Math.floor(late / 2))
    await time(() => family.click(), { 'opening a family': pane })
    await time(() => page.keyboard.press('Escape'), {
      'closing it': `main:not(:has(${pane}))`,
    })
    await time(() => page.keyboard.press('ArrowDown'), { 'the next row': `${families}:focus` })
    await time(goTo('/cash'), { 'the cash of the day': `main:not(:has(${families})) tbody tr` })
  }
  return times
}

/** Runs in the page: how long after the next key or click each of the pictures was drawn. */
function watchFor(selectors: string[]) {
  const pressed = new Promise<number>((at) => {
    for (const kind of ['keydown', 'click']) {
      addEventListener(kind, ({ timeStamp }) => at(timeStamp), { capture: true, once: true })
    }
  })
  const drawn = selectors.map(async (selector) => {
    const start = await pressed
    do await new Promise(requestAnimationFrame)
    while (!document.querySelector(selector))
    // The first task after the frame's own.
    await scheduler.postTask(() => {}, { priority: 'user-blocking' })
    return performance.now() - start
  })
  return { drawn: Promise.all(drawn) }
}
