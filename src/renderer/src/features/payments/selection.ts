import type { FeeYear, OwedFee } from '../../../../shared/answers/billing.ts'
import type {
  AheadMonth,
  DueView,
  EnrolmentDues,
  PayerDues,
  StudentDues,
} from '../../../../shared/answers/dues.ts'
import { sumC } from '../../../../shared/sums.ts'
import type { Content } from '../../lib/write.ts'

/** One thing that the desk may tick. */
export interface PayChoice {
  /** Unique among the dues of a family. */
  key: string
  enrolmentId: number
  period: number
  startDate: string
  endDate: string | null
  amountC: number
  fee: FeeYear | null
  /** Null for a month ahead, which nobody owes yet. */
  due: DueView | null
  /** The registration fee that paying this month makes owed. */
  bringsFee: OwedFee | null
}

/**
 * The keys of what is ticked. A key that is no longer offered stays in it and does nothing: it has
 * no line, no amount, and is never sent.
 */
export type Selection = ReadonlySet<string>

/** One line of the payment. */
export interface PayLine {
  student: StudentDues
  /** Null for a registration fee. */
  enrolment: EnrolmentDues | null
  month: PayChoice
}

/** What an enrolment offers, in the order in which it is paid. */
export const choicesOf = (enrolment: EnrolmentDues): PayChoice[] => [
  ...openDuesOf(enrolment).map(choiceOfDue),
  ...enrolment.ahead
    .toSorted((a, b) => a.period - b.period)
    .map((month) => choiceAhead(enrolment.enrolmentId, month)),
]

/** The registration fees that a student owes, the oldest first; each is ticked alone. */
export const feeChoicesOf = ({ fees }: StudentDues): PayChoice[] =>
  fees.filter(isOpen).toSorted(byPeriod).map(choiceOfDue)

/**
 * Months are paid from the oldest on: ticking one ticks all before it, taking one back takes back
 * all after it. `group` holds the choices that go together.
 */
export function toggleChoice(
  selected: Selection,
  group: readonly PayChoice[],
  key: string,
  ticked: boolean,
): Selection {
  const next = new Set(selected)
  const at = group.findIndex((choice) => choice.key === key)
  if (at < 0) return next
  if (ticked) for (const choice of group.slice(0, at + 1)) next.add(choice.key)
  else for (const choice of group.slice(at)) next.delete(choice.key)
  return next
}

export const anyLate = ({ students }: PayerDues) =>
  students.some(
    ({ enrolments, fees }) =>
      fees.some(isLate) || enrolments.some((enrolment) => enrolment.dues.some(isLate)),
  )

/** Everything late is ticked, and what was ticked already stays so. */
export function withAllLate({ students }: PayerDues, selected: Selection): Selection {
  let next = selected
  for (const student of students) {
    for (const enrolment of student.enrolments) {
      const choices = choicesOf(enrolment)
      const last = choices.findLast(({ due }) => due?.late)
      if (last) next = toggleChoice(next, choices, last.key, true)
    }
    for (const fee of feeChoicesOf(student)) {
      if (fee.due?.late) next = toggleChoice(next, [fee], fee.key, true)
    }
  }
  return next
}

/**
 * The first month ticked behind one that isn't. Ticking never leaves such a gap, but one opens when
 * the dues are read again and a month comes back under another key.
 */
export function firstOutOfOrder({ students }: PayerDues, selected: Selection): PayChoice | null {
  for (const enrolment of students.flatMap(({ enrolments }) => enrolments)) {
    const choices = choicesOf(enrolment)
    const gap = choices.findIndex(({ key }) => !selected.has(key))
    const after = gap < 0 ? undefined : choices.slice(gap).find(({ key }) => selected.has(key))
    if (after) return after
  }
  return null
}

/** What is paid, in the order of the receipt: each student's months, then their fees. */
export function chosenLines({ students }: PayerDues, selected: Selection): PayLine[] {
  return students.flatMap((student) =>
    [
      ...student.enrolments.flatMap((enrolment) =>
        choicesOf(enrolment).map((month) => ({ student, enrolment, month })),
      ),
      ...feeChoicesOf(student).map((month) => ({ student, enrolment: null, month })),
    ].filter(({ month }) => selected.has(month.key)),
  )
}

export const totalOf = (lines: readonly PayLine[]) => sumC(lines.map(({ month }) => month))

/** What the data process is told of the lines: of the months ahead, the last of each enrolment. */
export function sentOf(lines: readonly PayLine[]): Pick<Content<'pay.create'>, 'dueIds' | 'ahead'> {
  const through = new Map<number, number>()
  for (const { month } of lines) {
    if (month.due) continue
    const { enrolmentId, period } = month
    through.set(enrolmentId, Math.max(period, through.get(enrolmentId) ?? period))
  }
  const ahead = [...through].map(([enrolmentId, throughPeriod]) => ({ enrolmentId, throughPeriod }))
  return {
    dueIds: lines.flatMap(({ month }) => month.due?.id ?? []),
    ...(ahead.length > 0 && { ahead }),
  }
}

export interface BroughtFee {
  student: StudentDues
  fee: OwedFee
}

/**
 * The registration fees that the months ahead will make owed. A student owes one for each school
 * year, the highest that one of the enrolments asks for.
 */
export function feesBrought(lines: readonly PayLine[]): BroughtFee[] {
  const brought = new Map<string, BroughtFee>()
  for (const { student, month } of lines) {
    const fee = month.bringsFee
    if (!fee) continue
    const key = `${student.studentId} ${fee.schoolYear}`
    const known = brought.get(key)
    if (!known || known.fee.amountC < fee.amountC) brought.set(key, { student, fee })
  }
  return [...brought.values()]
}

/** What the admin may correct or cancel of an enrolment; `fees` are those of the whole family. */
export const correctableDues = (
  enrolment: EnrolmentDues | undefined,
  fees: readonly DueView[],
  enrolmentId: number,
): DueView[] => [
  ...(enrolment ? openDuesOf(enrolment) : []),
  ...fees.filter((fee) => fee.enrolmentId === enrolmentId && isOpen(fee)),
]

const openDuesOf = ({ dues }: EnrolmentDues) => dues.filter(isOpen).toSorted(byPeriod)
const isOpen = ({ status }: DueView) => status === 'open'
const isLate = (due: DueView) => isOpen(due) && due.late
const byPeriod = (a: DueView, b: DueView) => a.period - b.period || a.id - b.id

const choiceOfDue = (due: DueView): PayChoice => {
  const { id, enrolmentId, period, startDate, endDate, amountC, fee } = due
  const key = `due:${id}`
  return { key, enrolmentId, period, startDate, endDate, amountC, fee, due, bringsFee: null }
}

const choiceAhead = (enrolmentId: number, month: AheadMonth): PayChoice => ({
  ...month,
  key: `ahead:${enrolmentId}:${month.period}`,
  enrolmentId,
  fee: null,
  due: null,
})
