import { createServer } from 'vite'

import { prepareDesk } from './desk.ts'

prepareDesk()
const server = await createServer({ server: { host: '127.0.0.1' } })
await server.listen()
process.env.ORBELANE_PAGES_URL = server.resolvedUrls!.local[0]
await import('../src/main/main.ts')
