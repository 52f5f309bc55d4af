/*
 * Checks how the data root is chosen: from the text of the installer's file on an installed
 * Windows, from the environment or the account's folder elsewhere.
 */
import { join } from 'node:path'

import { expect, test } from 'vitest'

import { packagedDataRoot, resolvePaths } from './data-root.ts'

const FALLBACK = 'C:\\ProgramData\\Orbelane'

// The last two rows sit on either side of the length limit: 3 characters of drive plus 198 make
// 201 and are refused, while 3 plus 197 make 200 and pass.
test.each([
  ['D:\\Centre\\Data\\\r\n', 'D:\\Centre\\Data'],
  ['d:\\Centre d’études', 'd:\\Centre d’études'],
  ['D:\\', FALLBACK],
  ['\\\\server\\share', FALLBACK],
  ['D:\\%TEMP%', FALLBACK],
  ['D:\\a\\..\\b', FALLBACK],
  ['D:\\a\\\\b', FALLBACK],
  ['D:\\a\nD:\\b\n', FALLBACK],
  ['\ufeffD:\\a', FALLBACK],
  [`D:\\${'a'.repeat(198)}`, FALLBACK],
  [`D:\\${'a'.repeat(197)}`, `D:\\${'a'.repeat(197)}`],
])('the installer’s data root %j is read as %j', (text, root) => {
  expect(packagedDataRoot('C:\\Program', () => text)).toBe(root)
})

test('only a development build follows the environment', () => {
  const places = { resources: '/nowhere', accountData: '/account', home: '/home' } as never
  const env = { ORBELANE_HOME: '/elsewhere' }
  const rootOf = (installed: boolean, variables: NodeJS.ProcessEnv, platform: NodeJS.Platform) =>
    resolvePaths({ installed, places }, variables, platform).paths.root

  expect(rootOf(false, env, 'linux')).toBe('/elsewhere')
  expect(rootOf(false, {}, 'linux')).toBe(join('/account', 'Orbelane-dev'))
  expect(rootOf(true, env, 'linux')).toBe(join('/account', 'Orbelane-dev'))
  // The resources folder doesn't exist, so reading the file throws and the fallback is taken.
  expect(rootOf(true, env, 'win32')).toBe(FALLBACK)
  expect(resolvePaths({ installed: true, places }, env, 'win32')).toMatchObject({
    createFolders: false,
    collectInProcess: false,
  })
})
