/*
 * Shows the written close as the last step of closing a day. All three figures, the difference
 * included, come ready from the answer; nothing is calculated here. The id of the close goes to
 * the sheet actions, so that this very sheet is printed, and its time goes to CloseBackup, which
 * looks for a backup made since then.
 */
import { Check } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { CloseView } from '../../../../shared/answers/cash.ts'
import { StepHeading } from '../../components/step-heading.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Money } from '../../i18n/money.tsx'
import { CloseBackup } from './close-backup.tsx'
import { DifferencePill } from './difference.tsx'
import { NonCashFacts } from './non-cash.tsx'
import { SheetActions } from './sheet-actions.tsx'
import { StepCard } from './step-card.tsx'
import { DayName, WrittenBy } from './when.tsx'

/** What a close came to. Whoever counted learns here what the box should have held. */
export function Closed({ close }: { close: CloseView }) {
  const { t } = useTranslation('cash')
  // The expected amount may be shown from here on because the count is already written and can no
  // longer be fitted to it. The difference is the one figure with a sign and with a pill below it.
  return (
    <StepCard>
      <div className="flex flex-col items-center gap-4 px-8 py-6">
        <span
          aria-hidden
          className="grid size-12 animate-pop place-items-center rounded-full bg-ok-fill text-ok"
        >
          <Check className="size-6" />
        </span>
        <div>
          <StepHeading level={2} className="text-2xl">
            {t('close.doneTitle')}
          </StepHeading>
          <p>
            <DayName date={close.bizDate} />
          </p>
          <p className="text-sm text-ink-2">
            <WrittenBy {...close} />
          </p>
        </div>
        <dl className="grid w-full grid-cols-3 divide-x divide-line border-y border-line">
          <Figure label={t('close.expected')}>
            <Money centimes={close.expectedC} />
          </Figure>
          <Figure label={t('close.countedShort')}>
            <Money centimes={close.countedC} />
          </Figure>
          <Figure label={t('close.difference')} note={<DifferencePill close={close} />}>
            <Money signed centimes={close.differenceC} />
          </Figure>
        </dl>
        <NonCashFacts close={close} />
        <div className="flex flex-col items-center gap-2">
          <p className="paragraph text-ink-2">{t('close.printHint')}</p>
          <SheetActions closeId={close.id} printLabel={t('sheet.print')} size="lg" />
        </div>
        <CloseBackup closedAtMs={close.atMs} />
        <Button asChild variant="link">
          <Link to="/">{t('close.home')}</Link>
        </Button>
      </div>
    </StepCard>
  )
}

/**
 * A term with its value inside the surrounding dl, where HTML allows a div around each group. The
 * note becomes a second dd, so it still belongs to the same term; without a note no empty dd is
 * left behind.
 */
const Figure = ({
  label,
  note,
  children,
}: {
  label: string
  note?: ReactNode
  children: ReactNode
}) => (
  <div className="flex flex-col items-center gap-1 py-3">
    <dt className="text-sm text-ink-2">{label}</dt>
    <dd className="text-2xl">{children}</dd>
    {note && <dd>{note}</dd>}
  </div>
)
