/*
 * Maps channel names to the handlers that answer them and adds what runs when the program opens
 * and closes. A handler takes the input and the service; those that need no input are wrapped to
 * drop it. The setters return nothing themselves, so thenSettings turns each into a handler that
 * answers with the full settings. The state they work on is reached through the service.
 */
import type { ChainCheck } from '../../shared/answers/core.ts'
import { setExpenseLimit } from '../cash/expense-limit.ts'
import { setCalendarMonths, setPayAhead, setPaymentMethods } from '../dues/billing-options.ts'
import { setGraceDays } from '../dues/grace-days.ts'
import { setRegistrationFee } from '../dues/registration-fee.ts'
import { setReminderTemplates } from '../follow-up/settings.ts'
import type { DataModule } from '../module.ts'
import { setReceiptStart } from '../receipts/receipt-start.ts'
import type { Service } from '../service.ts'
import { centreOf, logoToday, setCentre, setLogo } from './centre.ts'
import { confirmDate } from './confirm-date.ts'
import { finishSetup } from './guided-start.ts'
import { healthOf, listenForWarnings } from './health.ts'
import { setLockMinutes, setPrint, settingsOf } from './settings.ts'
import { alarmsOf, checkLogos, statusOf } from './status.ts'
import { setSupplier } from './supplier.ts'
import { resetWriteTest, startWriteTest, stopWriteTest, writeTestStatus } from './write-test.ts'

/** The program itself: its status and alarms, what the centre sets, its health and its date. */
export const coreModule: DataModule = {
  name: 'core',
  handlers: {
    'app.status': (_, ctx) => statusOf(ctx),
    'setup.finish': finishSetup,
    'clock.confirm': confirmDate,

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

    'health.report': (_, ctx) => healthOf(ctx),
    'health.writeTestStart': (_, ctx) => startWriteTest(ctx),
    'health.writeTestStop': (_, ctx) => stopWriteTest(ctx),
    'health.writeTestStatus': (_, ctx) => writeTestStatus(ctx),
    'chain.verify': (_, ctx) => verifyAgain(ctx),
  },
  // The three steps run in this order, and a throw in one keeps the later ones from running.
  onOpen(ctx) {
    listenForWarnings()
    resetWriteTest(ctx)
    checkLogos(ctx)
  },
  onClose: stopWriteTest,
  alarms: alarmsOf,
}

/** A change of a setting is answered with all of them, as they now stand. */
function thenSettings<Change>(change: (input: Change, ctx: Service) => void) {
  return (input: Change, ctx: Service) => {
    // Must finish synchronously, since nothing awaits it: settingsOf reads right after, so setting
    // 5 lock minutes is answered with lockMinutes 5. If it throws, no settings are read and the
    // caller gets the failure.
    change(input, ctx)
    return settingsOf(ctx)
  }
}

function verifyAgain(ctx: Service): ChainCheck {
  const check = ctx.verifyChainNow()
  checkLogos(ctx)
  // Sent after both checks, so a listener that asks for the status on this event does so once they
  // are done. It goes out whatever the chain check found, because the result is returned without
  // being looked at here.
  ctx.emit({ type: 'status_changed' })
  return check
}
