/*
 * Meets the window's needs, refreshes stale pages, then runs the program in-process.
 */
import { buildPages } from './pages.ts'
import { meetWindowNeeds } from './window-needs.ts'

meetWindowNeeds()
buildPages()
await import('../src/main/main.ts')
