import * as z from 'zod'

import type { AttentionList } from '../../answers/attention.ts'
import type {
  PayTerm,
  SessionView,
  TeacherPayMonth,
  TeacherStatement,
} from '../../answers/teachers.ts'
import { ADMIN, answer, BOTH, channel } from '../access.ts'
import { TERM_MODES } from '../limits.ts'
import {
  cashC,
  clientId,
  endsAfterStart,
  id,
  isoDate,
  month,
  positiveC,
  rateBp,
  strict,
  wholeNumber,
} from '../rules.ts'

/** The teachers' terms, sessions and pay, and what the owner should look at. */
export const teacherRows = {
  'teachers.terms': channel('data', ADMIN, strict({ teacherId: id }), answer<PayTerm[]>()),
  'teachers.setTerm': channel(
    'data',
    ADMIN,
    strict({
      teacherId: id,
      groupId: id.nullable(),
      mode: z.enum(TERM_MODES),
      rateBp: rateBp.nullable(),
      amountC: positiveC.nullable(),
      validFrom: isoDate,
      clientId,
    }),
    answer<PayTerm[]>(),
  ),

  'sessions.list': channel(
    'data',
    BOTH,
    strict({ from: isoDate, to: isoDate, groupId: id.nullable() }),
    answer<SessionView[]>(),
  ),
  'sessions.record': channel(
    'data',
    BOTH,
    strict({
      groupId: id,
      heldOn: isoDate,
      startMin: wholeNumber(0, 1439),
      endMin: wholeNumber(1, 1440),
      clientId,
    }).refine(endsAfterStart),
    answer<SessionView>(),
  ),
  'sessions.cancel': channel(
    'data',
    BOTH,
    strict({ sessionId: id, reasonId: id.nullable(), clientId }),
    answer<SessionView>(),
  ),

  'teacherPay.month': channel('data', ADMIN, strict({ month }), answer<TeacherPayMonth>()),
  'teacherPay.statement': channel(
    'data',
    ADMIN,
    strict({ teacherId: id, month }),
    answer<TeacherStatement>(),
  ),
  'teacherPay.advance': channel(
    'data',
    ADMIN,
    strict({ teacherId: id, amountC: positiveC, clientId }),
    answer<TeacherStatement>(),
  ),
  'teacherPay.cancelAdvance': channel(
    'data',
    ADMIN,
    strict({ rowId: id, clientId }),
    answer<TeacherStatement>(),
  ),
  'teacherPay.payout': channel(
    'data',
    ADMIN,
    strict({ teacherId: id, month, expectedC: cashC, clientId }),
    answer<TeacherStatement>(),
  ),

  'attention.list': channel(
    'data',
    ADMIN,
    strict({ from: isoDate, to: isoDate }),
    answer<AttentionList>(),
  ),
  'attention.markSeen': channel(
    'data',
    ADMIN,
    strict({ upToSeq: id, from: isoDate.optional(), to: isoDate.optional() }),
    answer<{}>(),
  ),
}
