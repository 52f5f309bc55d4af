import type { BillingOptions } from '../../../../shared/answers/billing.ts'
import type { BankView, MethodKind, MethodView } from '../../../../shared/answers/receipts.ts'
import type { ErrorCode } from '../../../../shared/errors.ts'
import { westernDigits } from '../../../../shared/text.ts'
import { REFERENCE_MAX } from '../../../../shared/types/limits.ts'
import { methodRef, type PaymentMethod } from '../../../../shared/types/rules.ts'
import type { FormError } from '../../lib/form-errors.ts'

/** A way of payment while it is typed. What was typed for the other kinds stays. */
export interface TypedMethod {
  kind: MethodKind
  bankId: number | null
  chequeNo: string
  reference: string
}

export const CASH_TYPED: TypedMethod = { kind: 'cash', bankId: null, chequeNo: '', reference: '' }

/** What is wrong with a field: a form's own text, or a refusal that the data process would give. */
export type FieldProblem<Field extends string> = { field: Field } & (
  | { form: FormError; code?: never }
  | { code: ErrorCode; form?: never }
)

export type MethodProblem = FieldProblem<'bank' | 'chequeNo' | 'reference'>

/** Cash is always accepted; before the settings are read, it is the only way. */
export const waysOf = (methods?: BillingOptions['methods']): MethodKind[] => [
  'cash',
  ...(methods?.cheque ? (['cheque'] as const) : []),
  ...(methods?.transfer ? (['transfer'] as const) : []),
]

export function checkMethod(
  typed: TypedMethod,
): { method: PaymentMethod; problem?: never } | { problem: MethodProblem; method?: never } {
  const { kind, bankId } = typed
  if (kind === 'cash') return { method: { kind } }
  if (kind === 'cheque') {
    if (bankId === null) return { problem: { field: 'bank', form: 'required' } }
    const chequeNo = cleaned(typed.chequeNo)
    const form = refProblem(chequeNo)
    if (form) return { problem: { field: 'chequeNo', form } }
    return { method: { kind, bankId, chequeNo } }
  }
  const reference = cleaned(typed.reference)
  const form = refProblem(reference)
  return form ? { problem: { field: 'reference', form } } : { method: { kind, reference } }
}

/** A number or reference as it is sent: figures typed on an Arabic keyboard are accepted. */
export const cleaned = (typed: string) => westernDigits(typed).trim()

function refProblem(ref: string): FormError | null {
  if (ref === '') return 'required'
  if (ref.length > REFERENCE_MAX) return 'tooLong'
  return methodRef.safeParse(ref).success ? null : 'invalid'
}

/** The way about to be sent, as its receipt will give it. */
export function methodToShow(sent: PaymentMethod, banks: readonly BankView[]): MethodView {
  if (sent.kind !== 'cheque') return sent
  const { bankId: id, chequeNo: number } = sent
  const { labelFr = '', labelAr = null } = banks.find((bank) => bank.id === id) ?? {}
  return { kind: 'cheque', bank: { id, labelFr, labelAr }, number }
}
