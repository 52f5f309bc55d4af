import type { CalendarMonths } from '../../shared/answers/billing.ts'
import type { ImportNotice, ImportPreview, ImportRow } from '../../shared/answers/import.ts'
import { readCsv } from '../../shared/csv.ts'
import { AppFailure } from '../../shared/errors.ts'
import { todayOf } from '../desk.ts'
import { billingOf } from '../dues/billing-options.ts'
import type { Service } from '../service.ts'
import { catalogueOf } from './catalogue.ts'
import { judgeRow } from './judge-row.ts'
import { nameKeysOf, phoneIdentity, placePeople, type WrittenPeople } from './people.ts'
import { type CompleteRow, type ImportPlan, planOf } from './plan.ts'
import { type ImportInput, monthFirstFields, readRow } from './read-row.ts'
import type { ImportFamily, RowReading } from './rows.ts'

/** The run whose retry is answered. The file is read as it was then, before anything was written. */
export interface RetryBasis {
  seq: number
  today: string
  calendarMonths: CalendarMonths | null
  written: WrittenPeople
}

/** Works out what a run of the file writes. A preview tells it, and a run writes exactly that. */
export function analyse(
  ctx: Service,
  input: ImportInput,
  basis: RetryBasis | null,
): { preview: ImportPreview; plan: ImportPlan } {
  const { text, mapping, priceReasonId } = input
  const calendarMonths = basis ? basis.calendarMonths : billingOf(ctx).calendarMonths
  const mode = calendarMonths ? 'calendar' : 'anchored'
  const { header, records } = readCsv(text)
  if (Object.values(mapping).some((column) => column !== null && column >= header.length)) {
    throw new AppFailure('invalid_input')
  }

  const catalogue = catalogueOf(ctx.db)
  const monthFirst = monthFirstFields(records, input)
  const today = basis?.today ?? todayOf(ctx)
  const rows = records.map((record) =>
    readRow(record, { input, catalogue, mode, monthFirst, today }),
  )
  const families = placePeople(ctx, rows, basis?.written ?? null)
  for (const row of rows) {
    judgeRow(ctx.db, row, { mode, priceReasonId, exceptSeq: basis?.seq ?? null })
  }

  const keptOut = keptOutOf(rows, families)
  const isKeptOut = ({ family }: RowReading) => family === null || keptOut.has(family)
  const toEnrol = rows.filter((row) => !isKeptOut(row) && !row.enrolled) as CompleteRow[]
  const plan = planOf(ctx.db, toEnrol, priceReasonId, calendarMonths)
  const matched = families.filter((family) => family.payerId !== null && !keptOut.has(family))
  const matchedStudents = matched
    .flatMap(({ students }) => [...students.values()])
    .filter(({ studentId }) => studentId !== null)
  const groupStarts = groupStartsOf(rows)
  const preview = {
    columns: header.map((title) => title.trim()),
    offerNames: [...new Set(rows.map(({ offerName }) => offerName))].filter(
      (name) => name !== null,
    ),
    groupNames: [...groupStarts.keys()],
    groupStarts: [...groupStarts.values()],
    rows: rows.map((row) => importRow(row, isKeptOut(row))),
    calendarMonths,
    rowsWithProblems: rows.filter(hasProblem).length,
    rowsKeptOut: rows.filter(isKeptOut).length,
    newFamilies: plan.families.length,
    matchedFamilies: matched.length,
    newStudents: plan.students.length,
    matchedStudents: matchedStudents.length,
    newEnrolments: plan.enrolments.length,
  }
  return { preview, plan }
}

const hasProblem = ({ problems }: RowReading) => problems.length > 0

/**
 * The families of which nothing is imported: a family comes in whole or not at all. A record that
 * can't be placed, since its payer's name or phone is unreadable, may be about any family that has
 * the other of the two.
 */
function keptOutOf(
  rows: readonly RowReading[],
  families: readonly ImportFamily[],
): ReadonlySet<ImportFamily> {
  const strays = rows.filter(({ family }) => family === null)
  const names = new Set(
    strays.flatMap(({ payerName, payerNameAlt }) =>
      nameKeysOf({ name: payerName ?? '', nameAlt: payerNameAlt }),
    ),
  )
  const phones = new Set(strays.flatMap(({ phone1 }) => (phone1 ? [phoneIdentity(phone1)] : [])))
  return new Set(
    families.filter(
      (family) =>
        family.rows.some(hasProblem) ||
        [...family.nameKeys].some((nameKey) => names.has(nameKey)) ||
        [...family.phones].some((phone) => phones.has(phone)),
    ),
  )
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

function importRow(row: RowReading, isKeptOut: boolean): ImportRow {
  const { line, problems, payerName, studentName, startDate, paidUntil, firstPeriod } = row
  return {
    line,
    problems,
    notices: noticesOf(row, isKeptOut && !hasProblem(row)),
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

function noticesOf(row: RowReading, keptWithFamily: boolean): ImportNotice[] {
  const { price, fileAmountC, guessed, family, student, enrolled } = row
  const notices: Record<ImportNotice, boolean> = {
    family_kept_out: keptWithFamily,
    list_price: price !== null && fileAmountC === null,
    below_list: price !== null && price.amountC < price.listC,
    start_guessed: guessed,
    family_matched: family !== null && family.payerId !== null,
    student_matched: student !== null && student.studentId !== null,
    already_enrolled: enrolled,
  }
  return (Object.keys(notices) as ImportNotice[]).filter((notice) => notices[notice])
}
