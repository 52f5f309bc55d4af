import { prepareDesk } from './desk.ts'
import { buildPages } from './pages.ts'

prepareDesk()
buildPages()
await import('../src/main/main.ts')
