import type { PrintSettings, Settings } from '../../shared/answers/core.ts'
import type { Input } from '../../shared/types/channels.ts'
import { expenseLimitOf, setExpenseLimit } from '../cash/expense-limit.ts'
import { centreOf, centreToday, hasLogo, logoToday, setCentre, setLogo } from '../centre/centre.ts'
import {
  billingOf,
  setCalendarMonths,
  setPayAhead,
  setPaymentMethods,
} from '../dues/billing-options.ts'
import { setGraceDays } from '../dues/grace-days.ts'
import { setRegistrationFee } from '../dues/registration-fee.ts'
import { followUpSettingsOf, setReminderTemplates } from '../follow-up/settings.ts'
import type { Handlers } from '../module.ts'
import { receiptStartOf, setReceiptStart } from '../receipts/receipt-start.ts'
import type { Service } from '../service.ts'
import { finishSetup } from './guided-start.ts'
import { setSupplier, supplierOf } from './supplier.ts'

/** What the centre sets, gathered from the subjects that keep it. */
export const settingsHandlers = {
  'setup.finish': finishSetup,
  'settings.get': (_, ctx) => settingsOf(ctx),
  'settings.getLogo': (_, ctx) => ({ png: logoToday(ctx) }),
  'settings.centreOf': centreOf,
  'settings.setLockMinutes': thenSettings(setLockMinutes),
  'settings.setPrint': thenSettings(setPrint),
  'settings.setCentre': thenSettings(setCentre),
  'settings.setLogo': thenSettings(setLogo),
  'settings.setReceiptStart': thenSettings(setReceiptStart),
  'settings.setExpenseLimit': thenSettings(setExpenseLimit),
  'settings.setSupplier': thenSettings(setSupplier),
  'settings.setCalendarMonths': thenSettings(setCalendarMonths),
  'settings.setRegistrationFee': thenSettings(setRegistrationFee),
  'settings.setPayAhead': thenSettings(setPayAhead),
  'settings.setPaymentMethods': thenSettings(setPaymentMethods),
  'settings.setGraceDays': thenSettings(setGraceDays),
  'settings.setReminderTemplates': thenSettings(setReminderTemplates),
} satisfies Handlers

/** A change of a setting is answered with all of them, as they now stand. */
function thenSettings<Change>(change: (input: Change, ctx: Service) => void) {
  return (input: Change, ctx: Service) => {
    change(input, ctx)
    return settingsOf(ctx)
  }
}

/** All that the centre sets, as the settings screens show it. */
function settingsOf(ctx: Service): Settings {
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

function setLockMinutes({ minutes }: Input<'settings.setLockMinutes'>, ctx: Service): void {
  ctx.setSetting(LOCK_MINUTES, minutes)
  ctx.emit({ type: 'status_changed' })
}

function setPrint(printers: Input<'settings.setPrint'>, ctx: Service): void {
  ctx.setSetting(PRINT, printers)
}
