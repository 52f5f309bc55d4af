import { Banknote, Search } from 'lucide-react'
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
import { Avatar } from '../../components/avatar.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Button, type ButtonProps } from '../../components/ui/button.tsx'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogTitle,
  DialogTrigger,
} from '../../components/ui/dialog.tsx'
import { Input } from '../../components/ui/input.tsx'
import { Kbd } from '../../components/ui/kbd.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { Phone } from '../families/phone.tsx'
import { SEARCH_DELAY_MS, SEARCH_MAX, searchQueryOf, useSearch } from '../families/search.ts'
import { useUnpaid } from './money-readings.ts'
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
  const { t } = useTranslation(['payments', 'shell'])
  const [typed, setTyped] = useState('')
  const [query, setQuery] = useState('')
  const [marked, setMarked] = useState({ query, at: 0 })
  /** Enter was pressed before the families were there. */
  const enterWaits = useRef(false)
  const listId = useId()

  const search = useSearch(query)
  const isSettled =
    query === searchQueryOf(typed) && !search.isPlaceholderData && !search.isFetching
  const hits = query === '' || search.error ? [] : (search.data ?? [])
  const at = marked.query === query ? Math.min(marked.at, hits.length - 1) : 0

  useEffect(() => {
    const timer = setTimeout(() => setQuery(searchQueryOf(typed)), SEARCH_DELAY_MS)
    return () => clearTimeout(timer)
  }, [typed])

  const pick = (hit: SearchHit | undefined) => hit && onPick(hit.payer.id)
  const answerEnter = useEffectEvent(() => {
    if (enterWaits.current) pick(hits[at])
    enterWaits.current = false
  })
  useEffect(() => {
    if (isSettled) answerEnter()
  }, [isSettled])

  const onKeyDown = (event: KeyboardEvent) => {
    const step = { ArrowUp: -1, ArrowDown: 1 }[event.key]
    if (!step && event.key !== 'Enter') return
    event.preventDefault()
    if (step) return setMarked({ query, at: Math.max(0, Math.min(at + step, hits.length - 1)) })
    if (event.repeat || searchQueryOf(typed) === '') return
    if (isSettled) return pick(hits[at])
    enterWaits.current = true
    setQuery(searchQueryOf(typed))
  }

  return (
    <>
      <div className="flex items-center gap-3 border-b border-line px-4 py-2 transition-colors focus-within:border-primary">
        <Search aria-hidden className="shrink-0 text-ink-2" />
        <Input
          role="combobox"
          autoFocus
          dir="auto"
          className="border-0 px-0 focus-visible:shadow-none"
          aria-label={t('find.label')}
          aria-expanded={hits.length > 0}
          aria-controls={listId}
          aria-activedescendant={hits[at] && `${listId}-${at}`}
          placeholder={t('find.placeholder')}
          autoComplete="off"
          spellCheck={false}
          maxLength={SEARCH_MAX}
          value={typed}
          onChange={({ target }) => {
            enterWaits.current = false
            setTyped(target.value)
          }}
          onKeyDown={onKeyDown}
        />
        <Kbd aria-hidden>{t('shell:keys.escape')}</Kbd>
      </div>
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
            <Hit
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
      <p
        aria-hidden
        className="flex items-center gap-1.5 border-t border-line bg-sunken px-4 py-2 text-sm text-ink-2"
      >
        <Kbd>↑</Kbd>
        <Kbd>↓</Kbd>
        {t('find.move')}
        <span className="ms-3">
          <EnterKey />
        </span>
        {t('find.pay')}
      </p>
    </>
  )
}

interface HitProps {
  id: string
  hit: SearchHit
  marked: boolean
  onMark: () => void
  onPick: () => void
}

function Hit({ id, hit: { payer, students }, marked, onMark, onPick }: HitProps) {
  const { t } = useTranslation('payments')
  const isLate = useUnpaid().data?.late.some((late) => late.payer.id === payer.id)
  const row = useRef<HTMLLIElement>(null)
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
      <Avatar name={payer.name} tone="gray" />
      <div className="min-w-0 flex-1">
        <Bidi className="font-semibold">{payer.name}</Bidi>
        <div className="text-sm text-ink-2">
          <Pieces>
            {students.map(({ id: studentId, name }) => (
              <Bidi key={studentId}>{name}</Bidi>
            ))}
            {payer.phone1 && <Phone phone={payer.phone1} />}
          </Pieces>
        </div>
      </div>
      {isLate && <StatusPill tone="bad">{t('find.late')}</StatusPill>}
      {marked && <EnterKey />}
    </li>
  )
}
