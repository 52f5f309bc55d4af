/** In the order in which the admin goes through them. */
export const GUIDE_STEPS = [
  'centre',
  'printers',
  'receipts',
  'months',
  'payments',
  'lists',
  'secretary',
  'cash',
  'end',
] as const
export type GuideStep = (typeof GUIDE_STEPS)[number]

/** What the frame tells the screen of a step. */
export interface StepProps {
  /** Its position, from 0. */
  index: number
  /** The admin has gone through the step since logging in. */
  confirmed: boolean
  onNext: () => void
  onBack?: (() => void) | undefined
}

/** The step that fills what the data process finds missing. */
export function stepOfMissing(missing: unknown): GuideStep | undefined {
  if (typeof missing !== 'string') return undefined
  return missing.startsWith('reason_') ? 'lists' : STEP_OF.get(missing)
}

const STEP_OF = new Map<string, GuideStep>([
  ['centre_name', 'centre'],
  ['centre_phone', 'centre'],
  ['expense_kind', 'lists'],
  ['bank', 'payments'],
  ['cash', 'cash'],
])

/**
 * The answer that a saved value stands for. One that is still the default answers nothing until the
 * admin has gone through the step: nobody may have chosen it.
 */
export const chosen = <Value>(saved: Value, byDefault: Value, confirmed: boolean) =>
  saved === byDefault && !confirmed ? undefined : saved
