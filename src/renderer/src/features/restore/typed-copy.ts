import { FILE_PATH_MAX, PASSPHRASE_MAX } from '../../../../shared/types/limits.ts'
import { formError } from '../../lib/form-errors.ts'

/** Ends the name of every encrypted copy. */
export const ENCRYPTED_ENDING = '.db.obenc'

/** A passphrase is taken as typed: its spaces count. */
export function passphraseError(typed: string) {
  if (!typed) return formError('required')
  return typed.length > PASSPHRASE_MAX ? formError('tooLong') : undefined
}

export function fileError(typed: string) {
  const path = typed.trim()
  if (!path) return formError('required')
  return path.length > FILE_PATH_MAX ? formError('tooLong') : undefined
}

/** Names an encrypted copy that the list doesn't show. */
export const elsewhereId = (typed: string) => `encrypted:${typed.trim()}`
