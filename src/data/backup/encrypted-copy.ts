/*
 * Writes an encrypted copy of a new backup into a folder the admin chose, lists those copies and
 * checks that one can be restored. Two stores work together: the setting holds the switch, the
 * folder and the time of the last copy, while the derived key lies in a file of its own in the
 * licence folder. A copy is written only when both are there. The passphrase itself is not stored,
 * so checking a copy asks for it again and derives the key from the salt in the copy.
 */
import { join } from 'node:path'

import * as z from 'zod'

import type { BackupStatus, CopyCheck } from '../../shared/answers/backup.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { putInPlace, writeWhole } from '../files.ts'
import type { Service } from '../service.ts'
import { type CopyKey, decryptBackup, deriveCopyKey, encryptBackup } from './encrypted-file.ts'
import { CopyRejected, inspectForRestore } from './inspect.ts'
import { logBackup } from './log.ts'
import { instant, isBackupName } from './manifest.ts'
import type { BackupPair } from './pairs.ts'
import {
  filesIn,
  isPlainFile,
  isPlainFolder,
  PART,
  readRecord,
  recordText,
  removeFilesEnding,
  removeQuietly,
  sha256OfFileSync,
} from './plain-files.ts'
import { refusalOf } from './refusals.ts'
import { clearStaging, stagedFile } from './staging.ts'
import { backupState } from './state.ts'

export const ENCRYPTED_SUFFIX = '.db.obenc'
const SETTING = 'backup.encryptedCopy'

export type EncryptedCopySetting = BackupStatus['encryptedCopy']

const OFF: EncryptedCopySetting = { enabled: false, folder: null, lastCopyAtMs: null }

/**
 * Each field falls back by itself, so one bad value does not cost the others. Unknown fields are
 * dropped, which `moveCopyKeyOut` relies on to get rid of the key.
 */
const settingRule = z.object({
  enabled: z.boolean().catch(false),
  folder: z.string().nullable().catch(null),
  lastCopyAtMs: instant.nullable().catch(null),
})

/** As the admin last chose it; undefined when nobody ever did. */
export const encryptedCopySetting = (ctx: Service): EncryptedCopySetting | undefined =>
  settingRule.safeParse(ctx.getSetting<unknown>(SETTING, null)).data

export function carryEncryptedCopySetting(ctx: Service, setting: EncryptedCopySetting): void {
  // Neither folder nor key is looked at here. Without a key on this PC, `encryptedCopyStatus`
  // still shows the copy as off.
  ctx.setSetting(SETTING, setting)
}

export function encryptedCopyStatus(ctx: Service): EncryptedCopySetting {
  const setting = encryptedCopySetting(ctx) ?? OFF
  return { ...setting, enabled: setting.enabled && keptKey(ctx) !== undefined }
}

export function configureEncryptedCopy(
  { enabled, folder, passphrase }: Input<'backup.configureEncryptedCopy'>,
  ctx: Service,
): void {
  const stored = encryptedCopySetting(ctx) ?? OFF
  const setting = { ...stored, enabled, folder: folder ?? stored.folder }
  if (enabled) {
    if (setting.folder === null) throw new AppFailure('invalid_input')
    if (!isPlainFolder(setting.folder)) throw new AppFailure('not_found')
  }
  // The key is stored before the setting, so if that fails the setting stays as it was. Copies
  // already written keep opening with their old passphrase, because each carries its own salt.
  if (passphrase !== undefined) {
    keepKey(ctx, deriveCopyKey(passphrase, backupState(ctx).scryptCost))
  }
  if (enabled && !keptKey(ctx)) throw new AppFailure('invalid_input')
  ctx.setSetting(SETTING, setting)
}

/** Writes one more copy of a new backup. Its failure never fails the backup. */
export function writeEncryptedCopy(ctx: Service, { name, manifest, dbFile }: BackupPair): boolean {
  const setting = encryptedCopySetting(ctx)
  const key = keptKey(ctx)
  if (!setting?.enabled || setting.folder === null || !key) return false

  const target = join(setting.folder, `${name}${ENCRYPTED_SUFFIX}`)
  const part = `${target}${PART}`
  removeFilesEnding(setting.folder, `${ENCRYPTED_SUFFIX}${PART}`)
  try {
    // Written under the part name first: `encryptedCopies` goes by the suffix and so does not list
    // a copy that is still unfinished.
    encryptBackup(dbFile, manifest, part, key)
    putInPlace(part, target)
  } catch (failure) {
    removeQuietly(part)
    logBackup('no encrypted copy', failure)
    return false
  }
  ctx.setSetting(SETTING, { ...setting, lastCopyAtMs: ctx.clock.nowMs() })
  return true
}

