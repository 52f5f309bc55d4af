import { searchKey } from '../../../../shared/search.ts'
import type { Sent } from '../../../../shared/types/channels.ts'
import { IMPORT_FIELDS, type ImportField } from '../../../../shared/types/limits.ts'
import { fields as arabic } from '../../i18n/ar/import/prepare.ts'
import { fields as french } from '../../i18n/fr/import/prepare.ts'
import { COLUMN_TITLES } from './column-titles.ts'

/** For each field its column, counted from 0, or null. */
export type ImportMapping = Sent<'import.preview'>['mapping']

export const REQUIRED_FIELDS: readonly ImportField[] = ['payerName', 'studentName', 'offer']
/** One of them is enough: without a start, an enrolment starts after the last day paid. */
export const DATE_FIELDS: readonly ImportField[] = ['startDate', 'paidUntil']

export const EMPTY_MAPPING = Object.fromEntries(
  IMPORT_FIELDS.map((field) => [field, null]),
) as ImportMapping

/** The fields without which no row can be imported. */
export function fieldsLacking(mapping: ImportMapping): ImportField[] {
  const hasDate = DATE_FIELDS.some((field) => mapping[field] !== null)
  return IMPORT_FIELDS.filter(
    (field) =>
      mapping[field] === null &&
      (REQUIRED_FIELDS.includes(field) || (!hasDate && DATE_FIELDS.includes(field))),
  )
}

/**
 * Finds the columns by their titles. The best match comes first; each field takes one column, and
 * each column goes to one field.
 */
export function guessMapping(columns: readonly string[]): ImportMapping {
  const titles = columns.map(comparable)
  const matches = IMPORT_FIELDS.flatMap((field) => {
    const names = [french[field], arabic[field], ...COLUMN_TITLES[field]].map(comparable)
    return titles.map((title, column) => ({ field, column, score: fit(title, names) }))
  })
    .filter(({ score }) => score > 0)
    .toSorted((a, b) => b.score - a.score || a.column - b.column)
  const mapping = { ...EMPTY_MAPPING }
  for (const { field, column } of matches) {
    if (mapping[field] === null && !Object.values(mapping).includes(column)) mapping[field] = column
  }
  return mapping
}

/** An apostrophe parts words here: "élève" is found in "nom de l’élève". */
const comparable = (text: string) => searchKey(text.replace(/['’ʼ`]/g, ' '))

/** Any title that is one of the names beats all that only contain one; the longer name wins. */
function fit(title: string, names: readonly string[]): number {
  const scores = names.map((name) => {
    if (title === name) return EXACT + name.length
    return ` ${title} `.includes(` ${name} `) ? name.length : 0
  })
  return Math.max(...scores)
}

const EXACT = 1000

/** As a spreadsheet names its columns: A to Z, then AA. */
export const columnLetter = (index: number): string =>
  (index < 26 ? '' : columnLetter(Math.floor(index / 26) - 1)) +
  String.fromCharCode(65 + (index % 26))
