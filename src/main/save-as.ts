import { existsSync } from 'node:fs'
import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'

import { AppFailure } from '../shared/errors.ts'
import { MissingProgram } from '../shell/ask.ts'
import type { DesktopShell, FileKind, Places } from '../shell/shell.ts'

/** Where a file of that name goes, asked of the person at that page; null when they cancel. */
export type SaveAs = (name: string, kind: FileKind, overPage: number) => Promise<string | null>

const FOLDER_NAME = 'Halvissa'

/** While developing, `testFolder` takes every file without a question. */
export const savingWith =
  (
    shell: Pick<DesktopShell, 'places' | 'askWhereToSave'>,
    testFolder: string | undefined,
  ): SaveAs =>
  async (name, kind, overPage) => {
    if (testFolder) {
      await mkdir(testFolder, { recursive: true })
      return join(testFolder, name)
    }
    const folder = await startFolder(shell.places)
    // Without it the dialog starts where the system puts it.
    await mkdir(folder, { recursive: true }).catch(() => {})
    const ask = (proposed: string) => shell.askWhereToSave(overPage, proposed, kind)
    try {
      return await askWithEnding(ask, join(folder, name), `.${kind.ending}`)
    } catch (failure) {
      if (!(failure instanceof MissingProgram)) throw failure
      throw new AppFailure('save_dialog_missing', { name: failure.message })
    }
  }

async function askWithEnding(
  ask: (proposed: string) => Promise<string | null>,
  proposed: string,
  ending: string,
): Promise<string | null> {
  const typed = await ask(proposed)
  if (typed === null || typed.toLowerCase().endsWith(ending)) return typed
  const path = typed + ending
  // The dialog asks before a file is replaced, but only about the name that it saw.
  return existsSync(path) ? askWithEnding(ask, path, ending) : path
}

/**
 * Documents name families and teachers: a Documents folder that is copied to a cloud or a server
 * is left alone, unless the person goes there.
 */
async function startFolder(places: Places): Promise<string> {
  const documents = await places.documents().catch(() => null)
  const own = join(places.home, 'Documents')
  return join(documents === own ? own : places.home, FOLDER_NAME)
}
