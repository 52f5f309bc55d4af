/*
 * Lays out a closed cash day on one sheet: the date, the sums, the cheques and transfers if there
 * were any, the chain value and a line to sign on. All figures come ready in the payload; the one
 * thing worked out here is how many receipts were paid in cash. The unit is printed once above the
 * sums, which is why the amounts below carry none. The chain value is cut into groups of up to
 * eight characters, so twenty would print as 8, 8 and 4.
 */
import type { CloseView, NonCashDay, NonCashLine } from '../../../../shared/answers/cash.ts'
import type { CloseSheetPayload } from '../../../../shared/answers/printing.ts'
import { Day } from '../../components/values.tsx'
import { formatInstant } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Amount, Count } from './amount.tsx'
import {
  Ar,
  Fr,
  Margin,
  Pair,
  Row,
  Rows,
  Sheet,
  type SheetProps,
  SignatureLine,
  Split,
} from './sheet.tsx'
import { printTexts } from './texts.ts'

/** A cash day as it was closed, for whoever counted to sign. */
export const CloseSheet = ({
  job,
  payload: { close, centre },
  ref,
}: SheetProps<CloseSheetPayload>) => (
  <Sheet job={job} ref={ref}>
    <Margin>
      <div className="centre-name centred">
        <Bidi>{centre.name}</Bidi>
      </div>
      <Pair as="h1" text={printTexts('close.title')} />
      <Rows>
        <Row className="bold" label={printTexts('close.date')}>
          <Day date={close.bizDate} />
        </Row>
      </Rows>
      <hr />
      <Pair className="small" text={printTexts('close.unit')} />
      <Sums close={close} />
      {close.nonCash.lines.length > 0 && <NonCash day={close.nonCash} />}
      <hr />
      <div className="spaced">
        <Pair className="small" text={printTexts('close.chain')} />
        <ChainValue hash={close.headHash} />
      </div>
      <Rows>
        <Row label={printTexts('close.closedBy')}>
          <Bidi>{close.byName}</Bidi>
        </Row>
        <Row label={printTexts('close.closedAt')}>
          <Ltr>{formatInstant(close.atMs)}</Ltr>
        </Row>
      </Rows>
      <SignatureLine label={printTexts('close.signature')} />
    </Margin>
  </Sheet>
)

/**
 * Expected, counted and difference are printed as they were stored with the close, not worked out
 * again, so the paper shows what was recorded. Only the difference is `signed`: a surplus gets a
 * "+", while zero gets no sign.
 */
function Sums({ close }: { close: CloseView }) {
  // `receiptCount` of the close covers every receipt of the day, and the one inside `nonCash` only
  // those paid by other means. With 12 in all and 3 of them not in cash, the rows read 12, 9 and
  // 3. The two names are alike, so mixing them up would give a wrong split that still looks
  // plausible. The split appears on the same condition as the `NonCash` section, so a day with
  // cash alone shows just the total.
  const { nonCash, receiptCount } = close
  return (
    <Rows figures>
      <Row label={printTexts('close.opening')}>
        <Amount centimes={close.openingC} />
      </Row>
      <Row label={printTexts('close.in')}>
        <Amount centimes={close.inC} />
      </Row>
      <Row label={printTexts('close.out')}>
        <Amount centimes={close.outC} />
      </Row>
      <Row className="bold" label={printTexts('close.expected')}>
        <Amount centimes={close.expectedC} />
      </Row>
      <Row className="bold" label={printTexts('close.counted')}>
        <Amount centimes={close.countedC} />
      </Row>
      <Row className="bold" label={printTexts('close.difference')}>
        <Amount centimes={close.differenceC} signed />
      </Row>
      <Row label={printTexts('close.receipts')}>
        <Count value={receiptCount} />
      </Row>
      {nonCash.lines.length > 0 && (
        <>
          <Row label={printTexts('close.cashReceipts')}>
            <Count value={receiptCount - nonCash.receiptCount} />
          </Row>
          <Row label={printTexts('close.otherReceipts')}>
            <Count value={nonCash.receiptCount} />
          </Row>
        </>
      )}
    </Rows>
  )
}

/** The cheques and transfers of the day, which never entered the box. */
const NonCash = ({ day }: { day: NonCashDay }) => (
  <>
    <hr />
    <div className="spaced">
      <Pair className="bold" text={printTexts('close.nonCash.title')} />
      {day.lines.map((line) => (
        <NonCashItem key={`${line.kind} ${line.receiptId}`} line={line} />
      ))}
      <Rows figures className="bold">
        <Row label={printTexts('close.nonCash.chequeTotal')}>
          <Amount centimes={day.chequeC} />
        </Row>
        <Row label={printTexts('close.nonCash.transferTotal')}>
          <Amount centimes={day.transferC} />
        </Row>
      </Rows>
    </div>
  </>
)

/**
 * One cheque or transfer on two rows: the method and amount above, the reference, bank and receipt
 * number below. Without a bank, the dot before it is left out too. The amount is printed as the
 * line gives it; a cancellation is told by the word beside the method. A receipt and its
 * cancellation may stand in the same list, which is why the caller's key joins the kind to the
 * receipt id.
 */
function NonCashItem({ line }: { line: NonCashLine }) {
  // The method completes the text key, so a new method needs a text of its own under
  // `close.nonCash`.
  const way = printTexts(`close.nonCash.${line.method}`)
  // False for anything but a reversal, and React renders nothing for false; the same value
  // therefore serves as the test and as the text in both languages.
  const cancelled = line.kind === 'reversal' && printTexts('close.nonCash.cancelled')
  return (
    <div className="line">
      <Split>
        <span>
          <Fr>
            {way.fr}
            {cancelled && ` (${cancelled.fr})`}
          </Fr>{' '}
          <Ar>
            {way.ar}
            {cancelled && ` (${cancelled.ar})`}
          </Ar>
        </span>
        <Amount centimes={line.amountC} />
      </Split>
      <Split className="small wrapping">
        <span>
          <Ltr>{line.ref}</Ltr>
          {line.bank && (
            <>
              {' · '}
              <Bidi>{line.bank.labelFr}</Bidi>
            </>
          )}
        </span>
        <Ltr>{line.receiptNumber}</Ltr>
      </Split>
    </div>
  )
}

/** Eight characters at a time, so that it can be compared with the screen by eye. */
const ChainValue = ({ hash }: { hash: string }) => (
  <p className="chain">
    {(hash.match(/.{1,8}/g) ?? []).map((group, at) => (
      <span key={at}>
        {at > 0 && ' '}
        <span className="unbroken">{group}</span>
      </span>
    ))}
  </p>
)
