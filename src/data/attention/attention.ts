import type { AttentionList } from '../../shared/answers/attention.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { excusedBackups } from '../backup/excused.ts'
import { chainHead } from '../chain.ts'
import type { DataModule } from '../module.ts'
import type { Service } from '../service.ts'
import { overpaidTeachers } from '../teachers/ledger.ts'
import { daysOf } from './days.ts'
import { attentionItems } from './items.ts'

/** What happened while the owner was away, read from the records each time. Only the mark is stored. */
export const attentionModule = {
  name: 'attention',
  handlers: {
    'attention.list': listAttention,
    'attention.markSeen': markSeen,
  },
  // Next to the chain's verification it is hardly felt. Later, the first look at the list would wait.
  onOpen: ({ db, chain }) => {
    if (chain.ok) daysOf(db)
  },
} satisfies DataModule

function listAttention({ from, to }: Input<'attention.list'>, ctx: Service): AttentionList {
  if (from > to) throw new AppFailure('invalid_input')
  const seen = lastSeenSeq(ctx)
  return {
    from,
    to,
    items: attentionItems(ctx.db, (day) => from <= day && day <= to),
    lastSeenSeq: seen,
    oldestUnseenDay: oldestUnseenDay(ctx, seen),
    excusedBackups: excusedBackups(ctx),
    overpaidTeachers: overpaidTeachers(ctx.db),
  }
}

/** Whatever the owner was not shown stays new: the mark stops before the first such item. */
function markSeen({ upToSeq, from, to }: Input<'attention.markSeen'>, ctx: Service): {} {
  const seen = lastSeenSeq(ctx)
  const target = Math.min(upToSeq, chainHead(ctx.db).seq)
  if (target <= seen) return {}
  const wasShown = (day: string) => !from || !to || (from <= day && day <= to)
  const unseen = { first: seen + 1, last: target }
  const hidden = attentionItems(ctx.db, (day) => !wasShown(day), unseen).at(-1)
  ctx.setSetting(LAST_SEEN_SEQ, hidden ? hidden.seq - 1 : target)
  return {}
}

const LAST_SEEN_SEQ = 'attention.lastSeenSeq'

/** The last entry that the owner has seen; 0 before the first. */
function lastSeenSeq(ctx: Service): number {
  const seq = ctx.getSetting<unknown>(LAST_SEEN_SEQ, 0)
  return typeof seq === 'number' && Number.isSafeInteger(seq) && seq > 0 ? seq : 0
}

const oldestUnseenDay = ({ db }: Service, seen: number) =>
  db.get<{ day: string }>('SELECT biz_date AS day FROM event WHERE seq > ? ORDER BY seq LIMIT 1', [
    seen,
  ])?.day ?? null
