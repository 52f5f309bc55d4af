/*
 * Draws a small number field between a minus and a plus button, with the value held by the caller
 * as text. Buttons and arrow keys go through one step function, typing through another, and both
 * answer with onChange.
 */
import { Minus, Plus } from 'lucide-react'

import { westernDigits } from '../../../../shared/text.ts'
import { Button } from '../../components/ui/button.tsx'
import { Input } from '../../components/ui/input.tsx'
import { CHANGED_FIELD } from './changed.tsx'

export interface StepperProps {
  id: string
  /** Digits, or nothing. */
  value: string
  min: number
  max: number
  onChange: (value: string) => void
  lessLabel: string
  moreLabel: string
  describedBy: string
  changed?: boolean
}

/** A small number, typed or reached step by step. */
export function Stepper({
  id,
  value,
  min,
  max,
  onChange,
  lessLabel,
  moreLabel,
  describedBy,
  changed = false,
}: StepperProps) {
  const step = (by: 1 | -1) => {
    // An empty field counts as min: with min 1 and max 31, plus gives "2" and minus gives "1".
    const from = value === '' ? min : Number(value)
    onChange(String(Math.min(max, Math.max(min, from + by))))
  }
  const type = (typed: string) => {
    const digits = westernDigits(typed).replace(/\D/g, '')
    // An empty text is passed on, so the field can be cleared. Only max is applied while typing:
    // with min 10, raising the first digit of "12" at once would make it impossible to type. The
    // caller can therefore receive a value below min. Number also drops leading zeros, so "007"
    // becomes "7".
    onChange(digits && String(Math.min(max, Number(digits))))
  }
  return (
    <div dir="ltr" className="flex gap-1">
      <Button
        type="button"
        variant="outline"
        className="size-9.5 p-0"
        aria-label={lessLabel}
        onClick={() => step(-1)}
      >
        <Minus />
      </Button>
      <Input
        id={id}
        inputMode="numeric"
        autoComplete="off"
        aria-describedby={describedBy}
        className={`w-14 px-1 text-center tabular-nums ${changed ? CHANGED_FIELD : ''}`}
        value={value}
        onChange={(event) => type(event.target.value)}
        onKeyDown={(event) => {
          // Other keys keep their usual effect; for the two arrows it is stopped, as the caret
          // would jump.
          if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return
          event.preventDefault()
          step(event.key === 'ArrowUp' ? 1 : -1)
        }}
      />
      <Button
        type="button"
        variant="outline"
        className="size-9.5 p-0"
        aria-label={moreLabel}
        onClick={() => step(1)}
      >
        <Plus />
      </Button>
    </div>
  )
}
