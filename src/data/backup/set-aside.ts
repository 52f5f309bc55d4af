import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { Service } from '../service.ts'
import { notContained, tellBackupAlarms } from './alarms.ts'
import { dropAsideNote } from './excused.ts'

/** The admin vouches for a database that lacks what a protected backup holds. */
export function setAside({ file, clientId }: Input<'backup.setAside'>, ctx: Service): {} {
  const spec = {
    kind: 'backup.set_aside',
    clientId,
    request: { file },
    detail: { file },
    // It is the way out of the very alarm that refuses the other writes.
    allowWhenBlocked: true,
  }
  let seq = ctx.earlierWrite(spec)
  if (seq === undefined) {
    if (!notContained(ctx).some((manifest) => manifest.file === file)) {
      throw new AppFailure('not_found')
    }
    seq = ctx.write(
      spec,
      (entry) => entry,
      (entry) => entry,
    )
  }
  dropAsideNote(ctx, seq, [file])
  tellBackupAlarms(ctx)
  return {}
}
