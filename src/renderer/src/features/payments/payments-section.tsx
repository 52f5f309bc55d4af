/*
 * Sums up a family's money in four figures under a coloured edge, with the registration fees still
 * open listed below. One reading of the dues feeds the edge, the first two figures and the fee
 * list, while the last receipt has a reading of its own and can load or fail apart from them. The
 * figures for today and for what comes next share out the open dues by their `late` flag, so none
 * counts in both. The follow-up is handed in ready to draw.
 */
import type { ReactNode } from 'react'
import { useId } from 'react'
import { useTranslation } from 'react-i18next'

import type { DueView, PayerDues } from '../../../../shared/answers/dues.ts'
import type { PayerRow } from '../../../../shared/answers/people.ts'
import { sumC } from '../../../../shared/sums.ts'
import { DueName, standing } from '../../components/due-text.tsx'
import { NameList } from '../../components/name-list.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { StatLoading } from '../../components/stat-loading.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { usePayerDues, usePayerReceipts } from './money-readings.ts'
import { allDues, moneyStateOf } from './money-state.ts'
import { ReceiptState } from './receipt/receipt-details.tsx'
import { ReceiptDialog, useOpenedReceipt } from './receipt/receipt-dialog.tsx'
import { ReceiptNumber } from './receipt/receipt-number.tsx'

/**
 * The keys are the states that `moneyStateOf` returns. Until the dues are read the edge uses
 * `clear`, which is transparent but keeps its height, so nothing moves when the colour comes.
 */
const EDGES = { late: 'bg-bad-dot', open: 'bg-warn-dot', clear: 'bg-transparent' }

export interface PaymentsSectionProps {
  payer: PayerRow
  /** How the family was last followed up. */
  followUp: ReactNode
}

/** The family's money at a glance, under the head of its page. */
export function PaymentsSection({ payer, followUp }: PaymentsSectionProps) {
  const { t } = useTranslation('payments')
  const titleId = useId()
  // `error` and `dues` are looked at separately: the error note stands above the figures and does
  // not replace dues that are at hand.
  const { data: dues, error } = usePayerDues(payer.id)
  return (
    <section aria-labelledby={titleId} className="overflow-clip rounded-xl bg-surface shadow-card">
      <h2 id={titleId} className="sr-only">
        {t('family.title')}
      </h2>
      <div aria-hidden className={`h-0.75 ${EDGES[dues ? moneyStateOf(dues) : 'clear']}`} />
      {error && (
        <div className="px-4 pt-3">
          <ErrorNote error={error} />
        </div>
      )}
      <div className="grid grid-cols-2 gap-px bg-line lg:grid-cols-[1.2fr_1fr_1fr_1.2fr]">
        <Stat label={t('family.today')}>{dues ? <Late dues={dues} /> : <StatLoading />}</Stat>
        <Stat label={t('family.next')}>{dues ? <Next dues={dues} /> : <StatLoading />}</Stat>
        <Stat label={t('family.receipt')}>
          <LastReceipt payer={payer} />
        </Stat>
        <Stat label={t('family.followUp')}>{followUp}</Stat>
      </div>
      {dues && <OpenFees dues={dues} />}
    </section>
  )
}

/**
 * Needs its own background: the lines between the figures are the grid's colour showing through
 * one-pixel gaps.
 */
const Stat = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className="min-w-0 bg-surface px-4 pt-3 pb-4">
    <h3 className="mb-1 text-sm font-normal text-ink-2">{label}</h3>
    {children}
  </div>
)

function Late({ dues }: { dues: PayerDues }) {
  const { t } = useTranslation('payments')
  // The flag comes with the reading; no date is compared here.
  const late = allDues(dues).filter((due) => due.late)
  // This return also guards the `[0]!` below, which needs at least one late due.
  if (late.length === 0) {
    return (
      <Facts amount={<Money centimes={0} className="text-2xl text-ink-2" />}>
        {t('family.nothingLate')}
      </Facts>
    )
  }
  // Sorting as text gives the earliest day because the dates are written year first. `map` has
  // made a new array and `toSorted` another, so the dues keep their order.
  const since = late.map(({ lateFrom }) => lateFrom).toSorted()[0]!
  const fees = late.filter(({ fee }) => fee).length
  // Whatever is not a fee counts as a month: 5 late dues with 2 fees make 3 months. The count of
  // months is shown even at 0, that of fees only above 0.
  const months = late.length - fees
  return (
    <Facts
      amount={<Money centimes={dues.lateC} className="text-4xl text-bad [--unit:currentcolor]" />}
      names={studentsOf(dues, late)}
    >
      <Pieces>
        <>
          {t('family.lateSince')} <Day date={since} />
        </>
        <>
          {t('family.lateMonths')} <Ltr>{months}</Ltr>
        </>
        {fees > 0 && (
          <>
            {t('family.lateFees')} <Ltr>{fees}</Ltr>
          </>
        )}
      </Pieces>
    </Facts>
  )
}

