/*
 * Asks for the single reason that goes with the import when agreed prices lie below the list
 * price. With no usable reason the alert offers just a button to create one; otherwise a select
 * lists them by name, with a further entry that opens the same dialog. An existing and a newly
 * created reason both reach the parent through onChoose, and the parent holds the choice.
 */
import { MessageSquareText, Plus } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { ErrorNote } from '../../components/notes.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { inUse } from '../catalogue/catalogue.ts'
import { isNewEntry, NewOption, useOnTheSpot } from '../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../catalogue/spot-dialog.tsx'

export interface PriceReasonProps {
  catalogue: Catalogue
  chosen: number | null
  error: unknown
  onChoose: (reasonId: number | null) => void
}

/** One reason for every agreed price below the list price. */
export function PriceReason({ catalogue, chosen, error, onChoose }: PriceReasonProps) {
  const { t } = useTranslation('import')
  const nameOf = useLocalName()
  const byName = useByName()
  const list = useRef<HTMLSelectElement>(null)
  // An archived reason or one for another use does not count, so a catalogue with only such
  // reasons shows the create button.
  const reasons = catalogue.reasons.filter((reason) => reason.use === 'price' && inUse(reason))
  // A created reason goes to onChoose like a picked one. The select exists only when there is a
  // usable reason; without it list.current is null and the focus call does nothing.
  const spot = useOnTheSpot(
    { kind: 'reason', use: 'price' },
    { select: onChoose, focus: () => list.current?.focus() },
  )
  return (
    <Alert variant={reasons.length === 0 ? 'destructive' : 'warn'} role="note">
      <MessageSquareText />
      {reasons.length === 0 ? (
        <>
          <p className="mb-2 paragraph">{t('preview.reason.none')}</p>
          <Button
            type="button"
            variant="outline"
            className="justify-self-start"
            onClick={() => spot.start()}
          >
            <Plus />
            {t('preview.reason.create')}
          </Button>
        </>
      ) : (
        <div className="max-w-80">
          <SelectField
            ref={list}
            label={t('preview.reason.label')}
            hint={t('preview.reason.hint')}
            value={chosen ?? ''}
            onChange={({ target: { value } }) => {
              // The entry for a new reason is no id, so it must be caught before Number; the empty
              // option gives 0 and thus null.
              if (isNewEntry(value)) spot.start()
              else onChoose(Number(value) || null)
            }}
          >
            <option value="">{t('preview.reason.choose')}</option>
            {byName(reasons, nameOf).map((reason) => (
              <option key={reason.id} value={reason.id}>
                {nameOf(reason)}
              </option>
            ))}
            <NewOption spot={spot} />
          </SelectField>
        </div>
      )}
      <ErrorNote error={error} />
      <SpotDialog spot={spot} />
    </Alert>
  )
}
