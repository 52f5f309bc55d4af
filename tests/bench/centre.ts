/*
 * Builds the database that the measurements work on and opens a service whose clock stands at noon
 * of a chosen day. A size is grown once in a temporary folder and copied from there for each
 * caller. Growing walks through the school years day by day: enrolments leave months whose dues
 * fall later, dues leave debts, and the cash days settle them. Rows are written inside numbered
 * entries, each sealed into the chain after its rows. Choices come from one fixed sequence of
 * numbers, so adding, dropping or moving a draw changes all that follows it.
 */
import { cpSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { sealEvent } from '../../src/data/chain.ts'
import type { NodeSqliteDb, SqlValue } from '../../src/data/db/adapter.ts'
import { CHAINED_TABLES } from '../../src/data/db/schema.ts'
import type { DataModule } from '../../src/data/module.ts'
import { Service } from '../../src/data/service.ts'
import { ensureFolders } from '../../src/data/store.ts'
import { addDays } from '../../src/shared/dates.ts'
import type { Paths } from '../../src/shared/messages.ts'
import { periodOf } from '../../src/shared/periods.ts'
import { nameSearchOf } from '../../src/shared/search.ts'

/** The day on which a grown centre stands: in the middle of a school year. */
export const TODAY = '2026-05-20'

/**
 * Noon in UTC falls on the same calendar date in time zones up to eleven hours away on either
 * side.
 */
export const noonOf = (date: string) => Date.parse(`${date}T12:00:00Z`)

export interface Size {
  years: number
  /** In each school year: some leave, others come. */
  students: number
}

/**
 * Fills the data folder with a centre that has worked for so many school years. One of each size is
 * kept for the next measurement of the same run, since growing takes far longer than copying.
 */
export function growCentre(paths: Paths, size: Size): void {
  // The text depends on the order of the properties: the same size written with `students` first
  // would be grown a second time.
  const name = JSON.stringify(size)
  let kept = grown.get(name)
  if (!kept) {
    kept = mkdtempSync(join(tmpdir(), 'grown-'))
    // A constant, because TypeScript does not keep the narrowed type of a `let` inside the
    // callback.
    const folder = kept
    // Registered before growing, so the folder also goes when growing throws. An exit handler can
    // only do synchronous work, hence rmSync.
    process.once('exit', () => rmSync(folder, { recursive: true }))
    grow({ ...paths, dataDir: kept }, size)
    // Remembered only when complete, so a failed growth is never copied.
    grown.set(name, kept)
  }
  ensureFolders(paths, true)
  cpSync(kept, paths.dataDir, { recursive: true })
}

/**
 * Lives as long as the process, just as the folders do that it names.
 */
const grown = new Map<string, string>()

/** How the program starts on these folders. */
export const programOn = (paths: Paths) => ({
  paths,
  appVersion: '1.0.0',
  build: 'bench',
  shipped: false,
  createFolders: true,
  collectInProcess: true,
})

/** The data process's own service, in this process, at noon of a day. */
export const openService = (paths: Paths, modules: readonly DataModule[], day = () => TODAY) =>
  new Service(modules, {
    ...programOn(paths),
    clock: { nowMs: () => noonOf(day()) },
    onEvent: () => {},
  })

/**
 * The records are those that the program would have written, its chain included, but they go
 * straight into the tables: ten years take seconds instead of an hour.
 */
function grow(paths: Paths, size: Size): void {
  const service = openService(paths, [])
  // The program tests every reference when it opens the file: once, not again for each row.
  service.db.exec('PRAGMA foreign_keys = OFF; PRAGMA cache_size = -400000')
  // One transaction for all the years spares a commit for each entry and leaves no half-grown
  // centre behind.
  service.db.transaction(() => new Growth(service.db).run(size))
  service.close()
}

/**
 * Their order sets the ids of offers and teachers, 1 to 8, and other benchmarks count on there
 * being eight.
 */
const SUBJECTS = ['Maths', 'Physique', 'SVT', 'Français', 'Anglais', 'Arabe', 'Philosophie', 'Info']
/**
 * Group ids are computed from this number here, and the benchmark of families repeats it as a
 * plain 12.
 */
const GROUPS_PER_SUBJECT = 12
/**
 * In hundredths, so 300.00.
 */
const PRICE_C = 300_00
const LONGEST_STAY = 4
const FIRST_NAMES = ['Yasmine', 'Omar', 'Salma', 'Anas', 'Hiba', 'Adam', 'Ghita', 'Ilyas', 'Nour']
const LAST_NAMES = ['Bennani', 'El Fassi', 'Tazi', 'Alaoui', 'Berrada', 'Chraibi', 'Idrissi']
const CHAINED = new Set(CHAINED_TABLES.map(({ table }) => table))

/**
 * Someone on the roll; `lastYear` is the calendar year in which the last school year attended
 * begins.
 */
interface Student {
  id: number
  payerId: number
  lastYear: number
}

/**
 * A month of an enrolment that has no due yet, with what is needed to write one when its day
 * comes.
 */
interface Month {
  payerId: number
  enrolmentId: number
  period: number
  start: string
  end: string
}

class Growth {
  readonly #db: NodeSqliteDb
  /**
   * Months by the date on which their due is to be written.
   */
  readonly #fallingOn = new Map<string, Month[]>()
  /**
   * Unpaid dues by payer; a payer's entry is removed when the family comes to pay.
   */
  readonly #owing = new Map<number, number[]>()
  #students: Student[] = []
  #day = ''
  /**
   * The number of the entry being written, which #insert puts on the rows of chained tables.
   */
  #seq = 0
  /**
   * Must not start at 0, since every later product would then be 0 as well.
   */
  #random = 1

  constructor(db: NodeSqliteDb) {
    this.#db = db
  }

  run({ years, students }: Size): void {
    // A school year goes by the year in which it begins. TODAY lies in that of 2025, so ten years
    // start with 2016.
    const thisYear = Number(TODAY.slice(0, 4)) - 1
    const firstYear = thisYear - years + 1
    this.#day = `${firstYear}-08-20`
    this.#entry('catalogue.offer_saved', () => this.#catalogue())
    for (let year = firstYear; year <= thisYear; year += 1) {
      this.#day = `${year}-08-25`
      // Leavers go first, then whole families fill the gap. A family brings one to three children,
      // so the roll can end up to two above `students`.
      this.#students = this.#students.filter(({ lastYear }) => lastYear >= year)
      while (this.#students.length < students) {
        this.#entry('people.family_saved', () => this.#family(year))
      }
      this.#schoolYear(year)
    }
  }

  #schoolYear(year: number): void {
    const lastDay = `${year + 1}-06-30`
    // The callback draws a day for each student, from 1 to 28 September, all of which the walk
    // below passes.
    const enrolling = Map.groupBy(
      this.#students,
      () => `${year}-09-${digits(1 + this.#any(28), 2)}`,
    )
    const enrolled: number[] = []
    // ISO dates sort as text in the order of time, so plain comparison is enough.
    for (this.#day = `${year}-09-01`; this.#day <= lastDay; this.#day = addDays(this.#day, 1)) {
      // Ends the last school year in the middle: its enrolments stay open, because the walk does
      // not reach 2 June.
      if (this.#day > TODAY) return
      for (const student of enrolling.get(this.#day) ?? []) {
        const offers = this.#any(4) === 0 ? 2 : 1
        for (let i = 0; i < offers; i += 1) {
          this.#entry('enrolment.created', () => enrolled.push(this.#enrolment(student, lastDay)))
        }
      }
      const falling = this.#fallingOn.get(this.#day)
      // Dues are written before the cash day, so a family whose day it is pays those of the same
      // morning too.
      if (falling) this.#entry('dues.created', () => falling.forEach((month) => this.#due(month)))
      this.#cashDay()
      if (this.#day === `${year + 1}-06-02`) {
        for (const id of enrolled) {
          this.#entry('enrolment.ended', () => this.#end(id, lastDay))
        }
      }
    }
  }

  #catalogue(): void {
    const at = { created_at_ms: noonOf(this.#day), pw_changed_at_ms: noonOf(this.#day) }
    this.#insert('app_user', { id: 1, role: 'admin', name: 'Salma', pw_hash: '-', ...at })
    this.#insert('app_user', { id: 2, role: 'secretary', name: 'Nadia', pw_hash: '-', ...at })
    this.#insert('category', { name_fr: 'Soutien' })
    this.#insert('reason', { use: 'due', label_fr: 'Absence' })
    for (const name of SUBJECTS) {
      const offer = this.#insert('offer', { category_id: 1, kind: 'subject', name_fr: name })
      const teacher = this.#insert('teacher', { name: `Prof de ${name}` })
      const from = { valid_from: this.#day }
      this.#insert('offer_price', { offer_id: offer, amount_c: PRICE_C, ...from })
      // Ids follow the order of insertion: the third subject gets groups 25 to 36. #enrolment
      // reckons with this instead of looking the groups up.
      for (let i = 1; i <= GROUPS_PER_SUBJECT; i += 1) {
        const group = this.#insert('class_group', { offer_id: offer, name: `${name} ${i}` })
        this.#insert('group_teacher', { group_id: group, teacher_id: teacher, ...from })
      }
    }
  }

  #family(year: number): void {
    const family = this.#one(LAST_NAMES)
    const name = `${this.#one(FIRST_NAMES)} ${family}`
    const created = { created_at_ms: noonOf(this.#day) }
    const phone1 = `06${digits(this.#any(100_000_000), 8)}`
    const payer = { kind: 'family', name, name_search: nameSearchOf(name, null), phone1 }
    const payerId = this.#insert('payer', { ...payer, ...created })
    for (let children = 1 + this.#any(3); children > 0; children -= 1) {
      const child = `${this.#one(FIRST_NAMES)} ${family}`
      const student = { payer_id: payerId, name: child, name_search: nameSearchOf(child, null) }
      const id = this.#insert('student', { ...student, ...created })
      // The draw is 0 to 3, so a stay lasts one to four school years, this one included.
      this.#students.push({ id, payerId, lastYear: year + this.#any(LONGEST_STAY) })
    }
  }

  #enrolment({ id, payerId }: Student, lastDay: string): number {
    const offer = 1 + this.#any(SUBJECTS.length)
    // Offer 3 with a draw of 5 gives 1 + 24 + 5 = 30, the sixth group of that subject.
    const group = 1 + (offer - 1) * GROUPS_PER_SUBJECT + this.#any(GROUPS_PER_SUBJECT)
    const start = this.#day
    const enrolmentId = this.#insert('enrolment', {
      student_id: id,
      offer_id: offer,
      start_date: start,
      first_period: 0,
      parts: 1,
      origin: 'typed',
    })
    const row = { enrolment_id: enrolmentId }
    this.#insert('enrolment_price', { ...row, from_period: 0, amount_c: PRICE_C, list_c: PRICE_C })
    this.#insert('enrolment_group', { ...row, group_id: group, from_date: start })
    // The loop has no condition of its own; it ends at the first month that starts after the last
    // day of the school year.
    for (let period = 0; ; period += 1) {
      const month = { payerId, enrolmentId, period, ...periodOf(start, period) }
      if (month.start > lastDay) return enrolmentId
      // The first due belongs to the entry of the enrolment itself. A later one waits until seven
      // days before its month: a start on 10 October puts it on 3 October.
      if (period === 0) this.#due(month)
      else append(this.#fallingOn, addDays(month.start, -7), month)
    }
  }

  /** The attendance of an enrolment has its number, since each begins with one group. */
  #end(enrolmentId: number, lastDate: string): void {
    this.#insert('enrolment_end', { enrolment_id: enrolmentId, last_date: lastDate })
    this.#insert('enrolment_group_end', { enrolment_group_id: enrolmentId, last_date: lastDate })
  }

  #due({ payerId, enrolmentId, period, start, end }: Month): void {
    const dueId = this.#insert('due', {
      enrolment_id: enrolmentId,
      period,
      start_date: start,
      end_date: end,
      amount_c: PRICE_C,
    })
    // One month in 500 is never paid.
    if (this.#any(500) > 0) append(this.#owing, payerId, dueId)
  }

  /** Each family comes once a month, on a day of its own, and pays all that it owes. */
  #cashDay(): void {
    // Gives days 1 to 28, which every month has: payer 30 comes on the 3rd. The result is an array
    // of its own, so the loop may delete from #owing.
    const paying = [...this.#owing].filter(([id]) => 1 + (id % 28) === Number(this.#day.slice(8)))
    if (paying.length === 0) return
    let cashDay = 0
    let takenC = 0
    for (const [payerId, dueIds] of paying) {
      this.#owing.delete(payerId)
      this.#entry('pay.created', () => {
        // Opened by the first payment, inside its entry, so that the row carries that entry's
        // number. 0 stands for not yet opened.
        cashDay ||= this.#insert('cash_period', { biz_date: this.#day, opening_c: 0 })
        takenC += this.#receipt(payerId, cashDay, dueIds)
      })
    }
    // At least one family has paid by now, so `cashDay` is set.
    this.#entry('cash.closed', () => {
      const counted = { expected_c: takenC, counted_c: takenC, difference_c: 0 }
      this.#insert('cash_close', { cash_period_id: cashDay, ...counted })
    })
  }

  #receipt(payerId: number, cashDay: number, dueIds: number[]): number {
    const totalC = dueIds.length * PRICE_C
    const year = Number(this.#day.slice(0, 4))
    // Numbers start at 1 in each calendar year and rise by one, so a school year runs across two
    // series.
    this.#db.run(
      `INSERT INTO receipt_counter (year, last_no) VALUES (?, 1)
       ON CONFLICT (year) DO UPDATE SET last_no = last_no + 1`,
      [year],
    )
    const no = this.#db.get<{ no: number }>(
      'SELECT last_no AS no FROM receipt_counter WHERE year = ?',
      [year],
    )!.no
    const at = { cash_period_id: cashDay }
    const receipt = this.#insert('receipt', { year, no, payer_id: payerId, total_c: totalC, ...at })
    for (const dueId of dueIds) {
      this.#insert('receipt_line', { receipt_id: receipt, due_id: dueId, amount_c: PRICE_C })
    }
    this.#insert('cash_movement', { kind: 'receipt', amount_c: totalC, receipt_id: receipt, ...at })
    return totalC
  }

  /**
   * The number rises before the rows are written, since #insert stamps it on them, and the seal
   * follows once they are in place. Entries must not be nested: rows written after an inner one
   * would carry its number.
   */
  #entry(kind: string, rows: () => void): void {
    this.#seq += 1
    rows()
    sealEvent(this.#db, {
      seq: this.#seq,
      atMs: noonOf(this.#day),
      userId: 1,
      kind,
      clientId: `grown-${this.#seq}`,
      reqHash: '-',
      detail: {},
    })
  }

  #insert(table: string, row: Record<string, SqlValue>): number {
    const values = CHAINED.has(table) ? { event_seq: this.#seq, ...row } : row
    const columns = Object.keys(values)
    const places = columns.map((column) => `:${column}`)
    // The row id serves as the id by which later rows refer to this one.
    return this.#db.run(
      `INSERT INTO ${table} (${columns.join()}) VALUES (${places.join()})`,
      values,
    ).lastInsertRowid
  }

  /** A whole number below `count`, the same in every run. */
  #any(count: number): number {
    // The product stays far below 2^53, so it is exact, and as the modulus is prime the state
    // never becomes 0. From 1 the first state is 48,271, and #any(28) returns 27.
    this.#random = (this.#random * 48_271) % 2_147_483_647
    return this.#random % count
  }

  #one = (of: string[]) => of[this.#any(of.length)]!
}

const digits = (value: number, length: number) => String(value).padStart(length, '0')

function append<Key, Value>(to: Map<Key, Value[]>, key: Key, value: Value): void {
  const there = to.get(key)
  if (there) there.push(value)
  else to.set(key, [value])
}
