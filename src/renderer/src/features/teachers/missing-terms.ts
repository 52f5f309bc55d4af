import { useQueries } from '@tanstack/react-query'

import type {
  Catalogue,
  CatalogueGroup,
  CatalogueTeacher,
} from '../../../../shared/answers/catalogue.ts'
import type { PayTerm } from '../../../../shared/answers/teachers.ts'
import { isOpenOn } from '../catalogue/catalogue-index.ts'
import { termsReading } from './teacher-readings.ts'

export interface GroupWithoutTerms {
  group: CatalogueGroup
  teacher: CatalogueTeacher
}

export interface GroupsWithoutTerms {
  /** Missing until the terms of every teacher concerned are read. */
  groups?: GroupWithoutTerms[]
  /** A group has lessons and a teacher today. */
  anyTaught: boolean
  error: unknown
}

/** The groups that earn their teacher nothing, as nobody has said yet how they are paid. */
export function useGroupsWithoutTerms(catalogue: Catalogue | undefined): GroupsWithoutTerms {
  const teacherIds = catalogue ? teachersToday(catalogue) : []
  const readings = useQueries({ queries: teacherIds.map(termsReading) })

  const anyTaught = teacherIds.length > 0
  const error = readings.find((read) => read.error)?.error
  const terms = readings.flatMap(({ data }) => data ?? [])
  if (!catalogue || error || readings.some(({ data }) => !data)) return { anyTaught, error }
  return { anyTaught, error, groups: groupsWithoutTerms(catalogue, terms) }
}

const taughtToday = ({ groups, today }: Catalogue) =>
  groups.filter((group) => group.teacherId !== null && isOpenOn(group, today))

const teachersToday = (catalogue: Catalogue) =>
  [...new Set(taughtToday(catalogue).map(({ teacherId }) => teacherId!))].toSorted((a, b) => a - b)

/** A term that is past, to come or ended by another also shows that somebody has thought of it. */
export function groupsWithoutTerms(
  catalogue: Catalogue,
  terms: readonly PayTerm[],
): GroupWithoutTerms[] {
  const paidByTheMonth = new Set(
    terms
      .filter(({ groupId, mode, inForce }) => groupId === null && mode === 'monthly' && inForce)
      .map(({ teacherId }) => teacherId),
  )
  return taughtToday(catalogue).flatMap((group) => {
    const teacher = catalogue.teachers.find(({ id }) => id === group.teacherId)
    if (!teacher || paidByTheMonth.has(teacher.id)) return []
    const isSettled = terms.some(
      ({ teacherId, groupId }) => teacherId === teacher.id && groupId === group.id,
    )
    return isSettled ? [] : [{ group, teacher }]
  })
}
