import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { ImportPreview } from '../../../../shared/answers/import.ts'
import { namesOf } from '../../i18n/local-name.ts'
import { inUse } from '../catalogue/catalogue.ts'

/** A name of the file, and the item of the catalogue for which it stands. */
export interface ListedName {
  kind: 'offer' | 'group'
  name: string
  chosen: number | null
  /** The one item that bears the very same name. */
  proposed: number | null
  /** The item that was created for it. */
  created?: number
  /** Of a group, the earliest day on which the file has somebody start in it. */
  start: string | null
}

export function listedNames(
  {
    offerNames,
    groupNames,
    groupStarts,
  }: Pick<ImportPreview, 'offerNames' | 'groupNames' | 'groupStarts'>,
  { offers, groups }: Pick<Catalogue, 'offers' | 'groups'>,
): ListedName[] {
  const known = {
    offer: offers.filter(inUse).map((offer) => ({ id: offer.id, names: namesOf(offer) })),
    group: groups.filter(inUse).map(({ id, name }) => ({ id, names: [name] })),
  }
  const listed = (kind: ListedName['kind'], name: string, start: string | null): ListedName => {
    const [same, ...others] = known[kind].filter(({ names }) =>
      names.some((each) => each?.trim() === name.trim()),
    )
    const proposed = same && others.length === 0 ? same.id : null
    return { kind, name, chosen: proposed, proposed, start }
  }
  return [
    ...offerNames.map((name) => listed('offer', name, null)),
    ...groupNames.map((name, at) => listed('group', name, groupStarts[at] ?? null)),
  ]
}

/** What the names of one kind stand for, as the data process takes it. */
export const idsByName = (names: readonly ListedName[], kind: ListedName['kind']) =>
  Object.fromEntries(
    names.filter((each) => each.kind === kind).map(({ name, chosen }) => [name, chosen]),
  )
