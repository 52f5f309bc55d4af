/*
 * Lists the offers that still lack a price on a day the import needs, and lets the user set each
 * price in a dialog without leaving the preview. MissingPrices draws the alert and hands the
 * catalogue and the callbacks unchanged to one MissingLine per offer, which has its own dialog
 * state. A saved price reaches the parent through onSaved; the list itself changes only when the
 * parent gives a new one.
 */
import { Tag } from 'lucide-react'
import { useId } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { ErrorNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Alert, AlertTitle } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { useOnTheSpot } from '../catalogue/on-the-spot.tsx'
import { useSchoolYearStart } from '../catalogue/price-form.tsx'
import { SpotDialog } from '../catalogue/spot-dialog.tsx'
import type { MissingPrice } from './needed-prices.ts'

export interface MissingPricesProps {
  missing: readonly MissingPrice[]
  catalogue: Catalogue
  /**
   * Why the check that followed a saved price failed; shown under the list.
   */
  error: unknown
  onSaved: () => void
  /** Takes the focus after a price was saved, as its line then goes. */
  focusAfter: () => void
}

/** The offers without a price on a day that the list needs. */
export function MissingPrices({ missing, error, ...line }: MissingPricesProps) {
  const { t } = useTranslation('import')
  const titleId = useId()
  return (
    <Alert variant="destructive" role="group" aria-labelledby={titleId}>
      <Tag />
      <AlertTitle id={titleId}>{t('preview.prices.title')}</AlertTitle>
      <ul className="mt-1 flex flex-col gap-2">
        {missing.map((price) => (
          <MissingLine key={price.offer.id} price={price} {...line} />
        ))}
      </ul>
      <ErrorNote error={error} />
    </Alert>
  )
}

interface MissingLineProps extends Omit<MissingPricesProps, 'missing' | 'error'> {
  price: MissingPrice
}

function MissingLine({
  price: { offer, needed },
  catalogue,
  onSaved,
  focusAfter,
}: MissingLineProps) {
  const { t } = useTranslation('import')
  const nameOf = useLocalName()
  const yearStart = useSchoolYearStart(catalogue.today)
  // The price starts from the earlier of the two days, so that it covers the needed day. Days are
  // strings compared as text, which gives the order of time for year-month-day: with a year start
  // of 2026-09-01, a needed day of 2026-08-20 is taken as it is, while 2026-10-05 gives
  // 2026-09-01.
  const spot = useOnTheSpot(
    { kind: 'price', offerId: offer.id, from: needed < yearStart ? needed : yearStart },
    { select: onSaved, focus: focusAfter },
  )
  return (
    <li className="flex flex-wrap items-center justify-between gap-x-4 gap-y-1">
      <span>
        <Sentence
          text={t('preview.prices.line')}
          parts={{
            offer: <Bidi className="font-semibold">{nameOf(offer)}</Bidi>,
            date: <Day date={needed} />,
          }}
        />
      </span>
      <Button type="button" variant="outline" size="sm" onClick={() => spot.start()}>
        {t('preview.prices.set')}
      </Button>
      <SpotDialog spot={spot} />
    </li>
  )
}
