import type { AppError } from '../../lib/call.ts'

/** Why the last restore was refused, for the page that comes up after it. */
let refusal: AppError | null = null

export const refusedRestore = () => refusal

export function rememberRefusedRestore(error: AppError) {
  refusal = error
}

export function forgetRefusedRestore() {
  refusal = null
}
