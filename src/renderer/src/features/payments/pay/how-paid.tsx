/*
 * Draws the fields for the way of payment and for an earlier paper receipt. Nothing typed is kept
 * here: each field shows the draft and sends its change up through onDraft, which redraws it with
 * the new value. HowPaid merges the small changes of its fields into a whole method or paper
 * first, since the draft holds those as complete objects. A problem found on submit comes down the
 * same way, and each field picks out the part that names it.
 */
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { MethodKind } from '../../../../../shared/answers/receipts.ts'
import { PAPER_NO_MAX, REFERENCE_MAX } from '../../../../../shared/types/limits.ts'
import { ErrorNote } from '../../../components/notes.tsx'
import { SegmentedChoiceGroup } from '../../../components/segmented-choice-group.tsx'
import { SelectField } from '../../../components/select-field.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { useLocalName } from '../../../i18n/local-name.ts'
import { AppError } from '../../../lib/call.ts'
import { useCatalogueRead } from '../../catalogue/catalogue.ts'
import { isNewEntry, NewOption, useOnTheSpot, WhoAdds } from '../../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../../catalogue/spot-dialog.tsx'
import { type TypedMethod } from '../method.ts'
import { type Draft, methodInUse, type PayProblem } from './checked.ts'

export interface HowPaidProps {
  /** The ways of payment that the settings accept. */
  ways: readonly MethodKind[]
  draft: Draft
  onDraft: (changes: Partial<Draft>) => void
  /**
   * The last problem found, whatever field it concerns. One about the ticks matches no field here
   * and is shown by the form around.
   */
  problem: PayProblem | null
  /**
   * The name must equal the data-focus of a field, as with date below.
   */
  focusLater: (name: string) => void
}

/** The way of payment, and the receipt that was written by hand before. */
export function HowPaid({ ways, draft, onDraft, problem, focusLater }: HowPaidProps) {
  const { t } = useTranslation('payments')
  // A draft that says cheque is shown as cash once cheques are no longer accepted. checkDraft
  // applies the same rule, so the screen and the payment agree.
  const method = methodInUse(draft.method, ways)
  // Keeps the members that aren't changed. Going from cheque to transfer and back finds the bank
  // and the number still there, and checkDraft sends only those of the way chosen.
  const changeMethod = (changes: Partial<TypedMethod>) =>
    onDraft({ method: { ...method, ...changes } })
  // The choice of ways is left out when there is only one. The fields of the method appear for any
  // way but cash, and those of the paper receipt whenever it is on, so a cash payment can have one
  // too.
  return (
    <div className="flex flex-col gap-3">
      <div className="flex min-h-9 flex-wrap items-center justify-between gap-3">
        {ways.length > 1 && (
          <SegmentedChoiceGroup
            label={t('method.legend')}
            look="segmented"
            options={ways.map((value) => ({ value, label: t(`method.${value}`) }))}
            value={method.kind}
            onChange={(kind) => changeMethod({ kind })}
          />
        )}
        <Button
          type="button"
          variant="link"
          aria-expanded={draft.paperOn}
          className="-mx-3.5 ms-auto"
          onClick={() => {
            // Flips only the switch. The date and number stay in the draft while hidden and come
            // back when it is opened again; checkDraft ignores them in between.
            onDraft({ paperOn: !draft.paperOn })
            // draft is still the one of this render, so a false paperOn means that the group is
            // just being opened. Its date field isn't drawn yet, hence the later focus.
            if (!draft.paperOn) focusLater('date')
          }}
        >
          {t(draft.paperOn ? 'pay.paperRemove' : 'pay.paper')}
        </Button>
      </div>
      {method.kind !== 'cash' && (
        <MethodFields method={method} onMethod={changeMethod} problem={problem} />
      )}
      {draft.paperOn && (
        <PaperFields
          paper={draft.paper}
          onPaper={(changes) => onDraft({ paper: { ...draft.paper, ...changes } })}
          problem={problem}
        />
      )}
    </div>
  )
}

interface MethodFieldsProps {
  method: TypedMethod
  onMethod: (changes: Partial<TypedMethod>) => void
  problem: PayProblem | null
}

