import type { ImportNotice, ImportPreview, ImportRow } from '../../shared/answers/import.ts'
import type { ImportPlan } from './plan.ts'
import { hasProblem, type ImportFamily, isKeptOut, type RowReading } from './rows.ts'

/** All that the admin is told of the records and of what a run makes of them. */
export function previewOf(
  rows: readonly RowReading[],
  families: readonly ImportFamily[],
  plan: ImportPlan,
): Omit<ImportPreview, 'columns' | 'calendarMonths'> {
  const offerNames = new Set(rows.map(({ offerName }) => offerName))
  const groupStarts = groupStartsOf(rows)
  const matched = families.filter(({ payerId, keptOut }) => payerId !== null && !keptOut)
  const matchedStudents = matched
    .flatMap(({ students }) => [...students.values()])
    .filter(({ studentId }) => studentId !== null)
  return {
    offerNames: [...offerNames].filter((name) => name !== null),
    groupNames: [...groupStarts.keys()],
    groupStarts: [...groupStarts.values()],
    rows: rows.map(importRow),
    rowsWithProblems: rows.filter(hasProblem).length,
    rowsKeptOut: rows.filter(isKeptOut).length,
    newFamilies: plan.families.length,
    matchedFamilies: matched.length,
    newStudents: plan.students.length,
    matchedStudents: matchedStudents.length,
    newEnrolments: plan.enrolments.length,
  }
}

/** The names of groups in the order of the file, each with the earliest start that it is named for. */
function groupStartsOf(rows: readonly RowReading[]): Map<string, string | null> {
  const starts = new Map<string, string | null>()
  for (const { groupNames, startDate } of rows) {
    for (const name of groupNames) {
      const earliest = starts.get(name) ?? null
      const isEarlier = startDate !== null && (earliest === null || startDate < earliest)
      starts.set(name, isEarlier ? startDate : earliest)
    }
  }
  return starts
}

function importRow(row: RowReading): ImportRow {
  const { line, problems, payerName, studentName, startDate, paidUntil, firstPeriod } = row
  return {
    line,
    problems,
    notices: noticesOf(row),
    payerName,
    studentName,
    offerId: row.offer?.id ?? null,
    groupIds: row.groups.map(({ id }) => id),
    startDate,
    paidUntil,
    firstPeriod,
    amountC: row.price?.amountC ?? row.fileAmountC,
  }
}

function noticesOf(row: RowReading): ImportNotice[] {
  const { price, fileAmountC, guessed, family, student, enrolled } = row
  const notices: Record<ImportNotice, boolean> = {
    family_kept_out: isKeptOut(row) && !hasProblem(row),
    list_price: price !== null && fileAmountC === null,
    below_list: price !== null && price.amountC < price.listC,
    start_guessed: guessed,
    family_matched: family !== null && family.payerId !== null,
    student_matched: student !== null && student.studentId !== null,
    already_enrolled: enrolled,
  }
  return (Object.keys(notices) as ImportNotice[]).filter((notice) => notices[notice])
}
