import { globSync, readFileSync } from 'node:fs'
import { join, resolve } from 'node:path'

const project = join(import.meta.dirname, '../..')

interface Locked {
  version: string
  integrity: string
  dev?: boolean
  devOptional?: boolean
  optional?: boolean
}

export const { packages: lockedPackages } = JSON.parse(
  readFileSync(join(project, 'package-lock.json'), 'utf8'),
) as { packages: Record<string, Locked> }

/** The licences of all that is handed out with the program, as one text. */
export function licences(): string {
  const libraries = Object.entries(lockedPackages)
    // The base styles of this one tool are in the pages.
    .filter(
      ([path, { dev, devOptional, optional }]) =>
        path && (!(dev ?? devOptional ?? optional) || path === 'node_modules/tailwindcss'),
    )
    .map(([path, { version }]): [string, string] => [
      `${path.split('node_modules/').at(-1)} ${version}`,
      `${path}/{LICENSE,LICENCE,license}*`,
    ])
  const shipped: [name: string, files: string][] = [
    // Its package for Windows comes without the file.
    ['Node.js', 'node_modules/node/node_modules/node-linux-*/LICENSE'],
    [
      'SumatraPDF, unchanged, in pdf-to-printer; its authors publish its source code',
      '/usr/share/common-licenses/GPL-3',
    ],
    ...libraries,
  ]
  return shipped
    .flatMap(([name, files]) =>
      globSync(files, { cwd: project }).map(
        (file) => `===== ${name} =====\n\n${readFileSync(resolve(project, file), 'utf8')}`,
      ),
    )
    .join('\n\n')
}
