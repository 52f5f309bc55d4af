/*
 * Asks one question as a set of radio buttons drawn as tiles, where the caller holds the answer.
 * Answers may be text or booleans, yet a radio's value is text, so the group converts on the way
 * in and hands the caller the original value back. When an answer is missing, the refusal under
 * the tiles is tied to each radio.
 */
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'

import { Refusal } from '../../components/notes.tsx'

/** A name, or true and false for yes and no. */
type Answer = string | boolean

interface Choice<Value extends Answer> {
  value: Value
  label: ReactNode
  hint?: ReactNode
  picture?: ReactNode
}

export interface ChoiceGroupProps<Value extends Answer> {
  legend: ReactNode
  /**
   * Shared by the radios of the question: the browser groups them by it, so two questions in one
   * form need different names.
   */
  name: string
  /**
   * Undefined leaves every tile unchecked.
   */
  value: Value | undefined
  choices: readonly Choice<Value>[]
  onChange: (value: Value) => void
  /** The admin wanted to go on without an answer. */
  missing?: boolean
}

/** One question, its answers as tiles. */
export function ChoiceGroup<Value extends Answer>({
  legend,
  name,
  value,
  choices,
  onChange,
  missing = false,
}: ChoiceGroupProps<Value>) {
  const { t } = useTranslation('setup')
  const errorId = useId()
  // Checked compares the original values, and onChange closes over them. Choosing the tile for
  // false therefore reports the boolean false, although its radio carries the text "false".
  return (
    <fieldset className="flex flex-col">
      <legend className="mb-2 font-semibold">{legend}</legend>
      <div className="grid gap-2 sm:grid-cols-2">
        {choices.map((choice) => (
          <ChoiceTile
            key={String(choice.value)}
            {...choice}
            value={String(choice.value)}
            name={name}
            checked={choice.value === value}
            errorId={missing ? errorId : undefined}
            onChange={() => onChange(choice.value)}
          />
        ))}
      </div>
      {missing && (
        <Refusal id={errorId} className="mt-1">
          {t('guide.choose')}
        </Refusal>
      )}
    </fieldset>
  )
}

interface ChoiceTileProps extends Choice<string> {
  name: string
  checked: boolean
  /**
   * Given only while the answer is missing; it both marks the radio invalid and points to the
   * refusal.
   */
  errorId: string | undefined
  onChange: () => void
}

/** The label covers the whole tile. */
function ChoiceTile({ label, hint, picture, errorId, ...input }: ChoiceTileProps) {
  const id = useId()
  // Without a hint there is no element to point to. The radio is described by hint, refusal, both
  // or neither; in the last case the joined text is empty and the attribute is left out.
  const hintId = hint ? `${id}-hint` : undefined
  return (
    <div className="relative flex gap-3 rounded-lg border border-field bg-surface px-3 py-2.5 transition-colors has-checked:border-primary has-checked:bg-chosen has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-primary has-aria-invalid:border-bad">
      <input
        {...input}
        id={id}
        data-slot="tick"
        type="radio"
        className="z-1 mt-px outline-none"
        aria-invalid={errorId ? true : undefined}
        aria-describedby={[hintId, errorId].filter(Boolean).join(' ') || undefined}
      />
      <div className="flex min-w-0 flex-1 flex-col gap-0.5">
        <label htmlFor={id} className="cursor-pointer font-medium after:absolute after:inset-0">
          {label}
        </label>
        {hint && (
          <p id={hintId} className="text-sm paragraph text-ink-2">
            {hint}
          </p>
        )}
        {picture}
      </div>
    </div>
  )
}
