/*
 * Grows a centre, pads its database with images and times one backup of it in a child process. The
 * time is printed beside that of plainly copying and hashing the same file here, the memory by
 * itself.
 */
import { fork } from 'node:child_process'
import { randomBytes } from 'node:crypto'
import { once } from 'node:events'
import { rmSync, statSync } from 'node:fs'
import { join } from 'node:path'

import { copyHashing, piecesOf } from '../../src/data/backup/plain-files.ts'
import { openDb } from '../../src/data/db/adapter.ts'
import { sha256 } from '../../src/data/fingerprint.ts'
import type { Paths } from '../../src/shared/messages.ts'
import type { Measured } from './backup-process.ts'
import { growCentre } from './centre.ts'
import { milliseconds, print } from './figures.ts'
import { inFolders } from './measured-centre.ts'

const SIZE_BYTES = 500_000_000
const IMAGE_BYTES = 250_000

/** What a backup costs a centre whose database has grown to 500 MB, by records and by images. */
export const measureBackup = () =>
  inFolders(async (paths) => {
    growCentre(paths, { years: 10, students: 1000 })
    const file = join(paths.dataDir, 'db-000001', 'centre.db')
    addImages(file)

    const { tookMs, memoryMb } = await backUp(paths)
    print('a backup of 500 MB, made, checked and protected', 'ms', {
      taken: tookMs,
      floor: milliseconds(() => copyAndHash(file, join(paths.root, 'copy.db')), 3),
      of: 'copying and hashing the same file',
    })
    print('the memory that it takes on top', 'MB', { taken: memoryMb })
  })

function addImages(file: string): void {
  const db = openDb(file)
  db.transaction(() => {
    // The size is reckoned, not read again, since the file need not grow before the transaction
    // commits. From 100 MB it takes 1,600 images to reach 500 MB.
    for (let size = statSync(file).size; size < SIZE_BYTES; size += IMAGE_BYTES) {
      // Random bytes do not compress, and they give each row a hash of its own.
      const png = randomBytes(IMAGE_BYTES)
      db.run('INSERT INTO centre_logo (sha256, png) VALUES (?, ?)', [sha256(png), png])
    }
  })
  db.close()
}

/** In a process of its own, as in the program: its memory is then that of the backup alone. */
async function backUp(paths: Paths): Promise<Measured> {
  const child = fork(join(import.meta.dirname, 'backup-process.ts'))
  child.send(paths)
  const [measured] = (await once(child, 'message')) as [Measured]
  // Once the child has ended, it no longer competes with the copying that is timed next.
  await once(child, 'exit')
  return measured
}

function copyAndHash(file: string, copy: string): void {
  copyHashing(piecesOf(file), copy)
  // Each run thus writes a new file, and the disk never holds more than one copy.
  rmSync(copy)
}
