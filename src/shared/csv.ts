import { AppFailure } from './errors.ts'

type Separator = ';' | ',' | '\t'

/** A spreadsheet saved as CSV. */
export interface CsvFile {
  separator: Separator
  header: string[]
  /** Every record but the blank ones. */
  records: CsvRecord[]
}

export interface CsvRecord {
  /** The row's number in the spreadsheet, the header being row 1. */
  line: number
  cells: string[]
}

export function readCsv(text: string): CsvFile {
  // What a file that is not UTF-8 decodes to.
  if (/[\ufffd\0]/.test(text)) throw unreadable()
  const content = text.startsWith(BYTE_ORDER_MARK) ? text.slice(1) : text
  const separator = separatorOf(content)
  const [header, ...rows] = recordsOf(content, separator)
  const records = rows
    .map((cells, index) => ({ line: index + 2, cells }))
    .filter(({ cells }) => !isBlank(cells))
  if (!header || isBlank(header) || records.length === 0) throw unreadable()
  return { separator, header, records }
}

/** The header and the records of those lines as a file of their own, written as Excel writes it. */
export function csvOfLines(text: string, lines: readonly number[]): string {
  const { separator, header, records } = readCsv(text)
  const wanted = new Set(lines)
  const rows = [header, ...records.filter(({ line }) => wanted.has(line)).map(({ cells }) => cells)]
  return BYTE_ORDER_MARK + rows.map((row) => row.map(cellText).join(separator) + '\r\n').join('')
}

/** Every separator is quoted, so that a ";" in the header of a "," file can't pass for its own. */
export const cellText = (cell: string) =>
  /[",;\t\r\n]/.test(cell) ? `"${cell.replaceAll('"', '""')}"` : cell

/** French spreadsheets separate with ";": one outside quotes in the first line settles it. */
function separatorOf(text: string): Separator {
  let quoted = false
  let found: Separator | undefined
  for (const [sign] of text.matchAll(/[",;\t\r\n]/g)) {
    if (sign === '"') quoted = !quoted
    else if (quoted) continue
    else if (sign === ';') return ';'
    else if (sign === ',') found = ','
    else if (sign === '\t') found ??= '\t'
    else break
  }
  return found ?? ','
}

/** Every record of a text, blank ones included, as its cells. */
function recordsOf(text: string, separator: Separator): string[][] {
  const endOfCell = new RegExp(`${separator}|\r\n|[\r\n]|$`, 'g')
  const records: string[][] = []
  let at = 0
  while (at < text.length) {
    const cells: string[] = []
    let end: string
    do {
      let quotedPart = ''
      if (text[at] === '"') {
        const close = closingQuote(text, at)
        quotedPart = text.slice(at + 1, close).replaceAll('""', '"')
        at = close + 1
      }
      endOfCell.lastIndex = at
      end = endOfCell.exec(text)![0]
      cells.push(quotedPart + text.slice(at, endOfCell.lastIndex - end.length))
      at = endOfCell.lastIndex
    } while (end === separator)
    records.push(cells)
  }
  return records
}

/** Where the quoted part that opens at `start` closes: at the next quote that is not a doubled one. */
function closingQuote(text: string, start: number): number {
  let at = text.indexOf('"', start + 1)
  while (at >= 0 && text[at + 1] === '"') at = text.indexOf('"', at + 2)
  if (at < 0) throw unreadable()
  return at
}

const BYTE_ORDER_MARK = '\ufeff'

const isBlank = (cells: string[]) => cells.every((cell) => cell.trim() === '')

const unreadable = () => new AppFailure('import_unreadable')
