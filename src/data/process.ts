import { AppFailure, fail, type ResultError } from '../shared/errors.ts'
import type { DataMessage, HostMessage, InitMessage } from '../shared/messages.ts'
import { bizDateOf, systemClock } from './clock.ts'
import { log } from './log.ts'
import { MODULES } from './modules.ts'
import { Service } from './service.ts'

/**
 * The data process: it alone opens the centre's database. The host starts it, opens the database
 * with one "init", and from then on every request gets its own answer.
 */
let service: Service | undefined

if (!process.send) {
  console.error('The data process is started by the app, not by hand.')
  process.exit(1)
}
process.on('message', (message) => receive(message as HostMessage))
// An orphan would keep the database locked, and the next start would find it taken.
process.on('disconnect', shutDown)
// Ctrl C reaches every process of the terminal; the host closes this one in its own time.
process.on('SIGINT', () => {})

function receive(message: HostMessage): void {
  switch (message.type) {
    case 'init':
      if (!service) open(message)
      return
    case 'request':
      void answer(message.id, message.channel, message.input)
      return
    case 'authorize':
      send({
        type: 'response',
        id: message.id,
        result: service?.authorize(message.access) ?? fail('internal'),
      })
      return
    case 'signal':
      service?.signal(message.signal)
      if (message.signal === 'shutdown') shutDown()
  }
}

function open(message: InitMessage): void {
  try {
    service = new Service(MODULES, {
      ...message,
      clock: systemClock,
      onEvent: (event) => send({ type: 'event', event }),
    })
    send({ type: 'ready' })
    // The first look at the calendar takes 20 ms: now, rather than when the page asks.
    bizDateOf(systemClock.nowMs())
  } catch (failure) {
    send({ type: 'fatal', error: reasonOf(failure) })
  }
}

async function answer(id: number, channel: string, input: unknown): Promise<void> {
  const result = service ? await service.handle(channel, input) : fail('internal')
  send({ type: 'response', id, result })
}

function reasonOf(failure: unknown): ResultError {
  if (failure instanceof AppFailure) return failure.toResult().error
  log('could not start', failure)
  return { code: 'internal' }
}

function shutDown(): void {
  service?.close()
  process.exit(0)
}

function send(message: DataMessage): void {
  // The host may be gone before the port says so: whatever is then on its way is nobody's loss.
  if (process.connected) process.send!(message, undefined, undefined, () => {})
}
