/*
 * Wires the program's own channels to their handlers: settings, status, date confirmation, the
 * health report, the write test and chain verification. It also hooks into the opening and closing
 * of a database and supplies alarms.
 */
import type { ChainCheck } from '../../shared/answers/core.ts'
import type { DataModule } from '../module.ts'
import type { Service } from '../service.ts'
import { settingsHandlers } from '../settings/settings.ts'
import { confirmDate } from './confirm-date.ts'
import { healthOf, listenForWarnings } from './report.ts'
import { alarmsOf, checkLogos, statusOf } from './status.ts'
import { resetWriteTest, startWriteTest, stopWriteTest, writeTestStatus } from './write-test.ts'

/** The program itself: its status and alarms, what the centre sets, its health and its date. */
export const coreModule = {
  name: 'core',
  handlers: {
    ...settingsHandlers,

    'app.status': (_, ctx) => statusOf(ctx),
    'clock.confirm': confirmDate,

    'health.report': (_, ctx) => healthOf(ctx),
    'health.writeTestStart': (_, ctx) => startWriteTest(ctx),
    'health.writeTestStop': (_, ctx) => stopWriteTest(ctx),
    'health.writeTestStatus': (_, ctx) => writeTestStatus(ctx),
    'chain.verify': (_, ctx) => verifyAgain(ctx),
  },
  // Runs at each opening, also after a switch of database, so what it calls must bear being
  // repeated.
  onOpen(ctx) {
    listenForWarnings()
    resetWriteTest(ctx)
    checkLogos(ctx)
  },
  onClose: stopWriteTest,
  alarms: alarmsOf,
} satisfies DataModule

/**
 * The status event goes out last, so whoever asks for the status on hearing it gets the new result
 * of the chain and logo checks.
 */
function verifyAgain(ctx: Service): ChainCheck {
  const check = ctx.verifyChainNow()
  checkLogos(ctx)
  ctx.emit({ type: 'status_changed' })
  return check
}
