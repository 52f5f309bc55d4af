import { join } from 'node:path'

import { drawSheets } from './sheets/pictures.ts'
import { Pages } from './window/pages.ts'
import { drawScreens } from './window/screens.ts'

/**
 * Draws every printed sheet, and the screens in both languages. The few that the README shows are
 * copied to `docs/pictures` by hand, and seldom: each one stays in the history for good.
 */
const folder = join(import.meta.dirname, '../pictures')

const pages = await Pages.open()
await drawSheets(pages, folder)
await drawScreens(pages, folder)
await pages.close()
