import { readFileSync, readlinkSync, rmSync } from 'node:fs'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'

import { ask, MissingProgram } from './ask.ts'
import type { Sheet } from './shell.ts'
import type { System } from './system.ts'

const BROWSERS = [
  'chromium',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'microsoft-edge-stable',
  'chromium-browser',
]
/** The programs asked here then say the same in every language. */
const PLAIN = { LC_ALL: 'C.UTF-8' }
const CANCELLED = 10
const NOT_FOUND = 127
const A4: Sheet = { widthMm: 210, heightMm: 297 }
const MM_PER_INCH = 25.4

/**
 * The dialog can't be attached to another program's window, so it is fetched back whenever that
 * window comes to the front. `setpriv` ends a program with the one that started it.
 */
const SAVE_AS = `command -v zenity >/dev/null || exit ${NOT_FOUND}
setpriv --pdeathsig TERM xdotool search --onlyvisible --class "^$SHELL_WINDOW$" \\
  behave %@ focus exec --sync \\
  xdotool search --all --onlyvisible --pid $$ --name . windowfocus windowactivate >/dev/null 2>&1 &
exec zenity "$@"`

export const linux: System = {
  browsers({ PATH = '' }) {
    const folders = new Set([...PATH.split(':').filter(Boolean), '/usr/bin', '/usr/local/bin'])
    return BROWSERS.flatMap((name) => [...folders].map((folder) => join(folder, name)))
  },

  languagePackage: 'chromium-l10n',

  accountData: ({ XDG_CONFIG_HOME }, home) => XDG_CONFIG_HOME || join(home, '.config'),

  // The zero byte keeps the name out of the file system.
  instanceAddress: (key) => `\0${key}`,

  freeProfile(folder, force) {
    const pid = browserOf(folder)
    if (pid !== null) {
      if (force) process.kill(pid, 'SIGKILL')
      return false
    }
    // A lock that names another computer, as after a change of name, would stop the browser.
    for (const name of ['SingletonLock', 'SingletonSocket', 'SingletonCookie']) {
      rmSync(join(folder, name), { force: true })
    }
    return true
  },

  async documents(home) {
    const folders = await readFile(join(home, '.config', 'user-dirs.dirs'), 'utf8')
    const [, folder] = /^XDG_DOCUMENTS_DIR="(.+)"$/m.exec(folders) ?? []
    if (!folder) throw new Error('no Documents folder')
    return folder.replace(/^\$HOME/, () => home)
  },

  printers: {
    program: 'lpstat',
    args: ['-l', '-p', '-d'],
    env: PLAIN,
    read(output) {
      const [, chosen] = /^system default destination: (.+)$/m.exec(output) ?? []
      return output
        .split(/^(?=printer )/m)
        .filter((text) => text.startsWith('printer '))
        .map((text) => {
          const name = text.split(' ', 2)[1]!
          const [, displayName] = /^\tDescription: (.+)$/m.exec(text) ?? []
          return { name, displayName, isDefault: name === chosen }
        })
    },
  },

  defaultSheet: (printer) => ({
    program: 'ipptool',
    args: [
      '-tv',
      `ipp://localhost/printers/${encodeURIComponent(printer)}`,
      'get-printer-attributes.test',
    ],
    env: PLAIN,
    read(output) {
      const [, width, height, unit] =
        /^\s*media-default \(keyword\) = \S*_([\d.]+)x([\d.]+)(mm|in)$/m.exec(output) ?? []
      if (!width || !height) return A4
      const scale = unit === 'in' ? MM_PER_INCH : 1
      return { widthMm: Number(width) * scale, heightMm: Number(height) * scale }
    },
  }),

  async print(pdf, printer, sheet) {
    await ask({ program: 'lp', args: printArguments(printer, sheet), env: PLAIN, read: taken }, pdf)
  },

  saveAs: (proposedPath, { name, ending }, { windowClass }) => ({
    program: 'setpriv',
    args: [
      '--pdeathsig=TERM',
      '/bin/sh',
      '-c',
      SAVE_AS,
      'save-as',
      '--file-selection',
      '--save',
      '--confirm-overwrite',
      '--modal',
      `--title=${name}`,
      `--filename=${proposedPath}`,
      `--file-filter=${name} | *.${ending}`,
    ],
    env: {
      SHELL_WINDOW: windowClass,
      // Where the list of recent documents would be written.
      XDG_DATA_HOME: '/dev/null',
      // By itself it says 1 both for a person who cancels and for a dialog that can't be shown.
      ZENITY_CANCEL: String(CANCELLED),
      ZENITY_ESC: String(CANCELLED),
    },
    read(output, exitCode) {
      if (exitCode === CANCELLED) return null
      if (exitCode === NOT_FOUND) throw new MissingProgram('zenity')
      if (exitCode !== 0) throw new Error('no dialog')
      return output.replace(/\n$/, '')
    },
  }),
}

/** The page comes at the sheet's size and turned already: nothing is left to scale. */
export function printArguments(printer: string, sheet: Sheet | null): string[] {
  const media = sheet ? ['-o', `media=${mediaOf(sheet)}`] : []
  return ['-d', printer, ...media, '-o', 'print-scaling=none', '-']
}

/** Not every driver takes a size of one's own, but all know the usual ones by name. */
function mediaOf({ widthMm, heightMm }: Sheet): string {
  const size = `${widthMm}x${heightMm}mm`
  const named: Partial<Record<string, string>> = { '210x297mm': 'A4', '148x210mm': 'A5' }
  return named[size] ?? `Custom.${size}`
}

function taken(_output: string, exitCode: number): void {
  if (exitCode !== 0) throw new Error('refused')
}

/** The process id of the browser that uses the profile. */
function browserOf(folder: string): number | null {
  try {
    const pid = Number(readlinkSync(join(folder, 'SingletonLock')).split('-').at(-1))
    const command = readFileSync(`/proc/${pid}/cmdline`, 'utf8')
    return command.includes(folder) ? pid : null
  } catch {
    return null
  }
}
