import { type ReactNode, useId } from 'react'

import { useFieldErrorText } from '../lib/form-errors.ts'
import { Refusal } from './notes.tsx'

/** What every labelled field takes beside the attributes of its control. */
export interface FieldProps {
  label: ReactNode
  hint?: ReactNode
  /** The message of the rule that failed. */
  error?: string | undefined
}

export interface FieldIds {
  id: string
  hintId?: string
  errorId?: string
  describedBy?: string
}

/** Ties a control to its label, its hint and its error, read in that order. */
export function useFieldIds(
  given: string | undefined,
  hint: ReactNode,
  error: string | undefined,
): FieldIds {
  const made = useId()
  const id = given ?? made
  const hintId = hint ? `${id}-hint` : undefined
  const errorId = error ? `${id}-error` : undefined
  return {
    id,
    hintId,
    errorId,
    describedBy: [hintId, errorId].filter(Boolean).join(' ') || undefined,
  }
}

/** What stands under a control. */
export function FieldNotes({
  hint,
  hintId,
  error,
  errorId,
}: Pick<FieldProps, 'hint' | 'error'> & Pick<FieldIds, 'hintId' | 'errorId'>) {
  const textOf = useFieldErrorText()
  return (
    <>
      {hint && (
        <p id={hintId} className="text-sm paragraph text-ink-2">
          {hint}
        </p>
      )}
      {error && <Refusal id={errorId}>{textOf(error)}</Refusal>}
    </>
  )
}
