import type { Input } from '../../shared/types/channels.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'

const EXPENSE_LIMIT = 'cash.expenseLimitC'

/** The amount above which an expense is shown to the admin; null while there is none. */
export function expenseLimitOf(ctx: Service): number | null {
  const limitC = ctx.getSetting<unknown>(EXPENSE_LIMIT, null)
  return typeof limitC === 'number' && Number.isSafeInteger(limitC) && limitC >= 0 ? limitC : null
}

export function setExpenseLimit(input: Input<'settings.setExpenseLimit'>, ctx: Service): void {
  const { amountC } = input
  const plan = () => ({
    detail: { amountC, previousC: expenseLimitOf(ctx) },
    run: () => ctx.setSetting(EXPENSE_LIMIT, amountC),
  })
  plannedWrite(ctx, 'settings.expense_limit_set', input, plan, () => {})
}
