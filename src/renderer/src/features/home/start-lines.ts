/*
 * Turns what is known of a centre into a checklist, with a link and a done mark for each step. The
 * steps for offers, groups, terms and families are judged from the catalogue on, and are left out
 * without it rather than shown as open. The step for drives hangs on the backups alone.
 */
import type { BackupStatus } from '../../../../shared/answers/backup.ts'
import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { UnpaidPayers } from '../../../../shared/answers/dues.ts'
import { isOpenOn } from '../catalogue/catalogue-index.ts'
import type { GroupsWithoutTerms } from '../teachers/missing-terms.ts'

/**
 * A price of 0 counts as a price; null doesn't.
 */
export const hasPricedOffer = ({ offers }: Catalogue) =>
  offers.some(({ archived, priceC }) => !archived && priceC !== null)

const openGroups = ({ groups, today }: Catalogue) =>
  groups.filter((group) => isOpenOn(group, today))

/**
 * A group without a teacher counts here, while the group step of startLines asks for a teacher
 * too.
 */
export const hasOpenGroup = (catalogue: Catalogue) => openGroups(catalogue).length > 0

export interface StartLine {
  id: 'offer' | 'group' | 'terms' | 'families' | 'usb'
  to: string
  done: boolean
}

/** Each is missing when it could not be read. */
export interface StartReadings {
  catalogue: Catalogue | undefined
  terms: GroupsWithoutTerms
  unpaid: UnpaidPayers | undefined
  backups: BackupStatus | undefined
}

/** One drive stays away from the centre while the other is plugged in. */
const DRIVES = 2

/** The first things that a new centre needs, as far as their state is known. */
export function startLines({ catalogue, terms, unpaid, backups }: StartReadings): StartLine[] {
  const lines: StartLine[] = []
  if (catalogue) {
    const isTaught = openGroups(catalogue).some(({ teacherId }) => teacherId !== null)
    lines.push(
      { id: 'offer', to: '/catalogue?tab=offers', done: hasPricedOffer(catalogue) },
      { id: 'group', to: '/catalogue?tab=groups', done: isTaught },
    )
    // An empty list passes this test, a missing one doesn't. Empty means done just when something
    // is taught; otherwise the step stays open and leads to the groups.
    if (terms.groups) {
      lines.push({
        id: 'terms',
        to: terms.anyTaught ? '/teacher-pay' : '/catalogue?tab=groups',
        done: terms.anyTaught && terms.groups.length === 0,
      })
    }
    // While the dues are unread, owing is 0 and attendance alone decides.
    const owing = unpaid ? unpaid.late.length + unpaid.dueSoon.length : 0
    const attended = catalogue.groups.some(({ attending }) => attending > 0)
    lines.push({ id: 'families', to: '/import', done: attended || owing > 0 })
  }
  if (backups) {
    lines.push({ id: 'usb', to: '/backups', done: backups.usbDrives.length >= DRIVES })
  }
  return lines
}
