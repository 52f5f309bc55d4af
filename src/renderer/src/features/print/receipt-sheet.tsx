/*
 * Draws a receipt from top to bottom: heading, marks, number and payer, the paid lines, the total,
 * the method, the check code and the centre's foot. The same sheet serves originals, duplicates
 * and the made-up specimen, and the copy value tells them apart. Labels come in both languages,
 * while names are isolated so that their script can't disturb the text around them. Line keys are
 * the due ids, which must therefore differ within one receipt.
 */
import type { Centre } from '../../../../shared/answers/core.ts'
import type { ReceiptPayload } from '../../../../shared/answers/printing.ts'
import type {
  MethodView,
  ReceiptLineView,
  ReceiptView,
} from '../../../../shared/answers/receipts.ts'
import { Day } from '../../components/values.tsx'
import { formatInstant } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { localName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { Heading } from './heading.tsx'
import { OfferNames } from './offer-names.tsx'
import { PeriodText } from './period-text.tsx'
import {
  Ar,
  Fr,
  Margin,
  Pair,
  Paragraphs,
  Row,
  Rows,
  Sheet,
  type SheetProps,
  Split,
} from './sheet.tsx'
import { inBoth, printTexts } from './texts.ts'

/**
 * Adds the specimen to the copies that a real job can carry. A receipt job with that value is
 * refused by checkPayload, so it comes from the sample receipt alone.
 */
export type DrawnReceipt = Omit<ReceiptPayload, 'copy'> & {
  copy: ReceiptPayload['copy'] | 'specimen'
}

/** What a family takes home after paying. */
export const ReceiptSheet = ({
  job,
  payload: { receipt, centre, logo, copy },
  ref,
}: SheetProps<DrawnReceipt>) => (
  <Sheet job={job} ref={ref}>
    <Margin>
      <Heading centre={centre} logo={logo} ticket={job.paper === 'ticket80'} />
      <Marks receipt={receipt} copy={copy} />
      <Pair as="h1" text={printTexts('receipt.title')} />
      <Rows>
        <Row className="bold" label={printTexts('receipt.number')}>
          <Ltr>{receipt.number}</Ltr>
        </Row>
        <Row label={printTexts('receipt.date')}>
          <Ltr>{formatInstant(receipt.atMs)}</Ltr>
        </Row>
        <Row label={printTexts('receipt.payer')}>
          <Bidi>{receipt.payer.name}</Bidi>
        </Row>
      </Rows>
      <hr />
      {receipt.lines.map((line, at) => (
        <ReceiptLine key={line.dueId} no={at + 1} line={line} />
      ))}
      <Total totalC={receipt.totalC} />
      <Method method={receipt.method} />
      <Rows>
        {receipt.paper && (
          <>
            <Row label={printTexts('receipt.paperNo')}>
              <Ltr>{receipt.paper.no}</Ltr>
            </Row>
            <Row label={printTexts('receipt.paperDate')}>
              <Day date={receipt.paper.date} />
            </Row>
          </>
        )}
        <Row className="bold" label={printTexts('receipt.checkCode')}>
          <Ltr>{receipt.checkCode}</Ltr>
        </Row>
        <Row label={printTexts('receipt.takenBy')}>
          <Bidi>{receipt.byName}</Bidi>
        </Row>
      </Rows>
      <Footer centre={centre} />
      {copy === 'specimen' && (
        <>
          <hr />
          <div className="small centred spaced">
            <Paragraphs text={printTexts('receipt.specimenNote')} />
          </div>
        </>
      )}
      <Marks receipt={receipt} copy={copy} />
    </Margin>
  </Sheet>
)

/** What keeps a sheet from being taken for the original of a valid receipt. */
function Marks({
  receipt: { status, reversal },
  copy,
}: {
  /**
   * Marks is drawn at the top and again at the bottom of the sheet, so a part torn off at either
   * end does not take the only mark with it.
   */
  receipt: ReceiptView
  copy: DrawnReceipt['copy']
}) {
  // The date follows the word only when there is a reversal to take it from. The text is built in
  // any case, but printed just for a status other than valid.
  const cancelled = inBoth((language) => (
    <>
      {printTexts('receipt.cancelled')[language]}
      {reversal && (
        <>
          {' '}
          {printTexts('receipt.cancelledOn')[language]} <Day date={reversal.onDate} />
        </>
      )}
    </>
  ))
  // The two marks are independent: a cancelled duplicate bears both, and a valid original none.
  // The copy value is also the text's key, so a new kind of copy needs a text under the same name.
  return (
    <>
      {copy !== 'original' && (
        <div className="mark">
          <Fr>{printTexts(`receipt.${copy}`).fr}</Fr> <Ar>{printTexts(`receipt.${copy}`).ar}</Ar>
        </div>
      )}
      {status !== 'valid' && (
        <div className="mark">
          <Paragraphs text={cancelled} />
        </div>
      )}
    </>
  )
}

/**
 * The number counts from 1 down the receipt and is not the due's id. It is isolated from left to
 * right together with its dot, so that an Arabic name after it can't pull the dot to the other
 * side. The amount is written once, in the French form; only the total is given in both.
 */
const ReceiptLine = ({ no, line }: { no: number; line: ReceiptLineView }) => (
  <div className="line">
    <Split className="bold">
      <span>
        <Ltr>{no}.</Ltr> <Bidi>{line.studentName}</Bidi>
      </span>
      <Money centimes={line.amountC} language="fr" />
    </Split>
    <Split className="small wrapping">
      <OfferNames fr={line.offerNameFr} ar={line.offerNameAr} />
      <Pair
        className="period"
        text={inBoth((language) => (
          <PeriodText line={line} language={language} />
        ))}
      />
    </Split>
  </div>
)

/**
 * One line per language, mirrored: the French label stands at the left edge with its amount at the
 * right, the Arabic label at the right edge with its amount at the left.
 */
const Total = ({ totalC }: { totalC: number }) => (
  <div className="total">
    <Split>
      <Fr>{printTexts('receipt.total').fr}</Fr>
      <Money centimes={totalC} language="fr" />
    </Split>
    <Split>
      <Money centimes={totalC} language="ar" />
      <Ar>{printTexts('receipt.total').ar}</Ar>
    </Split>
  </div>
)

function Method({ method }: { method: MethodView }) {
  // Cash is the case that needs no reference, so nothing is printed for it.
  if (method.kind === 'cash') return null
  const word = printTexts(`receipt.method.${method.kind}`)
  // A transfer has a reference; the remaining kinds have a number and a bank, whose name is chosen
  // for each language. A new kind of method would fall into the second branch, and so must have
  // those fields or a branch of its own.
  const text = inBoth((language) =>
    method.kind === 'transfer' ? (
      <>
        {word[language]} <Ltr>{method.reference}</Ltr>
      </>
    ) : (
      <>
        {word[language]} <Ltr>{method.number}</Ltr> –{' '}
        <Bidi>{localName(method.bank.labelFr, method.bank.labelAr, language)}</Bidi>
      </>
    ),
  )
  return <Pair className="bold" text={text} />
}

function Footer({ centre: { footerFr, footerAr } }: { centre: Centre }) {
  // Without any foot text the rule above it goes too, so that no line is left with nothing under
  // it. With one language given, just that paragraph is printed.
  if (footerFr === null && footerAr === null) return null
  return (
    <>
      <hr />
      <div className="footer">
        {footerFr !== null && <Fr as="p">{footerFr}</Fr>}
        {footerAr !== null && <Ar as="p">{footerAr}</Ar>}
      </div>
    </>
  )
}
