/*
 * Tests the encrypted copies from the outside: reading them with separately written code, changing
 * single bytes and whole chunks, and switching passphrase, key file and folder between backups.
 * Each test opens a centre of its own, runs a backup and works with the copy or manifest that
 * comes of it. At the end, `check` goes through the program's own channel, while
 * `readIndependently` rebuilds keys and nonces from the file's bytes.
 */
import { scryptSync, webcrypto } from 'node:crypto'
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'

import { expect, test, vi } from 'vitest'

import type { Sent } from '../../shared/types/channels.ts'
import { sha256 } from '../fingerprint.ts'
import { openCentre, type TestCentre } from '../testing.ts'
import { encryptedCopies } from './encrypted-copy.ts'
import { decryptBackup, deriveCopyKey, encryptBackup } from './encrypted-file.ts'
import { openBusyCentre, openCentreWithCopies, PASSPHRASE } from './testing.ts'

const HEADER_BYTES = 64
const SEALED_BYTES = 65_536 + 16

test('an encrypted copy can be decrypted from its passphrase and its documented format alone', async () => {
  const centre = await openCentreWithCopies()
  const { manifest } = await centre.call('backup.runNow', {})
  const [copy] = encryptedCopies(centre.service)

  const stream = await readIndependently(readFileSync(copy!.file), PASSPHRASE)
  // The plain stream starts with the manifest's length in 4 bytes, so the manifest lies from 4 to
  // `end` and the database is everything after it.
  const end = 4 + stream.readUInt32BE()
  expect(JSON.parse(stream.toString('utf8', 4, end))).toEqual(manifest)
  expect(sha256(stream.subarray(end))).toBe(manifest.sha256)
})

test('whatever is changed in a copy is found, and a wrong passphrase is told from damage', async () => {
  const centre = await openCentreWithCopies()
  const { manifest } = await centre.call('backup.runNow', {})
  const { file } = encryptedCopies(centre.service)[0]!
  const sound = readFileSync(file)
  const header = sound.subarray(0, HEADER_BYTES)
  const chunks: Buffer[] = []
  for (let at = HEADER_BYTES; at < sound.length; at += SEALED_BYTES) {
    chunks.push(sound.subarray(at, at + SEALED_BYTES))
  }
  // Flips the lowest bit unless a value is given, and works on a new buffer because the later
  // cases still need `sound` as it was.
  const changed = (at: number, to = sound[at]! ^ 1) => {
    const bytes = Buffer.from(sound)
    bytes[at] = to
    return bytes
  }
  const rebuilt = (of: Buffer[]) => Buffer.concat([header, ...of])
  const last = chunks.length - 1
  expect(last).toBeGreaterThan(3)

  // The place of a change decides the code. Costs are judged before any key is derived: 19 is
  // above the limit of 18 for log2N, and r may not be 0. A changed salt gets past that but leads
  // to another key, so the header tag fails just as with a wrong passphrase. Past the header, a
  // failing tag means damage. A moved chunk goes one place on, and the last wraps round to the
  // front: with 5 chunks, (4 + 1) % 5 is 0.
  const cases: [string, Buffer, string][] = [
    ['nothing', sound, 'ok'],
    ['the magic', changed(0), 'copy_damaged'],
    ['more work than any PC should do', changed(8, 19), 'copy_damaged'],
    ['costs that scrypt refuses', changed(9, 0), 'copy_damaged'],
    ['the reserved byte', changed(11, 1), 'copy_damaged'],
    ['the key salt', changed(16), 'passphrase_wrong'],
    ['the file salt', changed(47), 'passphrase_wrong'],
    ['one byte of the database', changed(sound.length >> 1), 'copy_damaged'],
    ['the last byte', changed(sound.length - 1), 'copy_damaged'],
    ['cut in the header', sound.subarray(0, HEADER_BYTES - 1), 'copy_damaged'],
    ['cut after the header', header, 'copy_damaged'],
    ['cut inside a chunk', sound.subarray(0, -1), 'copy_damaged'],
    ['something added', Buffer.concat([sound, Buffer.alloc(1)]), 'copy_damaged'],
    ...chunks.flatMap((chunk, i): [string, Buffer, string][] => [
      [`chunk ${i} dropped`, rebuilt(chunks.toSpliced(i, 1)), 'copy_damaged'],
      [`chunk ${i} repeated`, rebuilt(chunks.toSpliced(i, 0, chunk)), 'copy_damaged'],
      [
        `chunk ${i} moved`,
        rebuilt(chunks.toSpliced(i, 1).toSpliced((i + 1) % chunks.length, 0, chunk)),
        'copy_damaged',
      ],
    ]),
  ]
  const line = vi.spyOn(console, 'error').mockReturnValue()
  const target = join(centre.service.paths.root, 'somewhere')
  for (const [what, bytes, expected] of cases) {
    writeFileSync(target, bytes)
    const input = { file: target, passphrase: PASSPHRASE }
    const result = await centre.service.handle('backup.checkEncryptedCopy', input)
    expect([what, result.ok ? 'ok' : result.error.code]).toEqual([what, expected])
  }
  line.mockRestore()
  expect(await check(centre, file, PASSPHRASE)).toEqual({ manifest, integrity: 'ok' })
  await expect(check(centre, file, 'l’été à Meknès')).rejects.toMatchObject({
    code: 'passphrase_wrong',
  })
  await expect(check(centre, centre.service.paths.root, PASSPHRASE)).rejects.toMatchObject({
    code: 'not_found',
  })
  expect(readdirSync(centre.service.paths.dropDir)).toEqual([])
})

