/**
 * Keeps the print namespace present in French, with no text in it.
 */
export const print = {} as const
