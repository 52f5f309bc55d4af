import type { CalendarMonths } from '../../shared/answers/billing.ts'
import type { ImportPreview } from '../../shared/answers/import.ts'
import { readCsv } from '../../shared/csv.ts'
import { AppFailure } from '../../shared/errors.ts'
import { billingOf } from '../dues/billing-options.ts'
import { todayOf } from '../now.ts'
import { nameKeysOf } from '../people/known-families.ts'
import type { Service } from '../service.ts'
import { catalogueOf } from './catalogue.ts'
import { judgeRow } from './judge-row.ts'
import { phoneIdentity, placePeople, type WrittenPeople } from './people.ts'
import { type CompleteRow, type ImportPlan, planOf } from './plan.ts'
import { previewOf } from './preview.ts'
import { type ImportInput, monthFirstFields, readRow } from './read-row.ts'
import { hasProblem, type ImportFamily, isKeptOut, type RowReading } from './rows.ts'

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

  keepFamiliesWhole(rows, families)
  const toEnrol = rows.filter((row) => !isKeptOut(row) && !row.enrolled) as CompleteRow[]
  const plan = planOf(ctx.db, toEnrol, priceReasonId, calendarMonths)
  const columns = header.map((title) => title.trim())
  return { preview: { columns, calendarMonths, ...previewOf(rows, families, plan) }, plan }
}

/**
 * A family comes in whole or not at all. A record without a family, since its payer's name or phone
 * can't be read, may be about any that has the other of the two.
 */
function keepFamiliesWhole(rows: readonly RowReading[], families: readonly ImportFamily[]): void {
  const strays = rows.filter(({ family }) => family === null)
  const names = new Set(
    strays.flatMap(({ payerName, payerNameAlt }) =>
      nameKeysOf({ name: payerName ?? '', nameAlt: payerNameAlt }),
    ),
  )
  const phones = new Set(strays.flatMap(({ phone1 }) => (phone1 ? [phoneIdentity(phone1)] : [])))
  for (const family of families) {
    family.keptOut =
      family.rows.some(hasProblem) ||
      [...family.nameKeys].some((nameKey) => names.has(nameKey)) ||
      [...family.phones].some((phone) => phones.has(phone))
  }
}
