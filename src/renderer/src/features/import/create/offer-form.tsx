/*
 * Draws the form that creates one offer, starting from a draft built out of the listed name, the
 * catalogue and the start of the school year. The resolver checks the typed values against
 * offerDraft, and saving passes the draft to makeOffer, with onCreated handed to useAction for
 * what follows.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { FormProvider } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import { OFFER_KINDS } from '../../../../../shared/types/limits.ts'
import { CatalogueForm } from '../../../components/catalogue-form.tsx'
import { useAction } from '../../../lib/submission.ts'
import { useForm } from '../../../lib/use-form.ts'
import { useSchoolYearStart } from '../../catalogue/price-form.tsx'
import { newOffer, offerDraft } from './drafts.ts'
import { OfferFields } from './offer-fields.tsx'
import { type CreationProps, useCreation } from './steps.ts'

export function OfferForm({ name, catalogue, onCreated }: CreationProps) {
  const { t } = useTranslation('catalogue')
  const yearStart = useSchoolYearStart(catalogue.today)
  const form = useForm({
    resolver: standardSchemaResolver(offerDraft),
    defaultValues: newOffer(name.name, catalogue, yearStart),
  })
  // Some come and go: known in this order, the first wrong one takes the focus.
  for (const field of offerDraft.keyof().options) form.register(field)
  // One useCreation for the life of the form: `made` tells the fields which steps are already
  // written, and makeOffer skips those same steps when saving is tried again.
  const { made, makeOffer } = useCreation()
  const save = useAction(makeOffer, onCreated)
  return (
    <FormProvider {...form}>
      <CatalogueForm {...{ form, save }} sendLabel={t('offers.form.create')}>
        <OfferFields {...{ catalogue, made }} kinds={OFFER_KINDS} />
      </CatalogueForm>
    </FormProvider>
  )
}
