/*
 * Draws a group of radio buttons in one of two looks from a list of options. The chosen value
 * belongs to the page: picking an option calls `onChange`, and the mark moves once the new `value`
 * comes back in. The inputs are real ones laid invisibly over their labels, so the browser
 * supplies the arrow keys while the label carries the look.
 */
import { type ReactNode, type Ref, useId } from 'react'

import { Refusal } from './notes.tsx'

interface ChoiceOption<Value extends string> {
  /**
   * Is the React key and is compared with the group's `value`, so it must differ from option to
   * option.
   */
  value: Value
  label: ReactNode
  /** The label's own language, when it isn't the interface's. */
  lang?: string
}

export interface SegmentedChoiceGroupProps<Value extends string> {
  label: ReactNode
  /** Keeps the label for screen readers alone. */
  labelHidden?: boolean
  options: readonly ChoiceOption<Value>[]
  /** Null until something is chosen. */
  value: Value | null
  /**
   * Runs on a change only; a click on the option already chosen doesn't reach it.
   */
  onChange: (value: Value) => void
  look: 'segmented' | 'chips'
  error?: ReactNode
  /**
   * Goes to the first option's input, whichever one is chosen.
   */
  firstRef?: Ref<HTMLInputElement>
}

/** One answer out of a few, with the keys of a group of radio buttons. */
export function SegmentedChoiceGroup<Value extends string>({
  label,
  labelHidden = false,
  options,
  value,
  onChange,
  look,
  error,
  firstRef,
}: SegmentedChoiceGroupProps<Value>) {
  // Serves as the shared `name` that makes the browser treat the inputs as one group, and as the
  // stem of the label's and the error's ids. With a fixed name, two such groups on a page would
  // untick each other.
  const name = useId()
  const segmented = look === 'segmented'
  return (
    <div
      role="radiogroup"
      aria-labelledby={`${name}-label`}
      aria-describedby={error ? `${name}-error` : undefined}
      className={`flex min-w-0 ${segmented ? 'flex-wrap items-center gap-x-3 gap-y-1' : 'flex-col gap-1.5'}`}
    >
      <span id={`${name}-label`} className={labelHidden ? 'sr-only' : 'text-sm font-medium'}>
        {label}
      </span>
      <div
        data-slot={segmented ? 'segments' : undefined}
        className={segmented ? undefined : 'flex flex-wrap gap-2'}
      >
        {options.map((option, at) => (
          <label key={option.value} className={`relative ${segmented ? '' : CHIP}`}>
            <input
              ref={at === 0 ? firstRef : undefined}
              type="radio"
              name={name}
              value={option.value}
              checked={option.value === value}
              onChange={() => onChange(option.value)}
              className="absolute inset-0 cursor-pointer opacity-0"
            />
            <span lang={option.lang}>{option.label}</span>
          </label>
        ))}
      </div>
      {error && (
        <Refusal id={`${name}-error`} className="w-full">
          {error}
        </Refusal>
      )}
    </div>
  )
}

/**
 * The input itself can't be seen, so the label shows its checked and focused states through the
 * `has-` classes.
 */
const CHIP =
  'inline-flex h-7.5 cursor-pointer items-center rounded-full border border-line-strong px-3 transition-colors hover:bg-canvas has-checked:border-primary has-checked:bg-chosen has-checked:font-medium has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-primary'
