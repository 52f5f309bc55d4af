/*
 * Edits the start date, the reason, the price and, for an admin, the day until which months were
 * paid elsewhere. The parts that affect the list price go through `withPrice`, which overwrites
 * the price text; typing a price changes that text alone. The reason and the price appear once
 * there is a list price to compare with. The form is held by the caller, and each edit hands it a
 * whole new one.
 */
import { useId } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from 'react-i18next'

import { withoutDirectionControls } from '../../../../../shared/text.ts'
import { SelectField } from '../../../components/select-field.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { useLocalName } from '../../../i18n/local-name.ts'
import { Money } from '../../../i18n/money.tsx'
import { useLanguage } from '../../../i18n/use-language.ts'
import { isNewEntry, NewOption, useOnTheSpot } from '../../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../../catalogue/spot-dialog.tsx'
import { suggestionText } from '../suggestion.ts'
import { type ReadForm, type Surroundings, type Typed, withPrice } from './enrolment-form.ts'
import { formProblem, ProblemNote } from './problem-note.tsx'
import type { EnrolmentField, EnrolmentProblem } from './rules.ts'

export interface PricePartProps {
  /**
   * `typed` as read with its surroundings: it gives the list price and the paid day that counts,
   * while `typed` fills the inputs.
   */
  values: ReadForm
  typed: Typed
  onChange: (typed: Typed) => void
  surroundings: Surroundings
  problem: EnrolmentProblem | undefined
  focusField: (field: EnrolmentField) => void
}

/** From when, for how much and why; whatever changes the list price fills the price in anew. */
export function PricePart({
  values,
  typed,
  onChange,
  surroundings,
  problem,
  focusField,
}: PricePartProps) {
  const { t } = useTranslation('people')
  const { language } = useLanguage()
  const localName = useLocalName()
  const paidId = useId()
  const { index, isAdmin } = surroundings
  // A price typed by hand is lost here, as the list price and the reason give it anew. If the
  // changes leave no list price, as an emptied date does, the price text stays.
  const change = (changes: Partial<Typed>) =>
    onChange(withPrice({ ...typed, ...changes }, surroundings))

  // A reason that suggests a reduction fills the price in: 10% off a list price of 300 gives 270.
  // One without a suggestion leaves the typed price alone, since the admin or clerk may have
  // entered the agreed amount already.
  const chooseReason = (reasonId: number | null) => {
    const reason = index.reasons.get(reasonId ?? 0)
    // Going back to no reason counts as a proposal too, so the price returns to the list price
    // instead of keeping the reduction. An id that the index lacks is treated the same way.
    const proposes = !reason || reason.suggestC !== null || reason.suggestBp !== null
    if (proposes) change({ reasonId })
    else onChange({ ...typed, reasonId })
  }
  // A reason created here is chosen by the same path as one picked from the list, so its
  // suggestion fills the price in as well.
  const newReason = useOnTheSpot(
    { kind: 'reason', use: 'price' },
    { select: chooseReason, focus: () => focusField('reason') },
  )
  return (
    <div className="flex flex-col items-start gap-3">
      <div className="grid w-full grid-cols-3 items-start gap-x-4 gap-y-3 max-sm:grid-cols-1">
        <TextField
          name="startDate"
          type="date"
          label={t('enrol.startDate')}
          value={typed.startDate}
          error={formProblem(problem, 'startDate')}
          onChange={({ target }) => change({ startDate: target.value })}
        />
        {values.listC !== null && (
          <>
            <div className="flex min-w-0 flex-col gap-1">
              <SelectField
                name="reason"
                label={t('enrol.reason')}
                hint={typed.reasonId !== null && t('enrol.reducedHint')}
                value={typed.reasonId ?? ''}
                onChange={({ target: { value } }) => {
                  // The entry that creates a reason shares the select with the ids, so it must be
                  // told apart before the value is read as a number.
                  if (isNewEntry(value)) newReason.start()
                  else chooseReason(Number(value) || null)
                }}
              >
                <option value="">{t('enrol.reasonNone')}</option>
                {index.catalogue.reasons
                  .filter(({ use, archived }) => use === 'price' && !archived)
                  .map((reason) => {
                    // An option holds plain text and no elements, so the name can't be wrapped in
                    // `Bidi` as elsewhere; name and suggestion are joined into one string.
                    const name = withoutDirectionControls(localName(reason))
                    const suggestion = suggestionText(reason, language)
                    return (
                      <option key={reason.id} value={reason.id}>
                        {suggestion ? `${name} (${suggestion})` : name}
                      </option>
                    )
                  })}
                <NewOption spot={newReason} />
              </SelectField>
              <ProblemNote problem={problem} field="reason" />
            </div>
            <div className="flex min-w-0 flex-col gap-1">
              <TextField
                name="price"
                ltr
                inputMode="decimal"
                autoComplete="off"
                label={t('enrol.price')}
                hint={
                  <>
                    {t(values.paidUntil === null ? 'enrol.listPrice' : 'enrol.listPricePaid')}{' '}
                    <Money centimes={values.listC} />
                  </>
                }
                value={typed.priceText}
                error={formProblem(problem, 'price')}
                onChange={({ target }) => onChange({ ...typed, priceText: target.value })}
              />
              <ProblemNote problem={problem} field="price" />
            </div>
          </>
        )}
      </div>
      {isAdmin && (
        <>
          <Button
            type="button"
            variant="link"
            size="sm"
            className="-mx-2.5"
            aria-expanded={typed.wasPaid}
            aria-controls={paidId}
            onClick={() => {
              // Closing the section leaves the `paidUntil` text in the form. `readForm` ignores it
              // while `wasPaid` is false, and it is there again when the section is reopened.
              const wasPaid = !typed.wasPaid
              // The price is filled in anew, as the paid day can move the day whose list price
              // counts. `flushSync` renders the change at once: the date field exists only while
              // `wasPaid` is true, and without this `focusField` would run before it is on the
              // page.
              flushSync(() => change({ wasPaid }))
              if (wasPaid) focusField('paidUntil')
            }}
          >
            {t(typed.wasPaid ? 'enrol.paid.remove' : 'enrol.paid.open')}
          </Button>
          {typed.wasPaid && (
            <div id={paidId} className="flex flex-col gap-1">
              <div className="w-80 max-w-full">
                <TextField
                  name="paidUntil"
                  type="date"
                  label={t('enrol.paid.label')}
                  hint={t('enrol.paid.hint')}
                  value={typed.paidUntil}
                  error={formProblem(problem, 'paidUntil')}
                  onChange={({ target }) => change({ paidUntil: target.value })}
                />
              </div>
              <ProblemNote problem={problem} field="paidUntil" />
            </div>
          )}
        </>
      )}
      <SpotDialog spot={newReason} />
    </div>
  )
}