/** The copies in the chosen folder, also while no new ones are made. */
export function encryptedCopies(ctx: Service): { name: string; file: string }[] {
  const folder = encryptedCopySetting(ctx)?.folder
  if (!folder) return []
  return filesIn(folder).flatMap((entry) => {
    const name = entry.slice(0, -ENCRYPTED_SUFFIX.length)
    const isCopy = entry.endsWith(ENCRYPTED_SUFFIX) && isBackupName(name)
    return isCopy ? [{ name, file: join(folder, entry) }] : []
  })
}

/** Proves that a copy opens with the passphrase written down, and that it could be restored. */
export function checkEncryptedCopy(
  { file, passphrase }: Input<'backup.checkEncryptedCopy'>,
  ctx: Service,
): CopyCheck {
  if (!isPlainFile(file)) throw new AppFailure('not_found')
  try {
    const copy = stagedFile(ctx, 'check')
    const manifest = decryptWhole(file, passphrase, copy)
    inspectForRestore(copy)
    return { manifest, integrity: 'ok' }
  } catch (failure) {
    throw refusalOf(failure, { damaged: 'copy_damaged', otherwise: 'backup_failed' })
  } finally {
    clearStaging(ctx)
  }
}

/** Decrypts a copy whose database has to be the one that the manifest inside describes. */
export function decryptWhole(file: string, passphrase: string, target: string) {
  const manifest = decryptBackup(file, passphrase, target)
  // The tags only prove that the file is as it was sealed; this proves that the right database was
  // sealed. On a mismatch `target` stays where it is, and clearing it is up to the caller.
  if (sha256OfFileSync(target) !== manifest.sha256) {
    throw new CopyRejected('the decrypted database does not have the SHA-256 of its manifest')
  }
  return manifest
}

/**
 * Two lowercase digits a byte, so `hex(32)` wants exactly 64. `Buffer.from` would silently stop at
 * the first character that is not hex and give a key that is too short.
 */
const hex = (bytes: number) => z.string().regex(new RegExp(`^[0-9a-f]{${bytes * 2}}$`))
const cost = z.int().min(1)
/**
 * Has no format, since it also has to fit the key fields found among the settings.
 */
const keyRule = z.object({
  key: hex(32),
  salt: hex(16),
  kdf: z.object({ log2N: cost, r: cost, p: cost }),
})
const keyFileRule = keyRule.extend({ format: z.literal(1) })

const keyFileOf = ({ paths }: Service) => join(paths.licenceDir, 'copy-key.json')

function keptKey(ctx: Service): CopyKey | undefined {
  const stored = readRecord(keyFileOf(ctx), keyFileRule)
  return stored && keyFrom(stored)
}

const keyFrom = ({ key, salt, kdf }: z.output<typeof keyRule>): CopyKey => ({
  key: Buffer.from(key, 'hex'),
  salt: Buffer.from(salt, 'hex'),
  kdf,
})

function keepKey(ctx: Service, { key, salt, kdf }: CopyKey): void {
  const file = keyFileOf(ctx)
  const record = { format: 1, key: key.toString('hex'), salt: salt.toString('hex'), kdf }
  try {
    writeWhole(file, recordText(record))
  } catch (failure) {
    removeQuietly(`${file}${PART}`)
    throw new AppFailure('data_folder_missing', undefined, { cause: failure })
  }
}

/** An earlier version kept the key among the settings, where every backup carried it along. */
export function moveCopyKeyOut(ctx: Service): void {
  const stored = ctx.getSetting<object | null>(SETTING, null)
  if (!stored || !['key', 'salt', 'kdf'].some((field) => Object.hasOwn(stored, field))) return
  const key = keyRule.safeParse(stored).data
  // A key file that already exists wins over the key in the setting.
  if (key && !keptKey(ctx)) {
    try {
      keepKey(ctx, keyFrom(key))
    } catch {
      logBackup('the key of the encrypted copy could not be moved out of the database')
      // The setting is left alone, so the key is not lost and a later call can try again.
      return
    }
  }
  // Reading through `settingRule` and writing back leaves the key fields out, also when they were
  // incomplete and no key could be made of them.
  ctx.setSetting(SETTING, encryptedCopySetting(ctx) ?? OFF)
}
