/*
 * Lists the lessons planned for today with their time, name, teacher and room, and marks those
 * already noted. useTodaysSlots joins the timetable with the sessions of the day and gives slots
 * only when both are read without error. The catalogue comes along with them, to turn the ids in a
 * slot into names. A lesson not yet noted gets a button that leads to the sessions page.
 */
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { timeForInput } from '../../lib/typed-values.ts'
import { HomeCard } from './home-card.tsx'
import { useSlotName, useTodaysSlots } from './readings.ts'

/** Today's timetable, and which lessons are noted. */
export function SlotsToday() {
  const { t } = useTranslation('shell')
  const { slots, catalogue, error } = useTodaysSlots()
  // Gives the name of the lesson's offer, or the group's own name if the offer is not found.
  const nameOf = useSlotName(catalogue)
  return (
    <HomeCard title={t('home.today.title')} to="/sessions" link={t('nav.sessions')} error={error}>
      {slots &&
        (slots.length === 0 ? (
          <p className="px-4 py-3 text-ink-2">{t('home.sessions.none')}</p>
        ) : (
          <ul className="divide-y divide-row-line">
            {slots.map((planned) => {
              const { group, slot, teacherId, noted } = planned
              // The teacher is taken from the planned slot, not from the group. An id that matches
              // nobody in the catalogue ends in the "no teacher" text.
              const teacher = catalogue?.teachers.find(({ id }) => id === teacherId)
              // The key joins group and start, so a group planned twice in a day keeps two
              // distinct rows: group 7 at 540 and at 900 gives "7 540" and "7 900".
              return (
                <li
                  key={`${group.id} ${slot.startMin}`}
                  className="flex items-center gap-3 px-4 py-2"
                >
                  <Ltr className="font-semibold tabular-nums">{timeForInput(slot.startMin)}</Ltr>
                  <div className="min-w-0 flex-1">
                    <Bidi className="block cut font-medium">{nameOf(planned)}</Bidi>
                    <Pieces className="text-sm text-ink-2">
                      {teacher ? <Bidi>{teacher.name}</Bidi> : t('home.today.noTeacher')}
                      {group.room && <Bidi>{group.room}</Bidi>}
                    </Pieces>
                  </div>
                  {noted ? (
                    <StatusPill tone="ok">{t('home.today.noted')}</StatusPill>
                  ) : (
                    <Button asChild variant="outline" size="sm">
                      <Link to="/sessions">{t('home.today.note')}</Link>
                    </Button>
                  )}
                </li>
              )
            })}
          </ul>
        ))}
    </HomeCard>
  )
}
