// Runs one of the project's own scripts as it needs to be run: with the packages that the lock file
// names, and under the Node.js that they bring. Only this file has to do with an older one.
import { spawn, spawnSync } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, readFileSync } from 'node:fs'
import module from 'node:module'
import { join, resolve } from 'node:path'
import { fileURLToPath, pathToFileURL } from 'node:url'

import { install } from './debian.mjs'

const project = fileURLToPath(new URL('..', import.meta.url))
const ownNode = join(
  project,
  'node_modules/node/bin',
  process.platform === 'win32' ? 'node.exe' : 'node',
)
const [script, ...args] = process.argv.slice(2)
// Keeps the sources as they are once their types are stripped, which is most of a start's loading.
process.env.NODE_COMPILE_CACHE ??= join(project, 'node_modules/.cache/node')

if (!hasPackages()) {
  console.log('Bringing in the packages…')
  const code = await run(process.execPath, [process.env.npm_execpath, 'ci', '--loglevel=error'])
  if (code !== 0) process.exit(code)
}
if (!isOwn() && complaint()) {
  // The one library that it needs and that a small Debian lacks.
  install(['libatomic1'])
  if (complaint()) {
    console.error(`The project's own Node.js does not start: ${complaint()}`)
    process.exit(1)
  }
}
if (isOwn()) {
  module.enableCompileCache(process.env.NODE_COMPILE_CACHE)
  process.argv.splice(1, 2, resolve(script))
  await import(pathToFileURL(resolve(script)).href)
} else {
  process.exit(await run(ownNode, [script, ...args]))
}

function isOwn() {
  return process.versions.node === versionsIn('package-lock.json')['node_modules/node'].version
}

function complaint() {
  const { error, status, stderr } = spawnSync(ownNode, ['--version'], { encoding: 'utf8' })
  return error?.message ?? (status === 0 ? '' : stderr.trim())
}

function hasPackages() {
  if (!existsSync(join(project, 'node_modules/.package-lock.json'))) return false
  const installed = versionsIn('node_modules/.package-lock.json')
  return Object.entries(versionsIn('package-lock.json')).every(
    ([path, { version, optional }]) =>
      path === '' || optional || installed[path]?.version === version,
  )
}

function versionsIn(lockFile) {
  return JSON.parse(readFileSync(join(project, lockFile), 'utf8')).packages
}

async function run(program, programArgs) {
  const child = spawn(program, programArgs, { cwd: project, stdio: 'inherit' })
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) {
    process.on(signal, () => child.kill(signal))
  }
  const [code] = await once(child, 'exit')
  return code ?? 1
}
