/*
 * Runs `savingWith` on a temporary home folder with a scripted dialog, so real files decide
 * whether a name is taken.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { expect, onTestFinished, test, vi } from 'vitest'

import { MissingProgram } from '../shell/ask.ts'
import type { DesktopShell, Places } from '../shell/shell.ts'
import { savingWith } from './save-as.ts'

function savingInNewHome() {
  const home = mkdtempSync(join(tmpdir(), 'saving-'))
  onTestFinished(() => rmSync(home, { recursive: true }))
  // Documents is not `home/Documents` here, so the dialog is first offered `Halvissa/Reçu.pdf`
  // under the home folder itself.
  const places = { home, documents: async () => home } as Places
  const dialog = vi.fn<DesktopShell['askWhereToSave']>()
  const saveAs = savingWith({ places, askWhereToSave: dialog }, undefined)
  return { home, dialog, save: () => saveAs('Reçu.pdf', { name: 'PDF', ending: 'pdf' }, 1) }
}

test('the dialog opens again when the added ending names a file that exists', async () => {
  const { home, dialog, save } = savingInNewHome()
  const there = join(home, 'Alaoui.pdf')
  writeFileSync(there, '')
  // The first answer becomes `Alaoui.pdf`, which exists, so the dialog is asked again with that
  // path; the second answer cancels and ends the loop.
  dialog.mockResolvedValueOnce(join(home, 'Alaoui')).mockResolvedValueOnce(null)
  expect(await save()).toBeNull()
  expect(dialog.mock.lastCall![1]).toBe(there)
})

test('without zenity, saving fails with an error that names it', async () => {
  const { dialog, save } = savingInNewHome()
  dialog.mockRejectedValue(new MissingProgram('zenity'))
  await expect(save()).rejects.toMatchObject({
    code: 'save_dialog_missing',
    params: { name: 'zenity' },
  })
})
