import { useEffect } from 'react'

import type { Answer, ChannelName } from '../../../../shared/types/channels.ts'
import { useRefresh } from '../../lib/readings.ts'
import { type Content, forgetUnansweredWrites, useWrite } from '../../lib/write.ts'

type CashWrite = Extract<
  ChannelName,
  'cash.start' | 'cash.expense' | 'cash.cancelExpense' | 'cash.collect'
>

/** A write of the box. */
export function useCashWrite<Name extends CashWrite, Value>(
  channel: Name,
  request: (value: Value) => Content<Name>,
  onDone?: (answer: Answer<Name>, value: Value) => void,
) {
  const refresh = useRefresh()
  return useWrite(
    channel,
    request,
    (answer, value: Value) => {
      refresh('cash.')
      onDone?.(answer, value)
    },
    useCashRefusal(),
  )
}

/**
 * Gives the step that follows every refusal of the box. It often means that the screen no longer
 * shows the box as it is, so the readings are marked as changed then too.
 */
export function useCashRefusal() {
  const refresh = useRefresh()
  return () => refresh('cash.')
}

/** The centre's day of the visit of the cash page that is under way. */
let visitedOn: string | null = null

/**
 * The id of a write without a clear answer serves for one day of one visit of the cash page. Were
 * it kept, the same expense of a later day would be taken for the old one.
 */
export function useCashVisit(today: string) {
  useEffect(() => {
    // Also an answer that was lost after the last visit.
    if (visitedOn !== today) forgetCashWrites()
    visitedOn = today
  }, [today])
  useEffect(
    () => () => {
      // A lock takes the page away and leaves its address: the same person comes back to it.
      if (/^#\/cash(?!\w)/.test(window.location.hash)) return
      forgetCashWrites()
      visitedOn = null
    },
    [],
  )
}

const forgetCashWrites = () => forgetUnansweredWrites((channel) => channel.startsWith('cash.'))
