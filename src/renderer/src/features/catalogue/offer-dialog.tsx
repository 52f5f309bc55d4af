/*
 * Shows a dialog that either changes the offer it is given or, without one, creates a new one. A
 * change closes the dialog once it is saved. A creation has two steps in the same dialog: the
 * offer form reports the new id, and when the catalogue passed in holds that id, the price form
 * takes its place. The second step therefore depends on the parent handing down a catalogue that
 * contains the new offer.
 */
import { BookOpen } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue, CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import type { OfferKind } from '../../../../shared/types/limits.ts'
import {
  AddButton,
  CatalogueDialog,
  type ItemDialogProps,
} from '../../components/catalogue-dialog.tsx'
import { DoneNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { OfferForm } from './offer-form.tsx'
import { PriceForm } from './price-form.tsx'

export interface OfferDialogProps extends ItemDialogProps {
  catalogue: Catalogue
  /** The one to change; without it, a new one is created. */
  offer?: CatalogueOffer
  /** For a list that takes some kinds alone. */
  kinds?: readonly OfferKind[] | undefined
  /** The category proposed for a new one. */
  categoryId?: number | undefined
}

export function OfferDialog({
  catalogue,
  offer,
  kinds,
  categoryId,
  onCreated,
  ...opening
}: OfferDialogProps) {
  const { t } = useTranslation('catalogue')
  const nameOf = useLocalName()
  return (
    <CatalogueDialog
      wide
      icon={<BookOpen />}
      title={t(offer ? 'offers.form.editTitle' : 'offers.form.newTitle')}
      description={offer && <Bidi>{nameOf(offer)}</Bidi>}
      {...opening}
    >
      {(close) =>
        offer ? (
          <OfferForm {...{ catalogue, offer }} onSaved={close} />
        ) : (
          <NewOffer {...{ catalogue, kinds, categoryId, onCreated, close }} />
        )
      }
    </CatalogueDialog>
  )
}

interface NewOfferProps extends Pick<
  OfferDialogProps,
  'catalogue' | 'kinds' | 'categoryId' | 'onCreated'
> {
  close: () => void
}

/** The new offer, then its first price. */
function NewOffer({ catalogue, kinds, categoryId, onCreated, close }: NewOfferProps) {
  const { t } = useTranslation('catalogue')
  const nameOf = useLocalName()
  const [createdId, setCreatedId] = useState<number | null>(null)
  // The state keeps the id alone and the offer is looked up on each drawing. Until the catalogue
  // lists it, the result is undefined and the offer form stays in place, as it does at the start,
  // when the id is null.
  const created = catalogue.offers.find(({ id }) => id === createdId)
  if (!created) {
    return (
      <OfferForm
        {...{ catalogue, kinds, categoryId }}
        onSaved={(id) => {
          // Told before the price step, so the caller learns the id even when the price is left
          // for later.
          onCreated?.(id)
          // Without an id there is nothing to find in the catalogue, so the price step could not
          // appear and the dialog closes instead.
          if (id === null) close()
          else setCreatedId(id)
        }}
      />
    )
  }
  return (
    <>
      <DoneNote>
        <Sentence
          text={t('offers.form.created')}
          parts={{ name: <Bidi className="font-semibold">{nameOf(created)}</Bidi> }}
        />
      </DoneNote>
      <PriceForm
        offer={created}
        today={catalogue.today}
        closeLabel={t('later')}
        notice={t('prices.saved')}
        onSaved={close}
      />
    </>
  )
}

export function NewOfferButton({ catalogue }: { catalogue: Catalogue }) {
  const { t } = useTranslation('catalogue')
  return <OfferDialog catalogue={catalogue} trigger={<AddButton>{t('offers.new')}</AddButton>} />
}
