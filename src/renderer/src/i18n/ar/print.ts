/*
 * Holds no texts: the empty object compiles only while the French namespace requires none.
 */
import type { Arabic } from '../arabic.ts'
import type { print as french } from '../fr/print.ts'

export const print: Arabic<typeof french> = {}
