/*
 * Two home tiles about the cash box, both leading to the cash page and both fed by useCashDay,
 * which gives the state of the box apart from the content of its open day. One tile shows the
 * number of receipts, the other the expected sum. Each hands the status and its own words to a
 * shared foot, which settles the unread, not started and closed cases before it lets those words
 * through.
 */
import { Wallet } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { CashStatus } from '../../../../shared/answers/cash.ts'
import { Pieces } from '../../components/pieces.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StatusDot } from '../../components/status.tsx'
import { Day } from '../../components/values.tsx'
import { Money } from '../../i18n/money.tsx'
import { countsOf } from '../cash/open-day.ts'
import { useCashDay } from './readings.ts'
import { FigureWithUnit, Tile } from './tile.tsx'

/** For the secretary: she counts the box blind, so it tells how many receipts there are. */
export function CashTile() {
  const { t } = useTranslation('shell')
  const { status, day } = useCashDay()
  // Undefined until the day is read, which lets the foot tell an unread day from one with zero
  // counts. Cancelled expenses are taken off there: 5 expenses with 2 cancelled are told as 3.
  const counts = day && countsOf(day)
  // Without a day the figure is 0, whether the box is closed or still being read; the foot makes
  // the difference.
  const receipts = counts?.receipts ?? 0
  return (
    <Tile
      to="/cash"
      icon={<Wallet />}
      tone="ok"
      label={t('nav.cash')}
      value={<FigureWithUnit value={receipts} unit={t('home.cash.unit', { count: receipts })} />}
      foot={
        <CashFoot status={status}>
          {status?.open && status.mustCloseFirst ? (
            <span>
              <Sentence
                text={t('home.cash.mustClose')}
                parts={{ date: <Day date={status.open.bizDate} /> }}
              />
            </span>
          ) : (
            counts && (
              <Pieces>
                {t('home.cash.open')}
                {t('home.cash.expenses', { count: counts.expenses - counts.expensesCancelled })}
              </Pieces>
            )
          )}
        </CashFoot>
      }
    />
  )
}

/** For the admin: what the box should hold. */
export function ExpectedTile() {
  const { t } = useTranslation('shell')
  // expectedC is tested with `in` below because the type of the day does not promise it; a day
  // without it leaves the tile with no figure.
  const { status, day } = useCashDay()
  return (
    <Tile
      to="/cash"
      icon={<Wallet />}
      tone="ok"
      label={t('nav.cash')}
      value={day && 'expectedC' in day && <Money centimes={day.expectedC} />}
      foot={
        <CashFoot status={status}>
          {day && (
            <Pieces>
              {t('home.cash.expected')}
              {t('home.cash.receipts', { count: countsOf(day).receipts })}
            </Pieces>
          )}
        </CashFoot>
      }
    />
  )
}

interface CashFootProps {
  status: CashStatus | undefined
  /** What is said of an open day, once it is known. */
  children: ReactNode
}

function CashFoot({ status, children }: CashFootProps) {
  const { t } = useTranslation('shell')
  if (!status) return null
  // Comes before the test of the open day, or a box that was not started would be told as closed.
  if (!status.started) return t('home.cash.notStarted')
  if (!status.open) return t('home.cash.closed')
  // The day is open but its content is not read yet: without this return the dot would stand
  // alone. The call to close first needs only the status, so it shows earlier.
  if (!children) return null
  return (
    <span className="flex items-center gap-2">
      <StatusDot tone={status.mustCloseFirst ? 'warn' : 'ok'} />
      {children}
    </span>
  )
}
