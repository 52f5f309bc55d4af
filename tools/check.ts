import { spawn } from 'node:child_process'
import { existsSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { delimiter, join } from 'node:path'

import { install } from './debian.mjs'

/**
 * Types, lint, format and unused code side by side, then the tests. "quick" leaves out those that
 * open a browser; "windows" runs the installer's alone. The last line counts them all, each of the
 * first four as one.
 */
const project = join(import.meta.dirname, '..')
const quick = process.argv.includes('quick')
const windows = process.argv.includes('windows')
const REPORT = join(tmpdir(), `tests-${process.pid}.json`)

const CHECKS = windows ? [] : ['tsc -b', 'oxlint --type-aware --quiet', 'oxfmt --check .', 'knip']

/** What the tests in a browser need, each with the Debian package that brings it. */
const NEEDED = {
  '/usr/bin/chromium': 'chromium',
  '/usr/lib/chromium/locales/fr.pak': 'chromium-l10n',
  '/usr/bin/zenity': 'zenity',
  '/usr/bin/xvfb-run': 'xvfb',
  '/usr/bin/xdotool': 'xdotool',
  '/usr/sbin/cupsd': 'cups',
  '/usr/bin/ipptool': 'cups-ipp-utils',
  '/usr/share/ppd/cups-pdf': 'printer-driver-cups-pdf',
  '/usr/bin/pdftotext': 'poppler-utils',
}

const missing = () =>
  Object.entries(NEEDED).flatMap(([path, name]) => (existsSync(path) ? [] : [name]))

if (!quick) {
  install(missing())
  if (missing().length > 0) {
    console.error(
      `The tests need Debian packages that are missing here and that only root can install: ${missing().join(', ')}.`,
    )
    process.exit(1)
  }
}
const results = [...(await Promise.all(CHECKS.map(check))), await test()]
const passed = results.reduce((sum, result) => sum + result.passed, 0)
const failed = results.reduce((sum, result) => sum + result.failed, 0)
console.log(`${passed} passed, ${failed} failed`)
process.exitCode = failed > 0 ? 1 : 0

async function check(command: string) {
  const { code, output } = await run(command, 'pipe')
  if (code === 0) return { passed: 1, failed: 0 }
  console.log(`${command}\n${output}`)
  return { passed: 0, failed: 1 }
}

async function test() {
  const scope = windows ? 'windows' : quick ? 'quick' : '!windows'
  const report = ` --reporter=default --reporter=json --outputFile.json="${REPORT}"`
  const { code } = await run(`vitest run --project=${scope}${report}`, 'inherit')
  if (!existsSync(REPORT)) return { passed: 0, failed: 1 }
  const { numPassedTests, numFailedTests } = JSON.parse(readFileSync(REPORT, 'utf8')) as {
    numPassedTests: number
    numFailedTests: number
  }
  rmSync(REPORT)
  // A file that can't even be loaded has no tests that could fail.
  return { passed: numPassedTests, failed: numFailedTests || (code === 0 ? 0 : 1) }
}

async function run(command: string, output: 'pipe' | 'inherit') {
  const tools = join(project, 'node_modules/.bin')
  const child = spawn(command, {
    cwd: project,
    shell: true,
    stdio: ['ignore', output, output],
    env: { ...process.env, PATH: `${tools}${delimiter}${process.env.PATH}` },
  })
  const ended = new Promise<number | null>((resolve) => child.on('close', resolve))
  let said = ''
  for (const pipe of [child.stdout, child.stderr]) {
    pipe?.setEncoding('utf8').on('data', (text: string) => (said += text))
  }
  return { code: await ended, output: said }
}