test('an encrypted copy that exactly fills its chunks needs its empty last chunk', async () => {
  const centre = openBusyCentre()
  const { manifest } = await centre.call('backup.runNow', {})
  const { root } = centre.service.paths
  const [source, copy, opened] = [join(root, 'source'), join(root, 'copy'), join(root, 'opened')]
  // Length, manifest and database make exactly 131,072 plain bytes, two full chunks. Only a chunk
  // that is not full can be the last, so an empty third one follows, which is nothing but its
  // 16-byte tag. Counting the manifest in characters is right as long as it is plain ASCII.
  writeFileSync(source, Buffer.alloc(2 * 65_536 - 4 - JSON.stringify(manifest).length, 'x'))
  encryptBackup(source, manifest, copy, deriveCopyKey(PASSPHRASE, 2))

  const sealed = readFileSync(copy)
  expect(sealed).toHaveLength(HEADER_BYTES + 2 * SEALED_BYTES + 16)
  expect(decryptBackup(copy, PASSPHRASE, opened)).toEqual(manifest)
  expect(readFileSync(opened)).toEqual(readFileSync(source))
  rmSync(opened)
  // The second chunk now ends the file, so it is opened with the nonce of a last chunk although it
  // was sealed with that of an earlier one, and its tag fails.
  writeFileSync(copy, sealed.subarray(0, -16))
  expect(() => decryptBackup(copy, PASSPHRASE, opened)).toThrow('damaged encrypted copy')
  expect(existsSync(opened)).toBe(false)
})

