/*
 * Serves the pages with Vite on the loopback address, then runs the program in-process.
 */
import { createServer } from 'vite'

import { meetWindowNeeds } from './window-needs.ts'

meetWindowNeeds()
const server = await createServer({ server: { host: '127.0.0.1' } })
await server.listen()
process.env.ORBELANE_PAGES_URL = server.resolvedUrls!.local[0]
await import('../src/main/main.ts')
