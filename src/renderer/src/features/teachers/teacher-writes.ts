import { useQueryClient } from '@tanstack/react-query'

import type { SessionView, TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useSubmission } from '../../lib/submission.ts'
import { type Content, forgetUnansweredWrites, sendWrite, useWrite } from '../../lib/write.ts'
import { statementReading, termsReading } from './teacher-readings.ts'

/** From a past day on, a term changes the pay of the months since. */
export function useSetTerm<Values>(
  teacherId: number,
  request: (values: Values) => Content<'teachers.setTerm'>,
  onSaved: () => void,
) {
  const client = useQueryClient()
  const refresh = useRefresh()
  return useWrite('teachers.setTerm', request, (terms) => {
    client.setQueryData(termsReading(teacherId).queryKey, terms)
    refresh('teacherPay.')
    onSaved()
  })
}

export function useRecordSession<Values>(
  request: (values: Values) => Content<'sessions.record'>,
  onSaved: (session: SessionView, values: Values) => void,
) {
  const changed = useSessionsChanged()
  return useWrite('sessions.record', request, (session, values) => {
    changed()
    onSaved(session, values)
  })
}

export function useCancelSession(sessionId: number, onSaved: () => void) {
  const changed = useSessionsChanged()
  return useWrite(
    'sessions.cancel',
    (reasonId: number | null) => ({ sessionId, reasonId }),
    () => {
      // The same lesson noted again is another session, not a second try of this one.
      forgetUnansweredWrites((channel) => channel === 'sessions.record')
      changed()
      onSaved()
    },
  )
}

/** A session can earn pay or take it back. */
function useSessionsChanged() {
  const refresh = useRefresh()
  return () => refresh('sessions.list', 'teacherPay.')
}

type OnPaid = (statement: TeacherStatement) => void

export const useAdvance = (teacherId: number, first: () => Promise<void>, onSaved: OnPaid) =>
  usePayWrite(async (amountC: number) => {
    await first()
    return sendWrite('teacherPay.advance', { teacherId, amountC })
  }, onSaved)

export const useCancelAdvance = (rowId: number, onSaved: OnPaid) =>
  usePayWrite(() => sendWrite('teacherPay.cancelAdvance', { rowId }), onSaved)

/** `expectedC` is the amount that the person has read. */
export const usePayout = (teacherId: number, month: string, expectedC: number, onSaved: OnPaid) =>
  usePayWrite(() => sendWrite('teacherPay.payout', { teacherId, month, expectedC }), onSaved)

/**
 * The statement answered is that of the month in which the write counts, which may be another than
 * the one shown. A refusal mostly means that the pay on screen is out of date.
 */
function usePayWrite<Value = void>(
  send: (value: Value) => Promise<TeacherStatement>,
  onSaved: OnPaid,
) {
  const client = useQueryClient()
  const refresh = useRefresh()
  return useSubmission(
    send,
    (statement) => {
      refresh('teacherPay.')
      const { queryKey } = statementReading(statement.teacherId, statement.month)
      client.setQueryData(queryKey, statement)
      onSaved(statement)
    },
    () => refresh('teacherPay.'),
  )
}