test('copies are written while this PC holds a key, and each opens with the passphrase of its day', async () => {
  const centre = await openCentreWithCopies()
  const { service } = centre
  const { folder } = (await centre.call('backup.status', {})).encryptedCopy
  const keyFile = join(service.paths.licenceDir, 'copy-key.json')
  const configure = (choice: Partial<Sent<'backup.configureEncryptedCopy'>>) =>
    centre.call('backup.configureEncryptedCopy', { enabled: true, folder: null, ...choice })
  const runNow = () => centre.call('backup.runNow', {})

  // Stands for a copy that was interrupted. The next copy clears it away, hence just two files in
  // the folder further down.
  writeFileSync(join(folder!, 'ob-cut-short.db.obenc.part'), '')
  await runNow()
  centre.nowMs += 1000
  await configure({ passphrase: 'une autre phrase' })
  await runNow()
  const [first, second] = encryptedCopies(service)
  expect(readdirSync(folder!)).toHaveLength(2)
  await check(centre, first!.file, PASSPHRASE)
  await check(centre, second!.file, 'une autre phrase')
  await expect(check(centre, first!.file, 'une autre phrase')).rejects.toThrow('passphrase_wrong')

  const key = readFileSync(keyFile, 'utf8')
  rmSync(keyFile)
  // The stored setting still says enabled, but without the key file no copy is written and the
  // status reads as off.
  expect(await runNow()).toMatchObject({ encryptedCopyWritten: false })
  expect((await centre.call('backup.status', {})).encryptedCopy).toMatchObject({ enabled: false })
  await expect(configure({})).rejects.toThrow('invalid_input')
  // The folder is judged before the key: `keyFile` no longer exists, so the answer is `not_found`
  // although the key is missing too.
  await expect(configure({ folder: keyFile })).rejects.toThrow('not_found')
  // Nothing is looked at to switch it off.
  expect(await configure({ enabled: false, folder: keyFile })).toMatchObject({
    encryptedCopy: { enabled: false, folder: keyFile },
  })

  // An earlier version kept the key in the database.
  const { format: _, ...inDatabase } = JSON.parse(key)
  const setting = { enabled: true, folder, lastCopyAtMs: null }
  service.setSetting('backup.encryptedCopy', { ...setting, ...inDatabase })
  service.close()
  const reopened = openCentre({ paths: service.paths }).service
  // The file was deleted above, so its return shows that the key was taken from the setting, and
  // its text must match to the letter.
  expect(readFileSync(keyFile, 'utf8')).toBe(key)
  expect(reopened.getSetting('backup.encryptedCopy', null)).toEqual(setting)
})

const check = (centre: TestCentre, file: string, passphrase: string) =>
  centre.call('backup.checkEncryptedCopy', { file, passphrase })

/** By another library, with nothing of the program's own. */
async function readIndependently(file: Buffer<ArrayBuffer>, passphrase: string): Promise<Buffer> {
  const { subtle } = webcrypto
  const signed = file.subarray(0, 48)
  const [log2N, r, p] = [signed[8]!, signed[9]!, signed[10]!]
  const master = scryptSync(passphrase.normalize('NFC'), signed.subarray(16, 32), 32, {
    N: 2 ** log2N,
    r,
    p,
  })
  const key = await subtle.deriveKey(
    {
      name: 'HKDF',
      hash: 'SHA-256',
      salt: signed.subarray(32, 48),
      info: Buffer.from('orbelane-copy-key'),
    },
    await subtle.importKey('raw', master, 'HKDF', false, ['deriveKey']),
    { name: 'AES-GCM', length: 256 },
    false,
    ['decrypt'],
  )
  // WebCrypto expects the tag at the end of the sealed bytes, which is where the file has it, and
  // rejects when it does not fit.
  const open = async (iv: Buffer<ArrayBuffer>, sealed: Buffer<ArrayBuffer>) =>
    Buffer.from(await subtle.decrypt({ name: 'AES-GCM', iv, additionalData: signed }, key, sealed))
  // The header tag seals no bytes at all, under a nonce of twelve 0xff bytes. It only opens if
  // both keys were derived correctly.
  expect(await open(Buffer.alloc(12, 255), file.subarray(48, 64))).toHaveLength(0)

  const sealedBytes = signed.readUInt32BE(12) + 16
  const plain: Buffer[] = []
  for (let at = 64; at < file.length; at += sealedBytes) {
    const nonce = Buffer.alloc(12)
    // The program writes the index as 8 bytes from 0, so its low half lies at 4 to 7, which is
    // enough here. `plain.length` is the index of the chunk about to be opened.
    nonce.writeUInt32BE(plain.length, 4)
    nonce[11] = at + sealedBytes >= file.length ? 1 : 0
    plain.push(await open(nonce, file.subarray(at, at + sealedBytes)))
  }
  return Buffer.concat(plain)
}
