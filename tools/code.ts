import { createHash } from 'node:crypto'
import { globSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { build } from 'vite'

const project = join(import.meta.dirname, '..')

export const { version } = JSON.parse(readFileSync(join(project, 'package.json'), 'utf8')) as {
  version: string
}

/** Builds the program's code, which is the same for every system, beside the pages in `folder`. */
export async function buildCode(folder: string): Promise<void> {
  await build({
    root: project,
    configFile: false,
    logLevel: 'error',
    // The print package brings a program of its own, so it stays a package.
    ssr: { noExternal: true, external: ['pdf-to-printer'] },
    build: {
      ssr: true,
      outDir: join(folder, 'code'),
      emptyOutDir: true,
      target: 'node26',
      rolldownOptions: {
        input: {
          'main/main': 'src/main/main.ts',
          'data/process': 'src/data/process.ts',
          'collector/collector': 'src/collector/collector.ts',
        },
        output: { entryFileNames: '[name].js', chunkFileNames: 'shared/[name].js' },
      },
    },
  })
  writeVersion(folder)
}

/** The build is known by what is in it: the same sources give the same id. */
function writeVersion(folder: string): void {
  const hash = createHash('sha1')
  for (const file of globSync('{code,window}/**/*.*', { cwd: folder }).toSorted()) {
    hash.update(file).update(readFileSync(join(folder, file)))
  }
  const program = { type: 'module', version, build: hash.digest('hex') }
  writeFileSync(join(folder, 'package.json'), `${JSON.stringify(program, null, 2)}\n`)
}
