/*
 * Ticks the idle watch by hand, with a host that answers a delay of two minutes and an idle state
 * set by the test.
 */
import { expect, test, vi } from 'vitest'

import { ok } from '../shared/errors.ts'
import type { DataHost } from './data-host.ts'
import { createIdleWatch } from './idle-lock.ts'

test('the login locks when the PC is idle for the admin’s delay, or its state is unknown', async () => {
  const signal = vi.fn<DataHost['signal']>()
  const request = async () => ok({ lockMinutes: 2 })
  const host = { signal, request } as Partial<DataHost> as DataHost
  const idleFor = vi.fn<(seconds: number) => 'active' | 'idle' | 'unknown'>(() => 'active')
  const watch = createIdleWatch(host, idleFor)

  watch.tick()
  await Promise.resolve()
  watch.tick()
  // The first tick judges before its answer is in, by the initial 10 minutes; the second uses 2 *
  // 60 = 120 seconds.
  expect(idleFor.mock.calls).toEqual([[600], [120]])
  expect(signal).not.toHaveBeenCalled()

  for (const state of ['idle', 'unknown'] as const) {
    idleFor.mockReturnValue(state)
    watch.tick()
  }
  expect(signal.mock.calls).toEqual([['lock'], ['lock']])
})
