/*
 * Draws what a payer can pay as rows of checkboxes, in one fieldset for each enrolment and one
 * more for a student's fees. The selection belongs to the caller: a tick goes from a row through
 * `toggleChoice` to `onSelect`, and the list is drawn again from the `selected` that comes back.
 * Dues for which no choice is offered appear as paid rows without a checkbox, with their receipt
 * number taken from a separate reading. The hint about the keys tests for fees with the same
 * `feeChoicesOf` as the list, so the two agree.
 */
import { type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { DueView, EnrolmentDues, PayerDues } from '../../../../../shared/answers/dues.ts'
import { Avatar } from '../../../components/avatar.tsx'
import { DueMark, DueTitle } from '../../../components/due-text.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { StatusPill } from '../../../components/status.tsx'
import { Kbd } from '../../../components/ui/kbd.tsx'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { localName } from '../../../i18n/local-name.ts'
import { Money } from '../../../i18n/money.tsx'
import { useLanguage } from '../../../i18n/use-language.ts'
import { usePayerReceipts } from '../money-readings.ts'
import {
  choicesOf,
  feeChoicesOf,
  type PayChoice,
  type Selection,
  toggleChoice,
} from '../selection.ts'

export interface MonthsProps {
  payerId: number
  dues: PayerDues
  selected: Selection
  /**
   * Receives a whole new selection, not the one choice that changed.
   */
  onSelect: (selected: Selection) => void
  /** The box that has the focus when the list is drawn. */
  focusedKey: string
}

/** Everything that can be paid, by student and offer. */
export function Months({ payerId, dues, selected, onSelect, focusedKey }: MonthsProps) {
  const { t } = useTranslation('payments')
  const receipts = usePayerReceipts(payerId).data
  // Empty until the receipts have been read. Paid rows are drawn anyway, saying only that the
  // month is paid, and gain their number when the reading arrives.
  const numberOf = new Map(receipts?.map(({ id, number }) => [id, number]))
  // `group` is what `toggleChoice` weighs a tick against: a month passes all the choices of its
  // enrolment, a fee passes itself alone. The key serves as React key, as mark in `selected` and
  // as match for `focusedKey`, so two choices of one payer must not share it.
  const boxFor = (choice: PayChoice, group: readonly PayChoice[]) => (
    <MonthBox
      key={choice.key}
      choice={choice}
      today={dues.today}
      focused={choice.key === focusedKey}
      ticked={selected.has(choice.key)}
      onTick={(ticked) => onSelect(toggleChoice(selected, group, choice.key, ticked))}
    />
  )
  return dues.students.map((student) => {
    // Fees hang on the student, not on an enrolment, so they are gathered once here and drawn
    // after the last enrolment.
    const fees = feeChoicesOf(student)
    return (
      <div key={student.studentId} role="group" aria-label={student.name}>
        {student.enrolments.map((enrolment) => {
          const choices = choicesOf(enrolment)
          // A choice without a `due` is a month ahead. It cannot turn up in the walk through
          // `enrolment.dues`, so it gets a list of its own below.
          const ahead = choices.filter(({ due }) => !due)
          return (
            <Group
              key={enrolment.enrolmentId}
              name={student.name}
              what={<OfferName enrolment={enrolment} />}
            >
              {enrolment.dues.map((due) => {
                // Matches by object identity: `choicesOf` must hand on the very `due` objects of
                // the enrolment, as a copy would find no choice and be drawn as paid.
                const choice = choices.find((offered) => offered.due === due)
                if (choice) return boxFor(choice, choices)
                return <PaidMonth key={due.id} due={due} number={numberOf.get(due.receiptId!)} />
              })}
              {ahead.length > 0 && (
                <div role="group" aria-label={t('pay.ahead')}>
                  {ahead.map((choice) => boxFor(choice, choices))}
                </div>
              )}
            </Group>
          )
        })}
        {fees.length > 0 && (
          <Group name={student.name} what={t('due.fee')}>
            {fees.map((fee) => boxFor(fee, [fee]))}
          </Group>
        )}
      </div>
    )
  })
}

export function OfferName({ enrolment }: { enrolment: EnrolmentDues }) {
  const { language } = useLanguage()
  return <Bidi>{localName(enrolment.offerNameFr, enrolment.offerNameAr, language)}</Bidi>
}

/**
 * The name and offer in the legend tell apart the groups of a student with several enrolments.
 * `min-w-0` lifts the minimum width that browsers give a fieldset, which would let long content
 * push the list wider than its pane.
 */
const Group = ({
  name,
  what,
  children,
}: {
  name: string
  what: ReactNode
  children: ReactNode
}) => (
  <fieldset className="min-w-0 pb-1">
    <legend className="flex items-center gap-2 py-1">
      <Avatar name={name} tone="gray" size="sm" />
      <span>
        <Bidi className="font-semibold">{name}</Bidi> · {what}
      </span>
    </legend>
    {children}
  </fieldset>
)

/**
 * Shared by payable and paid rows so that they line up. The negative margin cancels the padding:
 * the text stays level with the legend while the hover and ticked colours reach a little beyond
 * it.
 */
const ROW = '-mx-2 my-0.5 flex min-h-8 items-center gap-3 rounded-md px-2 py-1'

interface MonthBoxProps {
  choice: PayChoice
  today: string
  focused: boolean
  ticked: boolean
  onTick: (ticked: boolean) => void
}

/**
 * The label wraps the whole row, so a click on the title or the amount ticks it too. The checkbox
 * is controlled and changes only once the caller passes a new `ticked`. React applies `autoFocus`
 * on mounting, so a later change of `focused` does not move the focus.
 */
function MonthBox({ choice, today, focused, ticked, onTick }: MonthBoxProps) {
  const { t } = useTranslation('payments')
  // A month ahead has no `due` to take a mark from and gets a fixed one. `bringsFee` is set when
  // ticking the month brings a fee along; the note gives that fee's year and amount.
  const { due, bringsFee } = choice
  return (
    <label
      data-slot="amount-row"
      className={`${ROW} cursor-pointer transition-colors hover:bg-canvas has-checked:bg-chosen has-focus-visible:outline-2 has-focus-visible:-outline-offset-1 has-focus-visible:outline-primary`}
    >
      <input
        data-slot="tick"
        type="checkbox"
        name="choice"
        className="outline-none"
        autoFocus={focused}
        checked={ticked}
        onChange={(event) => onTick(event.target.checked)}
      />
      <Row
        due={choice}
        mark={
          due ? (
            <DueMark due={due} today={today} />
          ) : (
            <StatusPill tone="mute" plain>
              {t('pay.aheadMark')}
            </StatusPill>
          )
        }
        note={
          bringsFee && (
            <Sentence
              text={t('pay.bringsFee')}
              parts={{
                year: <Ltr>{bringsFee.label}</Ltr>,
                amount: <Money centimes={bringsFee.amountC} />,
              }}
            />
          )
        }
      />
    </label>
  )
}

/** The last month paid, so that everybody sees where the payment goes on from. */
function PaidMonth({ due, number }: { due: DueView; number: string | undefined }) {
  const { t } = useTranslation('payments')
  // The empty span stands where a payable row has its checkbox, which keeps the titles in one
  // column.
  return (
    <div data-slot="amount-row" className={`${ROW} text-ink-2`}>
      <span className="w-4.5 shrink-0" />
      <Row
        due={due}
        mark={
          <StatusPill tone="ok" plain>
            {number ? (
              <span>
                {t('due.paidBy')} <Ltr>{number}</Ltr>
              </span>
            ) : (
              t('due.paid')
            )}
          </StatusPill>
        }
      />
    </div>
  )
}

/**
 * Returns a fragment because its two parts must be direct flex children of the row around it. The
 * full-width note wraps onto a line of its own under title and mark.
 */
const Row = ({
  due,
  mark,
  note,
}: {
  /**
   * Only these four fields, so that a choice fits as well as a due: a month ahead has no `DueView`
   * to pass.
   */
  due: Pick<DueView, 'fee' | 'startDate' | 'endDate' | 'amountC'>
  mark: ReactNode
  note?: ReactNode
}) => (
  <>
    <span className="flex min-w-0 flex-1 flex-wrap items-center gap-x-3 gap-y-0.5">
      <span className="flex-1">
        <DueTitle due={due} />
      </span>
      {mark}
      {note && <span className="w-full text-sm text-warn">{note}</span>}
    </span>
    <Money
      centimes={due.amountC}
      className="min-w-22 text-end text-lg font-medium [--amount-width:8ch]"
    />
  </>
)

export function KeysHint({ dues }: { dues: PayerDues }) {
  // The first namespace is the default one; keys from the other need the `shell:` prefix.
  const { t } = useTranslation(['payments', 'shell'])
  const hasFee = dues.students.some((student) => feeChoicesOf(student).length > 0)
  return (
    <div className="mt-3 flex flex-wrap items-center gap-x-4 gap-y-1 text-sm text-ink-2">
      <span className="flex flex-wrap items-center gap-1.5">
        <Sentence
          text={t('pay.keys')}
          parts={{
            up: <Kbd>↑</Kbd>,
            down: <Kbd>↓</Kbd>,
            space: <Kbd className="ms-3">{t('pay.spaceKey')}</Kbd>,
            enter: <Kbd className="ms-3">{t('shell:keys.enter')}</Kbd>,
          }}
        />
      </span>
      {hasFee && <span>{t('pay.feeHint')}</span>}
    </div>
  )
}
