import { join } from 'node:path'

import { drawSheets } from './sheets/pictures.ts'
import { Pages } from './window/pages.ts'
import { drawScreens } from './window/screens.ts'

/** Draws the pictures of the README: every printed sheet, and the screens in both languages. */
const DOCS = join(import.meta.dirname, '../docs')

const pages = await Pages.open()
await drawSheets(pages, join(DOCS, 'sheets'))
await drawScreens(pages, join(DOCS, 'screens'))
await pages.close()
