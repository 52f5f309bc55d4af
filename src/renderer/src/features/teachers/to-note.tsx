import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { Button } from '../../components/ui/button.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { timeForInput } from '../../lib/typed-values.ts'
import { type DaySlot, slotsOfDay } from './group-days.ts'
import { useGroupParts } from './group-names.ts'
import { GroupCode } from './session-text.tsx'
import { useSessions } from './teacher-readings.ts'

interface ToNoteProps {
  catalogue: Catalogue
  today: string
  isPicked: (slot: DaySlot) => boolean
  onPick: (slot: DaySlot) => void
}

/** What the timetable plans today and nobody has noted yet. */
export function ToNote({ catalogue, today, isPicked, onPick }: ToNoteProps) {
  const { t } = useTranslation('teachers')
  const partsOf = useGroupParts(catalogue)
  const { data: sessions } = useSessions({ from: today, to: today, groupId: null })
  const open = sessions ? slotsOfDay(catalogue, today, sessions).filter(({ noted }) => !noted) : []
  if (open.length === 0) return null
  return (
    <div className="flex flex-wrap items-center gap-2">
      <span className="text-sm text-ink-2">{t('sessions.record.todo')}</span>
      <ul aria-label={t('sessions.record.todo')} className="contents">
        {open.map((planned) => {
          const { group, slot } = planned
          const [name, offer] = partsOf(group)
          return (
            <li key={`${group.id} ${slot.startMin}`}>
              <Button
                type="button"
                variant="outline"
                size="sm"
                aria-pressed={isPicked(planned)}
                className="aria-pressed:border-primary aria-pressed:bg-chosen"
                onClick={() => onPick(planned)}
              >
                <GroupCode name={name} />
                {offer && <Bidi>{offer}</Bidi>}
                <Ltr className="text-ink-2 tabular-nums">{timeForInput(slot.startMin)}</Ltr>
              </Button>
            </li>
          )
        })}
      </ul>
    </div>
  )
}
