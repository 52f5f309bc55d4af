import { cpSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { gzipSync } from 'node:zlib'

import { buildCode } from './code.ts'
import { buildPages } from './pages.ts'

/**
 * The program as it is handed out, for Linux: with its own Node.js and without the
 * browser, started by the one script that lies beside its folders.
 */
const dist = join(import.meta.dirname, '../dist')

buildPages()
await buildCode(dist)
cpSync(process.execPath, join(dist, 'node'))
writeStart()
printFirstDownload()

function writeStart(): void {
  const script = `#!/bin/sh
# Nothing that the desk's account can set picks the browser, adds a switch or opens a debugger.
export PATH=/usr/local/bin:/usr/bin:/bin:/snap/bin
unset OPENSSL_CONF $(env | grep -oE '^(NODE_|CHROME_EXTRA_FLAGS)[A-Z0-9_]*')
here=$(dirname "$(readlink -f "$0")")
exec "$here/node" --disable-sigusr1 "$here/code/main/main.js" "$@"
`
  writeFileSync(join(dist, 'orbelane'), script, { mode: 0o755 })
  console.log('Built: dist/orbelane')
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
