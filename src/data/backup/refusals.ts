/*
 * Turns whatever stopped a copy from being used into the one AppFailure the caller throws, with
 * the original failure kept as its cause.
 */
import { AppFailure, type ErrorCode } from '../../shared/errors.ts'
import { EncryptedCopyError } from './encrypted-file.ts'
import { CopyRejected } from './inspect.ts'
import { logBackup } from './log.ts'

/** Why a copy was refused: the log says more than the person is told. */
export function refusalOf(
  failure: unknown,
  codes: { damaged: ErrorCode; otherwise: ErrorCode },
): AppFailure {
  // Already has its code, so it passes unchanged and unlogged.
  if (failure instanceof AppFailure) return failure
  const cause = { cause: failure }
  // A wrong passphrase gets its own code and no log line.
  if (failure instanceof EncryptedCopyError && failure.reason === 'passphrase') {
    return new AppFailure('passphrase_wrong', undefined, cause)
  }
  const damaged = failure instanceof EncryptedCopyError || failure instanceof CopyRejected
  logBackup(`a copy was refused: ${damaged ? failure.message : 'it could not be read'}`)
  return new AppFailure(damaged ? codes.damaged : codes.otherwise, undefined, cause)
}
