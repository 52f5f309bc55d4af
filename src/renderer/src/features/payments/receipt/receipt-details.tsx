/*
 * Shows the contents of a receipt that has been read: its facts, its lines and its total. Most of
 * it comes straight from the receipt, but two parts need another reading: the state of the cash
 * box, and the catalogue for the name of a cancellation's reason. Each of these draws nothing
 * until it has an answer, so the rest never waits for them. The total and the status pill are
 * exported so that a list of receipts marks a cancelled one in the same way.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { ReceiptStatus, ReceiptView } from '../../../../../shared/answers/receipts.ts'
import { DueLines } from '../../../components/due-text.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { StatusPill } from '../../../components/status.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../../components/ui/table.tsx'
import { Day, Instant, Phone } from '../../../components/values.tsx'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { useLocalName } from '../../../i18n/local-name.ts'
import { Money } from '../../../i18n/money.tsx'
import { useRead } from '../../../lib/readings.ts'
import { useCatalogueRead } from '../../catalogue/catalogue.ts'
import { MethodText } from '../method-text.tsx'

/** What a receipt says, and where its money is. */
export function ReceiptDetails({ receipt }: { receipt: ReceiptView }) {
  const { t } = useTranslation('payments')
  // `paper` and `reversal` may be absent, and their entries are then left out. When present they
  // take the full width.
  const { payer, paper, reversal } = receipt
  return (
    <div className="flex flex-col gap-4">
      <dl className="grid gap-x-6 gap-y-3 sm:grid-cols-2">
        <Meta
          title={t('receipt.paidOn')}
          note={
            <Sentence
              text={t('receipt.typed')}
              parts={{
                at: <Instant ms={receipt.atMs} />,
                by: <Bidi>{receipt.byName || '—'}</Bidi>,
              }}
            />
          }
        >
          <Day date={receipt.paidOn} />
        </Meta>
        <Meta title={t('receipt.payer')} note={payer.phone1 && <Phone phone={payer.phone1} />}>
          <Bidi>{payer.name}</Bidi>
        </Meta>
        <Meta title={t('receipt.method')} note={<WhereTheMoneyIs receipt={receipt} />}>
          <MethodText method={receipt.method} />
        </Meta>
        <Meta title={t('receipt.check')} note={t('receipt.checkHint')}>
          <Ltr className="rounded-sm bg-press px-1.5 py-0.5 tracking-widest tabular-nums">
            {receipt.checkCode}
          </Ltr>
        </Meta>
        {paper && (
          <Meta title={t('receipt.paperLabel')} wide>
            {t('receipt.paper')} <Ltr>{paper.no}</Ltr> {t('receipt.paperOf')}{' '}
            <Day date={paper.date} />
          </Meta>
        )}
        {reversal && (
          <Meta title={t('receipt.statusLabel')} wide>
            {t(`receipt.reversal.${reversal.kind}`)} <Day date={reversal.onDate} />{' '}
            {t('receipt.reversal.by')} <Bidi>{reversal.byName || '—'}</Bidi>
            <Reason id={reversal.reasonId} />
          </Meta>
        )}
      </dl>
      <div className="-mx-5 border-y border-line">
        <ReceiptLines receipt={receipt} />
      </div>
      <p className="flex items-baseline justify-between gap-3">
        <span className="text-ink-2">{t('receipt.total')}</span>
        <ReceiptTotal receipt={receipt} className="text-2xl" />
      </p>
    </div>
  )
}

/**
 * One term of the list with its value, and a smaller note below when there is one.
 */
const Meta = ({
  title,
  note,
  wide = false,
  children,
}: {
  title: string
  note?: ReactNode
  /**
   * Spans both columns where the screen is wide enough to have two.
   */
  wide?: boolean
  children: ReactNode
}) => (
  <div className={wide ? 'sm:col-span-2' : ''}>
    <dt className="text-sm text-ink-2">{title}</dt>
    <dd className="font-medium">{children}</dd>
    {note && <dd className="text-sm text-ink-2">{note}</dd>}
  </div>
)

