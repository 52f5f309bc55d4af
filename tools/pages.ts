import { spawnSync } from 'node:child_process'
import { createHash } from 'node:crypto'
import { globSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const project = join(import.meta.dirname, '..')
const pages = join(project, 'dist/window')
/** Says which sources the built pages are of. */
const STAMP = 'sources.txt'

/**
 * Builds the window's pages, unless those that are there are of the same sources. They are built
 * aside and put in place whole, so that a program that is starting finds the old or the new ones.
 */
export function buildPages(): void {
  const sources = fingerprint()
  if (sources === readStamp()) return
  console.log('Building the window’s pages…')
  const aside = `${pages}-${process.pid}`
  const vite = join(project, 'node_modules/vite/bin/vite.js')
  const { status } = spawnSync(
    process.execPath,
    [vite, 'build', '--logLevel', 'error', '--outDir', aside],
    // Whoever builds them, a test too, they are the pages that are handed out.
    { cwd: project, env: { ...process.env, NODE_ENV: 'production' }, stdio: 'inherit' },
  )
  if (status !== 0) process.exit(1)
  writeFileSync(join(aside, STAMP), sources)
  rmSync(pages, { recursive: true, force: true })
  renameSync(aside, pages)
}

function fingerprint(): string {
  const hash = createHash('sha256')
  const files = globSync(['src/{renderer,shared}/**/*.*', 'vite.config.ts', 'package-lock.json'], {
    cwd: project,
    exclude: ['**/*.test.*', '**/*.md'],
  })
  for (const file of files.toSorted()) hash.update(file).update(readFileSync(join(project, file)))
  return hash.digest('hex')
}

function readStamp(): string {
  try {
    return readFileSync(join(pages, STAMP), 'utf8')
  } catch {
    return ''
  }
}
