/*
 * Checks that checkDraft turns a draft into a payment ready to be confirmed, or names the first
 * problem and the field it belongs to. Each test states only how its draft differs from a valid
 * cash payment of one month, and the check helper fills in the rest. The cases cover the order of
 * the months, the age and number of a paper receipt, the fields of each way of payment and the
 * limit on lines.
 */
import { expect, test } from 'vitest'

import { CASH_TYPED, type TypedMethod, waysOf } from '../method.ts'
import { ahead, due, enrolment, payerDues, student } from '../testing.ts'
import { checkDraft, type Draft } from './checked.ts'

/**
 * Two dues of one enrolment, so that ticking due:2 alone leaves a gap before it.
 */
const dues = payerDues(student(1, { enrolments: [enrolment(1, { dues: [due(1), due(2)] })] }))
/**
 * With this day as today, a receipt of 11 November is two days old and passes the date check,
 * while one of 10 November is three days old and is refused.
 */
const secretary = { today: '2026-11-13', isAdmin: false }
const admin = { ...secretary, isAdmin: true }
const every = waysOf({ cheque: true, transfer: true })

/**
 * The defaults alone make a valid draft. The changes are spread last, so they replace whole
 * members: a new paper or method must be complete, which the two helpers below see to.
 */
const check = (changes: Partial<Draft>, typist = secretary, ways = every, of = dues) =>
  checkDraft(
    of,
    {
      selected: new Set(['due:1']),
      paperOn: false,
      paper: { date: '', no: '' },
      method: CASH_TYPED,
      ...changes,
    },
    ways,
    typist,
  )
const method = (typed: Partial<TypedMethod>) => ({ method: { ...CASH_TYPED, ...typed } })
/**
 * The number is valid unless given, so a case about the date can fail only for its date.
 */
const paper = (date: string, no = '12') => ({ paperOn: true, paper: { date, no } })

test.each<[string, Partial<Draft>, object]>([
  ['nothing ticked', { selected: new Set() }, { field: 'choice', text: 'chooseOne' }],
  ['a gap', { selected: new Set(['due:2']) }, { field: 'choice', code: 'due_order' }],
  ['half a date', paper('2026-11'), { field: 'date', form: 'invalid' }],
  ['a paper receipt of tomorrow', paper('2026-11-14'), { field: 'date', form: 'invalid' }],
  ['one three days old', paper('2026-11-10'), { field: 'date', code: 'paper_too_old' }],
  ['no paper number', paper('2026-11-11', ' '), { field: 'no', form: 'required' }],
  ['a space in it', paper('2026-11-11', 'A 12'), { field: 'no', form: 'invalid' }],
  ['a long one', paper('2026-11-11', '1'.repeat(21)), { field: 'no', form: 'tooLong' }],
  ['no bank', method({ kind: 'cheque' }), { field: 'bank', form: 'required' }],
  ['no cheque', method({ kind: 'cheque', bankId: 1 }), { field: 'chequeNo', form: 'required' }],
  [
    'a reference in Arabic letters',
    method({ kind: 'transfer', reference: 'رقم 12' }),
    { field: 'reference', form: 'invalid' },
  ],
])('%s is told at its field', (_, changes, problem) => {
  // A draft that passed would return checked instead of problem, so this also fails when a mistake
  // goes unnoticed.
  expect(check(changes)).toEqual({ problem })
})

test('what was typed is cleaned, and only what belongs to the way chosen is sent', () => {
  const typed = { bankId: 3, chequeNo: ' ٠٠١٢ ', reference: 'VIR/7-a' }
  // Types a bank, a cheque number and a reference at once, then changes only the kind, to show
  // which of them survive.
  const sent = (kind: TypedMethod['kind'], ways = every) =>
    check({ ...method({ ...typed, kind }), ...paper('2026-11-11', ' A/١ ') }, secretary, ways)
      .checked
  expect(sent('cheque')).toMatchObject({
    paper: { date: '2026-11-11', no: 'A/1' },
    method: { kind: 'cheque', bankId: 3, chequeNo: '0012' },
  })
  expect(sent('transfer')?.method).toEqual({ kind: 'transfer', reference: 'VIR/7-a' })
  // Without settings the cheque isn't an accepted way, so the draft falls back to cash and the
  // bank and number typed are left out.
  expect(sent('cheque', waysOf(undefined))?.method).toEqual({ kind: 'cash' })
})

test('the admin types paper receipts of any day', () => {
  expect(check(paper('2000-01-01'), admin).checked?.paper).toEqual({ date: '2000-01-01', no: '12' })
})

test('a receipt has forty lines at most', () => {
  // Forty-one months, one above the limit. Ticking always starts from the first, so there is no
  // gap and only the count can be refused.
  const months = Array.from({ length: 41 }, (_, at) => ahead(at))
  const long = payerDues(student(1, { enrolments: [enrolment(1, { ahead: months })] }))
  const ticked = (count: number) =>
    check(
      { selected: new Set(months.slice(0, count).map((_, at) => `ahead:1:${at}`)) },
      admin,
      every,
      long,
    )
  expect(ticked(40).checked?.lines).toHaveLength(40)
  expect(ticked(41).problem).toEqual({ field: 'choice', text: 'tooMany' })
})
