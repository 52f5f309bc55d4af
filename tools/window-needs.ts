import { existsSync } from 'node:fs'

import { findBrowser } from '../src/shell/system.ts'
import { install } from './debian.mjs'

/** What a window on Linux needs beside the browser, each with the Debian package that brings it. */
const AROUND_THE_WINDOW = { '/usr/bin/zenity': 'zenity', '/usr/bin/xdotool': 'xdotool' }
const FRENCH = { '/usr/lib/chromium/locales/fr.pak': 'chromium-l10n' }

/** Makes sure that this PC can show the program, and says how it will. */
export function meetWindowNeeds(): void {
  const { env, platform } = process
  const hasScreen = platform !== 'linux' || Boolean(env.DISPLAY ?? env.WAYLAND_DISPLAY)
  const hasBrowser = () => findBrowser(env.ORBELANE_BROWSER, env) !== null

  if (!env.ORBELANE_BROWSER && !hasBrowser()) install(['chromium', 'chromium-l10n'])
  if (hasScreen) {
    const needed = { ...AROUND_THE_WINDOW, ...(existsSync('/usr/lib/chromium') && FRENCH) }
    install(Object.entries(needed).flatMap(([path, name]) => (existsSync(path) ? [] : [name])))
  }
  if (!hasBrowser()) {
    console.error(
      'The program draws its window with Chromium, Google Chrome or Microsoft Edge: install one, or name its program file in ORBELANE_BROWSER.',
    )
    process.exit(1)
  }
  if (!hasScreen) {
    console.log('There is no screen here, so the program runs without a window.')
    env.ORBELANE_HIDDEN_WINDOW = '1'
  }
}
