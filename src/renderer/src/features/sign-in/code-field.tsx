/*
 * Draws the recovery code's input with a counter beside its label. The caller owns the value: the
 * input's props pass through, and the same text comes in once more to be counted.
 */
import type { ComponentProps } from 'react'
import { useTranslation } from 'react-i18next'

import { FieldNotes, useFieldIds } from '../../components/field.tsx'
import { Input, Label } from '../../components/ui/input.tsx'

/**
 * Counted without separators. It steers only the counter's look; a code of another length is not
 * refused here.
 */
const CODE_LENGTH = 20

export interface CodeFieldProps extends ComponentProps<'input'> {
  /** What stands in the field, to count its characters. */
  typed: string
  error: string | undefined
}

/** The recovery code as the sheet shows it. Any way of typing it is taken. */
export function CodeField({ typed, error, ...props }: CodeFieldProps) {
  const { t } = useTranslation('auth')
  const hint = t('recovery.codeHint')
  const { id, describedBy, ...ids } = useFieldIds(undefined, hint, error)
  // Spaces, hyphens and the Unicode dashes U+2010 to U+2015 don't count, so "AB12-CD34" and "AB12
  // CD34" both give 8. The text in the field itself stays as typed.
  const length = typed.replace(/[\s\-\u2010-\u2015]/g, '').length
  return (
    <div className="flex flex-col gap-1">
      <div className="flex items-baseline justify-between">
        <Label htmlFor={id}>{t('recovery.code')}</Label>
        <span
          aria-hidden
          dir="ltr"
          className={`text-sm tabular-nums ${length === CODE_LENGTH ? 'font-semibold text-ok' : 'text-ink-3'}`}
        >
          {length} / {CODE_LENGTH}
        </span>
      </div>
      <Input
        {...props}
        id={id}
        dir="ltr"
        autoComplete="off"
        autoCapitalize="characters"
        spellCheck={false}
        placeholder={t('recovery.placeholder')}
        className="h-11 text-center! font-mono text-lg font-medium tracking-wider uppercase"
        aria-invalid={error ? true : undefined}
        aria-describedby={describedBy}
      />
      <FieldNotes {...ids} hint={hint} error={error} />
    </div>
  )
}
