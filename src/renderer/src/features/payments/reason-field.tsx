import { useRef, useState } from 'react'

import type { ReasonUse } from '../../../../shared/types/limits.ts'
import { SelectField } from '../../components/select-field.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { isNewEntry, NewOption, useOnTheSpot } from '../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../catalogue/spot-dialog.tsx'

/** The reason of a correction, out of the centre's own list for that use. */
export function useReason(use: ReasonUse) {
  const { data, error } = useCatalogue()
  const [chosen, choose] = useState<number | null>(null)
  const offered = (data?.reasons ?? []).filter((reason) => reason.use === use && !reason.archived)
  // The list may have been read again since: what it no longer holds is no longer chosen.
  const id = offered.find((reason) => reason.id === chosen)?.id ?? null
  return { use, offered, id, choose, error }
}

export interface ReasonFieldProps {
  reason: ReturnType<typeof useReason>
  label: string
  /** The first entry, which chooses none. */
  none: string
}

export function ReasonField({ reason, label, none }: ReasonFieldProps) {
  const nameOf = useLocalName()
  const list = useRef<HTMLSelectElement>(null)
  const spot = useOnTheSpot(
    { kind: 'reason', use: reason.use },
    { select: reason.choose, focus: () => list.current?.focus() },
  )
  return (
    <>
      <SelectField
        ref={list}
        name="reason"
        label={label}
        value={reason.id ?? ''}
        onChange={({ target: { value } }) => {
          if (isNewEntry(value)) spot.start()
          else reason.choose(Number(value) || null)
        }}
      >
        <option value="">{none}</option>
        {reason.offered.map((each) => (
          <option key={each.id} value={each.id}>
            {nameOf(each)}
          </option>
        ))}
        <NewOption spot={spot} />
      </SelectField>
      <SpotDialog spot={spot} />
    </>
  )
}
