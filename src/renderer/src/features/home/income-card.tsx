/*
 * Draws one row for each of the last months, with its net income and a bar scaled to the best of
 * them. Each month is a query of its own, and the rows wait until none is pending. A month that
 * failed keeps its row with a dash, while the card mentions the first error found. The description
 * tells up to which day the last month's figures run, or today until that is known.
 */
import { useQueries } from '@tanstack/react-query'
import { useTranslation } from 'react-i18next'

import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { Money } from '../../i18n/money.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { reading } from '../../lib/readings.ts'
import { monthChoices } from '../reports/months.ts'
import { partOf } from '../reports/part-of.ts'
import { HomeCard } from './home-card.tsx'

const MONTHS_SHOWN = 6

/** What the last months brought in, this one last. */
export function IncomeCard() {
  const { t } = useTranslation('shell')
  const { bizDate: today } = useStatus()
  // The list is turned round so that the current month comes last; the `main` row and
  // `reads.at(-1)` both rely on this order.
  const months = monthChoices(today, MONTHS_SHOWN).toReversed()
  // Results come back in the order of the queries, so the same index serves months, reads and
  // nets.
  const reads = useQueries({ queries: months.map((month) => reading('reports.month', { month })) })
  // An error discards the figure even if older data is still held.
  const nets = reads.map(({ data, error }) => (error ? undefined : data?.netC))
  // Unread months count as 0, and so does the floor: nets of 300_00, undefined and -50_00 give
  // 300_00, and months that are all negative give 0, never a negative scale.
  const bestC = Math.max(0, ...nets.map((netC = 0) => netC))
  return (
    <HomeCard
      title={t('home.income.title')}
      description={
        <Sentence
          text={t('home.income.until')}
          parts={{ date: <Day date={reads.at(-1)!.data?.upTo ?? today} /> }}
        />
      }
      to="/reports"
      link={t('nav.reports')}
      error={reads.find(({ error }) => error)?.error}
    >
      {!reads.some(({ isPending }) => isPending) && (
        <table className="my-2 w-full [--amount-width:9ch]">
          <tbody>
            {months.map((month, at) => (
              <MonthRow
                key={month}
                {...{ month, bestC }}
                netC={nets[at]}
                main={at === months.length - 1}
              />
            ))}
          </tbody>
        </table>
      )}
    </HomeCard>
  )
}

interface MonthRowProps {
  month: string
  /** Missing when it could not be read. */
  netC: number | undefined
  /**
   * The highest net of the months shown, 0 at the lowest; it is the measure for the bar's full
   * width.
   */
  bestC: number
  main: boolean
}

function MonthRow({ month, netC, bestC, main }: MonthRowProps) {
  // The month keys have no leading zero: "2026-03" is cut to "03", becomes 3 and reads `months.3`.
  const { t } = useTranslation()
  // An unread month gets no share at all: its bar is empty like that of a zero, and only the dash
  // in the last cell tells them apart.
  const percent = netC === undefined ? null : partOf(netC, bestC)
  const weight = main ? 'font-semibold' : 'font-normal'
  return (
    <tr>
      <th scope="row" className={`py-0.5 ps-4 text-start first-letter:uppercase ${weight}`}>
        {t(`months.${Number(month.slice(5)) as 1}`)}
      </th>
      <td aria-hidden className="w-full px-4">
        <div className="h-1.5 overflow-clip rounded-full bg-press">
          <div
            className={`h-full ${main ? 'bg-primary' : 'bg-line-strong'}`}
            style={{ width: `${percent ?? 0}%` }}
          />
        </div>
      </td>
      <td className={`pe-4 text-end ${weight}`}>
        {netC === undefined ? '—' : <Money centimes={netC} />}
      </td>
    </tr>
  )
}
