/*
 * Opens the dialog that creates what a picker lacks, while the form with the picker stays beneath.
 * Nothing is drawn until there are both a request and a catalogue. The kind of the request selects
 * the dialog, and the shared state opens and closes it. When something is saved, its id is
 * reported through created. Teachers of a group and prices have no dialog of their own to reuse
 * here, so their forms are wrapped in one on the spot.
 */
import { GraduationCap, Tag } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { CatalogueDialog } from '../../components/catalogue-dialog.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { GroupDialog } from './group-dialog.tsx'
import { GroupTeacherForm } from './group-teacher-dialog.tsx'
import { BankDialog, CategoryDialog, KindDialog } from './named-lists.tsx'
import { OfferDialog } from './offer-dialog.tsx'
import type { SpotDialogState, SpotHandle, SpotRequest } from './on-the-spot.tsx'
import { PriceForm } from './price-form.tsx'
import { ReasonDialog } from './reason-dialog.tsx'
import { useRights } from './rights.ts'
import { TeacherDialog } from './teacher-dialog.tsx'

// The forms hold pickers that open these very forms, so this file and theirs import each other. It
// must be there at once: whoever picks the last entry of a list goes on typing.

/** The creation that a picker has started, over the form in which the picker stands. */
export const SpotDialog = ({ spot: { dialog } }: { spot: SpotHandle }) =>
  dialog.spot &&
  dialog.catalogue && <Creation dialog={dialog} spot={dialog.spot} catalogue={dialog.catalogue} />

interface CreationProps {
  dialog: SpotDialogState
  spot: SpotRequest
  catalogue: Catalogue
}

/** The catalogue's own dialog for each kind of item. */
function Creation({ dialog, spot, catalogue }: CreationProps) {
  const { t } = useTranslation(['catalogue', 'common'])
  const nameOf = useLocalName()
  const rights = useRights(catalogue)
  const { open, onOpenChange, onClosed, finalFocus, created } = dialog
  // These props only open and close a dialog. The complete dialogs also take onCreated; the two
  // built here call created themselves.
  const opening = { open, onOpenChange, onClosed, finalFocus }
  const creation = { ...opening, onCreated: created }

  switch (spot.kind) {
    case 'category':
      return <CategoryDialog {...creation} />
    case 'teacher':
      return <TeacherDialog {...creation} />
    case 'reason':
      // The picker's use is fixed, so the new reason is one that the picker can offer.
      return <ReasonDialog use={spot.use} {...creation} />
    case 'bank':
      return <BankDialog {...creation} />
    case 'expenseKind':
      return <KindDialog {...creation} />
    case 'offer':
      return <OfferDialog {...{ catalogue, ...spot }} {...creation} />
    case 'group':
      return <GroupDialog {...{ catalogue, rights, ...spot }} {...creation} />
    case 'groupTeacher': {
      // The request carries only the id; if the catalogue has no such group, nothing is drawn.
      const group = catalogue.groups.find(({ id }) => id === spot.groupId)
      return (
        group && (
          <CatalogueDialog
            wide
            icon={<GraduationCap />}
            title={t('groups.teacherDialog.title')}
            description={<Bidi>{group.name}</Bidi>}
            {...opening}
          >
            {(close) => (
              <GroupTeacherForm
                {...{ catalogue, ...spot }}
                closeLabel={t('common:actions.cancel')}
                onSaved={() => {
                  // The teacher is set on a group that exists already, so the id reported is that
                  // of the group.
                  created(group.id)
                  close()
                }}
              />
            )}
          </CatalogueDialog>
        )
      )
    }
    case 'price': {
      // As with the group, an offer that is not in the catalogue leaves nothing to draw.
      const offer = catalogue.offers.find(({ id }) => id === spot.offerId)
      // No kind is passed, so the form sets a price and not a fee. The day needed by the caller is
      // proposed when it is earlier than the usual one: for an offer with prices, a need from
      // 2026-11-01 wins over a today of 2026-11-19. Because onSaved is given, the form does not
      // make itself ready for another amount.
      return (
        offer && (
          <CatalogueDialog
            wide
            icon={<Tag />}
            title={t('spot.new.price')}
            description={<Bidi>{nameOf(offer)}</Bidi>}
            {...opening}
          >
            {(close) => (
              <PriceForm
                offer={offer}
                today={catalogue.today}
                neededFrom={spot.from}
                withHistory
                closeLabel={t('common:actions.cancel')}
                onSaved={() => {
                  // What is reported is the offer that now has a price, not the price itself.
                  created(offer.id)
                  close()
                }}
              />
            )}
          </CatalogueDialog>
        )
      )
    }
  }
}
