import { useQuery } from '@tanstack/react-query'

import type { Sent } from '../../../../shared/types/channels.ts'
import { reading } from '../../lib/readings.ts'

// Each of them is read again whenever a screen that shows it opens: a lesson noted or a payment
// taken at the desk may have changed it.

export const termsReading = (teacherId: number) => reading('teachers.terms', { teacherId })
export const statementReading = (teacherId: number, month: string) =>
  reading('teacherPay.statement', { teacherId, month })

/** How a teacher is paid, past and coming terms included. */
export const useTerms = (teacherId: number) => useQuery(termsReading(teacherId))

/** The sessions held from one day to another, of one group or of all. */
export const useSessions = ({ from, to, groupId }: Sent<'sessions.list'>, enabled = true) =>
  useQuery({ ...reading('sessions.list', { from, to, groupId }), enabled })

export const usePayMonth = (month: string) => useQuery(reading('teacherPay.month', { month }))

export const useStatement = (teacherId: number, month: string) =>
  useQuery(statementReading(teacherId, month))
