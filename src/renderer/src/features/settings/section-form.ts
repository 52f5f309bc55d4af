import { useQueryClient } from '@tanstack/react-query'
import { useRef, useState } from 'react'

import type { Settings } from '../../../../shared/answers/core.ts'
import { keyOf } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'

/** One write of a section: the fields whose values it carries, and how it goes out. */
export interface SectionWrite<Values> {
  fields: readonly (keyof Values)[]
  /** Every write of a setting answers all of them. */
  send: () => Promise<Settings>
}

/**
 * What a person types over the saved values of a section. An answer takes the place of what was
 * sent, never of what was typed while it was on its way.
 */
export function useSectionForm<Values extends object>(saved: Values) {
  const client = useQueryClient()
  const [typed, setTyped] = useState<Partial<Values>>({})
  const values: Values = { ...saved, ...typed }
  /** A save was tried since the last complete one. */
  const [tried, setTried] = useState(false)
  const sent = useRef<readonly (keyof Values)[]>([])

  const { run, reset, pending, error, done } = useAction(
    async (writes: readonly SectionWrite<Values>[]) => {
      for (const { fields, send } of writes) {
        sent.current = fields
        client.setQueryData(keyOf('settings.get'), await send())
        setTyped((now) => without(now, values, fields))
      }
      setTried(false)
    },
  )

  const cancel = () => {
    setTyped({})
    setTried(false)
    reset()
  }

  return {
    values,
    tried,
    /** Why the last save stopped. */
    error,
    /** What the section's group hears of it; `note` is said once a save went through. */
    report: (changes: number, note: string, blocked = false) => ({
      changes,
      pending,
      saved: done ? note : undefined,
      blocked,
      onCancel: cancel,
    }),
    change: (part: Partial<Values>) => {
      setTyped((now) => ({ ...now, ...part }))
      // A refusal goes with the values it was about.
      if (done || sent.current.some((field) => field in part)) reset()
    },
    /** Sends the writes one after another, up to the first refusal; none of them if unsound. */
    save: (writes: readonly SectionWrite<Values>[], sound = true) => {
      setTried(true)
      reset()
      if (sound) void run(writes)
    },
  }
}

/** What is typed, but for the fields that still hold what was sent. */
function without<Values extends object>(
  typed: Partial<Values>,
  sent: Values,
  fields: readonly (keyof Values)[],
): Partial<Values> {
  const left = { ...typed }
  for (const field of fields) if (left[field] === sent[field]) delete left[field]
  return left
}
