import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import { DATE_MAX, DATE_MIN, isIsoDate } from '../../../../shared/dates.ts'
import { CatalogueForm, Pair, Remark } from '../../components/catalogue-form.tsx'
import { DoneNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Day } from '../../components/values.tsx'
import { amount, centimesOf, day } from '../../lib/form-rules.ts'
import { useRead } from '../../lib/readings.ts'
import { useForm } from '../../lib/use-form.ts'
import { useCatalogueWrite } from './catalogue.ts'
import { PriceHistory } from './price-history.tsx'
import { type PriceKind, schoolYearStart, textsOf } from './prices.ts'

const priceRule = z.object({ amount, from: day })
type PriceValues = z.output<typeof priceRule>

export interface PriceFormProps {
  offer: CatalogueOffer
  today: string
  kind?: PriceKind
  closeLabel: string
  /** Shows above the fields what the offer has cost. */
  withHistory?: boolean
  /** The day from which the caller needs a price. */
  neededFrom?: string | undefined
  notice?: string
  /** Without it, the form is ready for another amount and says itself that it saved one. */
  onSaved?: () => void
}

/** An amount that holds from a day on. */
export function PriceForm({
  offer,
  today,
  kind = 'price',
  closeLabel,
  withHistory = false,
  neededFrom,
  notice,
  onSaved,
}: PriceFormProps) {
  const { t } = useTranslation('catalogue')
  const texts = textsOf(kind)
  const yearStart = useSchoolYearStart(today)
  const isFirst = kind === 'price' && offer.prices.length === 0
  // After a lost answer the price may be listed already: the next try must still name the same day.
  const [wasFirst] = useState(isFirst)
  const usual = wasFirst ? yearStart : today
  const form = useForm({
    resolver: standardSchemaResolver(priceRule),
    // The day follows what is proposed until the person has changed it.
    values: { amount: '', from: neededFrom && neededFrom < usual ? neededFrom : usual },
    resetOptions: { keepDirtyValues: true },
  })
  const { errors } = form.formState
  const typed = useWatch({ control: form.control })
  const save = useCatalogueWrite(
    kind === 'price' ? 'catalogue.setOfferPrice' : 'catalogue.setOfferFee',
    (values: PriceValues) => ({
      offerId: offer.id,
      validFrom: values.from,
      amountC: centimesOf(values.amount),
    }),
    {
      notice,
      onSaved:
        onSaved ?? (() => form.reset({ amount: '', from: today }, { keepDirtyValues: false })),
    },
  )

  const fromHint = () => {
    if (kind === 'fee') return undefined
    if (!isFirst) return t('prices.fromHint')
    return typed.from === yearStart ? t('prices.fromYearStart') : undefined
  }
  const from = typed.from && isIsoDate(typed.from) ? typed.from : today
  return (
    <CatalogueForm
      {...{ form, save, closeLabel }}
      sendLabel={t(`${texts}.save`)}
      note={!onSaved && save.done && <DoneNote>{t(`${texts}.saved`)}</DoneNote>}
    >
      {withHistory && <PriceHistory {...{ offer, kind, today, typed }} />}
      <Pair>
        <TextField
          {...form.register('amount')}
          label={`${t(`${texts}.amountField`)} (${t(`units.${unitOf(kind, offer)}`)})`}
          hint={t('prices.amountHint')}
          ltr
          autoFocus
          inputMode="decimal"
          autoComplete="off"
          error={errors.amount?.message}
        />
        <TextField
          {...form.register('from')}
          type="date"
          min={DATE_MIN}
          max={DATE_MAX}
          label={t('prices.fromField')}
          hint={fromHint()}
          error={errors.from?.message}
        />
      </Pair>
      <Remark>
        {kind === 'fee' ? (
          t('fees.fromHint')
        ) : (
          <Sentence text={t('prices.keeps')} parts={{ date: <Day date={from} /> }} />
        )}
      </Remark>
    </CatalogueForm>
  )
}

const unitOf = (kind: PriceKind, offer: CatalogueOffer) =>
  kind === 'fee' ? 'year' : offer.kind === 'course' ? 'once' : 'month'

/** The day from which prices and terms usually hold when they are set for the first time. */
export function useSchoolYearStart(today: string): string {
  const { data: settings } = useRead('settings.get')
  return schoolYearStart(today, settings?.billing.registrationFee?.yearStartMonth)
}
