import { addDays } from '../shared/dates.ts'
import { AppFailure } from '../shared/errors.ts'
import type { Service } from './service.ts'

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
