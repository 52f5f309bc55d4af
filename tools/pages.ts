import { spawnSync, type SpawnSyncOptions } from 'node:child_process'
import { createHash } from 'node:crypto'
import { globSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

const project = join(import.meta.dirname, '..')
/** Says which sources the built pages are of. */
const STAMP = join(project, 'dist/window/sources.txt')

/** Builds the window's pages, unless those that are there are of the same sources. */
export function buildPages(): void {
  const sources = fingerprint()
  if (sources === readStamp()) return
  console.log('Building the window’s pages…')
  const vite = join(project, 'node_modules/vite/bin/vite.js')
  // Whoever builds them, a test too, they are the pages that are handed out.
  const env = { ...process.env, NODE_ENV: 'production' }
  const options: SpawnSyncOptions = { cwd: project, env, stdio: 'inherit' }
  const { status } = spawnSync(process.execPath, [vite, 'build', '--logLevel', 'error'], options)
  if (status !== 0) process.exit(1)
  writeFileSync(STAMP, sources)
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
    return readFileSync(STAMP, 'utf8')
  } catch {
    return ''
  }
}
