import { BookOpen, Users } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import {
  CatalogueDialog,
  type CatalogueDialogProps,
} from '../../../components/catalogue-dialog.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import type { ListedName } from '../listed-names.ts'
import { GroupForm } from './group-form.tsx'
import { OfferForm } from './offer-form.tsx'

export interface CreateDialogProps extends Pick<CatalogueDialogProps, 'onClosed' | 'finalFocus'> {
  /** The name of the file for which an item is created; the dialog is open while there is one. */
  name: ListedName | null
  catalogue: Catalogue
  onClose: () => void
  onCreated: (name: ListedName, id: number) => void
}

/** Creates the offer or the group that the file names and the catalogue lacks. */
export function CreateDialog({
  name,
  catalogue,
  onClose,
  onCreated,
  ...closing
}: CreateDialogProps) {
  const { t } = useTranslation(['catalogue', 'import'])
  // While the dialog fades away, it still shows what it was opened for.
  const [shown, setShown] = useState(name)
  if (name && name !== shown) setShown(name)
  if (!shown) return null

  const isOffer = shown.kind === 'offer'
  const Form = isOffer ? OfferForm : GroupForm
  return (
    <CatalogueDialog
      wide
      icon={isOffer ? <BookOpen /> : <Users />}
      title={t(isOffer ? 'offers.form.newTitle' : 'groups.form.newTitle')}
      description={
        <Sentence text={t('import:create.fromFile')} parts={{ name: <Bidi>{shown.name}</Bidi> }} />
      }
      open={name !== null}
      onOpenChange={onClose}
      {...closing}
    >
      <Form name={shown} catalogue={catalogue} onCreated={(id) => onCreated(shown, id)} />
    </CatalogueDialog>
  )
}
