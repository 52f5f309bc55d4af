/*
 * Lets the person tick months and fees, choose how they are paid and go on to the check.
 * ChooseStep reads the dues of the payer and shows the form only once there is something to tick;
 * otherwise it shows the error, the loading state or an empty note with a close button. The draft
 * belongs to the parent and changes through onDraft, while the form keeps only the last problem
 * and the focus. Submitting runs checkDraft on the current dues, draft, ways and typist, then
 * either passes the result to onNext or leads the person to the field at fault.
 */
import { CircleCheck } from 'lucide-react'
import { type FormEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PayerDues } from '../../../../../shared/answers/dues.ts'
import { RECEIPT_LINES_MAX } from '../../../../../shared/types/limits.ts'
import { EnterKey } from '../../../components/enter-key.tsx'
import { EmptyState, ErrorNote, Loading, Refusal } from '../../../components/notes.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { DialogClose } from '../../../components/ui/dialog.tsx'
import { Money } from '../../../i18n/money.tsx'
import { useIsAdmin, useStatus } from '../../../lib/app-status.ts'
import { AppError } from '../../../lib/call.ts'
import { usePendingFocus } from '../../../lib/pending-focus.ts'
import { useRead } from '../../../lib/readings.ts'
import { submitOnEnter } from '../../../lib/submit-on-enter.ts'
import { useErrorText } from '../../../lib/use-error-text.ts'
import { waysOf } from '../method.ts'
import { usePayerDues } from '../money-readings.ts'
import { anyLate, choicesOf, chosenLines, feeChoicesOf, withAllLate } from '../selection.ts'
import { firstTicked, moveAmongBoxes } from './boxes.ts'
import { type Checked, checkDraft, type Draft, type PayProblem } from './checked.ts'
import { ChosenLines, Total } from './chosen-lines.tsx'
import { HowPaid } from './how-paid.tsx'
import { KeysHint, Months } from './months.tsx'
import { Panes } from './panes.tsx'

export interface ChooseStepProps {
  payerId: number
  draft: Draft
  onDraft: (changes: Partial<Draft>) => void
  onNext: (checked: Checked) => void
}

export function ChooseStep({ payerId, ...step }: ChooseStepProps) {
  const { t } = useTranslation('payments')
  const dues = usePayerDues(payerId)
  // An error is looked at before the data, so the form isn't shown while the reading reports one.
  if (dues.error) {
    return (
      <NothingToChoose focused>
        <ErrorNote error={dues.error} />
      </NothingToChoose>
    )
  }
  // The key makes the loading view a separate element from the error and empty views. Without it
  // React would keep the same button from one to the next, and autoFocus, which acts only on
  // mounting, would never reach it.
  if (!dues.data) {
    return (
      <NothingToChoose key="loading">
        <Loading />
      </NothingToChoose>
    )
  }
  // Undefined when no student has anything to tick, which also covers a payer without students.
  const firstKey = firstKeyOf(dues.data)
  if (firstKey === undefined) {
    return (
      <NothingToChoose focused>
        <EmptyState icon={<CircleCheck />} title={t('pay.none')}>
          {t('pay.noneHint')}
        </EmptyState>
      </NothingToChoose>
    )
  }
  return <ChooseForm {...step} payerId={payerId} dues={dues.data} firstKey={firstKey} />
}

/**
 * Follows the screen student by student, with the choices of the enrolments before the fees. A
 * student with nothing to tick adds nothing, so the first key may come from a later one.
 */
const firstKeyOf = ({ students }: PayerDues) =>
  students.flatMap((student) => [
    ...student.enrolments.flatMap(choicesOf),
    ...feeChoicesOf(student),
  ])[0]?.key

function NothingToChoose({ focused, children }: { focused?: boolean; children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="flex min-h-0 flex-1 flex-col justify-between gap-4 overflow-y-auto p-5">
      {children}
      <DialogClose asChild>
        <Button type="button" variant="outline" autoFocus={focused} className="self-end">
          {t('actions.close')}
        </Button>
      </DialogClose>
    </div>
  )
}

