/*
 * Draws one found family as a choice in a finder, with its students, its first phone and a mark
 * when it is late. What identifies, marks and picks the choice comes from the caller and passes
 * straight through.
 */
import { useTranslation } from 'react-i18next'

import type { SearchHit } from '../../../../shared/answers/people.ts'
import { Avatar } from '../../components/avatar.tsx'
import { FinderOption, type FinderOptionProps } from '../../components/finder.tsx'
import { NameList } from '../../components/name-list.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Phone } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useUnpaid } from '../payments/money-readings.ts'

/**
 * The caller controls these props; the picture, title, sub and state are made here from the hit.
 */
type FamilyOptionProps = Pick<FinderOptionProps, 'id' | 'marked' | 'onMark' | 'onPick'> & {
  hit: SearchHit
}

/** A family found by what was typed. */
export function FamilyOption({ hit: { payer, students }, ...option }: FamilyOptionProps) {
  const { t } = useTranslation('payments')
  // Undefined while the unpaid payers are not known and false for a payer who is not late: no pill
  // either way.
  const isLate = useUnpaid().data?.late.some((late) => late.payer.id === payer.id)
  return (
    <FinderOption
      {...option}
      picture={<Avatar name={payer.name} tone="gray" />}
      title={<Bidi>{payer.name}</Bidi>}
      sub={
        <Pieces>
          {students.length > 0 && <NameList names={students.map(({ name }) => name)} />}
          {payer.phone1 && <Phone phone={payer.phone1} />}
        </Pieces>
      }
      state={isLate && <StatusPill tone="bad">{t('find.late')}</StatusPill>}
    />
  )
}
