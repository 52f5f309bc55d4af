import { mkdir } from 'node:fs/promises'
import { join } from 'node:path'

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
    return shell.askWhereToSave(overPage, join(folder, name), kind)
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
