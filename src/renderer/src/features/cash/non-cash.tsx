/*
 * Shows the payments by cheque and transfer, which are kept apart from the money in the box. For
 * the open day they are listed one by one above their two sums; for a closed day just the sums and
 * the numbers of receipts remain. Both forms use the rows of Total, and the sums come ready made
 * with the data.
 */
import { FileText, Info, TrendingUp } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { CloseView, NonCashDay, NonCashLine } from '../../../../shared/answers/cash.ts'
import type { MethodView } from '../../../../shared/answers/receipts.ts'
import { KindMark } from '../../components/kind-mark.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { Section } from '../../components/section.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { MethodText } from '../payments/method-text.tsx'
import { Total } from './day-totals.tsx'
import { TimeOf } from './when.tsx'

/** The cheques and transfers of the open day, apart from the box. */
export function NonCashSection({ nonCash, bizDate }: { nonCash: NonCashDay; bizDate: string }) {
  const { t } = useTranslation('cash')
  return (
    <Section
      title={t('nonCash.title')}
      bodyClassName="[--amount-width:8ch]"
      footer={
        <p className="flex gap-2 text-sm text-ink-2">
          <Info aria-hidden className="mt-px shrink-0" />
          {t('nonCash.apart')}
        </p>
      }
    >
      {/* Where the card stands above the movements, a day of many cheques must not push them away. */}
      <dl tabIndex={0} className="mb-3 flex flex-col gap-3 overflow-y-auto max-lg:max-h-48">
        {nonCash.lines.map((line) => (
          <Line key={`${line.kind} ${line.receiptId}`} {...{ line, bizDate }} />
        ))}
      </dl>
      <dl className="flex flex-col gap-3">
        <Total label={t('nonCash.cheques')}>
          <Money centimes={nonCash.chequeC} />
        </Total>
        <Total label={t('nonCash.transfers')}>
          <Money centimes={nonCash.transferC} />
        </Total>
      </dl>
    </Section>
  )
}

/**
 * One payment or one cancellation. Its key in the list joins the kind to the receipt's id, so that
 * a receipt and its cancellation on the same day remain two separate lines.
 */
function Line({ line, bizDate }: { line: NonCashLine; bizDate: string }) {
  const { t } = useTranslation('cash')
  const { kind, method, receiptNumber, amountC, atMs, byName } = line
  return (
    <div className="flex flex-wrap justify-between gap-x-3 border-b border-row-line pb-3">
      <dt className="relative ps-10 font-medium">
        <span className="absolute start-0 top-0.5">
          <KindMark tone="mute">{method === 'cheque' ? <FileText /> : <TrendingUp />}</KindMark>
        </span>
        {t(kind === 'receipt' ? 'nonCash.receipt' : 'nonCash.cancelled')}{' '}
        <Ltr className="tabular-nums">{receiptNumber}</Ltr>
      </dt>
      <dd className="font-semibold">
        <Money centimes={amountC} />
      </dd>
      <dd className="w-full ps-10 text-sm text-ink-2">
        <MethodText method={methodOf(line)} />
        <Pieces>
          <TimeOf year {...{ atMs, bizDate }} />
          <Bidi>{byName}</Bidi>
        </Pieces>
      </dd>
    </div>
  )
}

/**
 * Shapes a line for MethodText. ref serves as the number of a cheque or the reference of a
 * transfer, and the presence of a bank decides which. The icon in Line goes by method instead, so
 * the two agree as long as cheques carry a bank and transfers don't.
 */
const methodOf = ({ bank, ref }: NonCashLine): MethodView =>
  bank ? { kind: 'cheque', bank, number: ref } : { kind: 'transfer', reference: ref }

/** The same of a closed day, in four figures. */
export function NonCashFacts({ close }: { close: CloseView }) {
  const { t } = useTranslation('cash')
  // receiptCount covers all receipts of the closed day, so the cash ones are what is left over: 12
  // in all, 3 of them not in cash, show as 9 and 3.
  const { nonCash, receiptCount } = close
  // Goes by the lines and not by the sums, so a day whose amounts cancel out to 0 still shows its
  // facts.
  if (nonCash.lines.length === 0) return null
  // The pairs keep a fixed order, so their position can serve as the key. Each pair mixes text
  // with an element and the inferred type no longer tells which comes first, hence the cast of the
  // label below.
  const facts = [
    [t('nonCash.chequesClosed'), <Money key="" centimes={nonCash.chequeC} />],
    [t('nonCash.transfersClosed'), <Money key="" centimes={nonCash.transferC} />],
    [t('nonCash.cashReceipts'), <Ltr key="">{receiptCount - nonCash.receiptCount}</Ltr>],
    [t('nonCash.otherReceipts'), <Ltr key="">{nonCash.receiptCount}</Ltr>],
  ]
  return (
    <dl className="grid grid-cols-2 gap-x-8 gap-y-2">
      {facts.map(([label, value], at) => (
        <Total key={at} label={label as string}>
          {value}
        </Total>
      ))}
    </dl>
  )
}
