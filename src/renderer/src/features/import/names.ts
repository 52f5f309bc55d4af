import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { ImportPreview } from '../../../../shared/answers/import.ts'
import { namesOf } from '../catalogue/names.ts'

/** A name of the file, and the item of the catalogue for which it stands. */
export interface FileName {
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

export function fileNamesOf(
  {
    offerNames,
    groupNames,
    groupStarts,
  }: Pick<ImportPreview, 'offerNames' | 'groupNames' | 'groupStarts'>,
  { offers, groups }: Pick<Catalogue, 'offers' | 'groups'>,
): FileName[] {
  const known = {
    offer: offers.filter(inUse).map((offer) => ({ id: offer.id, names: namesOf(offer) })),
    group: groups.filter(inUse).map(({ id, name }) => ({ id, names: [name] })),
  }
  const fileName = (kind: FileName['kind'], name: string, start: string | null): FileName => {
    const [same, ...others] = known[kind].filter(({ names }) =>
      names.some((each) => each?.trim() === name.trim()),
    )
    const proposed = same && others.length === 0 ? same.id : null
    return { kind, name, chosen: proposed, proposed, start }
  }
  return [
    ...offerNames.map((name) => fileName('offer', name, null)),
    ...groupNames.map((name, at) => fileName('group', name, groupStarts[at] ?? null)),
  ]
}

export const inUse = ({ archived }: { archived: boolean }) => !archived

/** What the names of one kind stand for, as the data process takes it. */
export const idsByName = (names: readonly FileName[], kind: FileName['kind']) =>
  Object.fromEntries(
    names.filter((each) => each.kind === kind).map(({ name, chosen }) => [name, chosen]),
  )
