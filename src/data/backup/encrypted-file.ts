import { createCipheriv, createDecipheriv, hkdfSync, randomBytes, scryptSync } from 'node:crypto'
import { closeSync, fstatSync, readSync } from 'node:fs'

import type { Manifest } from '../../shared/answers/backup.ts'
import { parseManifest } from './manifest.ts'
import { openPlain, piecesOf, writeNew } from './plain-files.ts'

/**
 * One backup in one file that leaves the centre: a header, then the manifest's length (4 bytes), the
 * manifest and the database, cut into chunks that are each sealed under the file's own key.
 *
 *     0  magic         8 bytes
 *     8  log2N, r, p   the costs of scrypt, 1 byte each, then a 0
 *    12  chunk size    4 bytes: the plain bytes of every chunk but the last, which holds fewer
 *    16  key salt      16 bytes: passphrase → master key
 *    32  file salt     16 bytes: master key → file key
 *    48  header tag    16 bytes
 *
 * Every tag covers the first 48 bytes. A chunk's nonce holds its place and whether it is the last,
 * so that none can be moved, dropped or repeated.
 */
const MAGIC = Buffer.from('OBBKENC1')
const SIGNED_BYTES = 48
const SALT_BYTES = 16
const CHUNK_BYTES = 65_536
const LENGTH_BYTES = 4
const CIPHER = 'aes-256-gcm'
const KEY_BYTES = 32
const TAG_BYTES = 16
const NONCE_BYTES = 12
/** Differs from the nonce of every chunk. */
const HEADER_NONCE = Buffer.alloc(NONCE_BYTES, 0xff)
const FILE_KEY_LABEL = 'orbelane-copy-key'

const LARGEST_CHUNK_BYTES = 16_777_216
const LARGEST_MANIFEST_BYTES = 65_536

interface KeyCosts {
  log2N: number
  r: number
  p: number
}

/** Opens every copy written with it, so it is kept out of the backups. */
export interface CopyKey {
  key: Buffer
  salt: Buffer
  kdf: KeyCosts
}

/** Never carries the passphrase. */
export class EncryptedCopyError extends Error {
  override readonly name = 'EncryptedCopyError'
  readonly reason: 'passphrase' | 'damaged'

  constructor(reason: 'passphrase' | 'damaged') {
    super(reason === 'passphrase' ? 'wrong passphrase' : 'damaged encrypted copy')
    this.reason = reason
  }
}

export function deriveCopyKey(passphrase: string, scryptCost: number): CopyKey {
  const kdf = { log2N: Math.log2(scryptCost), r: 8, p: 1 }
  if (!isAccepted(kdf)) throw new Error(`Not a cost of the encrypted copy: ${scryptCost}`)
  const salt = randomBytes(SALT_BYTES)
  return { key: masterKeyOf(passphrase, salt, kdf), salt, kdf }
}

/** Takes the same memory for a database of any size. */
export function encryptBackup(
  dbFile: string,
  manifest: Manifest,
  target: string,
  { key, salt, kdf }: CopyKey,
): void {
  const signed = Buffer.alloc(SIGNED_BYTES)
  MAGIC.copy(signed)
  signed.set([kdf.log2N, kdf.r, kdf.p], 8)
  signed.writeUInt32BE(CHUNK_BYTES, 12)
  signed.set(salt, 16)
  signed.set(randomBytes(SALT_BYTES), 32)
  const file = sealedWith(key, signed)

  writeNew(target, function* () {
    yield signed
    yield* file.seal(HEADER_NONCE, Buffer.alloc(0))
    let index = 0
    for (const chunk of inChunks(plainStream(dbFile, manifest))) {
      yield* file.seal(chunkNonce(index, chunk.length < CHUNK_BYTES), chunk)
      index += 1
    }
  })
}

/**
 * Writes the database inside to `target` and gives the manifest inside. What the file's own bytes
 * cause is an `EncryptedCopyError`; a full disk or a drive that is gone stays the failure it is.
 */
export function decryptBackup(source: string, passphrase: string, target: string): Manifest {
  const handle = openPlain(source)
  try {
    const signed = readWhole(handle, SIGNED_BYTES)
    const headerTag = readWhole(handle, TAG_BYTES)
    const { kdf, chunkBytes, salt } = readSigned(signed)
    const file = sealedWith(masterKeyOf(passphrase, salt, kdf), signed)
    if (!file.open(HEADER_NONCE, headerTag)) throw new EncryptedCopyError('passphrase')

    const chunks = openChunks(handle, file, chunkBytes)
    const { manifest, rest } = takeManifest(chunks)
    writeNew(target, function* () {
      yield rest
      yield* chunks
    })
    return manifest
  } finally {
    closeSync(handle)
  }
}

function* plainStream(dbFile: string, manifest: Manifest): Generator<Buffer> {
  const text = Buffer.from(JSON.stringify(manifest))
  const length = Buffer.alloc(LENGTH_BYTES)
  length.writeUInt32BE(text.length)
  yield length
  yield text
  yield* piecesOf(dbFile)
}

