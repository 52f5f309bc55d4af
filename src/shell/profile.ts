import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { setTimeout as pause } from 'node:timers/promises'

import { system } from './system.ts'

/** How long a browser that has lost its program may take to end by itself, and then by force. */
const ORPHAN_LIMIT_MS = 5_000

/**
 * What a person's own browser offers and a program's window must not: keeping passwords and
 * typed names, correcting, translating, and keeping a zoom that may have been a slip of the hand.
 */
const PREFERENCES = {
  credentials_enable_service: false,
  credentials_enable_autosignin: false,
  autofill: { profile_enabled: false, credit_card_enabled: false },
  browser: { enable_spellchecking: false },
  translate: { enabled: false },
  partition: { per_host_zoom_levels: undefined },
}

/** Where the browser keeps what stood in the fields of its pages. */
const FORM_STATES = ['Sessions', 'Sessions_Encrypted']

/**
 * A browser whose program was killed ends by itself, but not at once, and until then a new one of
 * the same profile would hand its window over to it.
 */
export async function orphanGone(folder: string): Promise<void> {
  const start = Date.now()
  const hasHad = (ms: number) => Date.now() - start > ms
  while (!system.freeProfile(folder, hasHad(ORPHAN_LIMIT_MS))) {
    if (hasHad(2 * ORPHAN_LIMIT_MS)) throw new Error('the browser of an earlier start goes on')
    await pause(20)
  }
}

export function prepareProfile(folder: string): void {
  for (const name of FORM_STATES) {
    rmSync(join(folder, 'Default', name), { recursive: true, force: true })
  }
  const file = join(folder, 'Default', 'Preferences')
  mkdirSync(join(folder, 'Default'), { recursive: true })
  writeFileSync(file, JSON.stringify(merge(readSettings(file), PREFERENCES)))
}

function readSettings(file: string): Settings {
  try {
    return JSON.parse(readFileSync(file, 'utf8')) as Settings
  } catch {
    return {}
  }
}

type Settings = { [name: string]: unknown }

function merge(kept: Settings, ours: Settings): Settings {
  const merged = { ...kept }
  for (const [name, value] of Object.entries(ours)) {
    merged[name] =
      typeof value === 'object' ? merge((kept[name] ?? {}) as Settings, value as Settings) : value
  }
  return merged
}
