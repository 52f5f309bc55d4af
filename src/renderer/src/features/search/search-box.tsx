/*
 * Draws the search field and its grouped results, and lets the arrow keys move a mark while the
 * focus stays in the field. Each change of the text goes through useFinding, which gives back one
 * flat list of entries. The place of an entry in that list is its identity here: the mark, the
 * option ids and the Enter key all use it. A pick leaves through onReceipt or onPage, and the
 * parent decides what follows.
 */
import { CalendarCheck, ReceiptText, UserPlus, Wallet } from 'lucide-react'
import { type KeyboardEvent, useId, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { ReceiptView } from '../../../../shared/answers/receipts.ts'
import { SEARCH_MAX } from '../../../../shared/types/limits.ts'
import { Avatar } from '../../components/avatar.tsx'
import {
  FinderField,
  FinderKeys,
  FinderOption,
  type FinderOptionProps,
} from '../../components/finder.tsx'
import { KindMark } from '../../components/kind-mark.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { Skeleton } from '../../components/ui/skeleton.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { FamilyOption } from '../families/family-option.tsx'
import { ReceiptState } from '../payments/receipt/receipt-details.tsx'
import { ACTIONS, type Entry } from './entries.ts'
import { useFinding } from './finding.ts'

export interface SearchBoxProps {
  /**
   * Gets the whole receipt rather than its id, so the parent can use it without reading it again.
   */
  onReceipt: (receipt: ReceiptView) => void
  onPage: (address: string) => void
}

export function SearchBox({ onReceipt, onPage }: SearchBoxProps) {
  const { t } = useTranslation('shell')
  const [typed, setTyped] = useState('')
  const { entries, key, isBusy, isWaiting, nothing } = useFinding(typed)
  const [marked, setMarked] = useState({ key, at: 0 })
  // A mark counts only for the result it was set on. When the key changes, the first entry is
  // marked again in that same render, with no effect to reset it.
  const at = marked.key === key ? marked.at : 0
  // Keeps the mark inside the list without wrapping: with five entries, 5 becomes 4 and -1 becomes
  // 0.
  const mark = (next: number) =>
    setMarked({ key, at: Math.max(0, Math.min(next, entries.length - 1)) })
  const listId = useId()
  const idOf = (place: number) => `${listId}-${place}`

  // A student has no address of its own here: picking one opens the page of the family it was
  // found in.
  const pick = (entry: Entry) => {
    if (entry.group === 'receipts') onReceipt(entry.receipt)
    else if (entry.group === 'actions') onPage(ACTIONS[entry.action])
    else onPage(`/families/${entry.hit.payer.id}`)
  }
  // Home and End move the mark only with Ctrl. Without it they fall to the return, like other
  // keys, and keep their usual effect in the field.
  const onKeyDown = (event: KeyboardEvent) => {
    const { key: pressed, ctrlKey, repeat } = event
    if (pressed === 'ArrowDown') mark(at + 1)
    else if (pressed === 'ArrowUp') mark(at - 1)
    else if (pressed === 'Home' && ctrlKey) mark(0)
    else if (pressed === 'End' && ctrlKey) mark(entries.length - 1)
    else if (pressed !== 'Enter') return
    else if (!isBusy && !repeat) pick(entries[at]!)
    // Reached by Enter even when nothing was picked. While busy the entries may belong to the text
    // before, and a held key would pick again and again, so such presses are swallowed.
    event.preventDefault()
  }

  // Places are given before grouping, so they run on across the groups: after two receipts at 0
  // and 1, the first family is 2. The map keeps the order in which groups first appear, so the
  // screen follows the arrow keys.
  const groups = Map.groupBy(
    entries.map((entry, place) => ({ entry, place })),
    ({ entry }) => entry.group,
  )
  return (
    <>
      <FinderField
        listId={listId}
        markedId={idOf(at)}
        aria-label={t('palette.hint')}
        placeholder={t('palette.hint')}
        maxLength={SEARCH_MAX}
        value={typed}
        onChange={({ target }) => setTyped(target.value)}
        onKeyDown={onKeyDown}
      />
      <div className="max-h-95 overflow-y-auto p-1">
        {isWaiting && (
          <div className="flex flex-col gap-2.5 p-3">
            <Skeleton className="w-3/5" />
            <Skeleton className="w-2/5" />
          </div>
        )}
        {nothing && (
          <p role="status" className="px-3 py-2 text-ink-2">
            {t(`palette.${nothing}`)}
          </p>
        )}
        <div id={listId} role="listbox" aria-label={t('palette.results')} aria-busy={isBusy}>
          {[...groups].map(([group, inGroup]) => (
            <ul key={group} role="group" aria-label={t(`palette.${group}`)}>
              <li aria-hidden data-slot="menu-label">
                {t(`palette.${group}`)}
              </li>
              {inGroup.map(({ entry, place }) => (
                <EntryOption
                  key={place}
                  id={idOf(place)}
                  entry={entry}
                  marked={place === at}
                  onMark={() => mark(place)}
                  onPick={() => pick(entry)}
                />
              ))}
            </ul>
          ))}
        </div>
      </div>
      <FinderKeys enter={t('palette.open')} />
    </>
  )
}

/**
 * The mark and the handlers come from the list, so an option doesn't know its own place.
 */
type EntryOptionProps = Pick<FinderOptionProps, 'id' | 'marked' | 'onMark' | 'onPick'> & {
  entry: Entry
}

function EntryOption({ entry, ...option }: EntryOptionProps) {
  const { t } = useTranslation('shell')
  switch (entry.group) {
    case 'receipts': {
      // A valid receipt gets the ok tone and no state label. Any other status is muted and spelled
      // out.
      const { number, payer, paidOn, totalC, status } = entry.receipt
      return (
        <FinderOption
          {...option}
          picture={
            <KindMark tone={status === 'valid' ? 'ok' : 'mute'}>
              <ReceiptText />
            </KindMark>
          }
          title={<Ltr className="tabular-nums">{number}</Ltr>}
          sub={
            <Pieces>
              <Bidi>{payer.name}</Bidi>
              <Day date={paidOn} />
              <Money centimes={totalC} />
            </Pieces>
          }
          state={status !== 'valid' && <ReceiptState status={status} />}
        />
      )
    }
    case 'families':
      return <FamilyOption {...option} hit={entry.hit} />
    // The payer's name stands below, as it tells apart students of the same name and is the family
    // that a pick opens.
    case 'students':
      return (
        <FinderOption
          {...option}
          picture={<Avatar name={entry.student.name} tone="gray" />}
          title={<Bidi>{entry.student.name}</Bidi>}
          sub={<Bidi>{entry.hit.payer.name}</Bidi>}
        />
      )
    case 'actions': {
      const Icon = ACTION_ICONS[entry.action]
      return (
        <FinderOption
          {...option}
          picture={
            <KindMark tone="info">
              <Icon />
            </KindMark>
          }
          title={t(`palette.${entry.action}`)}
        />
      )
    }
  }
}

/**
 * Needs one icon for each key of ACTIONS. The same key also picks the title, so a new action needs
 * an address, an icon and a text.
 */
const ACTION_ICONS = { newFamily: UserPlus, closeDay: Wallet, session: CalendarCheck }
