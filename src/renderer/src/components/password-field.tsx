/*
 * Renders a labelled password input with a button that reveals the text, a Caps Lock warning and
 * the notes for hint and error. Key events go first to the Caps Lock check and then to the
 * caller's handlers. The paragraph for the warning stays in the page while empty, since a status
 * region is announced reliably only if it was there before its text.
 */
import { Eye, EyeOff, TriangleAlert } from 'lucide-react'
import { type ComponentProps, type KeyboardEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'

import { FieldNotes, type FieldProps, useFieldIds } from './field.tsx'
import { Button } from './ui/button.tsx'
import { Input, Label } from './ui/input.tsx'

/**
 * The attributes left out are the ones that the component sets itself; they also come after the
 * spread props.
 */
export interface PasswordFieldProps
  extends FieldProps, Omit<ComponentProps<'input'>, 'id' | 'type' | 'autoComplete'> {
  id?: string
  /** For a screen whose main input it is. */
  large?: boolean
}

/** It can be read while it is typed, and tells when Caps Lock is on. */
export function PasswordField({
  label,
  hint,
  error,
  id,
  large = false,
  onKeyDown,
  onKeyUp,
  ...props
}: PasswordFieldProps) {
  const { t } = useTranslation('auth')
  // The joined ids go to the input alone; the others are passed on to the notes, whose elements
  // must carry the same ids.
  const { describedBy, ...ids } = useFieldIds(id, hint, error)
  const [shown, setShown] = useState(false)
  const [caps, setCaps] = useState(false)
  // The browser tells the state of Caps Lock only with an event, so the warning can't appear
  // before the first key is pressed in this field.
  const lookAtCapsLock = (event: KeyboardEvent) => setCaps(event.getModifierState('CapsLock'))

  return (
    <div className="flex min-w-0 flex-col gap-1">
      <Label htmlFor={ids.id}>{label}</Label>
      <div className="relative">
        <Input
          spellCheck={false}
          autoCapitalize="none"
          {...props}
          id={ids.id}
          type={shown ? 'text' : 'password'}
          // Otherwise the browser writes what is shown into its profile, with the state of the form.
          autoComplete="off"
          dir="ltr"
          data-with-button
          className={large ? 'h-11 text-lg font-normal' : undefined}
          aria-invalid={error ? true : undefined}
          aria-describedby={describedBy}
          onKeyDown={(event) => {
            lookAtCapsLock(event)
            onKeyDown?.(event)
          }}
          onKeyUp={(event) => {
            // Checked on release too, because the press of Caps Lock itself may still report the
            // state from before it.
            lookAtCapsLock(event)
            onKeyUp?.(event)
          }}
        />
        <Button
          type="button"
          variant="ghost"
          size="icon-sm"
          className="absolute inset-y-0 end-1 my-auto aria-pressed:text-primary"
          aria-label={t('password.show')}
          aria-pressed={shown}
          aria-controls={ids.id}
          onClick={() => setShown(!shown)}
        >
          {shown ? <EyeOff /> : <Eye />}
        </Button>
      </div>
      <p role="status" className="flex items-center gap-1.5 text-sm text-warn empty:sr-only">
        {caps && (
          <>
            <TriangleAlert aria-hidden className="size-3.5 shrink-0" />
            {t('password.caps')}
          </>
        )}
      </p>
      <FieldNotes {...ids} hint={hint} error={error} />
    </div>
  )
}
