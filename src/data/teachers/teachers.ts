import type { DataModule } from '../module.ts'
import { todayOf } from '../now.ts'
import { cancelAdvance, giveAdvance, payOut } from './payouts.ts'
import { cancelSession, listSessions, recordSession } from './sessions.ts'
import { payMonth, statementOf } from './statement.ts'
import { setTerm, termsOf } from './terms.ts'

/**
 * How teachers are paid, the lessons they held and their pay month by month. Every figure comes
 * from one ledger, whose rows are written with the payment, the lesson or the late fact behind them.
 */
export const teachersModule = {
  name: 'teachers',
  handlers: {
    'teachers.terms': ({ teacherId }, ctx) => termsOf(ctx.db, teacherId, todayOf(ctx)),
    'teachers.setTerm': setTerm,
    'sessions.list': listSessions,
    'sessions.record': recordSession,
    'sessions.cancel': cancelSession,
    'teacherPay.month': ({ month }, ctx) => payMonth(ctx.db, month),
    'teacherPay.statement': ({ teacherId, month }, ctx) =>
      statementOf(ctx.db, teacherId, month, todayOf(ctx)),
    'teacherPay.advance': giveAdvance,
    'teacherPay.cancelAdvance': cancelAdvance,
    'teacherPay.payout': payOut,
  },
} satisfies DataModule
