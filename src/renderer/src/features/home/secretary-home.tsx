/*
 * Lays out the secretary's home: quick actions in the frame's header, a row of tiles, then the
 * families to remind beside today's lessons and the last receipts. The tiles and cards take no
 * props and fetch what they need themselves, so they can be moved or removed one by one. The page
 * itself reads only the catalogue, to decide whether to show a notice that the set-up is not
 * complete.
 */
import { CalendarCheck, Info, UserPlus } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { Alert } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { FindPayerButton } from '../payments/find-payer.tsx'
import { CashTile } from './cash-tiles.tsx'
import { HomeFrame } from './frame.tsx'
import { LastReceipts } from './last-receipts.tsx'
import { RemindToday } from './remind-today.tsx'
import { SlotsToday } from './slots-today.tsx'
import { hasOpenGroup, hasPricedOffer } from './start-lines.ts'
import { TileRow } from './tile.tsx'
import { LateTile, PromisesTile, SessionsTile } from './tiles.tsx'

/** The desk's day at a glance. */
export function SecretaryHome() {
  const { t } = useTranslation('shell')
  const { data: catalogue } = useCatalogue()
  // An unread catalogue counts as ready, so the notice does not flash up while loading or appear
  // because the reading failed. Once it is read, both a priced offer and an open group are needed;
  // either one missing brings the notice.
  const isReady = !catalogue || (hasPricedOffer(catalogue) && hasOpenGroup(catalogue))
  return (
    <HomeFrame
      actions={
        <>
          <Button asChild variant="outline">
            <Link to="/sessions">
              <CalendarCheck />
              {t('home.actions.session')}
            </Link>
          </Button>
          <Button asChild variant="outline">
            <Link to="/families">
              <UserPlus />
              {t('home.actions.family')}
            </Link>
          </Button>
          <FindPayerButton label={t('home.actions.pay')} />
        </>
      }
    >
      {!isReady && (
        <Alert role="note">
          <Info />
          <p className="paragraph">{t('home.start.byAdmin')}</p>
        </Alert>
      )}
      <TileRow>
        <CashTile />
        <LateTile />
        <SessionsTile />
        <PromisesTile />
      </TileRow>
      <div className="grid grid-cols-[minmax(0,1fr)] items-start gap-4 lg:grid-cols-[minmax(0,1fr)_320px]">
        <RemindToday />
        <div className="flex flex-col gap-4">
          <SlotsToday />
          <LastReceipts />
        </div>
      </div>
    </HomeFrame>
  )
}
