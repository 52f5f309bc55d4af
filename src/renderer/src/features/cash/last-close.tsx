/*
 * Shows the date of the last close in a card, with the actions for its sheet, which are found by
 * the close's id. DayView also uses that id as the key, so a new close mounts a fresh card and no
 * state is carried over from the one before.
 */
import { useTranslation } from 'react-i18next'

import type { CashStatus } from '../../../../shared/answers/cash.ts'
import { Section } from '../../components/section.tsx'
import { SheetActions } from './sheet-actions.tsx'
import { DayName } from './when.tsx'

/** The day closed last, with its sheet. */
export function LastClose({ close }: { close: NonNullable<CashStatus['lastClose']> }) {
  const { t } = useTranslation('cash')
  return (
    <Section title={t('lastClose.title')}>
      <div className="flex flex-col gap-3">
        <p>
          <DayName date={close.bizDate} />
        </p>
        <SheetActions
          closeId={close.id}
          printLabel={t('lastClose.print')}
          size="sm"
          printVariant="outline"
        />
      </div>
    </Section>
  )
}