/**
 * Tells whether the payment is outside the cash box, in the period now open, or in one already
 * closed.
 */
function WhereTheMoneyIs({ receipt: { method, paidOn, cashPeriodId } }: { receipt: ReceiptView }) {
  const { t } = useTranslation('payments')
  // Read for every method, as a hook may not be called conditionally, though only cash uses the
  // answer.
  const { data: cash, isFetching } = useRead('cash.status')
  const say = (place: 'apart' | 'open' | 'closed') => (
    <Sentence text={t(`receipt.box.${place}`)} parts={{ date: <Day date={paidOn} /> }} />
  )
  // Comes before the wait below, so a payment that is not in cash gets its note without the cash
  // status.
  if (method.kind !== 'cash') return say('apart')
  // The first payment of a day opens it: a status from before would call the day closed.
  if (!cash || isFetching) return null
  // With period 7 open, a receipt of period 7 is in the open box and one of period 6 in a closed
  // one. With no period open, the left side is undefined and the answer is closed.
  return say(cash.open?.id === cashPeriodId ? 'open' : 'closed')
}

/**
 * The receipt carries only the id of the reason, so its name is looked up in the catalogue.
 * Archived reasons are not filtered out here, unlike where one is chosen: an old cancellation
 * keeps its reason.
 */
function Reason({ id }: { id: number }) {
  const { t } = useTranslation('payments')
  const nameOf = useLocalName()
  const reason = useCatalogueRead()?.reasons.find((known) => known.id === id)
  // The catalogue may not be read yet, or may not hold this id. The separating dot is part of what
  // is left out, so the line does not end on it.
  if (!reason) return null
  return (
    <>
      {' · '}
      {t('receipt.reversal.reason')} <Bidi>{nameOf(reason)}</Bidi>
    </>
  )
}

/**
 * One row for each due paid. `dueId` is the key of a row, so a due may appear only once on a
 * receipt.
 */
function ReceiptLines({ receipt: { lines } }: { receipt: ReceiptView }) {
  const { t } = useTranslation('payments')
  const nameOf = useLocalName()
  return (
    <Table className="[--amount-width:8ch] [--edge:20px]">
      <TableHeader>
        <TableRow>
          <TableHead>
            {t('receipt.student')} · {t('receipt.offer')}
          </TableHead>
          <TableHead>{t('receipt.month')}</TableHead>
          <TableHead className="text-end">{t('receipt.amount')}</TableHead>
        </TableRow>
      </TableHeader>
      <TableBody>
        {lines.map((line) => (
          <TableRow key={line.dueId}>
            <TableCell className="whitespace-normal">
              <Bidi className="font-medium">{line.studentName}</Bidi>
              <div className="text-sm text-ink-2">
                <Bidi>{nameOf({ nameFr: line.offerNameFr, nameAr: line.offerNameAr })}</Bidi>
              </div>
            </TableCell>
            <TableCell>
              <DueLines due={line} />
            </TableCell>
            <TableCell className="text-end font-semibold">
              <Money centimes={line.amountC} />
            </TableCell>
          </TableRow>
        ))}
      </TableBody>
    </Table>
  )
}

/** Struck out once the receipt is cancelled. */
export const ReceiptTotal = ({
  receipt: { totalC, status },
  className = '',
}: {
  /**
   * Just the two fields needed, so that the short form of a receipt in a list fits as well as the
   * full one.
   */
  receipt: Pick<ReceiptView, 'totalC' | 'status'>
  className?: string
}) => (
  <Money
    centimes={totalC}
    className={`${className} ${status === 'valid' ? '' : 'text-ink-3 [&>[data-slot=amount]]:line-through'}`}
  />
)

/**
 * Both ways of undoing a receipt look the same; the text of the pill tells them apart. A new
 * status needs an entry here and a translation under `receipt.status`.
 */
const TONES = { valid: 'ok', void: 'mute', refunded: 'mute' } as const

export function ReceiptState({ status }: { status: ReceiptStatus }) {
  const { t } = useTranslation('payments')
  return <StatusPill tone={TONES[status]}>{t(`receipt.status.${status}`)}</StatusPill>
}
