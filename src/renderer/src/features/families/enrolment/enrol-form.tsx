/*
 * Draws the one form in which an offer, its groups and its price are entered, and hands a request
 * on once the entries pass the check. The parent owns what was typed: each render reads the values
 * from it, checks them, and derives the shown problem and the current step from the result. The
 * parts report edits through onChange or pick, and the new props bring the next render. Submitting
 * ends in next, which passes the request up or puts the focus on the field at fault.
 */
import { useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from 'react-i18next'

import type { CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import type { StudentRow } from '../../../../../shared/answers/people.ts'
import { isPackKind } from '../../../../../shared/types/limits.ts'
import { FormButtons } from '../../../components/catalogue-dialog.tsx'
import { EnterKey } from '../../../components/enter-key.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { submitOnEnter } from '../../../lib/submit-on-enter.ts'
import { useOnTheSpot } from '../../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../../catalogue/spot-dialog.tsx'
import { EnrolHead } from './enrol-head.tsx'
import { readForm, type Surroundings, type Typed, withOffer, withPrice } from './enrolment-form.ts'
import { FormPart } from './form-part.tsx'
import { GroupsPart } from './groups-part.tsx'
import { OfferPart } from './offer-part.tsx'
import { PricePart } from './price-part.tsx'
import { checkEnrolment, type EnrolmentField, type EnrolmentRequest } from './rules.ts'

export interface EnrolFormProps {
  student: StudentRow
  typed: Typed
  onChange: (typed: Typed) => void
  surroundings: Surroundings
  onNext: (request: EnrolmentRequest) => void
}

/** An offer, its groups and its price, in one form. */
export function EnrolForm({ student, typed, onChange, surroundings, onNext }: EnrolFormProps) {
  const { t } = useTranslation(['people', 'common'])
  const form = useRef<HTMLFormElement>(null)
  // False until a submit is tried, so a form still being filled in shows no problem. Picking an
  // offer sets it back to false.
  const [wasSent, setWasSent] = useState(false)
  const { index } = surroundings
  // Worked out anew on each render and never put in state, so values and check can't lag behind
  // what was typed.
  const values = readForm(typed, surroundings)
  const { offer } = values
  const checked = checkEnrolment(index, values)
  const problem = wasSent && 'problem' in checked ? checked.problem : undefined

  // Finds fields by name in the drawn form. For the groups it takes the first enabled input under
  // data-groups and, where there is none, the start date, so that the focus still lands on
  // something that can be filled in.
  const focusField = (field: EnrolmentField) => {
    const named = (name: string) => form.current?.querySelector<HTMLElement>(`[name="${name}"]`)
    const group = form.current?.querySelector<HTMLElement>('[data-groups] input:enabled')
    const element = field === 'groups' ? (group ?? named('startDate')) : named(field)
    element?.focus()
  }
  const pick = (picked: CatalogueOffer) => {
    setWasSent(false)
    onChange(withOffer(typed, picked, surroundings))
  }
  // An offer created from here is picked by its id as if chosen from the list. An id that the
  // index doesn't hold picks nothing.
  const newOffer = useOnTheSpot(
    { kind: 'offer' },
    {
      select: (id) => {
        const created = index.offers.get(id)
        if (created) pick(created)
      },
      focus: () => focusField('offer'),
    },
  )
  // Uses the check made in this render; wasSent only decides whether its problem shows in the next
  // one.
  const next = () => {
    setWasSent(true)
    if ('request' in checked) onNext(checked.request)
    else focusField(checked.problem.field)
  }

  // A pack kind counts as having its groups from the start, so picking one leads straight to step
  // 2. With another offer the step is 1 while no group is chosen and 2 from the first group on.
  const hasGroups = offer && (isPackKind(offer.kind) || typed.groups.size > 0)
  const step = !offer ? 0 : hasGroups ? 2 : 1
  return (
    <>
      <EnrolHead student={student} step={step} />
      <form
        ref={form}
        noValidate
        className="flex-1"
        onKeyDown={submitOnEnter}
        onSubmit={(event) => {
          event.preventDefault()
          next()
        }}
      >
        <div className="flex flex-1 flex-col gap-4">
          <FormPart at={0} step={step} title={t('enrol.step.offer')}>
            <OfferPart
              values={values}
              index={index}
              problem={problem}
              newOffer={newOffer}
              onPick={(picked) => {
                // The groups are drawn only once there is an offer. Without the flush, focusField
                // would search the form as it stood before the pick.
                flushSync(() => pick(picked))
                focusField('groups')
              }}
              onPriced={() => onChange(withPrice(typed, surroundings))}
              onFocusOffer={() => focusField('offer')}
            />
          </FormPart>
          <FormPart at={1} step={step} title={t('enrol.step.groups')}>
            {offer ? (
              <GroupsPart
                offer={offer}
                typed={typed}
                onChange={onChange}
                surroundings={surroundings}
                problem={problem}
              />
            ) : (
              <p className="text-ink-2">{t('enrol.groupsFirst')}</p>
            )}
          </FormPart>
          <FormPart at={2} step={step} title={t('enrol.step.price')}>
            <PricePart
              values={values}
              typed={typed}
              onChange={onChange}
              surroundings={surroundings}
              problem={problem}
              focusField={focusField}
            />
          </FormPart>
        </div>
        <FormButtons note={t('enrol.confirm.intro')} closeLabel={t('common:actions.close')}>
          <Button type="submit" aria-keyshortcuts="Enter">
            {t('enrol.next')}
            <EnterKey />
          </Button>
        </FormButtons>
      </form>
      <SpotDialog spot={newOffer} />
    </>
  )
}
