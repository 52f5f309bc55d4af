/*
 * Joins the offer picker with what may be missing around it: an offer or a price to create on the
 * spot, and a note of the problem. The offer, its dates and its list price arrive already read in
 * `values`. Picks and new prices go back through callbacks, so the form itself changes in the
 * caller.
 */
import { useId } from 'react'
import { useTranslation } from 'react-i18next'

import type { CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import { isIsoDate } from '../../../../../shared/dates.ts'
import { Button } from '../../../components/ui/button.tsx'
import type { CatalogueIndex } from '../../catalogue/catalogue-index.ts'
import { type SpotHandle, useOnTheSpot, WhoAdds } from '../../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../../catalogue/spot-dialog.tsx'
import type { ReadForm } from './enrolment-form.ts'
import { OfferPicker } from './offer-picker.tsx'
import { sectionsOf } from './offer-search.ts'
import { ProblemNote } from './problem-note.tsx'
import { type EnrolmentProblem, listPriceOn } from './rules.ts'

export interface OfferPartProps {
  values: ReadForm
  index: CatalogueIndex
  problem: EnrolmentProblem | undefined
  newOffer: SpotHandle
  onPick: (offer: CatalogueOffer) => void
  /** The offer has just got its missing price. */
  onPriced: () => void
  onFocusOffer: () => void
}

export function OfferPart({
  values,
  index,
  problem,
  newOffer,
  onPick,
  onPriced,
  onFocusOffer,
}: OfferPartProps) {
  const { t } = useTranslation('people')
  const problemId = useId()
  // `listDate` is the first day billed here and can lie after `startDate` when months were already
  // paid. The picker shows prices by `startDate`, so the one beside the chosen offer can differ
  // from `listC`.
  const { offer, startDate, listDate, listC } = values
  // A hook must run on every render, so this one is set up even before there is an offer, with 0
  // for its id. The button that starts it waits for `lacksPrice`, which needs an offer.
  const newPrice = useOnTheSpot(
    { kind: 'price', offerId: offer?.id ?? 0, from: listDate },
    { select: onPriced, focus: onFocusOffer },
  )
  const sections = sectionsOf(index)
  // It is told as soon as the offer is chosen, whatever else is still missing.
  const lacksPrice = offer !== undefined && isIsoDate(startDate) && listC === null
  // The missing price takes the place of the problem handed in, both in the note and in the
  // picker's error.
  const shown: EnrolmentProblem | undefined = lacksPrice
    ? { field: 'offer', code: 'no_list_price' }
    : problem
  return (
    <div className="flex flex-col items-start gap-2">
      <div className="w-full">
        <OfferPicker
          label={t('enrol.offer')}
          hint={t('enrol.offerHint')}
          sections={sections}
          value={offer}
          onPick={onPick}
          errorId={shown?.field === 'offer' ? problemId : undefined}
          priceOf={(each) => (isIsoDate(startDate) ? listPriceOn(each, startDate) : null)}
          newEntry={
            newOffer.may ? { label: newOffer.label, onChoose: () => newOffer.start() } : undefined
          }
        />
      </div>
      <ProblemNote id={problemId} problem={shown} field="offer" />
      {lacksPrice && newPrice.may && (
        <Button type="button" variant="outline" size="sm" onClick={() => newPrice.start()}>
          {newPrice.label}
        </Button>
      )}
      {lacksPrice && <WhoAdds spot={newPrice} />}
      {sections.length === 0 && <WhoAdds spot={newOffer} />}
      <SpotDialog spot={newPrice} />
    </div>
  )
}
