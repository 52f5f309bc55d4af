import { createHash } from 'node:crypto'
import { cpSync, globSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'

import { build } from 'vite'

import { buildPages } from './pages.ts'

/**
 * The program as it is handed out, for this kind of PC: with its own Node.js and without the
 * browser, started by the one script that lies beside its folders.
 */
const project = join(import.meta.dirname, '..')
const dist = join(project, 'dist')
const isWindows = process.platform === 'win32'
const node = isWindows ? 'node.exe' : 'node'

buildPages()
rmSync(join(dist, 'code'), { recursive: true, force: true })
await build({
  root: project,
  configFile: false,
  logLevel: 'error',
  ssr: { noExternal: true, external: ['pdf-to-printer'] },
  build: {
    ssr: true,
    outDir: 'dist/code',
    target: 'node26',
    rolldownOptions: {
      input: { 'main/main': 'src/main/main.ts', 'data/process': 'src/data/process.ts' },
      output: { entryFileNames: '[name].js', chunkFileNames: 'shared/[name].js' },
    },
  },
})
cpSync(process.execPath, join(dist, node))
if (isWindows) {
  // Brings a program of its own, so it stays a package.
  const printing = 'node_modules/pdf-to-printer'
  cpSync(join(project, printing), join(dist, printing), { recursive: true })
}
writeStart()
writeVersion()
printFirstDownload()

function writeStart(): void {
  const [name, script] = isWindows
    ? ['orbelane.cmd', '@"%~dp0node.exe" "%~dp0code\\main\\main.js" %*\r\n']
    : [
        'orbelane',
        '#!/bin/sh\nhere=$(dirname "$(readlink -f "$0")")\nexec "$here/node" "$here/code/main/main.js" "$@"\n',
      ]
  writeFileSync(join(dist, name), script, { mode: 0o755 })
  console.log(`Built: dist/${name}`)
}

/** The build is known by what is in it: the same sources give the same id. */
function writeVersion(): void {
  const hash = createHash('sha1')
  for (const file of globSync('{code,window}/**/*.*', { cwd: dist }).toSorted()) {
    hash.update(file).update(readFileSync(join(dist, file)))
  }
  const { version } = JSON.parse(readFileSync(join(project, 'package.json'), 'utf8')) as {
    version: string
  }
  const program = { type: 'module', version, build: hash.digest('hex') }
  writeFileSync(join(dist, 'package.json'), `${JSON.stringify(program, null, 2)}\n`)
}

/** What the window reads before its first screen; the rest comes when it is first opened. */
function printFirstDownload(): void {
  const page = readFileSync(join(dist, 'window/index.html'), 'utf8')
  const sizes = [...page.matchAll(/(?:src|href)="\/(assets\/[^"]+)"/g)].map(
    ([, file]) => gzipSync(readFileSync(join(dist, 'window', file!))).length,
  )
  const bytes = sizes.reduce((sum, size) => sum + size, 0)
  console.log(`The window’s first download: ${Math.round(bytes / 1000)} KB compressed`)
}
