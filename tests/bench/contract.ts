/*
 * Times the checking of a request, the making of search keys and the reading and writing of an
 * import file. Each figure stands beside simple built-in work on the same text, so the gap shows
 * what the rules add. Nothing here needs a database.
 */
import { csvOfLines, readCsv } from '../../src/shared/csv.ts'
import { searchKey } from '../../src/shared/search.ts'
import { checkInput } from '../../src/shared/types/channels.ts'
import { IMPORT_TEXT_MAX } from '../../src/shared/types/limits.ts'
import { microseconds, milliseconds, print } from './figures.ts'

/** What the contract adds to every request, each beside the least that the same text must cost. */
export function measureContract(): void {
  const payment = {
    payerId: 7,
    dueIds: [1, 2, 3, 4, 5, 6, 7, 8, 9, 10],
    paper: null,
    method: { kind: 'cheque', bankId: 3, chequeNo: 'AB-123' },
    totalC: 3_000_00,
    clientId: '0b7cf4a1-7a0e-4d6a-8f3e-123456789abc',
  }
  // Made beforehand, so that the floor times the parsing alone.
  const sent = JSON.stringify(payment)
  print('a payment of ten lines judged', 'µs', {
    taken: microseconds(() => checkInput('pay.create', payment)),
    floor: microseconds(() => JSON.parse(sent)),
    of: 'reading it as JSON',
  })

  for (const name of ['Élodie Bénédicte L’Hôpital', 'فاطِمَة الزَّهراء بنشقرون']) {
    print(`the search key of ${name}`, 'µs', {
      taken: microseconds(() => searchKey(name)),
      floor: microseconds(() => name.normalize('NFKD').toLowerCase()),
      of: 'splitting its accents off',
    })
  }

  // The quoted fields, one with a separator inside and one with doubled quotes, demand more than
  // cutting at each semicolon.
  const row =
    'Benali Fatima;بنعلي فاطمة;0612345678;"Benali; Omar";Maths;"Groupe ""A""";12/09/2026\r\n'
  // `repeat` drops the fraction, so the file holds whole rows and stays within the limit.
  const file = row.repeat(IMPORT_TEXT_MAX / row.length)
  const lines = readCsv(file).records.map(({ line }) => line)
  // Measured once and used as the floor of both reading and writing.
  const split = milliseconds(() => file.split('\r\n').map((line) => line.split(';')))
  print('the longest import file read', 'ms', {
    taken: milliseconds(() => readCsv(file)),
    floor: split,
    of: 'cutting it at every ";"',
  })
  print('all its rows written again', 'ms', {
    taken: milliseconds(() => csvOfLines(file, lines)),
    floor: split,
    of: 'the same',
  })
}
