import type { MonthsMode } from '../../shared/answers/billing.ts'
import type { ImportProblem, ImportProblemCode } from '../../shared/answers/import.ts'
import type { CsvRecord } from '../../shared/csv.ts'
import { addDays, DATE_MAX } from '../../shared/dates.ts'
import { firstPeriodAfter, paidUntilTooFar } from '../../shared/first-month.ts'
import type { Input } from '../../shared/types/channels.ts'
import type { ImportField, OfferKind } from '../../shared/types/limits.ts'
import { personName } from '../../shared/types/rules.ts'
import type { ImportCatalogue } from './catalogue.ts'
import {
  groupNamesOf,
  isMonthFirstDate,
  isSlashDate,
  readAmountC,
  readCell,
  readDate,
  readName,
  readPhone,
  readPhoneCell,
} from './cells.ts'
import type { RowReading } from './rows.ts'

/** A file and what the admin chose for it: its columns, and what its names stand for. */
export type ImportInput = Input<'import.preview'>

export interface ReadingRules {
  input: ImportInput
  catalogue: ImportCatalogue
  mode: MonthsMode
  /** The dates whose column is written month first. */
  monthFirst: ReadonlySet<ImportField>
  today: string
}

/** Reads one record. A fault in it is a problem to show beside it, never a refusal. */
export const readRow = (record: CsvRecord, rules: ReadingRules): RowReading =>
  new RowReader(record, rules).read()

class RowReader {
  readonly #record: CsvRecord
  readonly #rules: ReadingRules
  readonly #problems: ImportProblem[] = []

  constructor(record: CsvRecord, rules: ReadingRules) {
    this.#record = record
    this.#rules = rules
  }

  read(): RowReading {
    const people = {
      payerName: this.#name('payerName', 'required'),
      payerNameAlt: this.#name('payerNameAlt'),
      phone1: this.#phone('phone1', 'required'),
      phone2: this.#phone('phone2'),
      studentName: this.#name('studentName', 'required'),
      studentNameAlt: this.#name('studentNameAlt'),
      studentPhone: this.#phone('studentPhone'),
    }
    const offer = this.#offer()
    return {
      line: this.#record.line,
      problems: this.#problems,
      ...people,
      ...offer,
      ...this.#groups(),
      ...this.#dates(offer.offer?.kind),
      ...this.#amount(),
      price: null,
      family: null,
      student: null,
      enrolled: false,
    }
  }