function ChooseForm({
  payerId,
  dues,
  firstKey,
  draft,
  onDraft,
  onNext,
}: ChooseStepProps & { dues: PayerDues; firstKey: string }) {
  const { t } = useTranslation('payments')
  const textOf = useErrorText()
  // The day comes from the status of the app instead of the clock of the computer, and the age of
  // a paper receipt is counted from it.
  const typist = { today: useStatus().bizDate, isAdmin: useIsAdmin() }
  // Until the settings are read this gets undefined, and a cheque isn't accepted then.
  const ways = waysOf(useRead('settings.get').data?.billing.methods)
  // Takes a name that matches a data-focus attribute. It serves fields that may not be on the page
  // yet, such as the paper date right after its group is opened.
  const focusLater = usePendingFocus()
  const [problem, setProblem] = useState<PayProblem | null>(null)
  // Newer dues may bring another first month while the person is ticking: the focus stays.
  const [focusedKey] = useState(firstKey)
  const form = useRef<HTMLFormElement>(null)
  // Runs after mounting and again whenever the dues change. Focus sits on the body when the
  // element that held it has left the page; in any other case it is left where the person put it.
  useEffect(() => {
    // The month that had it may be paid by now, as when a lost payment was made after all.
    if (document.activeElement === document.body) firstTicked(form.current!)?.focus()
  }, [dues])

  // Worked out again on each render from the dues and the ticks, so the list and the total follow
  // both without a copy to keep in step.
  const lines = chosenLines(dues, draft.selected)

  // Every change made in the form passes through here, so a message about the old draft never
  // stays beside a new one.
  const change = (changes: Partial<Draft>) => {
    setProblem(null)
    onDraft(changes)
  }
  const goOn = (event: FormEvent<HTMLFormElement>) => {
    // Without this the browser would submit the form itself and load the page again.
    event.preventDefault()
    const result = checkDraft(dues, draft, ways, typist)
    // Cleared on success too, so coming back doesn't depend on an earlier message. A problem with
    // the ticks moves the focus at once, since the boxes are already drawn; the other fields are
    // reached by name through focusLater.
    setProblem(result.problem ?? null)
    if (result.checked) onNext(result.checked)
    else if (result.problem.field === 'choice') firstTicked(event.currentTarget)?.focus()
    else focusLater(result.problem.field)
  }

  // The form has noValidate because the date field is marked required: the browser would otherwise
  // stop the submit with its own message, and checkDraft would never run.
  return (
    <form
      ref={form}
      noValidate
      className="min-h-0 flex-1 gap-0"
      onSubmit={goOn}
      onKeyDown={(event) => {
        // Acts only on the up and down arrows pressed in a choice box. In the bank list or a text
        // field they keep their usual effect.
        moveAmongBoxes(event)
        submitOnEnter(event)
      }}
    >
      <Panes
        foot={
          <HowPaid
            ways={ways}
            draft={draft}
            onDraft={change}
            problem={problem}
            focusLater={focusLater}
          />
        }
        side={<ChosenLines lines={lines} />}
        sideFoot={
          <>
            <Total lines={lines} />
            {problem?.field === 'choice' && (
              <Refusal>
                {'code' in problem
                  ? textOf(new AppError(problem.code))
                  : t(`pay.${problem.text}`, { max: RECEIPT_LINES_MAX })}
              </Refusal>
            )}
            <Button type="submit" size="lg" aria-keyshortcuts="Enter" data-focus="next">
              {t('pay.next')}
              <EnterKey />
            </Button>
            <p className="text-center text-sm text-ink-3">{t('pay.confirm.intro')}</p>
          </>
        }
      >
        <div className="mb-2 flex flex-wrap items-center justify-between gap-3">
          <div>
            <h3 className="text-lg">{t('pay.months.title')}</h3>
            <p className="text-sm text-ink-2">{t('pay.months.hint')}</p>
          </div>
          {anyLate(dues) && (
            <Button
              type="button"
              variant="outline"
              size="sm"
              onClick={() => {
                // Adds to what is already ticked by starting from the present selection. The focus
                // then goes to the submit button, so Enter leads straight on.
                change({ selected: withAllLate(dues, draft.selected) })
                focusLater('next')
              }}
            >
              {t('pay.allLate')} <Money centimes={dues.lateC} className="font-semibold" />
            </Button>
          )}
        </div>
        <Months
          payerId={payerId}
          dues={dues}
          selected={draft.selected}
          focusedKey={focusedKey}
          onSelect={(selected) => change({ selected })}
        />
        <KeysHint dues={dues} />
      </Panes>
    </form>
  )
}
