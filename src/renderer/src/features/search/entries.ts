import type { SearchHit, StudentRow } from '../../../../shared/answers/people.ts'
import type { ReceiptView } from '../../../../shared/answers/receipts.ts'
import { isIsoDate } from '../../../../shared/dates.ts'
import { westernDigits } from '../../../../shared/text.ts'

/** The pages for what is done most often. */
export const ACTIONS = {
  newFamily: '/families',
  closeDay: '/cash?view=close',
  session: '/sessions',
}

export type Entry =
  | { group: 'receipts'; receipt: ReceiptView }
  | { group: 'families'; hit: SearchHit }
  | { group: 'students'; student: StudentRow; hit: SearchHit }
  | { group: 'actions'; action: keyof typeof ACTIONS }

/** What was found and what can always be done, in the order shown. */
export const entriesOf = (
  receipts: readonly ReceiptView[],
  hits: readonly SearchHit[],
  query: string,
): Entry[] => [
  ...receipts.map((receipt) => ({ group: 'receipts' as const, receipt })),
  ...hits.map((hit) => ({ group: 'families' as const, hit })),
  ...hits.flatMap((hit) =>
    hit.students
      .filter((student) => isFound(student, query))
      .map((student) => ({ group: 'students' as const, student, hit })),
  ),
  ...(Object.keys(ACTIONS) as (keyof typeof ACTIONS)[]).map((action) => ({
    group: 'actions' as const,
    action,
  })),
]

/** A family is found by any of its people: this tells which of its students was meant. */
const isFound = ({ name, nameAlt, phone }: StudentRow, query: string) =>
  folded(query) !== '' &&
  [name, nameAlt, phone].some((text) => text && folded(text).includes(folded(query)))

/** Accented and plain letters match. */
const folded = (text: string) =>
  text.normalize('NFD').replace(/\p{M}/gu, '').toLocaleLowerCase('fr')

export interface ReceiptName {
  year: number
  no: number
}

/**
 * The receipts that a typed text may name: "2026-45", or a number alone, of this year or the one
 * before. Seven digits are a phone number.
 */
export function receiptNumbersOf(typed: string, thisYear: number): ReceiptName[] {
  const text = westernDigits(typed).trim()
  const [, year, no = text] = /^(\d{4})\s*-\s*(\d+)$/.exec(text) ?? []
  if (!/^\d{1,6}$/.test(no) || Number(no) === 0) return []
  return (year ? [Number(year)] : [thisYear, thisYear - 1])
    .filter((each) => isIsoDate(`${each}-01-01`))
    .map((each) => ({ year: each, no: Number(no) }))
}