  #name(field: ImportField, required?: 'required'): string | null {
    const cell = this.#cell(field)
    if (cell === null) return null
    const name = readName(cell)
    if (name === null) return required ? this.#report('missing', field) : null
    return personName.safeParse(name).success ? name : this.#report('bad_name', field)
  }

  #phone(field: ImportField, required?: 'required'): string | null {
    const cell = this.#cell(field, readPhoneCell)
    if (cell === null) return null
    if (cell.trim() === '') return required ? this.#report('missing', field) : null
    return readPhone(cell) ?? this.#report('bad_phone', field)
  }

  #offer(): Pick<RowReading, 'offerName' | 'offer'> {
    const { input, catalogue } = this.#rules
    const cell = this.#cell('offer')
    if (cell === null) return { offerName: null, offer: null }
    const offerName = readName(cell)
    if (offerName === null) return { offerName, offer: this.#report('missing', 'offer') }
    const offer = matched(catalogue.offers, input.offers, offerName)
    return { offerName, offer: offer ?? this.#report('unknown_offer', 'offer') }
  }

  /** Whether the groups suit the offer can't be told yet. */
  #groups(): Pick<RowReading, 'groupNames' | 'groups' | 'unknownGroup' | 'groupsUnread'> {
    const { input, catalogue } = this.#rules
    const cell = this.#cell('groups')
    const groupNames = groupNamesOf(cell ?? '')
    const found = new Set(groupNames.map((name) => matched(catalogue.groups, input.groups, name)))
    return {
      groupNames,
      groups: [...found].filter((group) => group !== undefined),
      unknownGroup: found.has(undefined),
      groupsUnread: cell === null,
    }
  }

  #dates(
    kind: OfferKind | undefined,
  ): Pick<RowReading, 'startDate' | 'guessed' | 'paidUntil' | 'firstPeriod'> {
    const typedStart = this.#date('startDate')
    const paidUntil = this.#date('paidUntil')
    const startDate = typedStart === BLANK ? this.#startAfter(paidUntil) : typedStart
    return {
      startDate,
      guessed: typedStart === BLANK && startDate !== null,
      paidUntil: paidUntil || null,
      firstPeriod: this.#firstPeriod(startDate, paidUntil, kind),
    }
  }

  /** Without a start of its own, an enrolment starts on the day after the last one paid. */
  #startAfter(paidUntil: string | null): string | null {
    if (paidUntil === BLANK) return this.#report('missing', 'startDate')
    if (paidUntil === null) return null
    const startDate = addDays(paidUntil, 1)
    return startDate > DATE_MAX ? this.#report('bad_date', 'paidUntil') : startDate
  }

  #firstPeriod(
    startDate: string | null,
    paidUntil: string | null,
    kind: OfferKind | undefined,
  ): number | null {
    const { mode, today } = this.#rules
    // Paid until the day before the start is another way to say that nothing was paid.
    if (paidUntil && startDate !== null && paidUntil < addDays(startDate, -1)) {
      return this.#report('paid_until_before_start', 'paidUntil')
    }
    if (paidUntil && paidUntilTooFar(paidUntil, today)) {
      return this.#report('paid_until_too_far', 'paidUntil')
    }
    if (startDate === null || paidUntil === null) return null
    return firstPeriodAfter(startDate, paidUntil || null, kind, mode)
  }

  /** `BLANK` for an empty cell, null for one that can't be read. */
  #date(field: 'startDate' | 'paidUntil'): string | null {
    const cell = this.#cell(field)
    if (cell === null) return null
    if (cell.trim() === '') return BLANK
    if (isSlashDate(cell) && this.#rules.monthFirst.has(field)) {
      return this.#report('date_month_first', field)
    }
    return readDate(cell) ?? this.#report('bad_date', field)
  }

  #amount(): Pick<RowReading, 'fileAmountC' | 'amountUnread'> {
    const cell = this.#cell('amount')
    if (cell === null) return { fileAmountC: null, amountUnread: true }
    if (cell.trim() === '') return { fileAmountC: null, amountUnread: false }
    const fileAmountC = readAmountC(cell) ?? this.#report('bad_amount', 'amount')
    return { fileAmountC, amountUnread: fileAmountC === null }
  }

  #cell(field: ImportField, read = readCell): string | null {
    const text = cellOf(this.#record, this.#rules.input, field)
    return read(text) ?? this.#report('hidden_character', field)
  }

  /** Answers that nothing could be read. */
  #report(problem: ImportProblemCode, field: ImportField): null {
    this.#problems.push({ problem, field })
    return null
  }
}

const BLANK = ''

/** A field without a column is as blank as one that a short record doesn't reach. */
function cellOf({ cells }: CsvRecord, { mapping }: ImportInput, field: ImportField): string {
  const column = mapping[field]
  return column === null ? '' : (cells[column] ?? '')
}

/** What the admin chose for a name. Names are typed by anybody: "constructor" may be one. */
function matched<Item>(
  items: ReadonlyMap<number, Item>,
  ids: Readonly<Record<string, number | null>>,
  name: string,
): Item | undefined {
  const id = Object.hasOwn(ids, name) ? ids[name] : null
  return id ? items.get(id) : undefined
}

/**
 * A spreadsheet set to English writes month, day, year. One date beyond doubt settles it for its
 * column: in the others the day and the month would change places without a word.
 */
export const monthFirstFields = (
  records: readonly CsvRecord[],
  input: ImportInput,
): ReadonlySet<ImportField> =>
  new Set(
    (['startDate', 'paidUntil'] as const).filter((field) =>
      records.some((record) => isMonthFirstDate(readCell(cellOf(record, input, field)) ?? '')),
    ),
  )
