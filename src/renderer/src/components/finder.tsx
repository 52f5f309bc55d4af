/*
 * Draws the parts of a search dialog: the input, the rows of its result list and a line of key
 * hints. The state stays with the caller, which says which entry is marked and passes the same id
 * to that row and to the field, so that a screen reader follows the mark while the input keeps the
 * focus. Rows only report pointer movement and clicks; nothing here handles the arrow keys, Enter
 * or Escape.
 */
import { Search } from 'lucide-react'
import { type ComponentProps, type ReactNode, useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'

import { EnterKey } from './enter-key.tsx'
import { Input } from './ui/input.tsx'
import { Kbd } from './ui/kbd.tsx'

// A dialog that finds something as it is typed: the field keeps the focus, and keys mark an entry of
// the list under it.

export interface FinderFieldProps extends ComponentProps<'input'> {
  /**
   * The id of the element that holds the options, which the caller renders itself.
   */
  listId: string
  /** The id of the marked entry, if there is any. */
  markedId: string | undefined
}

export function FinderField({ listId, markedId, ...props }: FinderFieldProps) {
  const { t } = useTranslation('shell')
  return (
    <div className="flex items-center gap-3 border-b border-line px-4 py-2 transition-colors focus-within:border-primary">
      <Search aria-hidden className="shrink-0 text-ink-2" />
      <Input
        role="combobox"
        dir="auto"
        className="border-0 px-0 focus-visible:shadow-none"
        aria-expanded={markedId !== undefined}
        aria-controls={listId}
        aria-activedescendant={markedId}
        autoComplete="off"
        spellCheck={false}
        {...props}
      />
      <Kbd aria-hidden>{t('keys.escape')}</Kbd>
    </div>
  )
}

export interface FinderOptionProps {
  id: string
  marked: boolean
  /**
   * Called at each pointer move over the row, even when it is already marked, so a repeat must do
   * no harm.
   */
  onMark: () => void
  onPick: () => void
  picture: ReactNode
  title: ReactNode
  /** A second line. */
  sub?: ReactNode
  /** A state, after them. */
  state?: ReactNode
}

export function FinderOption({
  id,
  marked,
  onMark,
  onPick,
  picture,
  title,
  sub,
  state,
}: FinderOptionProps) {
  const row = useRef<HTMLLIElement>(null)
  // The focus never reaches the row, so the browser won't scroll to it by itself. With 'nearest',
  // a row already in full view stays where it is, and marking by pointer doesn't make the list
  // jump.
  useEffect(() => {
    if (marked) row.current?.scrollIntoView({ block: 'nearest' })
  }, [marked])
  return (
    <li
      ref={row}
      id={id}
      role="option"
      aria-selected={marked}
      className="flex cursor-pointer items-center gap-3 rounded-md px-3 py-2 aria-selected:bg-canvas"
      onPointerMove={onMark}
      onClick={onPick}
    >
      <span className="grid w-8 shrink-0 place-items-center">{picture}</span>
      <div className="min-w-0 flex-1">
        <div className="font-semibold">{title}</div>
        {sub && <div className="text-sm text-ink-2">{sub}</div>}
      </div>
      {state}
      {marked && <EnterKey />}
    </li>
  )
}

/** What the keys do, under the list. */
export function FinderKeys({ enter }: { enter: ReactNode }) {
  const { t } = useTranslation('shell')
  return (
    <p
      aria-hidden
      className="flex items-center gap-1.5 border-t border-line bg-sunken px-4 py-2 text-sm text-ink-2"
    >
      <Kbd>↑</Kbd>
      <Kbd>↓</Kbd>
      {t('keys.move')}
      <span className="ms-3">
        <EnterKey />
      </span>
      {enter}
      <span className="ms-3">
        <Kbd>{t('keys.escape')}</Kbd>
      </span>
      {t('keys.close')}
    </p>
  )
}
