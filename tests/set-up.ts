/** The pages are built once, before any test opens the program. */
export { buildPages as setup } from '../tools/pages.ts'
