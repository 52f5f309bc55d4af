/*
 * Starts `AppWindow` on a script that stands in for a browser and stays mute, to see that the time
 * limit ends it.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { expect, onTestFinished, test, vi } from 'vitest'

import { BrowserProcess } from './browser-process.ts'
import { AppWindow } from './main-window.ts'
import { PersonWatch } from './person-watch.ts'

test('a browser that never answers is ended, and the start has failed', async () => {
  const profile = mkdtempSync(join(tmpdir(), 'mute-'))
  const program = join(profile, 'browser')
  // Takes whatever arrives on descriptor 3 and never replies to a command.
  writeFileSync(program, '#!/bin/sh\nexec cat <&3\n', { mode: 0o755 })
  const said = vi.spyOn(console, 'error').mockReturnValue()
  // Faked before the window exists, so that its limit of 60 seconds passes without waiting.
  vi.useFakeTimers()
  onTestFinished(() => {
    vi.useRealTimers()
    said.mockRestore()
    // The failed start sets it to 1, which would otherwise fail the test run.
    process.exitCode = undefined
    rmSync(profile, { recursive: true })
  })

  const window = new AppWindow({
    url: 'app://local/index.html',
    look: { width: 9, height: 9, minWidth: 9, minHeight: 9, hidden: true, devTools: false },
    person: new PersonWatch(),
    start: async () =>
      new BrowserProcess({ program, profile, hidden: true, language: 'fr', args: [] }),
    takePage: () => expect.unreachable(),
  })
  await vi.runAllTimersAsync()
  // `closed` resolves after a failure too, so only the exit code tells of it.
  await window.closed
  expect(process.exitCode).toBe(1)
})
