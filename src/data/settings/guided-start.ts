import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { REASON_USES } from '../../shared/types/limits.ts'
import { cashStarted } from '../cash/cash-day.ts'
import { catalogueOf } from '../catalogue/read.ts'
import { centreToday } from '../centre/centre.ts'
import { billingOf } from '../dues/billing-options.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'

const SETUP_DONE = 'setup_done'

/** A centre whose cash was started has been at work, wherever its database came from. */
export const setupDone = (ctx: Service) => isRecorded(ctx) || cashStarted(ctx.db)

const isRecorded = (ctx: Service) => ctx.getSetting<unknown>(SETUP_DONE, false) === true

/** Ends the guided start for good, once nothing is missing for the first working day. */
export function finishSetup(input: Input<'setup.finish'>, ctx: Service): {} {
  if (isRecorded(ctx)) return {}
  const plan = () => {
    const missing = missingFact(ctx)
    if (missing) throw new AppFailure('setup_incomplete', { missing })
    return { detail: {}, run: () => ctx.setSetting(SETUP_DONE, true) }
  }
  plannedWrite(ctx, 'setup.finished', input, plan, () => {})
  ctx.emit({ type: 'status_changed' })
  return {}
}

/** The first thing that is missing, in the order of the guided start's steps. */
function missingFact(ctx: Service): string | undefined {
  const centre = centreToday(ctx)
  const { reasons, expenseKinds, banks } = catalogueOf(ctx)
  const facts: [name: string, known: boolean][] = [
    ['centre_name', centre !== null],
    ['centre_phone', typeof centre?.phone === 'string'],
    ...REASON_USES.map((use): [string, boolean] => [
      `reason_${use}`,
      reasons.some((reason) => reason.use === use && !reason.archived),
    ]),
    ['expense_kind', expenseKinds.some(({ archived }) => !archived)],
    ['bank', !billingOf(ctx).methods.cheque || banks.some(({ archived }) => !archived)],
    ['cash', cashStarted(ctx.db)],
  ]
  return facts.find(([, known]) => !known)?.[0]
}
