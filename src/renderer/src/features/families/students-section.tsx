/*
 * Lists the students of a family as cards, with a form above them for adding one. Only a payer of
 * kind 'family' gets the add button. After a save the form hands back the whole family, and
 * comparing it with the one in the props tells which student is new, so that the focus can go to
 * that card. An empty state stands in when there are no students and the form is closed.
 */
import { UserPlus, UserRound } from 'lucide-react'
import { useId, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Family } from '../../../../shared/answers/people.ts'
import { EmptyState, ErrorNote } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Count } from './count.tsx'
import { ADD_STUDENT, enrolFocus } from './focus-names.ts'
import { NewPerson } from './new-person.tsx'
import { NO_FIELDS } from './person.ts'
import { StudentCard } from './student-card.tsx'

export interface StudentsSectionProps {
  family: Family
  /**
   * Shown above the cards, which are drawn all the same.
   */
  catalogueError: unknown
  focusLater: (name: string) => void
}

export function StudentsSection({ family, catalogueError, focusLater }: StudentsSectionProps) {
  const { t } = useTranslation('people')
  const titleId = useId()
  const [adding, setAdding] = useState(false)
  const { payer, students } = family
  // Cancelling and saving both end here, and differ only in where the focus goes.
  const close = (focus: string) => {
    setAdding(false)
    focusLater(focus)
  }
  const goOnWithTheNewOne = (after: Family) => {
    // The answer doesn't say which student was added, so it is found by its id. With 3 and 5 known
    // and 3, 5 and 8 in the answer, the new one is 8. This needs students to be the list from
    // before the save.
    const known = new Set(students.map(({ id }) => id))
    const added = after.students.find(({ id }) => !known.has(id))
    // The new student's enrol button gets the focus, ready for the next step. If no new id is
    // found, the add button gets it.
    close(added ? enrolFocus(added.id) : ADD_STUDENT)
  }
  return (
    <section aria-labelledby={titleId} className="flex flex-col gap-3">
      <div className="flex min-h-7.5 items-center gap-2">
        <h2 id={titleId} className="text-lg">
          {t('family.students.title')}
        </h2>
        {students.length > 0 && <Count value={students.length} />}
        {payer.kind === 'family' && (
          <Button
            type="button"
            variant="outline"
            size="sm"
            className="ms-auto"
            data-focus={ADD_STUDENT}
            aria-expanded={adding}
            onClick={() => setAdding(true)}
          >
            <UserPlus />
            {t('family.students.add')}
          </Button>
        )}
      </div>
      <ErrorNote error={catalogueError} />
      {adding && (
        <Section title={t('family.students.newTitle')}>
          <NewPerson
            target={{ kind: 'child', payerId: payer.id }}
            values={NO_FIELDS}
            submitLabel={t('family.students.save')}
            onSaved={goOnWithTheNewOne}
            onCancel={() => close(ADD_STUDENT)}
          />
        </Section>
      )}
      {students.length === 0 && !adding && (
        <div className="rounded-xl bg-surface shadow-card">
          <EmptyState compact icon={<UserRound />} title={t('family.students.none')}>
            {t('family.students.noneHint')}
          </EmptyState>
        </div>
      )}
      {students.length > 0 && (
        <div className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,26rem),1fr))] items-start gap-4">
          {students.map((student) => (
            <StudentCard key={student.id} student={student} payer={payer} focusLater={focusLater} />
          ))}
        </div>
      )}
    </section>
  )
}
