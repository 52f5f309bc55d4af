/*
 * Shows a list of groups for each subject and writes the choice back into the form as a map from
 * subject id to group id. The lists hold the groups open on the start date, so they are empty
 * while that date can't be read. A group can also be created on the spot from a list; it is then
 * chosen as if its radio had been clicked, unless the choice is already full.
 */
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import { isIsoDate } from '../../../../../shared/dates.ts'
import { partsOf } from '../../../../../shared/offers.ts'
import { isPackKind } from '../../../../../shared/types/limits.ts'
import { useLocalName } from '../../../i18n/local-name.ts'
import { openGroupsOf } from '../../catalogue/catalogue-index.ts'
import { NewEntry, useOnTheSpot, WhoAdds } from '../../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../../catalogue/spot-dialog.tsx'
import type { Surroundings, Typed } from './enrolment-form.ts'
import { GroupRadios } from './group-radios.tsx'
import { ProblemNote } from './problem-note.tsx'
import { type EnrolmentProblem, subjectsOf, teacherFrom } from './rules.ts'

export interface GroupsPartProps {
  offer: CatalogueOffer
  typed: Typed
  onChange: (typed: Typed) => void
  surroundings: Surroundings
  problem: EnrolmentProblem | undefined
}

/** The group of a subject or a course, or one for each subject of a pack. */
export function GroupsPart({ offer, typed, onChange, surroundings, problem }: GroupsPartProps) {
  const { t } = useTranslation('people')
  const localName = useLocalName()
  // Keeps the search for a radio to focus within this part of the form.
  const area = useRef<HTMLDivElement>(null)
  const { index, isAdmin, today } = surroundings
  const { startDate, groups: chosen } = typed
  const ofPack = isPackKind(offer.kind)
  const isChoice = offer.kind === 'pack_choice'
  const parts = partsOf(offer)
  const subjects = subjectsOf(index, offer)
  // A pack that lets 2 subjects be chosen is full once the map holds 2 groups. The other subjects
  // then have their groups disabled until a choice is taken back.
  const isFull = isChoice && chosen.size >= parts

  // Null removes the subject from the map instead of storing null, so `chosen.size` counts real
  // choices and can be compared with `parts`.
  const choose = (subjectId: number, groupId: number | null) => {
    // The map belongs to the caller's form and is read-only here, so the change goes into a copy.
    const groups = new Map(chosen)
    if (groupId === null) groups.delete(subjectId)
    else groups.set(subjectId, groupId)
    onChange({ ...typed, groups })
  }
  const newGroup = useOnTheSpot(
    { kind: 'group' },
    {
      select: (id) => {
        // The index tells which subject the new group belongs to; an id that it doesn't hold
        // selects nothing.
        const subjectId = index.groups.get(id)?.offerId
        // In a full choice, a group for a further subject would be one too many and is left
        // unchosen. A group for a subject already chosen replaces the earlier one, as the count
        // stays the same.
        if (subjectId && !(isFull && !chosen.has(subjectId))) choose(subjectId, id)
      },
      focus: (id) => {
        // The new group's radio may be disabled, as in a full choice, or absent. The focus then
        // falls to the first enabled input of this part.
        const radio = area.current?.querySelector<HTMLElement>(`input[value="${id}"]:enabled`)
        const other = area.current?.querySelector<HTMLElement>('input:enabled')
        const element = radio ?? other
        element?.focus()
      },
    },
  )
  const none = isChoice ? t('enrol.notChosen') : t('enrol.later')
  return (
    <div ref={area} data-groups className="flex flex-col gap-3">
      {ofPack && (
        <p className="flex flex-wrap justify-between gap-x-4 text-sm text-ink-2">
          {isChoice ? t('enrol.chooseHint', { count: parts }) : t('enrol.packHint')}
          {isChoice && (
            <span role="status" className="font-medium text-ink">
              {t('enrol.chosen', { chosen: chosen.size, n: parts })}
            </span>
          )}
        </p>
      )}
      {subjects.map((subject) => {
        const groups = isIsoDate(startDate) ? openGroupsOf(index, subject.id, startDate) : []
        return (
          <GroupRadios
            key={subject.id}
            name={`group-${subject.id}`}
            caption={ofPack ? localName(subject) : t('enrol.group')}
            groups={groups}
            teachers={index.catalogue.teachers}
            value={chosen.get(subject.id) ?? null}
            onChange={(groupId) => choose(subject.id, groupId)}
            none={ofPack ? none : undefined}
            full={isFull}
            empty={ofPack ? undefined : t('enrol.noOpenGroup')}
          >
            <NewEntry
              spot={newGroup}
              other={{
                kind: 'group',
                offerId: subject.id,
                ...teacherFrom({ isAdmin, date: startDate, today }),
              }}
            />
            {groups.length === 0 && <WhoAdds spot={newGroup} />}
          </GroupRadios>
        )
      })}
      <ProblemNote problem={problem} field="groups" />
      <SpotDialog spot={newGroup} />
    </div>
  )
}
