/*
 * Prints a family's account as a table of charges and payments with a running balance, then the
 * final balance and what is late. The lines come from the statement in the order in which they are
 * printed, and the balances are worked out from them here. A family without lines gets a sentence
 * in place of the table, but still a final balance, which is then zero. The notes on the unit and
 * the signs belong to the table and go with it.
 */
import type { FamilyStatementPayload } from '../../../../shared/answers/printing.ts'
import type { PayerStatement, StatementLine } from '../../../../shared/answers/reports.ts'
import { formatPhone } from '../../../../shared/formats.ts'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { statementKind } from '../reports/statement-kind.ts'
import { Amount } from './amount.tsx'
import { Head } from './head.tsx'
import { Heading } from './heading.tsx'
import { OfferNames } from './offer-names.tsx'
import { PeriodText } from './period-text.tsx'
import { Margin, Pair, Paragraphs, Row, Rows, Sheet, type SheetProps } from './sheet.tsx'
import { inBoth, printTexts, reportsTexts } from './texts.ts'

/** All that a family owed and paid, from its first month to today. */
export function FamilyStatementSheet({
  job,
  payload: { statement, centre, logo },
  ref,
}: SheetProps<FamilyStatementPayload>) {
  // `today` comes with the statement and isn't read from the clock, so the date at the top and the
  // one in the sentence on late dues agree.
  const { payer, lines, today } = statement
  // The second number is used only when the first is null, and the row is left out when both are.
  const phone = payer.phone1 ?? payer.phone2
  // Worked out once for both the table and the final row, so the last line and the figure below it
  // can't differ. For an empty list `at(-1)` is undefined, which the final row turns into 0.
  const balances = runningBalances(lines)
  return (
    <Sheet job={job} ref={ref}>
      <Margin>
        <Heading centre={centre} logo={logo} />
        <Pair as="h1" text={printTexts('statement.title')} />
        <Rows>
          <Row className="bold" label={printTexts('statement.holder')}>
            <Bidi>{payer.name}</Bidi>
          </Row>
          {phone !== null && (
            <Row label={printTexts('statement.phone')}>
              <Ltr>{formatPhone(phone)}</Ltr>
            </Row>
          )}
          <Row label={printTexts('statement.madeOn')}>
            <Day date={today} />
          </Row>
        </Rows>
        <hr />
        {lines.length === 0 ? (
          <Pair text={reportsTexts('statement.none')} />
        ) : (
          <>
            <Pair className="small" text={printTexts('close.unit')} />
            <Pair className="small" text={printTexts('statement.signs')} />
            <Lines lines={lines} balances={balances} />
          </>
        )}
        <div className="after-table bold">
          <Rows>
            <Row label={printTexts('statement.final')}>
              <Amount centimes={balances.at(-1) ?? 0} />
            </Row>
          </Rows>
          <Late statement={statement} />
        </div>
      </Margin>
    </Sheet>
  )
}

/**
 * `balances` must have one entry per line, in the same order: row `at` reads `balances[at]`, and
 * the `!` would hide a missing one from the type checker. The amount shows a "+" when it raises
 * what is owed, while the balance, being a state and not a change, has none. A line without a
 * receipt leaves its last cell empty.
 */
const Lines = ({ lines, balances }: { lines: StatementLine[]; balances: number[] }) => (
  <table className="statement">
    <thead>
      <tr>
        <Head text={reportsTexts('statement.date')} />
        <Head text={reportsTexts('statement.what')} />
        <Head text={reportsTexts('statement.student')} />
        <Head text={reportsTexts('statement.month')} />
        <Head amount text={reportsTexts('statement.amount')} />
        <Head amount text={printTexts('statement.balance')} />
        <Head text={reportsTexts('statement.receipt')} />
      </tr>
    </thead>
    <tbody>
      {lines.map((line, at) => (
        <tr key={at}>
          <td>
            <Day date={line.date} />
          </td>
          <td>
            <Paragraphs text={reportsTexts(statementKind(line))} />
          </td>
          <td>
            <Bidi>{line.studentName}</Bidi>
          </td>
          <td>
            <OfferNames fr={line.offerNameFr} ar={line.offerNameAr} />
            <div className="small">
              <Paragraphs
                text={inBoth((language) => (
                  <PeriodText line={line} language={language} />
                ))}
              />
            </div>
          </td>
          <td className="amount">
            <Amount centimes={line.amountC} signed />
          </td>
          <td className="amount bold">
            <Amount centimes={balances[at]!} />
          </td>
          <td>{line.receipt && <Ltr>{line.receipt.number}</Ltr>}</td>
        </tr>
      ))}
    </tbody>
  </table>
)

/**
 * The final balance and the late amount are different figures: a family may owe a month that isn't
 * late yet. Both parts are handed over whichever sentence is chosen. `Money` is used here and not
 * `Amount`, because the figure stands in a sentence and needs its language.
 */
const Late = ({ statement: { lateC, today } }: { statement: PayerStatement }) => (
  <Pair
    text={inBoth((language) => (
      <Sentence
        text={reportsTexts(lateC > 0 ? 'statement.late' : 'statement.nothingLate')[language]}
        parts={{
          date: <Day date={today} />,
          amount: <Money centimes={lateC} language={language} />,
        }}
      />
    ))}
  />
)

/** What was owed after each line. */
function runningBalances(lines: readonly StatementLine[]): number[] {
  // Starts from zero, so the lines must reach back to the first one; a list cut at the front would
  // make every balance wrong. The assignment also returns the new sum, which `map` collects:
  // amounts of 100, -40 and 50 DH give 100, 60 and 110. Since each entry builds on the one before,
  // the lines mustn't be sorted afterwards.
  let balanceC = 0
  return lines.map(({ amountC }) => (balanceC += amountC))
}
