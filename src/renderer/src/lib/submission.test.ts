/*
 * Drives `oneAtATime` without React: a helper keeps the state in a variable and leaves each
 * request open until the test settles it. A test starts a run, ends it with `answer` or `refuse`,
 * and awaits the run before it reads the final state. That await is needed, because the state
 * changes only after the settled promise has been taken up.
 */
import { expect, test, vi } from 'vitest'

import { oneAtATime, type Steps, type SubmissionState } from './submission.ts'

/** A submission as a screen holds it, with a request that ends when the test says so. */
function submission(steps: Partial<Steps<string, string>> = {}) {
  const sent: string[] = []
  let end = Promise.withResolvers<string>()
  let state = {} as SubmissionState<string>
  const { run, reset } = oneAtATime<string, string>(
    {
      send: (input) => {
        sent.push(input)
        // Each send replaces `end`, so `answer` and `refuse` settle the latest request and must
        // come after `run`.
        end = Promise.withResolvers()
        return end.promise
      },
      ...steps,
    },
    (change) => {
      state = change(state)
    },
  )
  return {
    run,
    reset,
    sent,
    state: () => state,
    answer: (text: string) => end.resolve(text),
    refuse: (refusal: unknown) => end.reject(refusal),
  }
}

test('a second press sends nothing and shares the outcome of the first', async () => {
  const { run, sent, answer, state } = submission()

  const first = run('pay')
  const second = run('pay')
  expect(state()).toMatchObject({ pending: true, done: false })
  answer('paid')

  expect(await Promise.all([first, second])).toEqual(['paid', 'paid'])
  expect(sent).toEqual(['pay'])
  expect(state()).toEqual({ pending: false, error: undefined, done: true, result: 'paid' })

  // The first run freed its place in `finally`, before its promise settled, so this press sends at
  // once. `send` is called synchronously, which is why `sent` can be checked without waiting.
  void run('again')
  expect(sent).toEqual(['pay', 'again'])
})

test('a refusal is kept in the state and is not thrown', async () => {
  const onRefusal = vi.fn<() => void>()
  const { run, refuse, answer, state } = submission({ onRefusal })

  const refused = run('pay')
  refuse('no')
  expect(await refused).toBeUndefined()
  expect(state()).toMatchObject({ pending: false, error: 'no', done: false })
  expect(onRefusal).toHaveBeenCalledWith('no', 'pay')

  const accepted = run('pay')
  expect(state().error).toBeUndefined()
  answer('paid')
  await accepted
  expect(state()).toMatchObject({ error: undefined, done: true })
})

test('a request that can’t even be built is a refusal, and the next press sends', async () => {
  const send = vi.fn<() => never>(() => {
    throw new RangeError('not an amount')
  })
  const { run, state } = submission({ send })
  await run('pay')
  // This reaches `send` only because the place is freed after a refusal too.
  await run('pay')
  expect(state().error).toBeInstanceOf(RangeError)
  expect(send).toHaveBeenCalledTimes(2)
})

test('a fault after the answer never makes a written payment look refused', async () => {
  const reported = vi.fn<() => void>()
  // `afterwards` hands what `onSuccess` throws to the global `reportError`, so the spy receives it
  // and the run still gives its answer.
  vi.stubGlobal('reportError', reported)
  const fault = new Error('the screen broke')
  const { run, answer, state } = submission({
    onSuccess: () => {
      throw fault
    },
  })

  const paid = run('pay')
  answer('paid')

  expect(await paid).toBe('paid')
  expect(state()).toMatchObject({ error: undefined, done: true })
  expect(reported).toHaveBeenCalledWith(fault)
  vi.unstubAllGlobals()
})

test('a form cleared while its request runs still shows how the request ends', async () => {
  const { run, reset, answer, state } = submission()
  const paid = run('pay')
  // `reset` carries `pending` over; clearing it would show an idle form while a request runs.
  reset()
  expect(state()).toMatchObject({ pending: true, done: false })
  answer('paid')
  await paid
  expect(state()).toMatchObject({ pending: false, done: true, result: 'paid' })
})
