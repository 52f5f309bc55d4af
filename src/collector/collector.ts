import { readFileSync } from 'node:fs'
import { join } from 'node:path'

import { collect } from '../data/backup/collect.ts'
import { limitsFor } from '../data/backup/limits.ts'
import { packagedDataRoot, pathsUnder } from '../main/data-root.ts'

/**
 * The collector: one pass that takes the finished backups into the protected folder. Windows runs
 * it every two minutes under an account of its own; elsewhere it is told the data root.
 */
const root =
  process.platform === 'win32'
    ? packagedDataRoot(join(import.meta.dirname, '../..'), (path) => readFileSync(path, 'utf8'))
    : process.argv[2]
if (!root) throw new Error('Name the data root.')

collect({ paths: pathsUnder(root), atMs: Date.now(), collectLimits: limitsFor({ shipped: true }) })
