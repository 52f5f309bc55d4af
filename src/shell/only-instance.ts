import { once } from 'node:events'
import { connect, createServer } from 'node:net'
import { setTimeout as pause } from 'node:timers/promises'

import { system } from './system.ts'

/** How long a second start waits for one that does not answer. */
const ANSWER_LIMIT_MS = 10_000

/**
 * Makes this process the only one of its name, or tells the one that is there. `answer` is asked
 * at every second start: false means that this program is on its way out, and the second start
 * then waits and takes its place.
 */
export async function claimInstance(key: string, answer: () => boolean): Promise<boolean> {
  const address = system.instanceAddress(key)
  const deadline = Date.now() + ANSWER_LIMIT_MS
  while (!(await listen(address, answer))) {
    if ((await isAnswered(address, deadline)) || Date.now() > deadline) return false
    await pause(20)
  }
  return true
}

async function listen(address: string, answer: () => boolean): Promise<boolean> {
  const server = createServer((caller) => {
    caller.on('error', () => {})
    if (answer()) caller.end('here')
  })
  server.listen(address)
  try {
    await once(server, 'listening')
  } catch {
    return false
  }
  server.unref()
  return true
}

/** False when the other one ends without an answer. */
async function isAnswered(address: string, deadline: number): Promise<boolean> {
  const other = connect(address)
  const limit = setTimeout(() => other.destroy(), deadline - Date.now())
  let answered = false
  other.on('data', () => (answered = true)).on('error', () => {})
  await new Promise((resolve) => other.on('close', resolve))
  clearTimeout(limit)
  return answered
}
