/*
 * Starts the host as a separate process with a browser that is held to English, and expects it to
 * give up with an error text and exit code 1.
 */
import { spawnSync } from 'node:child_process'
import { rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, onTestFinished, test } from 'vitest'

import { findBrowser } from '../../src/shell/system.ts'
import { newAccount } from './account.ts'
import { environment } from './program.ts'
import { Screen } from './screen.ts'

test('a browser without French opens no window, and the start names the package to install', async () => {
  const screen = await Screen.open()
  const account = newAccount()
  onTestFinished(() => {
    screen.close()
    rmSync(account, { recursive: true })
  })
  const english = join(account, 'english')
  const browser = findBrowser(process.env.ORBELANE_BROWSER, process.env)!
  // The exec replaces the shell, so a signal sent to this process reaches the browser itself, and
  // "$@" passes the host's arguments on unchanged.
  writeFileSync(english, `#!/bin/sh\nLANGUAGE=en exec '${browser}' "$@"\n`, { mode: 0o755 })

  const host = join(import.meta.dirname, '../../src/main/main.ts')
  const env = { ...environment(account, screen.address), ORBELANE_BROWSER: english }
  // A host that stays open is killed at the limit; its status is then null and the last check
  // fails.
  const { status, stderr } = spawnSync(process.execPath, [host], { env, timeout: 90_000 })
  expect(String(stderr)).toContain('chromium-l10n')
  expect(status).toBe(1)
})
