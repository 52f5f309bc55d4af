import { Clock } from 'lucide-react'
import {
  type ChangeEvent,
  type ComponentProps,
  type FocusEvent,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { useTranslation } from 'react-i18next'

import { westernDigits } from '../../../shared/text.ts'
import { parseTimeMin } from '../lib/typed-values.ts'
import { FieldNotes, type FieldProps, useFieldIds } from './field.tsx'
import { TimeClock } from './time-clock.tsx'
import { tidyTime, type Typed, typeKey } from './time-keys.ts'
import { Button } from './ui/button.tsx'
import { Input, Label } from './ui/input.tsx'
import { Popover, PopoverContent, PopoverTrigger } from './ui/popover.tsx'

const CLOCK_DEFAULT_MIN = 14 * 60

export interface TimeFieldProps extends FieldProps, Omit<ComponentProps<'input'>, 'id' | 'type'> {
  id?: string
  /** The end of a slot: 24:00 is one, 00:00 never is. */
  end?: boolean
  /** The text of another field, on which the clock of an empty one opens. */
  clockFrom?: () => string
}

/** A time of day, typed with the colon coming by itself or chosen on a clock. */
export function TimeField({
  label,
  hint,
  error,
  id,
  end = false,
  clockFrom,
  ref,
  onChange,
  onBlur,
  ...props
}: TimeFieldProps) {
  const { t } = useTranslation()
  const { describedBy, ...ids } = useFieldIds(id, hint, error)
  const labelId = `${ids.id}-label`
  const field = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => field.current!)

  // What the key being written by the page makes of the text. React's own "before input" is an
  // imitation that doesn't tell a typed key from a paste, so the page's is listened to.
  const typed = useRef<Typed>(null)
  useEffect(() => {
    const input = field.current!
    const onBeforeInput = (event: InputEvent) => {
      typed.current = null
      if (event.inputType !== 'insertText' || event.isComposing || event.data?.length !== 1) return
      typed.current = typeKey(input, event.data)
      if (!typed.current) event.preventDefault()
    }
    input.addEventListener('beforeinput', onBeforeInput)
    return () => input.removeEventListener('beforeinput', onBeforeInput)
  }, [])

  const change = (event: ChangeEvent<HTMLInputElement>) => {
    const input = event.currentTarget
    const { text, caret } = typed.current ?? {
      text: westernDigits(input.value),
      caret: input.selectionStart,
    }
    typed.current = null
    if (text !== input.value) {
      input.value = text
      input.setSelectionRange(caret, caret)
    }
    onChange?.(event)
  }

  const leave = (event: FocusEvent<HTMLInputElement>) => {
    writeInto(event.currentTarget, tidyTime(event.currentTarget.value, end))
    onBlur?.(event)
  }

  const [clock, setClock] = useState({ open: false, from: CLOCK_DEFAULT_MIN })
  const openClock = (open: boolean) => {
    const from =
      parseTimeMin(field.current!.value, end) ??
      parseTimeMin(clockFrom?.() ?? '') ??
      CLOCK_DEFAULT_MIN
    setClock({ open, from: from % 1440 })
  }

  return (
    <div className="flex min-w-0 flex-col gap-1">
      <Label id={labelId} htmlFor={ids.id}>
        {label}
      </Label>
      <div className="relative">
        <Input
          autoComplete="off"
          {...props}
          ref={field}
          id={ids.id}
          dir="ltr"
          data-with-button
          aria-invalid={error ? true : undefined}
          aria-describedby={describedBy}
          onChange={change}
          onBlur={leave}
        />
        <Popover modal open={clock.open} onOpenChange={openClock}>
          <PopoverTrigger asChild disabled={props.disabled || props.readOnly}>
            <Button
              type="button"
              variant="ghost"
              size="icon-sm"
              className="absolute inset-y-0 end-1 my-auto"
              aria-label={t('timeField.open')}
              aria-describedby={labelId}
            >
              <Clock />
            </Button>
          </PopoverTrigger>
          <PopoverContent
            anchor={field}
            aria-label={t('timeField.open')}
            aria-describedby={labelId}
            initialFocus={activeOption}
            finalFocus={field}
          >
            <TimeClock
              from={clock.from}
              onChoose={(time) => {
                // The end of the day is written as an end: its field refuses 00:00.
                writeInto(field.current!, end && time === '00:00' ? '24:00' : time)
                openClock(false)
              }}
            />
          </PopoverContent>
        </Popover>
      </div>
      <FieldNotes {...ids} hint={hint} error={error} />
    </div>
  )
}

const activeOption = () => document.querySelector<HTMLElement>('[role="option"][tabindex="0"]')

/** Writes as the page does, so that the form hears of it. */
function writeInto(input: HTMLInputElement, text: string) {
  if (input.value === text) return
  Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!.set!.call(input, text)
  input.dispatchEvent(new Event('input', { bubbles: true }))
}
