/*
 * Lists the dated amounts of an offer, each with its period, its state and the moment it was
 * entered. The rows come from datedAmounts in the order of the data, and priceStates gives a
 * second list with one state for each row. The wording of a period and the look of a row are then
 * read from both lists by the same index. An amount being typed in a form can stand on top as a
 * row of its own before it is saved.
 */
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'

import type { CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import { addDays, isIsoDate } from '../../../../shared/dates.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { StatusPill } from '../../components/status.tsx'
import { Instant } from '../../components/values.tsx'
import { ltrText } from '../../i18n/isolate.ts'
import { Money } from '../../i18n/money.tsx'
import { parseAmountC } from '../../lib/typed-values.ts'
import { datedAmounts, type PriceKind, priceStates, textsOf } from './prices.ts'

/**
 * The keys are the states of PriceState, so a new state needs a tone here too.
 */
const PILL = { inForce: 'ok', coming: 'info', past: 'mute' } as const

export interface PriceHistoryProps {
  offer: CatalogueOffer
  kind: PriceKind
  today: string
  /** What stands in the form below, shown as the row that it would add. */
  typed?: { amount?: string; from?: string }
}

/** What an offer has cost, costs and will cost, the latest first; nothing before its first amount. */
export function PriceHistory({ offer, kind, today, typed }: PriceHistoryProps) {
  const { t } = useTranslation('catalogue')
  const id = useId()
  const rows = datedAmounts(offer, kind)
  // This leaves out the typed row as well: a first amount is typed with no list above it.
  if (rows.length === 0) return null

  // States and rows are matched by index, so neither may be sorted or filtered without the other.
  const states = priceStates(rows, today)
  const dateOf = (date: string) => ltrText(formatDate(date))
  const periodOf = (at: number) => {
    const { validFrom } = rows[at]!
    const date = dateOf(validFrom)
    // This comes before the search for a following amount: the one in force reads as "since", even
    // when another is already due to replace it.
    if (states[at] === 'inForce') return t('prices.since', { date })
    // The rows above are the later ones, and the last of them that starts on a later day is the
    // nearest. The strict comparison passes over an amount for the same day, which would otherwise
    // end this period before it began.
    const next = rows.slice(0, at).findLast((row) => row.validFrom > validFrom)
    // Of two amounts for the latest day, the replaced one has no later day to end it, so only its
    // start is named.
    if (states[at] === 'coming' || !next) return t('prices.fromDay', { date })
    // Both days are part of the period: with the next amount from 2026-09-01, this one lasts until
    // 2026-08-31.
    return t('prices.between', { from: date, until: dateOf(addDays(next.validFrom, -1)) })
  }
  // The row for the typed amount needs both a readable amount and a full date, and stays away
  // while either is missing.
  const typedC = parseAmountC(typed?.amount ?? '')
  const typedFrom = typed?.from ?? ''
  // Keys count from the bottom: of three rows the top one has 3, and a fourth added above takes 4
  // while the others keep theirs.
  return (
    <div className="flex flex-col gap-1">
      <span id={id} className="text-sm font-medium">
        {t(`${textsOf(kind)}.history`)}
      </span>
      <ul aria-labelledby={id} className="divide-y divide-row-line rounded-lg border border-line">
        {typedC !== null && isIsoDate(typedFrom) && (
          <Row
            period={t('prices.fromDay', { date: dateOf(typedFrom) })}
            pill={<StatusPill tone="info">{t('prices.unsaved')}</StatusPill>}
            amount={<Amount kind={kind} centimes={typedC} />}
          />
        )}
        {rows.map(({ amountC, atMs }, at) => (
          <Row
            key={rows.length - at}
            period={periodOf(at)}
            entered={
              <>
                {t('withColon', { label: t('prices.enteredAt') })} <Instant ms={atMs} />
              </>
            }
            pill={<StatusPill tone={PILL[states[at]!]}>{t(`prices.${states[at]!}`)}</StatusPill>}
            amount={<Amount kind={kind} centimes={amountC} />}
            isPast={states[at] === 'past'}
          />
        ))}
      </ul>
    </div>
  )
}

/**
 * The typed row leaves out the entry moment, as it has not been saved.
 */
interface RowProps {
  period: ReactNode
  entered?: ReactNode
  pill: ReactNode
  amount: ReactNode
  isPast?: boolean
}

const Row = ({ period, entered, pill, amount, isPast = false }: RowProps) => (
  <li className={`flex items-center gap-3 px-3 py-2 ${isPast ? 'text-ink-3' : ''}`}>
    <div className="flex min-w-0 flex-1 flex-col">
      <span>{period}</span>
      {entered && <span className="text-xs text-ink-3">{entered}</span>}
    </div>
    {pill}
    <span className={`min-w-24 text-end ${isPast ? '' : 'font-semibold'}`}>{amount}</span>
  </li>
)

/**
 * A fee of zero is put into words, while a price of zero is still shown as money.
 */
function Amount({ kind, centimes }: { kind: PriceKind; centimes: number }) {
  const { t } = useTranslation('catalogue')
  return kind === 'fee' && centimes === 0 ? t('fees.noFee') : <Money centimes={centimes} />
}
