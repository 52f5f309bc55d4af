import type { PrintSettings, Settings } from '../../shared/answers/core.ts'
import type { Input } from '../../shared/types/channels.ts'
import { expenseLimitOf } from '../cash/expense-limit.ts'
import { billingOf } from '../dues/billing-options.ts'
import { followUpSettingsOf } from '../follow-up/settings.ts'
import { receiptStartOf } from '../receipts/receipt-start.ts'
import type { Service } from '../service.ts'
import { centreToday, hasLogo } from './centre.ts'
import { supplierOf } from './supplier.ts'

/** All that the centre sets, as the settings screens show it. */
export function settingsOf(ctx: Service): Settings {
  return {
    lockMinutes: lockMinutesOf(ctx),
    print: ctx.getSetting<PrintSettings>(PRINT, { ticket: null, office: null }),
    centre: centreToday(ctx),
    hasLogo: hasLogo(ctx),
    // The limit is the admin's own: the secretary must not learn what goes unnoticed.
    expenseLimitC: ctx.session?.user.role === 'admin' ? expenseLimitOf(ctx) : null,
    billing: billingOf(ctx),
    followUp: followUpSettingsOf(ctx),
    receiptStart: receiptStartOf(ctx),
    supplier: supplierOf(ctx),
  }
}

const PRINT = 'print'
const LOCK_MINUTES = 'lockMinutes'

/** After how long without anybody at the desk the program locks itself. */
export const lockMinutesOf = (ctx: Service) => ctx.getSetting(LOCK_MINUTES, 10)

export function setLockMinutes({ minutes }: Input<'settings.setLockMinutes'>, ctx: Service): void {
  ctx.setSetting(LOCK_MINUTES, minutes)
  ctx.emit({ type: 'status_changed' })
}

export function setPrint(printers: Input<'settings.setPrint'>, ctx: Service): void {
  ctx.setSetting(PRINT, printers)
}