/** Full chunks, then one that is not full. Each is gone with the next one. */
function* inChunks(pieces: Iterable<Buffer>): Generator<Buffer> {
  const chunk = Buffer.alloc(CHUNK_BYTES)
  let filled = 0
  for (const piece of pieces) {
    for (let taken = 0; taken < piece.length;) {
      const copied = piece.copy(chunk, filled, taken)
      taken += copied
      filled += copied
      if (filled < CHUNK_BYTES) continue
      yield chunk
      filled = 0
    }
  }
  yield chunk.subarray(0, filled)
}

function* openChunks(handle: number, file: Sealed, chunkBytes: number): Generator<Buffer> {
  let left = fstatSync(handle).size - SIGNED_BYTES - TAG_BYTES
  for (let index = 0; index === 0 || left > 0; index += 1) {
    const sealed = readWhole(handle, Math.min(left, chunkBytes + TAG_BYTES))
    left -= sealed.length
    const plain = file.open(chunkNonce(index, left === 0), sealed)
    if (!plain) throw new EncryptedCopyError('damaged')
    yield plain
  }
}

function takeManifest(chunks: Iterator<Buffer, void>): { manifest: Manifest; rest: Buffer } {
  let start = Buffer.alloc(0)
  for (;;) {
    const { value: chunk } = chunks.next()
    if (!chunk) throw new EncryptedCopyError('damaged')
    start = Buffer.concat([start, chunk])
    if (start.length < LENGTH_BYTES) continue
    const end = LENGTH_BYTES + start.readUInt32BE()
    if (end > LENGTH_BYTES + LARGEST_MANIFEST_BYTES) throw new EncryptedCopyError('damaged')
    if (start.length < end) continue
    const manifest = parseManifest(start.toString('utf8', LENGTH_BYTES, end))
    if (!manifest) throw new EncryptedCopyError('damaged')
    return { manifest, rest: start.subarray(end) }
  }
}

function readSigned(signed: Buffer) {
  const [log2N, r, p, reserved] = signed.subarray(8, 12) as unknown as [
    number,
    number,
    number,
    number,
  ]
  const kdf = { log2N, r, p }
  const chunkBytes = signed.readUInt32BE(12)
  const known =
    signed.subarray(0, 8).equals(MAGIC) &&
    isAccepted(kdf) &&
    reserved === 0 &&
    chunkBytes >= 1 &&
    chunkBytes <= LARGEST_CHUNK_BYTES
  if (!known) throw new EncryptedCopyError('damaged')
  return { kdf, chunkBytes, salt: signed.subarray(16, 32) }
}

/** A foreign file must not make this PC work for hours or take all its memory. */
function isAccepted({ log2N, r, p }: KeyCosts): boolean {
  const within = (value: number, max: number) =>
    Number.isInteger(value) && value >= 1 && value <= max
  // The last condition is scrypt's own.
  return within(log2N, 18) && within(r, 8) && within(p, 4) && log2N < 16 * r
}

function masterKeyOf(passphrase: string, salt: Buffer, { log2N, r, p }: KeyCosts): Buffer {
  const N = 2 ** log2N
  const maxmem = 256 * N * r + 1_048_576
  return scryptSync(passphrase.normalize('NFC'), salt, KEY_BYTES, { N, r, p, maxmem })
}

interface Sealed {
  seal(nonce: Buffer, plain: Buffer): Buffer[]
  /** Undefined when not a bit is as it was sealed. */
  open(nonce: Buffer, sealed: Buffer): Buffer | undefined
}

/** The seals of one file: under its own key, and each covering its signed bytes. */
function sealedWith(masterKey: Buffer, signed: Buffer): Sealed {
  const fileSalt = signed.subarray(32, 48)
  const key = Buffer.from(hkdfSync('sha256', masterKey, fileSalt, FILE_KEY_LABEL, KEY_BYTES))
  return {
    seal(nonce, plain) {
      const cipher = createCipheriv(CIPHER, key, nonce).setAAD(signed)
      return [cipher.update(plain), cipher.final(), cipher.getAuthTag()]
    },
    open(nonce, sealed) {
      if (sealed.length < TAG_BYTES) return undefined
      const end = sealed.length - TAG_BYTES
      const decipher = createDecipheriv(CIPHER, key, nonce, { authTagLength: TAG_BYTES })
      decipher.setAAD(signed).setAuthTag(sealed.subarray(end))
      const plain = decipher.update(sealed.subarray(0, end))
      try {
        decipher.final()
        return plain
      } catch {
        return undefined
      }
    },
  }
}

function chunkNonce(index: number, last: boolean): Buffer {
  const nonce = Buffer.alloc(NONCE_BYTES)
  nonce.writeBigUInt64BE(BigInt(index))
  nonce[NONCE_BYTES - 1] = last ? 1 : 0
  return nonce
}

function readWhole(handle: number, size: number): Buffer {
  const bytes = Buffer.alloc(Math.max(size, 0))
  for (let read = 0; read < bytes.length;) {
    const more = readSync(handle, bytes, read, bytes.length - read, null)
    if (more === 0) throw new EncryptedCopyError('damaged')
    read += more
  }
  return bytes
}
