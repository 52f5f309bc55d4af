/*
 * Writes out when a group meets, as weekdays with times, alone or in one line with the group's
 * name and room. Each meeting is a span that can't wrap, inside a row that can.
 */
import { useTranslation } from 'react-i18next'

import type { CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import type { Slot } from '../../../../shared/types/rules.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { timeForInput } from '../../lib/typed-values.ts'

/** When a group meets; a line breaks only between two meetings. */
export function Timetable({ slots }: { slots: readonly Slot[] }) {
  // The slots keep the order they come in, as nothing sorts them here, and their place in the list
  // is their key. An empty list leaves an empty row.
  const { t } = useTranslation('catalogue')
  return (
    <span className="inline-flex flex-wrap gap-x-2">
      {slots.map(({ weekday, startMin, endMin }, at) => (
        <span key={at} className="whitespace-nowrap">
          {t(`weekdaysShort.${weekday as 1}`)}{' '}
          <Ltr className="tabular-nums">
            {timeForInput(startMin)}–{timeForInput(endMin)}
          </Ltr>
        </span>
      ))}
    </span>
  )
}

/** A group in one line. */
export const GroupText = ({ group }: { group: CatalogueGroup }) => (
  <span className="inline-flex flex-wrap gap-x-2 text-ink-2">
    <Bidi className="font-medium text-ink">{group.name}</Bidi>
    <Timetable slots={group.slots} />
    {group.room && <Bidi>{group.room}</Bidi>}
  </span>
)
