/*
 * Prints the sums of one month in three parts: by offer, by way of paying, and the remaining
 * figures such as receipts and expenses. The first two share one table layout, in which
 * `SumsTable` gives the head and `Sums` the three amounts of a row. No amount is added up here;
 * totals and nets come from the report. Parts that would say nothing are dropped, and the line on
 * how far the sums reach depends on `upToShown`.
 */
import type { ReactNode } from 'react'

import type { MonthReportPayload } from '../../../../shared/answers/printing.ts'
import type { MonthSums, PaidSums } from '../../../../shared/answers/reports.ts'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { hasMoved, WAYS } from '../reports/month-sums.ts'
import { Amount, Count } from './amount.tsx'
import { Head } from './head.tsx'
import { Heading } from './heading.tsx'
import { OfferNames } from './offer-names.tsx'
import { Margin, Pair, Paragraphs, Row, Rows, Sheet, type SheetProps } from './sheet.tsx'
import { type Both, inBoth, printTexts, reportsTexts } from './texts.ts'

/** What a month brought in and cost, in the words of its screen. */
export const MonthReportSheet = ({
  job,
  payload: { report, centre, logo, upToShown },
  ref,
}: SheetProps<MonthReportPayload>) => (
  <Sheet job={job} ref={ref}>
    <Margin>
      <Heading centre={centre} logo={logo} />
      <Pair
        as="h1"
        text={inBoth(
          (language) =>
            `${reportsTexts('month.title')[language]} – ${formatMonth(report.month, language)}`,
        )}
      />
      {upToShown && <UpTo upTo={report.upTo} />}
      <hr />
      <Pair className="small" text={printTexts('close.unit')} />
      <ByOffer report={report} />
      <ByMethod report={report} />
      <Others report={report} />
    </Margin>
  </Sheet>
)

/** The secretary's sums stop at the last closed cash day. */
const UpTo = ({ upTo }: { upTo: string | null }) => (
  <div className="small spaced">
    <Paragraphs
      text={
        upTo === null
          ? reportsTexts('month.upToNone')
          : inBoth((language) => (
              <Sentence
                text={reportsTexts('month.upTo')[language]}
                parts={{ date: <Day date={upTo} /> }}
              />
            ))
      }
    />
  </div>
)

/**
 * The total row is given the whole report, which carries the same three sums as an offer does. It
 * therefore includes the fees even though they stand in a row of their own.
 */
function ByOffer({ report }: { report: MonthSums }) {
  const { byOffer, fees } = report
  // Kept in a variable because it decides two things that must agree: whether there is a table at
  // all, and whether it has a row for fees.
  const feesShown = hasMoved(fees)
  // A month with registration fees but no offers still gets its table, with the fees and the
  // total.
  if (byOffer.length === 0 && !feesShown) return <Pair text={reportsTexts('month.none')} />
  return (
    <>
      <Pair as="h2" text={reportsTexts('month.byOffer')} />
      <SumsTable first={reportsTexts('month.offer')}>
        {byOffer.map((offer) => (
          <tr key={offer.offerId}>
            <td>
              <OfferNames fr={offer.nameFr} ar={offer.nameAr} />
            </td>
            <Sums sums={offer} />
          </tr>
        ))}
        {feesShown && (
          <tr>
            <td>
              <Paragraphs text={reportsTexts('month.fees')} />
            </td>
            <Sums sums={fees} />
          </tr>
        )}
        <tr className="table-total bold">
          <td>
            <Paragraphs text={reportsTexts('month.total')} />
          </td>
          <Sums sums={report} />
        </tr>
      </SumsTable>
    </>
  )
}

/** A month paid in cash alone has nothing to tell apart. */
function ByMethod({ report: { byMethod } }: { report: MonthSums }) {
  // One of the two having moved is enough to print the table, and then every way gets its row,
  // even one without any movement.
  if (!hasMoved(byMethod.cheque) && !hasMoved(byMethod.transfer)) return null
  return (
    <>
      <Pair as="h2" text={reportsTexts('month.byMethod')} />
      <SumsTable first={reportsTexts('month.method')}>
        {WAYS.map((way) => (
          <tr key={way}>
            <td>
              <Paragraphs text={reportsTexts(`month.ways.${way}`)} />
            </td>
            <Sums sums={byMethod[way]} />
          </tr>
        ))}
      </SumsTable>
    </>
  )
}

/**
 * Only the money paid ahead is left out at zero; the other rows are printed even then, so a zero
 * can be read as such. The test is `!== 0`, so a negative sum is shown as well. Differences carry
 * a "+" when above zero.
 */
const Others = ({ report }: { report: MonthSums }) => (
  <div className="spaced">
    <Pair as="h2" text={reportsTexts('month.others')} />
    <Rows figures>
      {report.aheadC !== 0 && (
        <Row label={reportsTexts('month.ahead')}>
          <Amount centimes={report.aheadC} />
        </Row>
      )}
      <Row label={reportsTexts('month.receipts')}>
        <Count value={report.receiptCount} />
      </Row>
      <Row label={reportsTexts('month.expenses')}>
        <Amount centimes={report.expensesC} />
      </Row>
      <Row label={reportsTexts('month.collections')}>
        <Amount centimes={report.collectionsC} />
      </Row>
      <Row label={reportsTexts('month.differences')}>
        <Amount centimes={report.differencesC} signed />
      </Row>
    </Rows>
  </div>
)

/**
 * The children must be table rows of four cells: one for the name, then the three that `Sums`
 * gives.
 */
const SumsTable = ({ first, children }: { first: Both; children: ReactNode }) => (
  <table className="sums">
    <thead>
      <tr>
        <Head text={first} />
        <Head amount text={reportsTexts('month.paid')} />
        <Head amount text={reportsTexts('month.cancelled')} />
        <Head amount text={reportsTexts('month.net')} />
      </tr>
    </thead>
    <tbody>{children}</tbody>
  </table>
)

/**
 * The order of paid, cancelled and net must match the heads in `SumsTable`, since nothing else
 * ties a figure to its column. A fragment is used because the cells must be direct children of the
 * row.
 */
const Sums = ({ sums }: { sums: PaidSums }) => (
  <>
    <td className="amount">
      <Amount centimes={sums.paidC} />
    </td>
    <td className="amount">
      <Amount centimes={sums.cancelledC} />
    </td>
    <td className="amount">
      <Amount centimes={sums.netC} />
    </td>
  </>
)
