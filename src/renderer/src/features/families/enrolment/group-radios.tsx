/*
 * Offers the groups of one subject or course as radio buttons, with a small card as the label of
 * each. The choice lives with the caller: `value` says which radio is checked, and a click reports
 * a group's id, or null for the entry that stands for no group. The same grid is returned bare, or
 * inside a fieldset when there is a caption.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { CatalogueGroup, CatalogueTeacher } from '../../../../../shared/answers/catalogue.ts'
import { Pieces } from '../../../components/pieces.tsx'
import { RadioField } from '../../../components/tick-fields.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import { Timetable } from '../timetable.tsx'

export interface GroupRadiosProps {
  /** Lists of one name share one choice. */
  name: string
  caption?: ReactNode
  groups: readonly CatalogueGroup[]
  teachers: readonly CatalogueTeacher[]
  /**
   * Null checks the `none` entry; where `none` isn't given, no radio is checked.
   */
  value: number | null
  onChange: (groupId: number | null) => void
  /** The label of a first choice that stands for no group. */
  none?: string
  /** Leaves only the group chosen, and none, to choose from. */
  full?: boolean
  /** Stands where there is no group. */
  empty?: string
  columns?: 2 | 3
  /** Follows the last group. */
  children?: ReactNode
}

export function GroupRadios({
  name,
  caption,
  groups,
  teachers,
  value,
  onChange,
  none,
  full = false,
  empty,
  columns = 3,
  children,
}: GroupRadiosProps) {
  // `full` disables the groups other than the chosen one but not the `none` entry, so a choice can
  // still be taken back. With group 10 chosen, 11 is disabled and 10 stays enabled.
  const choices = (
    <div
      className={`grid items-stretch gap-2 max-sm:grid-cols-1 ${columns === 3 ? 'grid-cols-3' : 'grid-cols-2'}`}
    >
      {none && (
        <RadioField
          name={name}
          value=""
          checked={value === null}
          onChange={() => onChange(null)}
          label={<span className="text-ink-2">{none}</span>}
        />
      )}
      {groups.map((group) => (
        <RadioField
          key={group.id}
          name={name}
          value={group.id}
          checked={value === group.id}
          disabled={full && value !== group.id}
          onChange={() => onChange(group.id)}
          label={<GroupCard group={group} teachers={teachers} />}
        />
      ))}
      {groups.length === 0 && empty && (
        <p className="col-span-full text-sm paragraph text-ink-2">{empty}</p>
      )}
      {children}
    </div>
  )
  // The legend names the radios as a set, which tells several lists apart when they stand one
  // below another.
  if (!caption) return choices
  return (
    <fieldset className="min-w-0">
      <legend className="mb-1 text-sm font-medium">
        <Bidi>{caption}</Bidi>
      </legend>
      {choices}
    </fieldset>
  )
}

interface GroupCardProps {
  group: CatalogueGroup
  teachers: readonly CatalogueTeacher[]
}

function GroupCard({ group, teachers }: GroupCardProps) {
  const { t } = useTranslation('people')
  const { name, slots, room, teacherId, attending } = group
  // Undefined for a group without a teacher, or with one that the list lacks. The card then leaves
  // the name out, and drops the whole line if there is no room either.
  const teacher = teachers.find(({ id }) => id === teacherId)
  return (
    <span className="flex flex-col text-sm text-ink-2">
      <span className="flex flex-wrap gap-x-2">
        <Bidi className="text-base font-semibold text-ink">{name}</Bidi>
        <Timetable slots={slots} />
      </span>
      {(teacher || room) && (
        <Pieces>
          {teacher && <Bidi>{teacher.name}</Bidi>}
          {room && <Bidi>{room}</Bidi>}
        </Pieces>
      )}
      <span>{t('enrol.attending', { count: attending })}</span>
    </span>
  )
}
