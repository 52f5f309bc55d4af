import type { Input } from '../../shared/types/channels.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'

const GRACE_DAYS_SETTING = 'followUp.graceDays'

/** For how many days after its start an open due is not late yet. */
export const graceDaysOf = (ctx: Service) => ctx.getSetting(GRACE_DAYS_SETTING, 0)

export function setGraceDays(input: Input<'settings.setGraceDays'>, ctx: Service): void {
  const plan = () => ({
    detail: { before: graceDaysOf(ctx), after: input.days },
    run: () => ctx.setSetting(GRACE_DAYS_SETTING, input.days),
  })
  plannedWrite(ctx, 'settings.grace_days_set', input, plan, () => {})
}
