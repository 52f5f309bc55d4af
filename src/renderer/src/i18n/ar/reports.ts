/*
 * Empty like its French counterpart; a text added there must be added here to compile.
 */
import type { Arabic } from '../arabic.ts'
import type { reports as french } from '../fr/reports.ts'

export const reports: Arabic<typeof french> = {}
