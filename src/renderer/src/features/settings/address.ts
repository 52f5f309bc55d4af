/** In the order of the menu. */
export const GROUPS = ['centre', 'receipts', 'months', 'accounts'] as const
export type GroupId = (typeof GROUPS)[number]

/** What an address may name: a group, or one section of it. */
const GROUP_OF = {
  centre: 'centre',
  receipts: 'receipts',
  printers: 'receipts',
  months: 'months',
  billing: 'months',
  payments: 'months',
  reminders: 'months',
  accounts: 'accounts',
  lock: 'accounts',
} as const satisfies Record<string, GroupId>
export type SectionId = keyof typeof GROUP_OF

export const sectionPath = (id: SectionId) => `/settings?section=${id}`

/** The secretary has her own password to change, and nothing else. */
export const groupsFor = (isAdmin: boolean): readonly GroupId[] => (isAdmin ? GROUPS : ['accounts'])

/** The group that an address shows: the one asked for, if that person has it. */
export function groupOf(search: string, isAdmin: boolean): GroupId {
  const groups = groupsFor(isAdmin)
  const asked = askedIn(search)
  return groups.find((id) => asked && id === GROUP_OF[asked]) ?? groups[0]!
}

/** The section to bring into view; none for a whole group. */
export function sectionOf(search: string): SectionId | undefined {
  const asked = askedIn(search)
  return GROUPS.some((id) => id === asked) ? undefined : asked
}

function askedIn(search: string): SectionId | undefined {
  const asked = new URLSearchParams(search).get('section')
  return asked !== null && Object.hasOwn(GROUP_OF, asked) ? (asked as SectionId) : undefined
}
