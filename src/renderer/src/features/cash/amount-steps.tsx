/*
 * Takes an amount in two steps, a form and then a confirmation, and only the second one calls the
 * write. AmountSteps decides between them by whether an accepted amount is held, and keeps the
 * typed text so that going back finds it again. The caller brings the rule, the texts and the
 * write, so the same steps serve different movements of money. What follows a successful write is
 * also left to the caller, since nothing here returns to the form by itself.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import { AmountField } from '../../components/amount-field.tsx'
import { FormButtons } from '../../components/catalogue-dialog.tsx'
import { ConfirmButton } from '../../components/confirm-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { Button } from '../../components/ui/button.tsx'
import { DialogFooter } from '../../components/ui/dialog.tsx'
import { Money } from '../../i18n/money.tsx'
import { centimesOf } from '../../lib/form-rules.ts'
import type { Submission } from '../../lib/submission.ts'
import { useForm } from '../../lib/use-form.ts'
import type { countedAmount } from './amount-rules.ts'

export interface AmountStepsProps extends AmountFormProps, ConfirmAmountProps {
  /** Told whether an amount waits for its confirmation. */
  onWaiting?: ((waits: boolean) => void) | undefined
}

/**
 * Money that fills or leaves the box is never sent straight from the keyboard: the amount is typed,
 * shown again alone, and sent by a second press.
 */
export function AmountSteps({ write, onWaiting, ...texts }: AmountStepsProps) {
  // The text as it was typed, kept beside the centimes so that the field is filled again in the
  // user's own writing.
  const [typed, setTyped] = useState('')
  const [amountC, setAmountC] = useState<number | null>(null)
  // Tested against null and not for falsiness, because 0 is an amount too: a count of '0,00' gives
  // 0 centimes and must still reach the confirmation.
  if (amountC === null) {
    return (
      <AmountForm
        {...texts}
        initial={typed}
        onNext={(accepted) => {
          setTyped(accepted)
          setAmountC(centimesOf(accepted))
          onWaiting?.(true)
        }}
      />
    )
  }
  return (
    <ConfirmAmount
      {...texts}
      {...{ write, amountC }}
      onFix={() => {
        // Drops an earlier refusal before the form returns, so that the next amount isn't
        // confirmed under the error of the last one.
        write.reset()
        setAmountC(null)
        onWaiting?.(false)
      }}
    />
  )
}

interface AmountFormProps {
  label: string
  hint: ReactNode
  /**
   * Judges the typed text. It must refuse whatever centimesOf can't turn into centimes, since the
   * accepted text goes straight there.
   */
  rule: typeof countedAmount
  nextLabel: ReactNode
  /** The buttons stand in the foot of a dialog. */
  inDialog?: boolean
}

function AmountForm({
  label,
  hint,
  rule,
  nextLabel,
  inDialog = false,
  initial,
  onNext,
}: AmountFormProps & { initial: string; onNext: (accepted: string) => void }) {
  // The default is taken when the form mounts. That is enough here, as the confirmation replaces
  // the form and coming back mounts a new one with the latest text.
  const { register, handleSubmit, formState } = useForm({
    resolver: standardSchemaResolver(z.object({ amount: rule })),
    defaultValues: { amount: initial },
  })
  const next = (
    <Button type="submit" aria-keyshortcuts="Enter">
      {nextLabel}
      <EnterKey />
    </Button>
  )
  // The browser's own checks are off, so the rule alone decides and its message is shown in the
  // field. onNext is reached only with an amount that passed.
  return (
    <form
      noValidate
      className="flex flex-col gap-4"
      onSubmit={(event) => void handleSubmit(({ amount }) => onNext(amount))(event)}
    >
      <AmountField
        {...register('amount')}
        {...{ label, hint }}
        // Somebody who comes back has an amount to put right.
        autoFocus={initial !== ''}
        error={formState.errors.amount?.message}
      />
      {inDialog ? <FormButtons>{next}</FormButtons> : <div>{next}</div>}
    </form>
  )
}

interface ConfirmAmountProps {
  label: string
  title: ReactNode
  /** What sending the amount brings about. */
  body: ReactNode
  fixLabel: ReactNode
  confirmLabel: ReactNode
  /** Given the centimes. */
  write: Submission<number, unknown>
  /** Stands under a refusal. */
  note?: ReactNode
  /**
   * Also declared in AmountFormProps: one value from the caller sets the place of the buttons in
   * both steps.
   */
  inDialog?: boolean
}

function ConfirmAmount({
  label,
  title,
  body,
  fixLabel,
  confirmLabel,
  write,
  note,
  inDialog = false,
  amountC,
  onFix,
}: ConfirmAmountProps & { amountC: number; onFix: () => void }) {
  const { t } = useTranslation('catalogue')
  // Going back is barred while the write is pending, so the amount on the screen stays the one
  // that was sent.
  const buttons = (
    <>
      <Button variant="outline" disabled={write.pending} onClick={onFix}>
        {fixLabel}
      </Button>
      <ConfirmButton
        amountC={amountC}
        pending={write.pending}
        onClick={() => void write.run(amountC)}
      >
        {confirmLabel}
      </ConfirmButton>
    </>
  )
  return (
    <div className="flex flex-col gap-4">
      <StepHeading className="font-semibold">{title}</StepHeading>
      <p className="flex flex-wrap items-baseline justify-between gap-x-4 rounded-lg border border-line bg-sunken px-4 py-3">
        <span className="text-ink-2">{t('withColon', { label })}</span>{' '}
        <Money centimes={amountC} className="text-4xl" />
      </p>
      <p className="paragraph text-ink-2">{body}</p>
      <ErrorNote error={write.error} />
      {note}
      {inDialog ? (
        <DialogFooter>{buttons}</DialogFooter>
      ) : (
        <div className="flex flex-wrap gap-2">{buttons}</div>
      )}
    </div>
  )
}
