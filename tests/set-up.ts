import { buildPages } from '../tools/pages.ts'
import { BUILT_PAGES, buildTestPages } from './window/pages.ts'

/** The pages are built once, before any test opens them or the program. */
export async function setup(): Promise<void> {
  buildPages()
  process.env[BUILT_PAGES] = await buildTestPages()
}