function MethodFields({ method, onMethod, problem }: MethodFieldsProps) {
  const { t } = useTranslation('payments')
  // Shared by the cheque number and the reference. The length is limited while typing, and the
  // other rules wait until the form is submitted.
  const typed = { ltr: true, autoComplete: 'off', maxLength: REFERENCE_MAX } as const
  return (
    <div className="flex flex-col gap-1.5">
      <div className="grid gap-3 sm:grid-cols-2">
        {method.kind === 'cheque' ? (
          <>
            <BankField method={method} onMethod={onMethod} problem={problem} />
            <TextField
              {...typed}
              data-focus="chequeNo"
              label={t('method.chequeNumber')}
              value={method.chequeNo}
              onChange={({ target }) => onMethod({ chequeNo: target.value })}
              error={formErrorOf(problem, 'chequeNo')}
            />
          </>
        ) : (
          <TextField
            {...typed}
            data-focus="reference"
            label={t('method.reference')}
            value={method.reference}
            onChange={({ target }) => onMethod({ reference: target.value })}
            error={formErrorOf(problem, 'reference')}
          />
        )}
      </div>
      <p className="text-sm text-ink-2">{t('method.apart')}</p>
    </div>
  )
}

function BankField({ method, onMethod, problem }: MethodFieldsProps) {
  const { t } = useTranslation('payments')
  const nameOf = useLocalName()
  const list = useRef<HTMLSelectElement>(null)
  // A bank added on the spot becomes the one chosen, through the same onMethod as a pick from the
  // list, and the focus can go back to the list.
  const spot = useOnTheSpot(
    { kind: 'bank' },
    { select: (bankId) => onMethod({ bankId }), focus: () => list.current?.focus() },
  )
  // An archived bank can't be picked for a new payment. The list is also empty as long as the
  // catalogue hasn't been read.
  const banks = (useCatalogueRead()?.banks ?? []).filter(({ archived }) => !archived)
  return (
    <div className="flex flex-col gap-1">
      <SelectField
        ref={list}
        data-focus="bank"
        label={t('method.bank')}
        value={method.bankId ?? ''}
        onChange={({ target: { value } }) => {
          // The entry for a new bank must be caught first, as its value is no bank id. Otherwise
          // the value is a text: "3" becomes 3, and the empty option becomes null, which
          // checkDraft refuses for a cheque.
          if (isNewEntry(value)) spot.start()
          else onMethod({ bankId: value ? Number(value) : null })
        }}
        error={formErrorOf(problem, 'bank')}
      >
        <option value="">{t('method.chooseBank')}</option>
        {banks.map((bank) => (
          <option key={bank.id} value={bank.id}>
            {nameOf(bank)}
          </option>
        ))}
        <NewOption spot={spot} />
      </SelectField>
      {banks.length === 0 && <WhoAdds spot={spot} />}
      <SpotDialog spot={spot} />
    </div>
  )
}

interface PaperFieldsProps {
  paper: Draft['paper']
  onPaper: (changes: Partial<Draft['paper']>) => void
  problem: PayProblem | null
}

/**
 * A problem with the date takes one of two shapes. A form problem, such as a day still to come,
 * shows at the field; a code, such as paper_too_old, has no text there and gets a note of its own
 * under the hint.
 */
function PaperFields({ paper, onPaper, problem }: PaperFieldsProps) {
  const { t } = useTranslation('payments')
  return (
    <div role="group" aria-label={t('pay.paperTitle')} className="flex flex-col gap-1.5">
      <div className="grid gap-3 sm:grid-cols-2">
        <TextField
          type="date"
          required
          data-focus="date"
          label={t('pay.paperDate')}
          value={paper.date}
          onChange={({ target }) => onPaper({ date: target.value })}
          error={formErrorOf(problem, 'date')}
        />
        <TextField
          ltr
          autoComplete="off"
          maxLength={PAPER_NO_MAX}
          data-focus="no"
          label={t('pay.paperNo')}
          value={paper.no}
          onChange={({ target }) => onPaper({ no: target.value })}
          error={formErrorOf(problem, 'no')}
        />
      </div>
      <p className="text-sm paragraph text-ink-2">{t('pay.paperHint')}</p>
      {problem?.field === 'date' && problem.code && (
        <ErrorNote error={new AppError(problem.code)} />
      )}
    </div>
  )
}

/**
 * Gives a field its own error and nothing else. With { field: 'no', form: 'tooLong' } the number
 * field gets tooLong and the date field undefined. A problem that carries a code gives undefined
 * even for its own field.
 */
const formErrorOf = (problem: PayProblem | null, field: PayProblem['field']) =>
  problem?.field === field && 'form' in problem ? problem.form : undefined
