/*
 * A button opens a search dialog, and the family picked there goes to `openPayment`. The typed
 * text settles after a delay and becomes a query, whose answer fills the list. Enter picks the
 * marked family only when that list belongs to the text in the field. Pressed earlier, it is
 * remembered in `enterWaits` and answered once the search has settled.
 */
import { Banknote } from 'lucide-react'
import {
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useRef,
  useState,
} from 'react'
import { useTranslation } from 'react-i18next'

import type { SearchHit } from '../../../../shared/answers/people.ts'
import { SEARCH_MAX } from '../../../../shared/types/limits.ts'
import { FinderField, FinderKeys } from '../../components/finder.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Button, type ButtonProps } from '../../components/ui/button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogTitle,
  DialogTrigger,
} from '../../components/ui/dialog.tsx'
import { useSettled } from '../../lib/use-settled.ts'
import { FamilyOption } from '../families/family-option.tsx'
import { SEARCH_DELAY_MS, searchQueryOf, useSearch } from '../families/search.ts'
import { useOpenPayment } from './open-pay.ts'

export interface FindPayerButtonProps extends Pick<ButtonProps, 'variant' | 'size'> {
  label: string
  icon?: ReactNode
  /** For a paper receipt of that day. */
  paperDate?: string | null
}

/** The shortest way to a payment: type a name, press Enter, and the family's payment is open. */
export function FindPayerButton({
  label,
  icon = <Banknote />,
  paperDate = null,
  ...look
}: FindPayerButtonProps) {
  const { t } = useTranslation('payments')
  const [open, setOpen] = useState(false)
  const openPayment = useOpenPayment()
  return (
    <Dialog open={open} onOpenChange={setOpen}>
      <DialogTrigger asChild>
        <Button type="button" {...look}>
          {icon}
          {label}
        </Button>
      </DialogTrigger>
      <DialogContent showCloseButton={false} className="mt-18 gap-0 p-0 sm:max-w-155">
        <DialogTitle className="sr-only">{label}</DialogTitle>
        <DialogDescription className="sr-only">{t('find.hint')}</DialogDescription>
        <FindPayer
          onPick={(payerId) => {
            setOpen(false)
            openPayment(payerId, paperDate)
          }}
        />
      </DialogContent>
    </Dialog>
  )
}

function FindPayer({ onPick }: { onPick: (payerId: number) => void }) {
  const { t } = useTranslation('payments')
  const [typed, setTyped] = useState('')
  // `settled` follows the typed text after the delay, which spares a search at every key; `settle`
  // skips the wait when Enter is pressed.
  const [settled, settle] = useSettled(typed, SEARCH_DELAY_MS)
  const query = searchQueryOf(settled)
  // The mark carries the query it was set for. Under another query it no longer counts, and the
  // first family is marked again without an effect to reset it.
  const [marked, setMarked] = useState({ query, at: 0 })
  /** Enter was pressed before the families were there. */
  const enterWaits = useRef(false)
  const listId = useId()

  const search = useSearch(query)
  // False while typed text waits for the delay, while the data is a placeholder and while an
  // answer is on its way. Picking in that time could open the payment of a family from an older
  // list.
  const isSettled =
    query === searchQueryOf(typed) && !search.isPlaceholderData && !search.isFetching
  // An error empties the list even if earlier data is still held, so Enter finds nothing to pick.
  const hits = query === '' || search.error ? [] : (search.data ?? [])
  // Stays inside a list that has become shorter: a mark at 4 with 3 hits becomes 2. With no hits
  // it can be -1, where `hits[at]` is undefined and `pick` does nothing.
  const at = marked.query === query ? Math.min(marked.at, hits.length - 1) : 0

  const pick = (hit: SearchHit | undefined) => hit && onPick(hit.payer.id)
  // As an effect event it reads the hits and mark of the latest render, while the effect itself
  // depends on `isSettled` alone. The wait ends even when there was nothing to pick, so one press
  // is not answered twice.
  const answerEnter = useEffectEvent(() => {
    if (enterWaits.current) pick(hits[at])
    enterWaits.current = false
  })
  useEffect(() => {
    if (isSettled) answerEnter()
  }, [isSettled])

  const onKeyDown = (event: KeyboardEvent) => {
    // Undefined for keys other than the two arrows. Those keep their usual effect in the field,
    // except Enter.
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key]
    if (!step && event.key !== 'Enter') return
    event.preventDefault()
    // Stops at both ends. With 3 hits, down from 2 stays at 2; with none, the inner minimum gives
    // -1 and the outer maximum brings it back to 0.
    if (step) return setMarked({ query, at: Math.max(0, Math.min(at + step, hits.length - 1)) })
    // A key held down counts once, and Enter on an empty search is not remembered.
    if (event.repeat || searchQueryOf(typed) === '') return
    if (isSettled) return pick(hits[at])
    // Too early to pick, so the press is kept and the text settled at once. The effect above
    // answers it when `isSettled` becomes true.
    enterWaits.current = true
    settle(typed)
  }

  return (
    <>
      <FinderField
        listId={listId}
        markedId={hits[at] && `${listId}-${at}`}
        aria-label={t('find.label')}
        placeholder={t('find.placeholder')}
        maxLength={SEARCH_MAX}
        value={typed}
        onChange={({ target }) => {
          // Typing on takes back an Enter that still waits, since it was meant for the earlier
          // text.
          enterWaits.current = false
          setTyped(target.value)
        }}
        onKeyDown={onKeyDown}
      />
      {query === '' && <p className="px-4 py-3 paragraph text-ink-2">{t('find.hint')}</p>}
      {search.error && (
        <div className="px-4 py-3">
          <ErrorNote error={search.error} />
        </div>
      )}
      {query !== '' && isSettled && !search.error && hits.length === 0 && (
        <p role="status" className="px-4 py-3 text-ink-2">
          {t('find.none')}
        </p>
      )}
      {hits.length > 0 && (
        <ul
          id={listId}
          role="listbox"
          aria-label={t('find.results')}
          aria-busy={!isSettled}
          className="max-h-90 overflow-y-auto p-1"
        >
          {hits.map((hit, place) => (
            <FamilyOption
              key={hit.payer.id}
              id={`${listId}-${place}`}
              hit={hit}
              marked={place === at}
              onMark={() => setMarked({ query, at: place })}
              onPick={() => pick(hit)}
            />
          ))}
        </ul>
      )}
      <FinderKeys enter={t('find.pay')} />
    </>
  )
}
