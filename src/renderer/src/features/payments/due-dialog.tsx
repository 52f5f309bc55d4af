/*
 * Lets an admin replace the amount of one due or cancel the due, with a reason in both cases. The
 * form holds the chosen due, the typed amount and one problem at a time; `submit` checks the
 * fields in the order of the screen and passes a correction to `useCorrection`. There the presence
 * of `amountC` selects `dues.replace` or `dues.cancel`. The dues that the write answers are stored
 * in the family's reading before the dialog closes.
 */
import { type FormEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { DueView } from '../../../../shared/answers/dues.ts'
import { AMOUNT_MAX_C } from '../../../../shared/types/limits.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { FormButtons } from '../../components/catalogue-dialog.tsx'
import { DueMark, DueTitle } from '../../components/due-text.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote, Refusal } from '../../components/notes.tsx'
import { TextField } from '../../components/text-field.tsx'
import { RadioField } from '../../components/tick-fields.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { Money } from '../../i18n/money.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { useSubmission } from '../../lib/submission.ts'
import { submitOnEnter } from '../../lib/submit-on-enter.ts'
import { amountForInput, parseAmountC } from '../../lib/typed-values.ts'
import { sendWrite } from '../../lib/write.ts'
import { useMoneyChanged } from './money-readings.ts'
import { ReasonField, useReason } from './reason-field.tsx'

export interface DueDialogProps {
  /** Another amount, or no amount at all. */
  mode: 'fix' | 'cancel'
  /**
   * Not sent with the correction: it only tells which family's readings to update after the write.
   */
  payerId: number
  /** What may be corrected. */
  dues: readonly DueView[]
  open: boolean
  onClose: () => void
  /** Where the focus goes on closing. */
  finalFocus: () => HTMLElement | boolean
}

/**
 * These are also the `name` attributes by which `refuse` looks for the control to focus, so the
 * two must stay the same.
 */
type Field = 'due' | 'amount' | 'reason'

/** The admin's correction of one due. Give it a key of its own at each opening. */
export function DueDialog({ mode, payerId, dues, open, onClose, finalFocus }: DueDialogProps) {
  const { t } = useTranslation(['payments', 'common'])
  const { bizDate: today } = useStatus()
  const form = useRef<HTMLFormElement>(null)
  // A lone due is chosen from the start. The initial value is read on mount only, so without a new
  // key the next opening would keep the old choice, amount and problem.
  const [chosen, choose] = useState(dues.length === 1 ? dues[0] : undefined)
  // Starts from the present amount of the due, ready to be edited, and stays empty while there is
  // still a due to choose.
  const [amountText, setAmountText] = useState(chosen ? amountForInput(chosen.amountC) : '')
  const reason = useReason('due')
  const [problem, setProblem] = useState<Field | null>(null)
  // The dues may have been read again since it was chosen.
  const due = dues.find(({ id }) => id === chosen?.id)
  // `onClose` follows a successful write. After a refusal the dialog stays, with what was typed
  // and the error.
  const write = useCorrection(payerId, onClose)

  const submit = (event: FormEvent) => {
    event.preventDefault()
    // Cancelling has no amount field, so 0 only serves to pass the check below and is not sent.
    // When fixing, null means that the text could not be read as an amount.
    const amountC = mode === 'fix' ? parseAmountC(amountText) : 0
    // For 'due' the first radio button gets the focus. If no control has the name, as when the
    // list is empty, only the problem is set.
    const refuse = (field: Field) => {
      setProblem(field)
      form.current?.querySelector<HTMLElement>(`[name="${field}"]`)?.focus()
    }
    // Tests the due found in the current list and not `chosen`, so a due that has left the list in
    // the meantime is refused instead of sent.
    if (!due) return refuse('due')
    // The limit itself is accepted; one centime more is refused.
    if (amountC === null || amountC > AMOUNT_MAX_C) return refuse('amount')
    if (reason.id === null) return refuse('reason')
    setProblem(null)
    const correction = { dueId: due.id, reasonId: reason.id }
    // When cancelling, `amountC` is left out altogether: sent as 0, it would make `useCorrection`
    // replace the due instead of cancelling it.
    void write.run(mode === 'fix' ? { ...correction, amountC } : correction)
  }

  // Each message also tests the present value, so it goes away as soon as a due or reason is
  // chosen, without another submit. A wrong amount is shown at its own field instead.
  const missing =
    (problem === 'due' && !due && t('admin.chooseMonth')) ||
    (problem === 'reason' && reason.id === null && `${t('admin.reasonChoose')}.`)

  return (
    <Dialog open={open} onOpenChange={(next) => !next && onClose()} keepOpen={write.pending}>
      <DialogContent showCloseButton={false} className="sm:max-w-130" finalFocus={finalFocus}>
        <DialogHeader>
          <DialogTitle>{t(`admin.${mode}.title`)}</DialogTitle>
          <DialogDescription>{t(`admin.${mode}.body`)}</DialogDescription>
        </DialogHeader>
        <form ref={form} noValidate onKeyDown={submitOnEnter} onSubmit={submit}>
          <fieldset className="flex min-w-0 flex-col gap-2">
            <legend className="mb-1 text-sm font-medium">{t('admin.month')}</legend>
            {dues.length === 0 && <p className="text-ink-2">{t('admin.noOpen')}</p>}
            {dues.map((each) => (
              <RadioField
                key={each.id}
                name="due"
                label={<OpenDue due={each} today={today} />}
                checked={each.id === due?.id}
                onChange={() => {
                  // The due and the amount change together. An amount typed for one month is
                  // overwritten by that of the next one chosen, so it cannot be applied to the
                  // wrong due.
                  choose(each)
                  setAmountText(amountForInput(each.amountC))
                  setProblem(null)
                }}
              />
            ))}
          </fieldset>
          <div className={`grid items-start gap-4 ${mode === 'fix' ? 'sm:grid-cols-2' : ''}`}>
            {mode === 'fix' && (
              <TextField
                name="amount"
                ltr
                inputMode="decimal"
                autoComplete="off"
                label={t('admin.fix.amount')}
                value={amountText}
                error={problem === 'amount' ? 'invalid' : undefined}
                onChange={({ target }) => setAmountText(target.value)}
              />
            )}
            <ReasonField reason={reason} label={t('admin.reason')} none={t('admin.reasonChoose')} />
          </div>
          {missing && <Refusal>{missing}</Refusal>}
          <ErrorNote error={write.error ?? reason.error} />
          <FormButtons closeLabel={t('common:actions.close')}>
            {dues.length > 0 && (
              <ActionButton
                type="submit"
                variant={mode === 'cancel' ? 'destructive' : 'default'}
                aria-keyshortcuts="Enter"
                pending={write.pending}
              >
                {t(`admin.${mode}.yes`)}
                <EnterKey />
              </ActionButton>
            )}
          </FormButtons>
        </form>
      </DialogContent>
    </Dialog>
  )
}

/**
 * One row of the choice: what the due is for and its mark on the left, its amount on the right.
 * The title block may shrink, so a long title does not push the amount out.
 */
const OpenDue = ({ due, today }: { due: DueView; today: string }) => (
  <span data-slot="amount-row" className="flex items-center gap-3">
    <span className="flex min-w-0 flex-1 flex-col items-start gap-1">
      <DueTitle due={due} />
      <DueMark due={due} today={today} />
    </span>
    <Money centimes={due.amountC} className="font-semibold" />
  </span>
)

interface Correction {
  dueId: number
  reasonId: number
  /** Without one, the due is owed no more. */
  amountC?: number
}

function useCorrection(payerId: number, onDone: () => void) {
  const moneyChanged = useMoneyChanged()
  // The amount is compared with undefined and not tested for truth, so that 0 still counts as an
  // amount.
  return useSubmission(
    ({ amountC, ...due }: Correction) =>
      amountC === undefined
        ? sendWrite('dues.cancel', due)
        : sendWrite('dues.replace', { ...due, amountC }),
    (dues) => {
      // Passing the answered dues stores them directly, so the family's dues need no second
      // reading. The receipts, the unpaid list and the cash figures are still refreshed by this
      // call.
      moneyChanged(payerId, dues)
      onDone()
    },
  )
}