/** What is owed and not late yet. */
function Next({ dues }: { dues: PayerDues }) {
  const { t } = useTranslation('payments')
  // Late dues are open too, so they must be taken out here or they would appear in both figures.
  const next = allDues(dues).filter(({ status, late }) => status === 'open' && !late)
  // Undefined when nothing is left. No `startDate` equals that, so `first` is undefined as well
  // and the empty text is shown.
  const firstDay = next.map(({ startDate }) => startDate).toSorted()[0]
  const first = next.find(({ startDate }) => startDate === firstDay)
  if (!first) {
    return (
      <Facts amount={<span className="text-2xl text-ink-2">—</span>}>
        {t('family.nothingNext')}
      </Facts>
    )
  }
  // Adds up all the dues that are open and not late, while the line below speaks of the earliest
  // alone. With 300.00 from October and 300.00 from November, it shows 600.00 and the standing of
  // October.
  const totalC = sumC(next)
  return (
    <Facts amount={<Money centimes={totalC} className="text-2xl" />} names={studentsOf(dues, next)}>
      <Standing due={first} today={dues.today} />
    </Facts>
  )
}

/**
 * `names` is empty by default, so the cases with nothing owed draw no line of students.
 */
const Facts = ({
  amount,
  names = [],
  children,
}: {
  amount: ReactNode
  names?: readonly string[]
  children: ReactNode
}) => (
  <>
    <p>{amount}</p>
    <p className="text-sm text-ink-2">{children}</p>
    {names.length > 0 && (
      <p className="text-sm text-ink-2">
        <NameList names={names} />
      </p>
    )}
  </>
)

/**
 * `standing` picks both the word and the day that goes with it. `today` comes from the dues
 * reading, not from the computer's clock, which keeps the text in step with the `late` flags.
 */
function Standing({ due, today }: { due: DueView; today: string }) {
  const { t } = useTranslation('payments')
  const { word, date } = standing(due, today)
  return (
    <>
      {t(`due.${word}`)} <Day date={date} />
    </>
  )
}

/** The students that some dues of the family belong to. */
const studentsOf = (dues: PayerDues, of: readonly DueView[]) =>
  dues.students
    .filter((student) => allDues({ students: [student] }).some((due) => of.includes(due)))
    .map(({ name }) => name)

function LastReceipt({ payer }: { payer: PayerRow }) {
  const { t } = useTranslation('payments')
  const { data, error } = usePayerReceipts(payer.id)
  // Links the number, which opens a receipt, to the dialog that shows it. It has to stay above the
  // early returns, as React needs the same hooks at each render.
  const opened = useOpenedReceipt()
  // Asked before `data`, so a failed reading shows the dash even when receipts from an earlier one
  // are at hand.
  if (error) return '—'
  if (!data) return <StatLoading />
  // Takes the first entry as the latest, which relies on the reading listing the newest first. A
  // receipt that is no longer valid is not skipped; its state is written below it.
  const [last] = data
  if (!last) return <p className="text-ink-2">{t('receipts.none')}</p>
  return (
    <>
      <p className="text-2xl font-medium">
        <ReceiptNumber receipt={last} payer={payer} opened={opened} />
      </p>
      <p className="text-sm text-ink-2">
        <Pieces>
          <Day date={last.paidOn} />
          <Money centimes={last.totalC} />
        </Pieces>
      </p>
      {last.status !== 'valid' && <ReceiptState status={last.status} />}
      <ReceiptDialog {...opened.dialog} />
    </>
  )
}

/** The registration fees still owed, one by one. */
function OpenFees({ dues }: { dues: PayerDues }) {
  // Keeps each fee with its student, whose name the row needs. Late fees are listed too, so a fee
  // can be counted under today's figure and named here.
  const fees = dues.students.flatMap((student) =>
    student.fees.filter(({ status }) => status === 'open').map((fee) => ({ student, fee })),
  )
  // Without this, an empty strip with a border would remain under the figures.
  if (fees.length === 0) return null
  return (
    <ul className="border-t border-line bg-sunken px-4 py-2 text-sm">
      {fees.map(({ student, fee }) => (
        <li key={fee.id} className="flex flex-wrap gap-x-3">
          <Bidi className="font-medium">{student.name}</Bidi>
          <span className="text-ink-2">
            <DueName due={fee} />
          </span>
          <Money centimes={fee.amountC} className="font-semibold" />
          <span className={fee.late ? 'text-bad' : 'text-ink-2'}>
            <Standing due={fee} today={dues.today} />
          </span>
        </li>
      ))}
    </ul>
  )
}
