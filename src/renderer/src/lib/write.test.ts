/*
 * Checks when `sendWrite` reuses an id and when it makes a new one. A stubbed bridge records the
 * id of each request and ends it with the next queued result, and `order` turns the random ids
 * into small numbers that can be compared. Unanswered writes are held at module level, so they are
 * forgotten after each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { fail, ok, type Result } from '../../../shared/errors.ts'
import { fingerprint } from './fingerprint.ts'
import { forgetUnansweredWrites, sendWrite } from './write.ts'

/** The ids that went out, in order; each request ends with the next of the `answers`. */
let ids: string[] = []
/**
 * Once the queue is empty, a request succeeds with an empty answer.
 */
let answers: (Result | Promise<Result>)[] = []

beforeEach(() => {
  ids = []
  answers = []
  vi.stubGlobal('centre', {
    invoke: (_channel: string, { clientId }: { clientId: string }) => {
      ids.push(clientId)
      return Promise.resolve(answers.shift() ?? ok({}))
    },
  })
})

afterEach(() => {
  forgetUnansweredWrites()
  vi.unstubAllGlobals()
})

/**
 * The refusal is swallowed so that a test can go on to its next try.
 */
const spend = (amountC: number) =>
  sendWrite('cash.expense', { expenseKindId: 1, amountC }).catch(() => undefined)

/** The ids by their first appearance: [0, 0, 1] is twice the first and then another. */
const order = () => ids.map((id) => [...new Set(ids)].indexOf(id))

// Each row gives the outcomes, the amounts sent and the order of ids. A success forgets the
// channel's unanswered write, so 100, 200, 100 gives 0, 1, 2 when 200 succeeds. A conflict closes
// only its own attempt, so the last 100 finds its first id again: 0, 1, 0.
test.for<[string, (Result | 'gone')[], number[], number[]]>([
  ['no answer, then the same content', [fail('internal')], [100, 100, 100], [0, 0, 1]],
  ['no answer, then another amount', [fail('internal')], [100, 200, 100], [0, 1, 2]],
  ['a clear refusal', [fail('cash_not_started')], [100, 100], [0, 1]],
  [
    'no answer, then refused',
    [fail('internal'), fail('invalid_input')],
    [100, 100, 100],
    [0, 0, 1],
  ],
  [
    'no answer, then another refused',
    [fail('internal'), fail('conflict')],
    [100, 200, 100],
    [0, 1, 0],
  ],
  ['no answer, then locked', [fail('internal'), fail('locked')], [100, 100, 100], [0, 0, 0]],
  [
    'no answer, then logged out',
    [fail('internal'), fail('not_logged_in')],
    [100, 100, 100],
    [0, 0, 0],
  ],
  ['a bridge that failed', ['gone'], [100, 100], [0, 0]],
])(
  'a write keeps its id only while its first try has no clear answer: %s',
  async ([, ends, sent, expected]) => {
    answers = ends.map((end) => {
      if (end !== 'gone') return end
      const gone = Promise.reject(new Error('gone'))
      // The promise is rejected before any request takes it, and without a handler it could be
      // reported as unhandled.
      gone.catch(() => undefined)
      return gone
    })
    for (const amountC of sent) await spend(amountC)
    expect(order()).toEqual(expected)
  },
)

test('the same content sent again while its first try is on its way takes the same id', async () => {
  const first = Promise.withResolvers<Result>()
  answers = [first.promise, ok({})]
  const waiting = spend(100)
  await spend(100)
  // The second try has already closed the attempt that both share, so this late failure doesn't
  // keep the id for a third.
  first.resolve(fail('internal'))
  await waiting

  await spend(100)
  expect(order()).toEqual([0, 0, 1])
})

test('the ids of unanswered writes are not used again once the person has left', async () => {
  const late = Promise.withResolvers<Result>()
  answers = [fail('internal'), late.promise]
  await spend(100)
  const waiting = spend(200)
  // Closes both the kept write of 100 and the one of 200 still on its way, whose later failure
  // then isn't kept.
  forgetUnansweredWrites()
  late.resolve(fail('internal'))
  await waiting

  await spend(100)
  await spend(200)
  expect(order()).toEqual([0, 1, 2, 3])
})

test('forgetting the ids of some channels spares other channels and writes still on their way', async () => {
  const first = Promise.withResolvers<Result>()
  answers = [fail('internal'), first.promise]
  await spend(100)
  forgetUnansweredWrites((channel) => channel.startsWith('pay.'))
  const waiting = spend(100)
  // The attempt is both unanswered and on its way again, and being on its way spares it. The next
  // 100 therefore still takes id 0.
  forgetUnansweredWrites((channel) => channel.startsWith('cash.'))
  await spend(100)
  first.resolve(fail('internal'))
  await waiting

  answers = [fail('internal')]
  await spend(200)
  // Nothing is on its way now, so the id kept for 200 is closed and the next try gets a new one.
  forgetUnansweredWrites((channel) => channel.startsWith('cash.'))
  await spend(200)
  expect(order()).toEqual([0, 0, 0, 1, 2])
})

// Equal fingerprints on one channel can share an id, so the hash is held to fixed outputs.
test('a fingerprint matches the hash’s known values', () => {
  expect(fingerprint('abc')).toBe('7a91f9f91ac18c8d')
  expect(fingerprint('')).toBe('488bdcb81aee8d83')
})
