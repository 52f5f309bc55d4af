/*
 * Starts the program with a hidden window before each test and checks the borders between the
 * page, the host and the data process, and what happens when one of them is replaced or dies.
 * Requests go through the page's bridge, so an answer also shows that the page is still the
 * program's own. The tests change the state of their account, which is why beforeEach makes a new
 * one and afterEach removes it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest'

import { Program, soon } from './program.ts'

let program: Program
beforeEach(async () => {
  program = await Program.start()
})
afterEach(() => program.close())

const status = () => program.ask('app.status', {})
const forbidden = { ok: false, error: { code: 'forbidden' } }

test('a request of the page reaches the data process, one of a frame in it does not', async () => {
  expect(await status()).toMatchObject({ ok: true, data: { phase: 'setup' } })
  const fromFrame = await program.page.evaluate(() => {
    const frame = document.createElement('iframe')
    document.body.append(frame)
    // A frame without an address shares the origin of its page and has the bridge as well, so the
    // refusal must come as an answer to the call.
    const { centre } = frame.contentWindow as unknown as typeof globalThis
    return centre.invoke('app.status', {})
  })
  expect(fromFrame).toEqual(forbidden)
})

test('the page can’t leave its address, open a window, read other files or get a permission', async () => {
  const { page } = program
  // The address is noted once the page has drawn its heading, as it is the one that all later
  // checks compare with.
  await page.getByRole('heading').first().waitFor()
  const address = page.url()
  for (const elsewhere of [
    'https://example.com/',
    'file:///etc/hostname',
    'mailto:somebody@example.com',
    'about:blank',
    'blob:',
  ]) {
    // A blob address has to be made inside the page that uses it, so "blob:" in the list just
    // stands for making one here.
    await page.evaluate((to) => {
      const blob = new Blob(['<p>Hello'], { type: 'text/html' })
      location.href = to === 'blob:' ? URL.createObjectURL(blob) : to
    }, elsewhere)
    expect(await status()).toMatchObject({ ok: true })
    // The tried address is on both sides, so that a failure names the one that got through.
    expect({ elsewhere, url: page.url() }).toEqual({ elsewhere, url: address })
  }

  // The encoded slashes keep the browser from resolving the two dots by itself, so that path
  // reaches the program as written and gets 403. Files that aren't served get 404.
  const tried = await page.evaluate(async () => ({
    opened: open('/index.html'),
    statuses: await Promise.all(
      ['index.html', '..%2f..%2fpackage.json', 'sources.txt', 'missing.js'].map(
        async (path) => (await fetch(`/${path}`)).status,
      ),
    ),
    abroad: await fetch('https://example.com/').then(String, () => 'refused'),
    permissions: await Promise.all(
      ['camera', 'notifications', 'clipboard-read', 'clipboard-write', 'idle-detection'].map(
        async (name) => (await navigator.permissions.query({ name: name as never })).state,
      ),
    ),
  }))
  expect(tried).toEqual({
    opened: null,
    statuses: [200, 403, 404, 404],
    abroad: 'refused',
    permissions: Array(5).fill('denied'),
  })
  expect(page.context().pages()).toHaveLength(1)
})

test('a second start brings the first window back to the front and ends', async () => {
  const session = await program.page.context().newCDPSession(program.page)
  const { windowId } = await session.send('Browser.getWindowForTarget')
  // Minimised first, so that the state "normal" later can only come from the second start.
  await session.send('Browser.setWindowBounds', {
    windowId,
    bounds: { windowState: 'minimized' },
  })

  expect(await program.startAgain()).toBe(0)
  await soon(async () => {
    const { bounds } = await session.send('Browser.getWindowForTarget')
    expect(bounds.windowState).toBe('normal')
  })
})

test('a locked screen locks the login', async () => {
  const admin = { name: 'Hind Berrada', password: 'atlas 1998', clientId: crypto.randomUUID() }
  await program.ask('setup.createAdmin', admin)
  await program.ask('setup.confirmRecoverySheet', {})
  expect(await status()).toMatchObject({ data: { phase: 'ready' } })

  const session = await program.page.context().newCDPSession(program.page)
  // The person counts as active here, so that the locked screen alone must lock the login.
  await session.send('Emulation.setIdleOverride', { isUserActive: true, isScreenUnlocked: false })
  await soon(async () => expect(await status()).toMatchObject({ data: { phase: 'locked' } }))
})

test('when the data process dies, waiting requests fail and a retry starts a new one', async () => {
  // The data process is recognised by how its command begins, as the account has other processes
  // too.
  const { pid } = program.processes().find(({ command }) => command.startsWith('Orbelane data'))!
  // The listener is in place before the process dies, or the event could pass unheard.
  await program.page.evaluate(() => {
    const heard: string[] = []
    Object.assign(globalThis, { heard })
    centre.onEvent(({ type }) => heard.push(type))
  })
  // A stopped process takes requests but doesn't answer, so both are surely still waiting when it
  // is killed.
  process.kill(pid, 'SIGSTOP')
  const waiting = [program.ask('settings.get', {}), program.ask('settings.get', {})]
  // The host answers this one by itself, once it has passed the two on.
  await program.ask('no.such' as never, {} as never)
  process.kill(pid, 'SIGKILL')

  const failed = { ok: false, error: { code: 'internal' } }
  expect(await Promise.all(waiting)).toEqual([failed, failed])
  // No new data process starts by itself: requests go on failing until app.retryStart.
  expect(await status()).toEqual(failed)
  expect(await program.page.evaluate('heard')).toContain('status_changed')
  expect(await program.ask('app.retryStart', {})).toEqual({ ok: true, data: {} })
  expect(await status()).toMatchObject({ ok: true })
})

test('a host that is killed leaves nothing running, and the next start works at once', async () => {
  const before = program.processes()
  program.killHost()
  // Started straight after the kill, without waiting until the old processes have gone.
  const next = await Program.start(program.account)
  const running = next.processes().map(({ pid }) => pid)
  // Both lists come from the same account, so an old process that survived would appear among the
  // new ones.
  expect(before.filter(({ pid }) => running.includes(pid))).toEqual([])
  expect(await next.ask('app.status', {})).toMatchObject({ ok: true })
  // This removes the account folder too; afterEach then closes the first program without harm, as
  // its host is dead and the removal is forced.
  await next.close()
  await soon(() => expect(program.processes()).toEqual([]))
})
