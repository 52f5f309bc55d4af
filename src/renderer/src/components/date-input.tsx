import { Calendar } from 'lucide-react'
import { Fragment, useEffect, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import type { ComponentProps, SyntheticEvent } from 'react'
import { useTranslation } from 'react-i18next'

import { Input } from './ui/input.tsx'

export interface DateInputProps extends ComponentProps<'input'> {
  /** Told when it holds its form back, and when the reason has gone. */
  onUnreadable: (unreadable: boolean) => void
}

/**
 * A day. The browser writes its own empty mask in French whatever the interface, so a placeholder
 * stands in for it until something is typed.
 */
export function DateInput({
  ref,
  onChange,
  onKeyUp,
  onFocus,
  onBlur,
  onUnreadable,
  ...props
}: DateInputProps) {
  const { t } = useTranslation()
  const control = useRef<HTMLInputElement>(null)
  useImperativeHandle(ref, () => control.current!)
  const [blank, setBlank] = useState(true)

  // A half-typed date has no value yet; the control only says that it can't be read.
  const look = () => {
    const { value, validity } = control.current!
    setBlank(value === '' && !validity.badInput)
    if (!validity.badInput) onUnreadable(false)
  }
  useLayoutEffect(look)
  const thenLook =
    <Happened extends SyntheticEvent>(handler: ((event: Happened) => void) | undefined) =>
    (event: Happened) => {
      handler?.(event)
      look()
    }

  // To its form, half a date or a 31 November would pass for no date at all: it never hears of them.
  useEffect(() => {
    const input = control.current!
    const { form } = input
    const holdBack = (event: SubmitEvent) => {
      if (!input.validity.badInput) return
      event.preventDefault()
      event.stopPropagation()
      input.focus()
      onUnreadable(true)
    }
    form?.addEventListener('submit', holdBack)
    return () => form?.removeEventListener('submit', holdBack)
  }, [onUnreadable])

  return (
    <div dir="ltr" className="relative">
      <Input
        {...props}
        ref={control}
        type="date"
        data-blank={blank || undefined}
        onChange={thenLook(onChange)}
        onKeyUp={thenLook(onKeyUp)}
        onFocus={thenLook(onFocus)}
        onBlur={thenLook(onBlur)}
      />
      <Calendar
        aria-hidden
        className="pointer-events-none absolute inset-y-0 end-3 my-auto text-ink-2"
      />
      {blank && (
        <span
          aria-hidden
          className="pointer-events-none absolute inset-y-0 start-3 flex items-center text-ink-3"
        >
          {t('datePlaceholder')
            .split('/')
            .map((piece, at) => (
              <Fragment key={piece}>
                {at > 0 && <span className="whitespace-pre"> / </span>}
                <bdi>{piece}</bdi>
              </Fragment>
            ))}
        </span>
      )}
    </div>
  )
}
