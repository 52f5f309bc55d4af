/*
 * Writes backup messages to stderr, adding the failure's text if given.
 */
import { messageOf } from '../log.ts'

export function logBackup(what: string, failure?: unknown): void {
  console.error(`[backup] ${failure === undefined ? what : `${what}: ${messageOf(failure)}`}`)
}
