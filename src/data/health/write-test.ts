/*
 * Writes numbered rows to the database at a steady pace and tells how far it got. A timer calls
 * tick, which waits for its exclusive turn and lets writeNext store one row through the service.
 * Timer and counters live in one state object shared by all the functions here. resetWriteTest has
 * to run once the database is open, since new numbers go on from the highest one it finds.
 */
import type { WriteTestStatus } from '../../shared/answers/core.ts'
import { unlessDamaged } from '../damage.ts'
import type { Service } from '../service.ts'

const EVERY_MS = 100
/** The entries stay for ever, so a run that somebody forgot has to end by itself. */
const LIMIT = 1800

interface WriteTest {
  timer?: NodeJS.Timeout
  /** A write is waiting for its turn, or under way. */
  busy: boolean
  written: number
  lastConfirmed: number
  foundAtStart: number
}

/** Shows on the centre's own PC that the database takes a steady stream of writes. */
export function startWriteTest(ctx: Service): WriteTestStatus {
  const test = writeTestOf(ctx)
  // A second start during a run changes nothing: neither the count nor the starter.
  if (!test.timer) {
    const starterId = ctx.session!.user.id
    test.written = 0
    test.timer = setInterval(() => void tick(ctx, starterId), EVERY_MS)
  }
  return writeTestStatus(ctx)
}

export function stopWriteTest(ctx: Service): WriteTestStatus {
  const test = writeTestOf(ctx)
  clearInterval(test.timer)
  delete test.timer
  return writeTestStatus(ctx)
}

export function writeTestStatus(ctx: Service): WriteTestStatus {
  const { timer, lastConfirmed, foundAtStart } = writeTestOf(ctx)
  return { running: timer !== undefined, lastConfirmed, foundAtStart }
}

/** For the database just opened. */
export function resetWriteTest(ctx: Service): void {
  stopWriteTest(ctx)
  const test = writeTestOf(ctx)
  const highest = unlessDamaged(ctx, () => highestWritten(ctx), 0)
  test.lastConfirmed = highest
  test.foundAtStart = highest
}

const highestWritten = ({ db }: Service) =>
  db.get<{ n: number }>('SELECT coalesce(max(n), 0) AS n FROM health_write_test')!.n

const writeTestOf = (ctx: Service) =>
  ctx.state<WriteTest>('core.writeTest', () => ({
    busy: false,
    written: 0,
    lastConfirmed: 0,
    foundAtStart: 0,
  }))

async function tick(ctx: Service, starterId: number): Promise<void> {
  const test = writeTestOf(ctx)
  // A tick that finds the last one unfinished is dropped, so slow writes don't pile up.
  if (test.busy) return
  test.busy = true
  try {
    await ctx.exclusive(() => {
      // The run may have been stopped while this tick waited for its turn, so the timer is looked
      // at again.
      if (test.timer) writeNext(ctx, test, starterId)
    })
  } catch {
    endByItself(ctx)
  } finally {
    test.busy = false
  }
}

function writeNext(ctx: Service, test: WriteTest, starterId: number): void {
  const { session } = ctx
  const starterIsThere = session?.user.id === starterId && !session.locked
  if (!starterIsThere || test.written >= LIMIT) return endByItself(ctx)

  // If 40 was the highest number found, the run's first row is 41, though written still counts
  // from 0.
  const n = test.lastConfirmed + 1
  ctx.write(
    {
      kind: 'health.write_test',
      clientId: `write-test-${ctx.database.installId.slice(0, 8)}-${n}`,
      request: { n },
    },
    (seq) =>
      void ctx.db.run('INSERT INTO health_write_test (event_seq, n) VALUES (:seq, :n)', { seq, n }),
    () => {},
  )
  // Reached only if the write didn't throw, so a failed number is never told as confirmed.
  test.lastConfirmed = n
  test.written += 1
}

function endByItself(ctx: Service): void {
  stopWriteTest(ctx)
  ctx.emit({ type: 'status_changed' })
}
