import { addDays } from '../shared/dates.ts'
import { AppFailure } from '../shared/errors.ts'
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

export function roleOf({ session }: Service) {
  if (!session) throw new AppFailure('not_logged_in')
  return session.user.role
}

/**
 * Refuses a date that lies too far from today for the secretary. The admin answers for the books
 * and may choose any.
 */
export function secretaryWindow(
  ctx: Service,
  today: string,
  date: string,
  { back, ahead }: { back: number; ahead: number },
): void {
  if (roleOf(ctx) === 'admin') return
  if (date < addDays(today, -back) || date > addDays(today, ahead)) {
    throw new AppFailure('date_not_allowed')
  }
}
