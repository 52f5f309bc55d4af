/*
 * Turns an item into a row of small labels. useFacts chooses by kind what to tell and returns a
 * loose array, in which a falsy value stands for a fact that can't be told; ItemFacts drops those
 * and draws the rest. Small helpers build the labels, and some look up names in the catalogue, so
 * their labels are absent until it is there.
 */
import { Fragment, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type {
  CatalogueFacts,
  DueFacts,
  MoveFacts,
  StudentFacts,
} from '../../../../shared/answers/attention.ts'
import { DuePeriod } from '../../components/due-text.tsx'
import { NameList } from '../../components/name-list.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Badge } from '../../components/ui/badge.tsx'
import { Day } from '../../components/values.tsx'
import { instantParts } from '../../i18n/formats.ts'
import type { facts as factTexts } from '../../i18n/fr/attention/items.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { type Named, useLocalName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { FileName } from '../backups/file-name.tsx'
import { useGroupLabel } from '../teachers/group-names.ts'
import type { ItemProps } from './item-sentence.tsx'
import { teachersOf } from './teachers-of.ts'

/** What an item tells besides its sentence, each fact in a small label. */
export function ItemFacts(props: ItemProps) {
  // Positions are counted after the empty facts are dropped, so no separator comes first. It is
  // hidden from sight but read aloud, which keeps neighbouring labels from running together.
  const { t } = useTranslation()
  return useFacts(props)
    .filter(Boolean)
    .map((fact, at) => (
      <Fragment key={at}>
        {at > 0 && <span className="sr-only">{t('listSeparator')}</span>}
        <Badge variant="secondary" className="h-auto min-h-5 whitespace-normal">
          <span>{fact}</span>
        </Badge>
      </Fragment>
    ))
}

/** Nothing stands for what the entry doesn't tell, or for a name that isn't known. */
function useFacts({ item, catalogue }: ItemProps): ReactNode[] {
  const { t } = useTranslation('attention')
  const nameOf = useLocalName()
  const labelOf = useGroupLabel(catalogue?.catalogue)

  // The helpers below build their labels through this one. The parts can be left out for a text
  // without placeholders, as with a payment method.
  const say = (key: keyof typeof factTexts, parts: Record<string, ReactNode> = {}) => (
    <Sentence text={t(`facts.${key}`)} parts={parts} />
  )
  // Takes centimes: 300_00 is shown as 300,00 DH.
  const amount = (key: 'listPrice' | 'previous' | 'limit', centimes: number) =>
    say(key, { amount: <Money centimes={centimes} /> })
  const day = (key: 'firstOwedOn' | 'validFrom' | 'cashDay' | 'lastEntry', date: string | null) =>
    date && say(key, { date: <Day date={date} /> })
  const name = (key: 'offer' | 'reason' | 'expenseKind', named: Named | undefined) =>
    named && say(key, { name: <Bidi>{nameOf(named)}</Bidi> })

  // These names are stored in the item itself, so the labels don't depend on the catalogue.
  const student = ({ studentName, offerNameFr, offerNameAr = null }: Partial<StudentFacts>) => [
    studentName && say('student', { name: <Bidi>{studentName}</Bidi> }),
    offerNameFr && name('offer', { nameFr: offerNameFr, nameAr: offerNameAr }),
  ]
  // A fee gets no period label; its sentence can name the school year from feeLabel instead.
  const due = (facts: DueFacts) => [
    !facts.fee && <DuePeriod start={facts.startDate} end={facts.endDate} />,
    ...student(facts),
  ]
  const expenseKind = (kindId: number) =>
    name(
      'expenseKind',
      catalogue?.catalogue.expenseKinds.find(({ id }) => id === kindId),
    )

  // The text is chosen by the names that were found, not by the ids. From '3,4' to '3,7' with
  // teacher 4 unknown, the label reads from Karim to Karim and Nadia; from '' to '7' it says only
  // that Nadia gained.
  const pay = ({ fromTeacherIds, toTeacherIds }: MoveFacts) => {
    const from = teachersOf(fromTeacherIds, catalogue).map((teacher) => teacher.name)
    const to = teachersOf(toTeacherIds, catalogue).map((teacher) => teacher.name)
    if (from.length === 0 && to.length === 0) return null
    const key = from.length === 0 ? 'payGiven' : to.length === 0 ? 'payTaken' : 'payMoved'
    return say(key, { from: <NameList names={from} />, to: <NameList names={to} /> })
  }
  // Tells a change only when both groups are known. With the new one alone it gives that name, and
  // with the old one alone it gives nothing.
  const group = ({ groupId, fromGroupId }: MoveFacts) => {
    const to = groupName(groupId)
    const from = groupName(fromGroupId)
    return to && from ? say('groupChanged', { from, to }) : to
  }
  // The helper above may use this constant before its declaration, since it is called only from
  // the switch, when both exist. A null id is looked up as 0, which relies on no group having that
  // id.
  const groupName = (id: number | null) => {
    const known = catalogue?.groups.get(id ?? 0)
    return known && <Bidi>{labelOf(known)}</Bidi>
  }

  // The facts come in two shapes, told apart by the presence of validFrom: one gives a date and an
  // offer, the other gives what was changed on a reason or an offer.
  const change = (facts: CatalogueFacts) => {
    if ('validFrom' in facts) {
      return [
        day('validFrom', facts.validFrom),
        name('offer', catalogue?.offers.get(facts.offerId ?? 0)),
      ]
    }
    const named =
      facts.change === 'reason'
        ? name('reason', catalogue?.reasons.get(facts.reasonId ?? 0))
        : name('offer', catalogue?.offers.get(facts.offerId ?? 0))
    // The field names arrive as one text joined by commas. A field without a translation becomes
    // '' and is dropped, so an internal name is never shown.
    const fields = facts.changed
      .split(',')
      .map((field) => t(`fields.${field as 'items'}`, { defaultValue: '' }))
      .filter(Boolean)
    // Different fields can share one wording: 'suggestC,suggestBp,colour' ends up as a single
    // "réduction proposée".
    const unique = [...new Set(fields)]
    return [named, unique.length > 0 && say('changed', { fields: <NameList names={unique} /> })]
  }

  // Each case narrows item.facts to the shape of its kind. Kinds that have nothing to add to their
  // sentence reach the default and get no labels.
  switch (item.kind) {
    case 'receipt_void':
    case 'receipt_refund':
      // The method doubles as the key of its text, so a new method needs a text of the same name.
      // Cash gets no label.
      return [item.facts.method !== 'cash' && say(item.facts.method)]
    case 'paper_receipt': {
      const { paperNo, paperDate } = item.facts
      return [say('paper', { no: <Ltr>{paperNo}</Ltr>, date: <Day date={paperDate} /> })]
    }
    case 'price_below_list':
      return [amount('listPrice', item.facts.listC), ...student(item.facts)]
    case 'enrolment_paid_until':
      return [day('firstOwedOn', item.facts.firstOwedOn), ...student(item.facts)]
    case 'enrolment_cancelled':
      return student(item.facts)
    case 'due_replaced':
      return [amount('previous', item.facts.oldC), ...due(item.facts)]
    case 'due_cancelled':
    case 'due_waived_by_end':
      return due(item.facts)
    case 'expense_above_limit':
      return [amount('limit', item.facts.limitC), expenseKind(item.facts.expenseKindId)]
    case 'expense_cancelled':
      return [expenseKind(item.facts.expenseKindId)]
    case 'cash_difference':
      // The cash day is told only when it differs from the day of the entry, as when the cash of
      // 2026-11-11 is entered on 2026-11-12.
      return [item.facts.bizDate !== item.onDate && day('cashDay', item.facts.bizDate)]
    case 'date_confirmed': {
      const { lastAtMs } = item.facts
      // Compared with null because 0 is a valid instant that a plain truth test would drop.
      return [lastAtMs !== null && day('lastEntry', instantParts(lastAtMs).date)]
    }
    case 'backup_set_aside':
      return [item.facts.file && <FileName>{item.facts.file}</FileName>]
    case 'catalogue_by_secretary':
      return change(item.facts)
    case 'teacher_pay_moved':
      return [pay(item.facts), group(item.facts), ...student(item.facts)]
    default:
      return []
  }
}
