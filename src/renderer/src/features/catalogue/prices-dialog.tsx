/*
 * Shows what an offer costs today and, below it, how that changed over time. The kind picks the
 * icon, the texts, the amount and the history, so prices and fees share one dialog. Whoever may
 * change the catalogue gets the form, which draws the history itself so that it can include the
 * amount being typed. Others get the history alone, with a sentence saying that they can only read
 * it. The day comes with the catalogue and is handed on, so that all parts judge by the same one.
 */
import { ReceiptText, Tag } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { Catalogue, CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import { CatalogueDialog } from '../../components/catalogue-dialog.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { DialogFooter } from '../../components/ui/dialog.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { PriceForm } from './price-form.tsx'
import { PriceHistory } from './price-history.tsx'
import { type PriceKind, textsOf } from './prices.ts'
import type { CatalogueRights } from './rights.ts'

export interface PricesDialogProps {
  catalogue: Catalogue
  offer: CatalogueOffer
  rights: CatalogueRights
  kind: PriceKind
  open: boolean
  onOpenChange: (open: boolean) => void
}

/** An offer's list prices or registration fees in time, and the form that adds one. */
export function PricesDialog({
  catalogue: { today },
  offer,
  rights,
  kind,
  ...opening
}: PricesDialogProps) {
  const { t } = useTranslation(['catalogue', 'common'])
  const nameOf = useLocalName()
  const texts = textsOf(kind)
  // Null means that no amount holds today and has its own text; zero is an amount and is shown as
  // one.
  const inForceC = kind === 'price' ? offer.priceC : offer.feeC
  // Only the title for prices depends on the right to change them; fees keep one title for
  // everybody.
  const title = kind === 'price' && rights.catalogue ? 'prices.change' : (`${texts}.title` as const)
  return (
    <CatalogueDialog
      wide
      icon={kind === 'price' ? <Tag /> : <ReceiptText />}
      title={t(title)}
      description={
        <Pieces>
          <Bidi>{nameOf(offer)}</Bidi>
          {t(`kindTags.${offer.kind}`)}
        </Pieces>
      }
      {...opening}
    >
      <p>
        {t('withColon', { label: t(`${texts}.today`) })}{' '}
        <strong className="font-semibold">
          {inForceC === null ? t(`${texts}.none`) : <Money centimes={inForceC} />}
        </strong>
      </p>
      {rights.catalogue ? (
        <PriceForm {...{ offer, today, kind }} closeLabel={t('common:actions.close')} withHistory />
      ) : (
        <>
          <PriceHistory {...{ offer, kind, today }} />
          <p className="text-ink-2">{t(`${texts}.readOnly`)}</p>
          <DialogFooter showCloseButton closeLabel={t('common:actions.close')} />
        </>
      )}
    </CatalogueDialog>
  )
}
