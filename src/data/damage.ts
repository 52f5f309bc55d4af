import { DbError } from './db/adapter.ts'
import type { Service } from './service.ts'

/**
 * Reads the open database. What damage makes unreadable is `otherwise`: the damage has an alarm of
 * its own, and the way out of it is a restore, which must not need what was hit.
 */
export function unlessDamaged<T>(ctx: Service, read: () => T, otherwise: T): T {
  try {
    return read()
  } catch (failure) {
    if (ctx.integrity.ok || !(failure instanceof DbError)) throw failure
    return otherwise
  }
}
