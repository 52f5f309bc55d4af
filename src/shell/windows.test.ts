/*
 * Checks how the Windows side builds its PowerShell questions and reads their output, without
 * running PowerShell. A question is plain data with a reader, so its arguments, variables and
 * parsing can be tested apart. One test starts a second Node.js to load the real print package.
 */
import { execFileSync } from 'node:child_process'

import { expect, test } from 'vitest'

import { printOptions, windows } from './windows.ts'

const over = { windowClass: 'Program', pid: 1 }

test('browsers are looked for where Windows installs them, Edge first', () => {
  // `ProgramFiles` is not set here, so its two candidates drop out and four of the six paths
  // remain.
  const env = {
    'ProgramFiles(x86)': 'C:\\Program Files (x86)',
    LOCALAPPDATA: 'C:\\Users\\a\\Local',
  }
  expect(windows.browsers(env)).toEqual([
    'C:\\Program Files (x86)\\Microsoft\\Edge\\Application\\msedge.exe',
    'C:\\Users\\a\\Local\\Microsoft\\Edge\\Application\\msedge.exe',
    'C:\\Program Files (x86)\\Google\\Chrome\\Application\\chrome.exe',
    'C:\\Users\\a\\Local\\Google\\Chrome\\Application\\chrome.exe',
  ])
})

test('printer names and paths reach PowerShell as variables, never in its script', () => {
  // PowerShell takes the curly quote for a closing single quote, so this name would break out of a
  // quoted string in the script.
  const hostile = `Reçu ’; Remove-Item C:\\ "$(whoami)"`
  const questions = [
    windows.defaultSheet(hostile),
    windows.saveAs(`C:\\Users\\a\\${hostile}.pdf`, { name: 'PDF', ending: 'pdf' }, over),
  ]
  for (const { args, env } of questions) {
    expect(args.join(' ')).not.toContain('whoami')
    // `saveAs` cuts the path at its last backslash, which lies inside this name, so the piece
    // behind it is what both questions hold unbroken.
    expect(Object.values(env!).join(' ')).toContain(hostile.split('\\')[1])
  }
})

test.each([
  [{ widthMm: 210, heightMm: 297 }, { paperSize: 'A4' }],
  [{ widthMm: 148, heightMm: 210 }, { paperSize: 'A5' }],
  [{ widthMm: 80, heightMm: 203.5 }, {}],
  [null, {}],
])('the sheet %j is printed at its true size', (sheet, paper) => {
  const options = { printer: 'Ticket', scale: 'noscale', silent: true, ...paper }
  expect(printOptions('Ticket', sheet)).toEqual(options)
})

// The test runner finds names in a package where plain Node.js finds none.
test.skipIf(process.platform === 'win32')(
  'a print reaches the print package in plain Node.js',
  () => {
    const script = `import { windows } from './windows.ts'
    await windows.print(Buffer.from('%PDF'), 'Ticket', null).catch(console.log)`
    const said = execFileSync(process.execPath, ['--input-type=module', '-e', script], {
      cwd: import.meta.dirname,
      encoding: 'utf8',
    })
    // The package's own refusal of this system proves that it was loaded and called; a failed
    // import would print another message.
    expect(said).toContain('Operating System not supported')
  },
)

test('printers, sheet sizes and the chosen path are read from PowerShell’s output', () => {
  const printers = '[{"Name":"Épson du bureau","Default":true}]\r\n'
  expect(windows.printers.read(printers, 0)).toEqual([{ name: 'Épson du bureau', isDefault: true }])
  // 827 hundredths of an inch are 210.06 mm; a precision of 0 allows a difference below 0.5.
  expect(windows.defaultSheet('').read('827 1169\r\n', 0).widthMm).toBeCloseTo(210, 0)
  const { read } = windows.saveAs('C:\\a.pdf', { name: 'PDF', ending: 'pdf' }, over)
  expect(read('C:\\b.pdf\r\n', 0)).toBe('C:\\b.pdf')
  expect(read('', 0)).toBeNull()
  expect(() => read('', 1)).toThrow('ended with 1')
})
