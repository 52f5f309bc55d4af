/*
 * Lists the payers that a search found, as links to their pages, with what each still owes. The
 * hits and the error come from the caller, which also passes the ref and the key handler that let
 * it move the focus between the links. The unpaid payers are read once here and handed to each
 * row, where PaymentState looks its payer up by id. The rows do not wait for that reading: they
 * show without a payment state until it arrives.
 */
import { ChevronRight, Phone as PhoneIcon, UserSearch } from 'lucide-react'
import type { KeyboardEvent, Ref } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { UnpaidPayer, UnpaidPayers } from '../../../../shared/answers/dues.ts'
import type { SearchHit } from '../../../../shared/answers/people.ts'
import { Avatar } from '../../components/avatar.tsx'
import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Badge } from '../../components/ui/badge.tsx'
import { Day, Phone } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { useRead } from '../../lib/readings.ts'
import { Count } from './count.tsx'
import { phonesOf } from './person.ts'

/**
 * Hits and error together tell the cases apart: neither means still loading, empty hits mean
 * nothing found, and an error without hits shows the note alone.
 */
export interface FamilyHitsProps {
  /** Undefined before the first answer. */
  hits: readonly SearchHit[] | undefined
  /**
   * May be set along with hits: the note then stands above the list, which stays.
   */
  error: unknown
  /**
   * The list element is there only with at least one hit, so the holder of the ref must expect
   * null.
   */
  listRef: Ref<HTMLUListElement>
  /**
   * Sits on the list and gets the keys that bubble up from the focused link.
   */
  onKeyDown: (event: KeyboardEvent) => void
}

/** The families found, each with where its payments stand. */
export function FamilyHits({ hits, error, listRef, onKeyDown }: FamilyHitsProps) {
  const { t } = useTranslation('people')
  const unpaid = useRead('dues.unpaid').data
  return (
    <section className="flex flex-col gap-3">
      <div aria-live="polite" className="flex flex-col gap-3">
        <h2 className="flex items-center gap-2 text-lg">
          {t('families.results')}
          {hits && <Count value={hits.length} />}
        </h2>
        {error ? <ErrorNote error={error} /> : !hits && <Loading />}
        {hits?.length === 0 && (
          <div className="rounded-xl bg-surface shadow-card">
            <EmptyState icon={<UserSearch />} title={t('families.none')}>
              {t('families.noneHint')}
            </EmptyState>
          </div>
        )}
      </div>
      {hits && hits.length > 0 && (
        <ul
          ref={listRef}
          aria-label={t('families.results')}
          className="divide-y divide-row-line overflow-clip rounded-xl bg-surface shadow-card"
          onKeyDown={onKeyDown}
        >
          {hits.map((hit) => (
            <li key={hit.payer.id}>
              <FamilyHit hit={hit} unpaid={unpaid} />
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}

function FamilyHit({ hit, unpaid }: { hit: SearchHit; unpaid: UnpaidPayers | undefined }) {
  const { t } = useTranslation('people')
  const { payer, students } = hit
  // An adult gets a badge beside the name in place of student names. The note about having no
  // students is for families only, so an adult's row leaves that column empty.
  const isAdult = payer.kind === 'self'
  return (
    <Link
      to={`/families/${payer.id}`}
      className="grid grid-cols-[auto_minmax(0,5fr)_minmax(0,6fr)_7.5rem_8rem_auto] items-center gap-x-4 px-4 py-2 -outline-offset-2 transition-colors hover:bg-canvas lg:grid-cols-[auto_minmax(0,5fr)_minmax(0,6fr)_7.5rem_13.5rem_auto]"
    >
      <Avatar name={payer.name} tone={isAdult ? 'warm' : 'gray'} />
      <span className="flex min-w-0 flex-col items-start">
        <span className="flex max-w-full items-center gap-2">
          <Bidi className="cut font-semibold">{payer.name}</Bidi>
          {isAdult && <Badge variant="attn">{t('adult')}</Badge>}
        </span>
        {payer.nameAlt && (
          <Bidi className="max-w-full cut text-sm text-ink-2">{payer.nameAlt}</Bidi>
        )}
      </span>
      <span className="flex flex-wrap gap-1">
        {!isAdult &&
          students.map(({ id, name }) => (
            <Badge key={id} variant="secondary" className="max-w-full">
              <Bidi className="cut">{name}</Bidi>
            </Badge>
          ))}
        {!isAdult && students.length === 0 && (
          <span className="text-sm text-ink-2">{t('families.noStudents')}</span>
        )}
      </span>
      <span className="flex flex-col text-sm text-ink-2">
        {phonesOf(payer).map((phone) => (
          <span key={phone} className="flex items-center gap-1.5">
            <PhoneIcon aria-hidden className="size-3.5" />
            <Phone phone={phone} />
          </span>
        ))}
      </span>
      <span className="flex flex-col items-end gap-0.5 text-end text-xs text-ink-2">
        {unpaid && <PaymentState payerId={payer.id} unpaid={unpaid} />}
      </span>
      <ChevronRight aria-hidden className="turns text-ink-3" />
    </Link>
  )
}

/**
 * Tells where a payer stands by the list that holds them, and calls them clear when neither does.
 * It is mounted only once the unpaid lists are there, so absence from both is an answer and not a
 * reading still to come.
 */
function PaymentState({ payerId, unpaid }: { payerId: number; unpaid: UnpaidPayers }) {
  const { t } = useTranslation('people')
  // Gives undefined when no entry of the list has this payer.
  const find = (payers: readonly UnpaidPayer[]) => payers.find(({ payer }) => payer.id === payerId)
  const late = find(unpaid.late)
  // Late wins should a payer be in both lists. The tone and the texts below test late too, so they
  // match the entry that the amount and the day are taken from.
  const owing = late ?? find(unpaid.dueSoon)
  if (!owing) return <StatusPill tone="ok">{t('families.state.clear')}</StatusPill>
  // The lateSince day is shown in both cases and only the words before it change: for a payer who
  // is due soon, it is the day from which they will be late.
  return (
    <>
      <StatusPill tone={late ? 'bad' : 'warn'}>
        {t(late ? 'families.state.late' : 'families.state.soon')}
      </StatusPill>
      <span>
        <Money centimes={owing.totalC} className="font-semibold text-ink" />{' '}
        <span className="whitespace-nowrap">
          {t(late ? 'families.state.since' : 'families.state.lateFrom')}{' '}
          <Day date={owing.lateSince} />
        </span>
      </span>
    </>
  )
}
