/*
 * Lays out the administrator's home page from parts that are given no data here; the one thing
 * worked out on the spot is the month named on the report button. Below the getting-started part
 * and the row of tiles come two columns on large screens, the second 380 pixels wide. On smaller
 * ones they stack, so attention and backups come before income and payment.
 */
import { ChartColumn } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { civilOf } from '../../../../shared/dates.ts'
import { Button } from '../../components/ui/button.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { AttentionHome } from '../attention/attention-home.tsx'
import { FindPayerButton } from '../payments/find-payer.tsx'
import { BackupsCard } from './backups-card.tsx'
import { ExpectedTile } from './cash-tiles.tsx'
import { HomeFrame } from './frame.tsx'
import { GettingStarted } from './getting-started.tsx'
import { IncomeCard } from './income-card.tsx'
import { PayCard } from './pay-card.tsx'
import { TileRow } from './tile.tsx'
import { LateTile, MonthTile, NewsTile } from './tiles.tsx'

/** The owner's view of the centre. */
export function AdminHome() {
  const { t } = useTranslation(['shell', 'common'])
  // The month follows the business date of the app status, not a clock read here. The cast to 1
  // below only satisfies the type of the translation key: month 3 still gives common:months.3.
  const { month } = civilOf(useStatus().bizDate)
  return (
    <HomeFrame
      actions={
        <>
          <Button asChild variant="outline">
            <Link to="/reports">
              <ChartColumn />
              {t('home.actions.report', { month: t(`common:months.${month as 1}`) })}
            </Link>
          </Button>
          <FindPayerButton label={t('home.actions.pay')} />
        </>
      }
    >
      <GettingStarted />
      <TileRow>
        <ExpectedTile />
        <LateTile />
        <NewsTile />
        <MonthTile />
      </TileRow>
      <div className="grid grid-cols-[minmax(0,1fr)] items-start gap-4 lg:grid-cols-[minmax(0,1fr)_380px]">
        <div className="flex flex-col gap-4">
          <AttentionHome />
          <BackupsCard />
        </div>
        <div className="flex flex-col gap-4">
          <IncomeCard />
          <PayCard />
        </div>
      </div>
    </HomeFrame>
  )
}
