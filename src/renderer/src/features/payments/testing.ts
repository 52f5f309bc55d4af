/*
 * Builds dues for tests from a few defaults, each of which the caller can override. The overrides
 * are spread last, so they win, and a list given there replaces the default list whole. Ids aren't
 * passed from an enrolment to its dues: a due for another enrolment than 1 must say so itself.
 */
import type {
  AheadMonth,
  DueView,
  EnrolmentDues,
  PayerDues,
  StudentDues,
} from '../../../../shared/answers/dues.ts'

// What a family owes, as small as a test needs it. Everything costs 100 DH.

export const payerDues = (...students: StudentDues[]) => ({ students }) as PayerDues

export const student = (studentId: number, of: Partial<StudentDues>): StudentDues => ({
  studentId,
  name: `Student ${studentId}`,
  nameAlt: null,
  enrolments: [],
  fees: [],
  ...of,
})

export const enrolment = (enrolmentId: number, of: Partial<EnrolmentDues>): EnrolmentDues => ({
  enrolmentId,
  offerId: enrolmentId,
  offerNameFr: `Offer ${enrolmentId}`,
  offerNameAr: null,
  months: 'anchored',
  dues: [],
  ahead: [],
  ...of,
})

export const due = (id: number, of: Partial<DueView> = {}): DueView => ({
  id,
  enrolmentId: 1,
  period: 0,
  fee: null,
  startDate: '2026-11-01',
  endDate: '2026-11-30',
  amountC: 100_00,
  status: 'open',
  late: false,
  lateFrom: '2026-11-06',
  replacesId: null,
  receiptId: null,
  ...of,
})

/**
 * Still a due with status `open` and period 0, so several fees sort by id alone unless a test sets
 * their periods.
 */
export const fee = (id: number, of: Partial<DueView> = {}) =>
  due(id, { fee: { schoolYear: 2026, label: '2026-2027' }, endDate: null, ...of })

export const ahead = (period: number, of: Partial<AheadMonth> = {}): AheadMonth => ({
  period,
  startDate: '2027-01-01',
  endDate: '2027-01-31',
  amountC: 100_00,
  bringsFee: null,
  ...of,
})
