/**
 * Why the last restore was refused. The window may have locked before the answer came: the screen
 * that comes back tells it.
 */
let refusal: unknown

export const refusedRestore = () => refusal

export function rememberRefusedRestore(error: unknown) {
  refusal = error
}

export function forgetRefusedRestore() {
  refusal = undefined
}
