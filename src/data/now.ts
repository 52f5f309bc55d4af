import { bizDateOf } from './clock.ts'
import type { Service } from './service.ts'

/** One reading of the clock. What belongs together is judged and dated by the same one. */
export interface Now {
  atMs: number
  today: string
}

export function nowOf({ clock }: Service): Now {
  const atMs = clock.nowMs()
  return { atMs, today: bizDateOf(atMs) }
}

export const todayOf = (ctx: Service) => nowOf(ctx).today
