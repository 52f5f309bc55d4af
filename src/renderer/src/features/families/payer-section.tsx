/*
 * Shows the name and phones of a paying parent, and swaps them in place for an edit form. One
 * flag, editing, decides which of the two is drawn, and the edit button is there only while the
 * flag is off. The save carries the payer's id beside the checked fields. Closing the form clears
 * the flag and asks for the focus to go back to the edit button.
 */
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PayerRow } from '../../../../shared/answers/people.ts'
import { Section } from '../../components/section.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Phone } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { usePendingFocus } from '../../lib/pending-focus.ts'
import { sendWrite } from '../../lib/write.ts'
import { EditPerson } from './edit-person.tsx'
import { EDIT_PAYER } from './focus-names.ts'
import { fieldsOfPayer } from './person.ts'

/** The parent who pays, as receipts name them. */
export function PayerSection({ payer }: { payer: PayerRow }) {
  const { t } = useTranslation('people')
  const focusLater = usePendingFocus()
  const [editing, setEditing] = useState(false)
  // The edit button isn't mounted while the form is open, so there is no element to focus yet. The
  // focus is asked for by the name that the button carries in data-focus.
  const close = () => {
    setEditing(false)
    focusLater(EDIT_PAYER)
  }
  return (
    <Section
      title={t('family.payer.title')}
      description={t('family.payer.body')}
      actions={
        !editing && (
          <Button
            type="button"
            variant="outline"
            size="sm"
            data-focus={EDIT_PAYER}
            onClick={() => setEditing(true)}
          >
            {t('family.payer.edit')}
          </Button>
        )
      }
    >
      {editing ? (
        <EditPerson
          kind="family"
          values={fieldsOfPayer(payer)}
          submitLabel={t('family.payer.save')}
          send={(person) => sendWrite('people.saveFamily', { id: payer.id, ...person })}
          onClose={close}
        />
      ) : (
        <dl className="grid grid-cols-4 gap-4 max-md:grid-cols-2">
          <PayerFact label={t('person.parentName')}>
            <Bidi className="cut">{payer.name}</Bidi>
          </PayerFact>
          <PayerFact label={t('person.nameAlt')}>
            {payer.nameAlt && <Bidi className="cut">{payer.nameAlt}</Bidi>}
          </PayerFact>
          <PayerFact label={t('person.phone1')}>
            {payer.phone1 && <Phone phone={payer.phone1} />}
          </PayerFact>
          <PayerFact label={t('person.phone2')}>
            {payer.phone2 && <Phone phone={payer.phone2} />}
          </PayerFact>
        </dl>
      )}
    </Section>
  )
}

/**
 * Empty children show the "unknown" text instead. A parent with nameAlt null passes null here, so
 * all four labels stay and the grid keeps its shape whatever is missing.
 */
function PayerFact({ label, children }: { label: string; children: ReactNode }) {
  const { t } = useTranslation('people')
  return (
    <div className="min-w-0">
      <dt className="text-sm text-ink-2">{label}</dt>
      <dd className="flex font-medium">
        {children || <span className="font-normal text-ink-3">{t('family.payer.unknown')}</span>}
      </dd>
    </div>
  )
}
