import type { PayerDues } from '../../../../../shared/answers/dues.ts'
import type { MethodKind } from '../../../../../shared/answers/receipts.ts'
import { RECEIPT_LINES_MAX } from '../../../../../shared/types/limits.ts'
import type { PaperReceipt, PaymentMethod } from '../../../../../shared/types/rules.ts'
import {
  CASH_TYPED,
  checkMethod,
  type FieldProblem,
  type MethodProblem,
  type TypedMethod,
} from '../method.ts'
import { checkPaper, type Typist } from '../paper.ts'
import { chosenLines, firstOutOfOrder, type PayLine, type Selection } from '../selection.ts'

/** What the person has chosen and typed so far. Nothing is lost by going back to it. */
export interface Draft {
  selected: Selection
  paperOn: boolean
  paper: PaperReceipt
  method: TypedMethod
}

/** A payment ready to be checked by eye. */
export interface Checked {
  lines: PayLine[]
  paper: PaperReceipt | null
  method: PaymentMethod
}

export type PayProblem =
  | { field: 'choice'; text: 'chooseOne' | 'tooMany' }
  | { field: 'choice'; code: 'due_order' }
  | FieldProblem<'date' | 'no'>
  | MethodProblem

/** The way typed, while the settings still accept it. */
export const methodInUse = (typed: TypedMethod, ways: readonly MethodKind[]) =>
  ways.includes(typed.kind) ? typed : CASH_TYPED

/** The payment that the draft makes, or the first thing wrong with it. */
export function checkDraft(
  dues: PayerDues,
  draft: Draft,
  ways: readonly MethodKind[],
  typist: Typist,
): { checked: Checked; problem?: never } | { problem: PayProblem; checked?: never } {
  const lines = chosenLines(dues, draft.selected)
  if (lines.length === 0) return { problem: { field: 'choice', text: 'chooseOne' } }
  if (lines.length > RECEIPT_LINES_MAX) return { problem: { field: 'choice', text: 'tooMany' } }
  if (firstOutOfOrder(dues, draft.selected)) {
    return { problem: { field: 'choice', code: 'due_order' } }
  }
  const onPaper = draft.paperOn
    ? checkPaper(draft.paper, typist)
    : { paper: null, problem: undefined }
  if (onPaper.problem) return { problem: onPaper.problem }
  const { method, problem } = checkMethod(methodInUse(draft.method, ways))
  return problem ? { problem } : { checked: { lines, paper: onPaper.paper, method } }
}
