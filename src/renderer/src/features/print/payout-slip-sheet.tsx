/*
 * Draws the slip for one month's payout in French and Arabic: the month's ledger rows, the sums,
 * what is paid, and two lines to sign on. The ledger rows are worded by the same rowText that the
 * teachers' screens use, which needs a set of tools per language; toolsOf builds them and SlipLine
 * applies them to a row. Amounts are in centimes throughout.
 */
import type { PayoutSlipGroup, PayoutSlipPayload } from '../../../../shared/answers/printing.ts'
import type { LedgerRowView } from '../../../../shared/answers/teachers.ts'
import type { Language } from '../../../../shared/types/limits.ts'
import { Day } from '../../components/values.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { i18n } from '../../i18n/i18n.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { localName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { type RowTools, rowText } from '../teachers/row-text.tsx'
import { Amount } from './amount.tsx'
import { Heading } from './heading.tsx'
import {
  Ar,
  Columns,
  Fr,
  Margin,
  Pair,
  Paragraphs,
  Row,
  Rows,
  Sheet,
  type SheetProps,
  SignatureLine,
  Split,
} from './sheet.tsx'
import { type Both, inBoth, printTexts, teachersTexts } from './texts.ts'

/**
 * Whose half this is when two slips are printed side by side. Without it, the slip has no copy
 * line at its top.
 */
export type SlipCopy = 'teacher' | 'centre'

/** What a teacher and the centre sign when a month is paid out. */
export function PayoutSlipSheet({
  job,
  payload: { statement, centre, logo, groups },
  copy,
  ref,
}: SheetProps<PayoutSlipPayload> & { copy?: SlipCopy | undefined }) {
  const { payout, carriedC, balanceC } = statement
  // The two are added because a payout lowers the balance with a minus sign: a balance of 120000
  // and a payout of -100000 leave 20000 for the next month. The slip shows the payout itself
  // without its sign, and leaves this row out when the sum is 0.
  const carriedNextC = balanceC + payout.amountC
  // The payout has its own block below the sums, so it would otherwise show twice. A month with
  // nothing but payouts thus prints the text for no rows.
  const rows = statement.rows.filter(({ kind }) => kind !== 'payout')
  // Built once per language here and shared by all rows, rather than anew for each line.
  const tools = inBoth((language) => toolsOf(language, groups))
  return (
    <Sheet job={job} ref={ref}>
      <Margin>
        {copy && (
          <Pair
            className="small bold"
            text={printTexts(copy === 'teacher' ? 'slip.copyTeacher' : 'slip.copyCentre')}
          />
        )}
        <Heading centre={centre} logo={logo} />
        <Pair as="h1" text={printTexts('slip.title')} />
        <Rows>
          <Row className="bold" label={printTexts('slip.teacher')}>
            <Bidi>{statement.teacherName}</Bidi>
          </Row>
          <Row label={printTexts('slip.month')}>
            <Fr>{formatMonth(statement.month, 'fr')}</Fr>
            {' · '}
            <Ar>{formatMonth(statement.month, 'ar')}</Ar>
          </Row>
        </Rows>
        <hr />
        <Pair className="small" text={printTexts('close.unit')} />
        <Pair as="h2" text={teachersTexts('statement.rows')} />
        {rows.map((row) => (
          <SlipLine key={row.id} row={row} tools={tools} />
        ))}
        {rows.length === 0 && <Pair className="small" text={teachersTexts('statement.noRows')} />}
        <Rows figures className="spaced">
          {carriedC !== 0 && (
            <Row label={teachersTexts('statement.carried')}>
              <Amount centimes={carriedC} />
            </Row>
          )}
          <Row label={teachersTexts('statement.earned')}>
            <Amount centimes={statement.earnedC} />
          </Row>
          <Row label={teachersTexts('statement.advances')}>
            <Amount centimes={statement.advancesC} />
          </Row>
          <Row className="bold" label={teachersTexts('statement.balance')}>
            <Amount centimes={balanceC} />
          </Row>
        </Rows>
        <hr />
        <Rows figures className="paid">
          <Row className="total" label={printTexts('slip.paid')}>
            <Amount centimes={Math.abs(payout.amountC)} />
          </Row>
          <Row className="bold" label={printTexts('slip.paidOn')}>
            <Day date={payout.onDate} />
          </Row>
          {carriedNextC !== 0 && (
            <Row label={printTexts('slip.carriedNext')}>
              <Amount centimes={carriedNextC} />
            </Row>
          )}
        </Rows>
        <Columns>
          <SignatureLine label={printTexts('slip.signTeacher')} />
          <SignatureLine label={printTexts('slip.signCentre')} />
        </Columns>
        <div className="notice">
          <Paragraphs text={printTexts('slip.notPayslip')} />
        </div>
      </Margin>
    </Sheet>
  )
}

/**
 * The day and the amount stand on the first line, the wording under it in both languages. Each
 * wording must get the tools of its own language, or names and money would come out in the other
 * one.
 */
const SlipLine = ({ row, tools }: { row: LedgerRowView; tools: Both<RowTools> }) => (
  <div className="line">
    <Split>
      <Day date={row.onDate} />
      <span className="bold">
        <Amount centimes={row.amountC} />
      </span>
    </Split>
    <div className="small">
      <Paragraphs text={inBoth((language) => rowText(row, tools[language]))} />
    </div>
  </div>
)

/**
 * Fixes the language for the translations, the money and the group names, so that one slip can
 * hold both languages whatever the interface is set to.
 */
const toolsOf = (language: Language, groups: readonly PayoutSlipGroup[]): RowTools => ({
  t: i18n.getFixedT(language, 'teachers'),
  language,
  money: (centimes) => <Money centimes={centimes} language={language} />,
  // Looks among the groups that came with the payload, not in the app's own data.
  groupLabel: (groupId) => {
    const group = groups.find(({ id }) => id === groupId)
    // A row may name a group that the payload lacks; rowText then gets null instead of a label.
    if (!group) return null
    const offer = localName(group.offerNameFr, group.offerNameAr, language)
    // The wrapper sets the direction of the whole label, while Bidi keeps the group's and the
    // offer's names apart inside it, as either may be in the other script.
    const In = language === 'ar' ? Ar : Fr
    return (
      <In>
        <Bidi>{group.name}</Bidi>
        {offer !== '' && (
          <>
            {' – '}
            <Bidi>{offer}</Bidi>
          </>
        )}
      </In>
    )
  },
})
