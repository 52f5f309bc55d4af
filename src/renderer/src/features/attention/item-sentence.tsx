/*
 * Tells an item as a translated sentence, followed by its amount and its reason where it has them.
 * sentenceKeyOf picks the text, and one set of parts serves all the kinds, with each text taking
 * the placeholders it names. A missing count, end date or role becomes a dash.
 */
import { useTranslation } from 'react-i18next'

import type { AttentionFacts, AttentionItem } from '../../../../shared/answers/attention.ts'
import { Pieces } from '../../components/pieces.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import type { CatalogueIndex } from '../catalogue/catalogue-index.ts'
import { sentenceKeyOf } from './kinds.ts'

export interface ItemProps {
  item: AttentionItem
  /** Until it is there, whatever it names is left out. */
  catalogue: CatalogueIndex | undefined
}

/** Of all kinds, what a sentence may name. */
type NamedFacts = Partial<
  AttentionFacts['due_cancelled'] &
    AttentionFacts['enrolment_paid_until'] &
    AttentionFacts['admin_login_failures'] &
    AttentionFacts['receipt_start']
>

/** What happened, then its amount and its reason. */
export function ItemSentence({ item, catalogue, className }: ItemProps & { className?: string }) {
  const { t } = useTranslation(['attention', 'common'])
  const nameOf = useLocalName()
  // A cash difference carries a sign, but its sentence already says which way it went: -50_00
  // reads as 50,00 DH missing, and the amount isn't repeated after it. For the other kinds only
  // null hides the amount; zero is shown.
  const { kind, amountC, reasonId, receipt, onDate } = item
  // The cast lets fields of several kinds be read from one object. Those the item lacks are
  // undefined at run time, so each use has to allow for that.
  const { feeLabel, paidUntil, role, failures, lastNumber, nextNumber } = item.facts as NamedFacts
  const reason = catalogue?.reasons.get(reasonId ?? 0)
  return (
    <Pieces className={className}>
      <Sentence
        text={t(`sentences.${sentenceKeyOf(item)}`)}
        parts={{
          number: <Ltr>{receipt?.number ?? '—'}</Ltr>,
          amount: <Money centimes={Math.abs(amountC ?? 0)} />,
          date: <Day date={onDate} />,
          until: paidUntil ? <Day date={paidUntil} /> : '—',
          role: role ? t(`common:roles.${role}`) : '—',
          count: <Ltr>{failures ?? '—'}</Ltr>,
          year: <Ltr>{feeLabel}</Ltr>,
          last: <Ltr>{lastNumber ?? '—'}</Ltr>,
          next: <Ltr>{nextNumber ?? '—'}</Ltr>,
        }}
      />
      {amountC !== null && kind !== 'cash_difference' && <Money centimes={amountC} />}
      {reason && <Sentence text={t('reason')} parts={{ reason: <Bidi>{nameOf(reason)}</Bidi> }} />}
    </Pieces>
  )
}
