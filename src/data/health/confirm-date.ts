import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { clockStateOf } from '../date-guard.ts'
import type { Service } from '../service.ts'

/** A person vouches for the PC's date, which the chain made doubtful. */
export function confirmDate({ kind, clientId }: Input<'clock.confirm'>, ctx: Service): {} {
  if (kind === 'behind' && ctx.session!.user.role !== 'admin') throw new AppFailure('forbidden')
  const nowMs = ctx.clock.nowMs()
  const { state, lastAtMs } = clockStateOf(ctx.db, nowMs)
  if (state !== kind) return {}

  ctx.write(
    {
      kind: `clock.${kind}_confirmed`,
      clientId,
      request: { kind },
      detail: { lastAtMs, nowMs },
      atMs: nowMs,
      skipClockGuard: true,
      allowWhenBlocked: onlyABackupIsNewer(ctx),
    },
    () => {},
    () => {},
  )
  ctx.emit({ type: 'status_changed' })
  ctx.dateConfirmed()
  return {}
}

/** The way out of that alarm is a write that needs a confirmed date, so the date can't wait for it. */
const onlyABackupIsNewer = (ctx: Service) =>
  ctx
    .alarms()
    .every(
      ({ kind, blocking }) =>
        !blocking || kind === 'clock_behind' || kind === 'database_older_than_backup',
    )
