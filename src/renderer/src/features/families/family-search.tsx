/*
 * Searches families while a name or phone is typed, and lets the keyboard go from the box to the
 * results and back. The typed text settles after a delay, or at once when asked, and only the
 * settled text becomes the query. The typed text also goes to the dialog that creates a payer, so
 * a search in vain need not be typed again. Two refs, to the box and to the list, carry the focus
 * between them.
 */
import { Plus, Search, X } from 'lucide-react'
import { type KeyboardEvent, useId, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'

import { SEARCH_MAX } from '../../../../shared/types/limits.ts'
import { EmptyState } from '../../components/notes.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Input } from '../../components/ui/input.tsx'
import { Kbd } from '../../components/ui/kbd.tsx'
import { usePageShortcut } from '../../lib/shortcut.ts'
import { useSettled } from '../../lib/use-settled.ts'
import { FamilyHits } from './family-hits.tsx'
import { NewPayerDialog, type PayerKind } from './new-payer-dialog.tsx'
import { SEARCH_DELAY_MS, searchQueryOf, useSearch } from './search.ts'

/** Finds a family as its name or phone is typed, or starts a new one with what was typed. */
export function FamilySearch() {
  const { t } = useTranslation('people')
  const navigate = useNavigate()
  const [typed, setTyped] = useState('')
  // Calling settle skips the delay, which Enter and clearing rely on.
  const [settled, settle] = useSettled(typed, SEARCH_DELAY_MS)
  const query = searchQueryOf(settled)
  const [adding, setAdding] = useState(false)
  // Kept apart from adding, so that closing the dialog leaves the kind as it was and the focus can
  // still return to the matching button.
  const [kind, setKind] = useState<PayerKind>('family')
  const hintId = useId()
  const box = useRef<HTMLInputElement>(null)
  const list = useRef<HTMLUListElement>(null)
  // The keys must be those of PayerKind, since buttons[kind] picks the element that gets the focus
  // when the dialog closes.
  const buttons = {
    family: useRef<HTMLButtonElement>(null),
    adult: useRef<HTMLButtonElement>(null),
  }

  const search = useSearch(query)
  // Empty for an empty query, whatever data the search may still hold, so the keys cannot open a
  // family that is not on the screen.
  const hits = (query !== '' && search.data) || []
  // True only when the hits answer what stands in the box: the settled query equals the typed one,
  // and the data is not a placeholder. With "abc" settled and "abcd" just typed it is false, so
  // Enter does not open the first hit for "abc".
  const isSettled = query === searchQueryOf(typed) && !search.isPlaceholderData

  const add = (asked: PayerKind) => {
    setKind(asked)
    setAdding(true)
  }
  usePageShortcut('n', () => add('family'))

  // The empty text is settled at once, else the old results would stay until the delay is over.
  // The box takes the focus because the clear button disappears with the text.
  const clear = () => {
    setTyped('')
    settle('')
    box.current?.focus()
  }
  // Opens the first hit if it is up to date, else sends the typed text without the delay. Enter
  // right after typing therefore searches, and a second Enter, once the answer is there, opens.
  const openOrSearch = () => {
    const [first] = hits
    if (isSettled && first) void navigate(`/families/${first.payer.id}`)
    else settle(typed)
  }
  const onBoxKey = (event: KeyboardEvent) => {
    switch (event.key) {
      case 'ArrowDown':
        // Returning skips the preventDefault below, so a key with nothing to act on keeps its
        // usual effect.
        if (hits.length === 0) return
        list.current?.querySelector('a')?.focus()
        break
      case 'Escape':
        if (typed === '') return
        clear()
        break
      case 'Enter':
        // Held down, it sends the search and must not open what is found.
        if (!event.repeat) openOrSearch()
        break
      default:
        return
    }
    // Reached only by the keys handled above; it keeps the browser from acting on them as well.
    event.preventDefault()
  }
  const onListKey = (event: KeyboardEvent) => {
    // Read from the page at each key, so no position has to be kept in step with changing results.
    const links = [...(list.current?.querySelectorAll('a') ?? [])]
    // Gives -1 when the focus is on no link: Escape still returns to the box, but the arrows are
    // ignored.
    const at = links.findIndex((link) => link === document.activeElement)
    // Down on the last link finds no next one and stays. Up on the first reads links[-1], which is
    // undefined, and so goes back to the box. Other keys return before preventDefault, so Enter
    // still follows the link.
    if (event.key === 'Escape') box.current?.focus()
    else if (at < 0) return
    else if (event.key === 'ArrowDown') links[at + 1]?.focus()
    else if (event.key === 'ArrowUp') (links[at - 1] ?? box.current)?.focus()
    else return
    event.preventDefault()
  }

  return (
    <>
      <div className="flex flex-col gap-2">
        <div className="flex flex-wrap gap-3">
          <div className="relative min-w-80 flex-1">
            <Search
              aria-hidden
              className="pointer-events-none absolute inset-y-0 start-3 my-auto text-ink-2"
            />
            <Input
              ref={box}
              type="search"
              autoFocus
              dir="auto"
              className="px-9 [&::-webkit-search-cancel-button]:hidden"
              aria-label={t('families.search')}
              aria-describedby={hintId}
              placeholder={t('families.placeholder')}
              autoComplete="off"
              spellCheck={false}
              maxLength={SEARCH_MAX}
              value={typed}
              onChange={({ target }) => setTyped(target.value)}
              onKeyDown={onBoxKey}
            />
            {typed !== '' && (
              <Button
                type="button"
                variant="ghost"
                size="icon-xs"
                tabIndex={-1}
                className="absolute inset-y-0 end-2 my-auto"
                aria-label={t('families.clear')}
                onClick={clear}
              >
                <X />
              </Button>
            )}
          </div>
          <Button
            type="button"
            ref={buttons.family}
            aria-keyshortcuts="Control+N"
            aria-expanded={adding && kind === 'family'}
            onClick={() => add('family')}
          >
            <Plus />
            {t('families.newFamily')}
            <Kbd aria-hidden>Ctrl N</Kbd>
          </Button>
          <Button
            type="button"
            variant="outline"
            ref={buttons.adult}
            aria-expanded={adding && kind === 'adult'}
            onClick={() => add('adult')}
          >
            {t('families.newAdult')}
          </Button>
        </div>
        <p id={hintId} className="flex flex-wrap items-center gap-x-4 gap-y-1 text-sm text-ink-2">
          {t('families.hint')}
          <span aria-hidden className="flex items-center gap-1.5">
            <Kbd>↓</Kbd>
            {t('families.move')}
          </span>
          <span aria-hidden className="flex items-center gap-1.5">
            <Kbd>↵</Kbd>
            {t('families.open')}
          </span>
        </p>
      </div>

      {query === '' ? (
        <div className="rounded-xl bg-surface shadow-card">
          <EmptyState icon={<Search />} title={t('families.emptyTitle')}>
            {t('families.emptyBody')}
          </EmptyState>
        </div>
      ) : (
        <FamilyHits hits={search.data} error={search.error} listRef={list} onKeyDown={onListKey} />
      )}
      <NewPayerDialog
        open={adding}
        kind={kind}
        typed={typed}
        onClose={() => setAdding(false)}
        finalFocus={buttons[kind]}
      />
    </>
  )
}
