/*
 * Checks which addresses are answered from the built pages and which count as the program's own.
 * The file cases run against a real temporary folder, laid out once and shared, since the tests
 * only read from it.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { afterAll, beforeAll, expect, test } from 'vitest'

import { Pages, servedFile } from './pages.ts'

let root: string
beforeAll(() => {
  root = mkdtempSync(join(tmpdir(), 'pages-'))
  // A folder whose name has a served ending: it passes the type check, so its 404 has to come from
  // the failed read.
  mkdirSync(join(root, 'window/assets.css'), { recursive: true })
  // `secret.json` lies beside `window` and has a served type, so only the folder check can refuse
  // it. `..%2f` stays one segment while the address is parsed and becomes `../` on decoding.
  for (const file of ['window/index.html', 'window/LOGO.PNG', 'window/app.js.map', 'secret.json']) {
    writeFileSync(join(root, file), file)
  }
})
afterAll(() => rmSync(root, { recursive: true }))

test.each([
  ['app://local/', 200],
  ['app://local/index.html?x=1#/cash', 200],
  ['app://local/LOGO.PNG', 200],
  ['app://local/app.js.map', 404],
  ['app://local/assets.css', 404],
  ['app://local/missing.css', 404],
  ['app://elsewhere/index.html', 404],
  ['app://local/%E0%A4%A', 400],
  ['app://local/..%2fsecret.json', 403],
  ['app://local/x/..%2f..%2f..%2fwindow-2/a.json', 403],
  ['no address', 400],
])('%s is answered %i', async (url, status) => {
  const folder = join(root, 'window')
  const answer = await servedFile(folder, { method: 'GET', url })
  expect(answer.status).toBe(status)
  expect(answer.body === null).toBe(status !== 200)
  expect((await servedFile(folder, { method: 'POST', url })).status).not.toBe(200)
})

test('an address is the program’s own only at its scheme and host, or at the development server', () => {
  const served = new Pages()
  const developed = new Pages('http://localhost:5173/')
  expect(served.url('/print/1')).toBe('app://local/index.html#/print/1')
  expect(developed.url('/print/1')).toBe('http://localhost:5173/#/print/1')
  const urls = [
    'app://local/x',
    'app://local.evil/x',
    'http://localhost:5173/x',
    'data:text/html,x',
    '',
  ]
  expect(urls.map((url) => served.isOwn(url))).toEqual([true, false, false, false, false])
  // With a development server set, the private scheme no longer counts as own.
  expect(urls.map((url) => developed.isOwn(url))).toEqual([false, false, true, false, false])
})
