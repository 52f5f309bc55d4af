/*
 * Supplies the two steps that set where a year's receipts go on from: the fields for typing the
 * paper book's last number, and the confirmation that sends it. Neither step knows of the other;
 * the caller owns the form, the `BookEnd` and the submission, and moves between them. Typed values
 * are text until `lastNoOf` reads them, whereas a `BookEnd` holds numbers. Both steps show the
 * number that comes next through `NextNumber`.
 */
import type { ReactNode } from 'react'
import { type UseFormReturn, useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import { receiptNumber } from '../../../../../shared/formats.ts'
import { ActionButton } from '../../../components/action-button.tsx'
import { ErrorNote } from '../../../components/notes.tsx'
import { SelectField } from '../../../components/select-field.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { StepHeading } from '../../../components/step-heading.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { Button, type ButtonProps } from '../../../components/ui/button.tsx'
import { Ltr } from '../../../i18n/isolated.tsx'
import type { Submission } from '../../../lib/submission.ts'
import { lastNoOf, type TypedBookEnd } from './receipt-start.ts'

/** The last number of the paper book that a year's receipts go on from. */
export interface BookEnd {
  year: number
  /**
   * Already used on paper, so the next receipt takes the number after it.
   */
  lastNo: number
}

export interface BookEndFieldsProps {
  form: UseFormReturn<TypedBookEnd>
  /** Those that can still take a starting number. */
  years: readonly number[]
  /** The admin came back to put the number right. */
  focus: boolean
}

/**
 * With a single year no select is drawn or registered, so the caller must give the form a default
 * `year`; the hint and the next number depend on it.
 */
export function BookEndFields({ form, years, focus }: BookEndFieldsProps) {
  const { t } = useTranslation('settings')
  const { register, control, formState } = form
  // Returning the values whole makes the component render again on each change, so the line under
  // the field follows the typing.
  const typed = useWatch({ control, compute: (values) => values })
  // Null when the text can't be read as a number; the status line then shows its general sentence
  // instead of a receipt number.
  const lastNo = lastNoOf(typed.lastNo)
  const chosen = { year: typed.year }
  return (
    <>
      {years.length > 1 && (
        <SelectField {...register('year')} label={t('receipts.start.year')}>
          {years.map((each) => (
            <option key={each}>{each}</option>
          ))}
        </SelectField>
      )}
      <TextField
        {...register('lastNo')}
        ltr
        inputMode="numeric"
        autoComplete="off"
        autoFocus={focus}
        className="font-semibold tabular-nums"
        label={t('receipts.start.lastNo')}
        hint={t('receipts.start.lastNoHint', chosen)}
        error={formState.errors.lastNo?.message}
      />
      <p role="status" className="paragraph text-ink-2">
        {lastNo === null ? (
          t('receipts.start.nextUnknown', chosen)
        ) : (
          <Sentence
            text={t('receipts.start.next')}
            parts={{
              next: (
                <NextNumber
                  year={Number(typed.year)}
                  lastNo={lastNo}
                  className="text-xl text-ink"
                />
              ),
            }}
          />
        )}
      </p>
    </>
  )
}

export interface ConfirmBookEndProps {
  end: BookEnd
  /**
   * Belongs to the caller. While it is pending the way back is disabled, so the number can't be
   * changed during the sending.
   */
  write: Submission<BookEnd, unknown>
  onFix: () => void
  /** How the sending button looks. */
  variant?: ButtonProps['variant']
  /**
   * Shown between the sentence with the number and the error.
   */
  children?: ReactNode
}

/** A year takes one starting number for good, so it is shown alone before it is sent. */
export function ConfirmBookEnd({ end, write, onFix, variant, children }: ConfirmBookEndProps) {
  const { t } = useTranslation('settings')
  return (
    <>
      <StepHeading className="font-semibold">{t('receipts.start.confirmTitle')}</StepHeading>
      <p className="paragraph">
        <Sentence
          text={t('receipts.start.confirmBody', { year: end.year })}
          parts={{ next: <NextNumber {...end} className="font-semibold" /> }}
        />
      </p>
      {children}
      <ErrorNote error={write.error} />
      <div className="flex flex-wrap gap-2">
        <Button
          type="button"
          variant="ghost"
          disabled={write.pending}
          onClick={() => {
            // The submission outlives this step, so its last error is cleared before going back;
            // otherwise it would still be there when another number comes to be confirmed.
            write.reset()
            onFix()
          }}
        >
          {t('receipts.start.fix')}
        </Button>
        <ActionButton variant={variant} pending={write.pending} onClick={() => void write.run(end)}>
          {t('receipts.start.confirm')}
        </ActionButton>
      </div>
    </>
  )
}

/**
 * The one is added here, so callers pass the last number used and not the next: a `lastNo` of 137
 * shows receipt 138 of that year.
 */
export const NextNumber = ({ year, lastNo, className = '' }: BookEnd & { className?: string }) => (
  <Ltr className={`tabular-nums ${className}`}>{receiptNumber(year, lastNo + 1)}</Ltr>
)
