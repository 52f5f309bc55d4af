import { useTranslation } from 'react-i18next'

import type { AttentionItem } from '../../../../shared/answers/attention.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { KindMark } from '../../components/kind-mark.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Person } from '../../components/values.tsx'
import { instantParts } from '../../i18n/formats.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import { timeIn } from '../cash/when.tsx'
import { ItemFacts } from './item-facts.tsx'
import { ItemLinks, type ItemLinksProps } from './item-links.tsx'
import { type ItemProps, ItemSentence } from './item-sentence.tsx'
import { KINDS } from './kinds.ts'

/**
 * An item in full: what happened, what to do about it, the facts and where to look further. A year
 * of them may be listed at once, so only those near the screen are laid out.
 */
export function AttentionEntry({ isNew, ...props }: ItemLinksProps & { isNew: boolean }) {
  const { t } = useTranslation('attention')
  const { item } = props
  const { kind, atMs, onDate } = item
  return (
    <li className="flex gap-3 px-4 py-3 [contain-intrinsic-size:auto_95px] [content-visibility:auto]">
      {/* A day may be open past midnight: the date then takes a line of its own. */}
      <bdi dir="ltr" className="max-w-17 min-w-10 pt-1 text-sm text-ink-2 tabular-nums">
        {timeIn({ atMs, bizDate: onDate, year: true })}
      </bdi>
      <Mark kind={kind} />
      <div className="flex min-w-0 flex-1 flex-col gap-1">
        <div className="flex items-start gap-3">
          <ItemSentence {...props} className="flex-1 pt-1 font-semibold" />
          {isNew && <StatusPill tone="attn">{t('new')}</StatusPill>}
        </div>
        <p className="text-sm paragraph text-ink-2">
          <b className="font-semibold">{t('todoLabel')}</b> {t(`todo.${kind}`)}
        </p>
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-sm">
          <ItemFacts {...props} />
          <span>{writerOf(item)}</span>
          <span className="ms-auto flex flex-wrap gap-x-4">
            <ItemLinks {...props} />
          </span>
        </div>
      </div>
    </li>
  )
}

/** An item in two lines, each cut where it is too long. */
export function ShortEntry({ isNew, ...props }: ItemProps & { isNew: boolean }) {
  const { t } = useTranslation('attention')
  const { kind, atMs, onDate } = props.item
  return (
    <li className="flex items-center gap-3 px-4 py-2">
      <Mark kind={kind} />
      <div className="min-w-0 flex-1">
        <ItemSentence {...props} className="*:*:inline-block *:block *:cut" />
        <Pieces className="text-xs text-ink-2">
          {writerOf(props.item)}
          <Ltr className="tabular-nums">
            {formatDate(onDate)} {instantParts(atMs).time}
          </Ltr>
        </Pieces>
      </div>
      {isNew && <StatusPill tone="attn">{t('new')}</StatusPill>}
    </li>
  )
}

const writerOf = ({ byName, byRole }: AttentionItem) =>
  byName && byRole && <Person user={{ name: byName, role: byRole }} />

function Mark({ kind }: Pick<AttentionItem, 'kind'>) {
  const { Icon, tone } = KINDS[kind]
  return (
    <KindMark tone={tone}>
      <Icon />
    </KindMark>
  )
}
