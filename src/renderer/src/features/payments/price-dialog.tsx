/*
 * Lets the agreed price of an enrolment be changed from a chosen month on. The months offered
 * begin where no due fixes the price any more, and the list price shown follows the chosen month.
 * Submitting first checks the amount and reason locally; a problem is shown and its field focused,
 * and only a checked price is sent. On success the new family goes to the caller, a toast names
 * price and date, the dialog closes, and the payer's money readings are told of the change.
 */
import { type FormEvent, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import type { EnrolmentDues } from '../../../../shared/answers/dues.ts'
import type { EnrolmentView } from '../../../../shared/answers/enrolment.ts'
import type { Family } from '../../../../shared/answers/people.ts'
import { periodOf } from '../../../../shared/periods.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { FormButtons } from '../../components/catalogue-dialog.tsx'
import { useDuePeriodText } from '../../components/due-text.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { TextField } from '../../components/text-field.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { Day } from '../../components/values.tsx'
import { Money } from '../../i18n/money.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { AppError } from '../../lib/call.ts'
import { submitOnEnter } from '../../lib/submit-on-enter.ts'
import { toast } from '../../lib/toast.ts'
import { amountForInput } from '../../lib/typed-values.ts'
import { type Content, useWrite } from '../../lib/write.ts'
import { listPriceOn } from '../families/enrolment/rules.ts'
import { useMoneyChanged } from './money-readings.ts'
import { checkPrice, firstPeriodWithoutDue, type PriceProblem, priceMonths } from './price.ts'
import { ReasonField, useReason } from './reason-field.tsx'

export interface PriceDialogProps {
  payerId: number
  enrolment: EnrolmentView
  offer: CatalogueOffer
  dues: EnrolmentDues | undefined
  open: boolean
  /**
   * Gets the family as the write returned it, before `onClose` is called.
   */
  onDone: (family: Family) => void
  onClose: () => void
  /** Where the focus goes on closing. */
  finalFocus: () => HTMLElement | boolean
}

/** The admin's change of an agreed price, from a month on. Give it a key of its own at each opening. */
export function PriceDialog({
  payerId,
  enrolment,
  offer,
  dues,
  open,
  onDone,
  onClose,
  finalFocus,
}: PriceDialogProps) {
  const { t } = useTranslation(['payments', 'common'])
  const periodText = useDuePeriodText()
  const { bizDate: today } = useStatus()
  // Serves only to find the field to focus after a failed check.
  const form = useRef<HTMLFormElement>(null)
  // `months` is renamed because it says how the enrolment counts its months, while the name is
  // used below for the list on offer.
  const { startDate, months: mode, priceC } = enrolment
  // Worked out at each render from the current business date and dues, so the list can lose its
  // first month while the dialog is open.
  const months = priceMonths(startDate, firstPeriodWithoutDue(startDate, today, dues, mode), mode)
  // Holds the period number, not the month object, since the objects are made anew at each render.
  // The first month is the start value only; later changes of the list do not touch it.
  const [chosen, choose] = useState(months[0]?.period)
  // The raw text as typed, starting from the present price. It becomes centimes only in
  // `checkPrice`, so half-typed amounts are never rewritten.
  const [text, setText] = useState(amountForInput(priceC))
  const reason = useReason('price')
  const [problem, setProblem] = useState<PriceProblem | null>(null)
  // A month may have fallen due since it was chosen.
  const month = months.find(({ period }) => period === chosen) ?? months[0]
  // Looked up for the chosen month, so choosing another one can change the limit that the amount
  // is checked against. When it is null, the list price is not shown and `checkPrice` has nothing
  // to compare with.
  const listC = month ? listPriceOn(offer, month.start) : null
  // The toast is built from the content that was sent, not from the fields, which may have changed
  // by the time of the answer.
  const write = usePriceChange(payerId, (family, { amountC, fromPeriod }) => {
    onDone(family)
    // Until that month comes, the page shows the price of today.
    toast(
      'success',
      t('admin.price.changed'),
      <Sentence
        text={t('admin.price.changedFrom')}
        parts={{
          price: <Money centimes={amountC} />,
          date: <Day date={periodOf(startDate, fromPeriod, mode).start} />,
        }}
      />,
    )
    onClose()
  })

  const submit = (event: FormEvent) => {
    // Keeps the browser from submitting the form itself, which would reload the page.
    event.preventDefault()
    const checked = checkPrice({ text, listC, reasonId: reason.id })
    if (!('problem' in checked)) {
      // An old problem has to go before the write: the note below prefers it to `write.error` and
      // would hide the answer to this attempt.
      setProblem(null)
      // `checked` adds the amount in centimes and the reason. The promise is not awaited, as
      // success arrives in the callback above and failure in `write.error`.
      void write.run({ enrolmentId: enrolment.id, fromPeriod: month?.period ?? 0, ...checked })
      return
    }
    setProblem(checked.problem)
    // Any problem other than a missing reason concerns the amount. The names must match those of
    // the form controls; if none is found, the focus stays where it is.
    const field = checked.problem === 'reason_required' ? 'reason' : 'amount'
    form.current?.querySelector<HTMLElement>(`[name="${field}"]`)?.focus()
  }

  // The dialog cannot be closed while the write is pending. An `invalid` amount is reported at its
  // field, every other problem in the note above the buttons.
  return (
    <Dialog open={open} onOpenChange={(next) => !next && onClose()} keepOpen={write.pending}>
      <DialogContent showCloseButton={false} className="sm:max-w-130" finalFocus={finalFocus}>
        <DialogHeader>
          <DialogTitle>{t('admin.price.title')}</DialogTitle>
          <DialogDescription>{t('admin.price.body')}</DialogDescription>
        </DialogHeader>
        <form ref={form} noValidate onKeyDown={submitOnEnter} onSubmit={submit}>
          <SelectField
            label={t('admin.price.from')}
            value={month?.period ?? ''}
            onChange={({ target }) => choose(Number(target.value))}
          >
            {months.map(({ period, start, end }) => (
              <option key={period} value={period}>
                {periodText(start, end)}
              </option>
            ))}
          </SelectField>
          <dl className="grid grid-cols-2 gap-x-4 gap-y-1">
            <Price label={t('admin.price.current')} amountC={priceC} />
            {listC !== null && <Price label={t('admin.price.list')} amountC={listC} />}
          </dl>
          <div className="grid items-start gap-4 sm:grid-cols-2">
            <TextField
              name="amount"
              ltr
              inputMode="decimal"
              autoComplete="off"
              label={t('admin.price.amount')}
              value={text}
              error={problem === 'invalid' ? problem : undefined}
              onChange={({ target }) => setText(target.value)}
            />
            <ReasonField
              reason={reason}
              label={t('admin.price.reason')}
              none={t('admin.price.reasonNone')}
            />
          </div>
          <ErrorNote
            error={
              problem && problem !== 'invalid'
                ? new AppError(problem)
                : (write.error ?? reason.error)
            }
          />
          <FormButtons closeLabel={t('common:actions.close')}>
            <ActionButton type="submit" aria-keyshortcuts="Enter" pending={write.pending}>
              {t('admin.price.yes')}
              <EnterKey />
            </ActionButton>
          </FormButtons>
        </form>
      </DialogContent>
    </Dialog>
  )
}

/**
 * A fragment, so that term and value are direct children of the `dl` and fall into its two grid
 * columns.
 */
const Price = ({ label, amountC }: { label: string; amountC: number }) => (
  <>
    <dt className="text-ink-2">{label}</dt>
    <dd className="font-medium">
      <Money centimes={amountC} />
    </dd>
  </>
)

type PriceChange = Content<'enrolment.changePrice'>

/**
 * The content is sent exactly as `run` receives it, and comes back to `onDone` beside the family.
 */
function usePriceChange(payerId: number, onDone: (family: Family, price: PriceChange) => void) {
  const moneyChanged = useMoneyChanged()
  return useWrite(
    'enrolment.changePrice',
    (price: PriceChange) => price,
    (family, price) => {
      // Runs first, so the caller has the new family before the readings of the payer are told to
      // change.
      onDone(family, price)
      moneyChanged(payerId)
    },
  )
}
