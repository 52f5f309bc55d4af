/*
 * Draws the side column: the centre's name, the links to the pages, and the person logged in with
 * the buttons to lock and log out. The two session submissions come from the caller and go through
 * Sidebar to Person, while the other parts read their own data through hooks. The admin's role
 * decides which links are drawn. On a narrow screen the column shrinks to icons and marks, and the
 * labels stay for screen readers.
 */
import {
  Briefcase,
  CalendarCheck,
  ChartColumn,
  Clock,
  Eye,
  House,
  Layers,
  Lock,
  LogOut,
  ShieldCheck,
  SlidersHorizontal,
  Users,
  Wallet,
} from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'

import type { UserSummary } from '../../../../shared/answers/core.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { Avatar } from '../../components/avatar.tsx'
import { LEVEL_TONE, levelShown } from '../../components/backup-level.ts'
import { AppMark, BrandMark } from '../../components/marks.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import {
  homePeriod,
  newCountOf,
  useAttentionList,
} from '../../features/attention/attention-list.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { useIsAdmin, useStatus } from '../../lib/app-status.ts'
import { useRead } from '../../lib/readings.ts'
import type { Submission } from '../../lib/submission.ts'
import { SideLink } from './side-link.tsx'

/**
 * Person uses three things of each submission: run for the press, pending for the spinner, and
 * error for the note under the buttons.
 */
interface SessionActions {
  lock: Submission<void, unknown>
  logout: Submission<void, unknown>
}

/**
 * Person is drawn only when the status holds a user, so it can count on having one. The navigation
 * grows into the free height, which keeps Person at the foot.
 */
export function Sidebar(actions: SessionActions) {
  const { t } = useTranslation('shell')
  const { user } = useStatus()
  return (
    <aside className="sticky top-0 z-10 flex h-dvh w-56 shrink-0 flex-col gap-3 overflow-y-auto border-e border-line bg-canvas p-3 max-md:w-14 max-md:px-2">
      <Brand />
      <nav aria-label={t('nav.label')} className="flex flex-1 flex-col gap-3">
        <Pages />
      </nav>
      {user && <Person user={user} {...actions} />}
    </aside>
  )
}

function Brand() {
  const { t } = useTranslation()
  // Undefined until the settings are read, and when they hold no centre. The app's mark and name
  // then fill the place; once there is a name, the app's own moves to a small second line.
  const name = useRead('settings.get').data?.centre?.name
  return (
    <div className="flex items-center gap-3 px-1.5 pt-px max-md:px-0.5">
      {name ? <BrandMark name={name} /> : <AppMark />}
      <div className="min-w-0 max-md:sr-only">
        {name && (
          <Bidi className="block cut text-lg" title={name}>
            {name}
          </Bidi>
        )}
        <div className={name ? 'text-xs text-ink-2' : 'text-lg'}>{t('appName')}</div>
      </div>
    </div>
  )
}

/**
 * A reading that hasn't arrived holds back no link: its count or level is undefined, and the link
 * is drawn without a badge or dot. Attention and the monthly group are drawn for the admin alone.
 */
function Pages() {
  const { t } = useTranslation(['shell', 'payments', 'attention'])
  const isAdmin = useIsAdmin()
  // The number of late entries, not a sum of money. Both 0 and a missing answer become undefined
  // where the link is drawn, so no badge says 0.
  const late = useRead('dues.unpaid').data?.late.length
  const fresh = useNewCount()
  const backups = useRead('backup.status').data
  // With level "none" and no verified backup this gives "amber", so the dot is "warn" and not
  // "ok". The dot's tone and its label both come from this one value and can't disagree.
  const level = backups && levelShown(backups)
  return (
    <>
      <SideLink to="/" exact icon={<House />} label={t('nav.home')} />
      <Group label={t('nav.daily')}>
        <SideLink to="/families" icon={<Users />} label={t('nav.families')} />
        <SideLink
          to="/unpaid"
          icon={<Clock />}
          label={t('nav.unpaid')}
          count={late || undefined}
          countLabel={t('payments:unpaid.count')}
          quiet
        />
        <SideLink to="/cash" icon={<Wallet />} label={t('nav.cash')} />
        <SideLink to="/sessions" icon={<CalendarCheck />} label={t('nav.sessions')} />
        {isAdmin && (
          <SideLink
            to="/attention"
            icon={<Eye />}
            label={t('nav.attention')}
            count={fresh || undefined}
            countLabel={t('attention:home.newCount')}
          />
        )}
      </Group>
      {isAdmin && (
        <Group label={t('nav.monthly')}>
          <SideLink to="/reports" icon={<ChartColumn />} label={t('nav.reports')} />
          <SideLink to="/teacher-pay" icon={<Briefcase />} label={t('nav.pay')} />
        </Group>
      )}
      <Group label={t('nav.sometimes')}>
        <SideLink to="/catalogue" icon={<Layers />} label={t('nav.catalogue')} />
      </Group>
      <div className="mt-auto flex flex-col gap-px border-t border-line pt-2">
        <SideLink
          to="/backups"
          icon={<ShieldCheck />}
          label={t('nav.backups')}
          dot={level && LEVEL_TONE[level]}
          dotLabel={level && t(`nav.backupLevel.${level}`)}
        />
        <SideLink
          to="/settings"
          also={['/health']}
          icon={<SlidersHorizontal />}
          label={t('nav.settings')}
        />
      </div>
    </>
  )
}

function Group({ label, children }: { label: string; children: ReactNode }) {
  // Each group gets an id of its own, so that several on one page are named by their own heading.
  // The heading also names the group on a narrow screen, where it is out of sight.
  const labelId = useId()
  return (
    <div role="group" aria-labelledby={labelId} className="flex flex-col gap-px">
      <div id={labelId} className="px-2 pb-1 text-sm text-ink-2 max-md:sr-only">
        {label}
      </div>
      {children}
    </div>
  )
}

/** What the admin has not seen yet; the secretary isn't told. */
function useNewCount() {
  const isAdmin = useIsAdmin()
  // A hook can't stand behind a condition, so this one is called for everybody and takes the role
  // as an argument. The period is worked out from the status's business date, not from the PC's
  // clock.
  const { data } = useAttentionList(homePeriod(useStatus().bizDate), isAdmin)
  // Undefined as long as there is no data; Pages treats that and 0 alike.
  return data && newCountOf(data)
}

/**
 * Each button follows its own submission: while a lock is pending, the lock button swallows
 * presses and swaps its icon for the spinner, and the logout button still works. One note serves
 * both, and an error of the lock comes before one of the logout.
 */
function Person({ user, lock, logout }: SessionActions & { user: UserSummary }) {
  const { t } = useTranslation(['shell', 'common'])
  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-center gap-2 ps-1.5 max-md:flex-col max-md:ps-0">
        <Avatar name={user.name} tone={user.role === 'admin' ? 'warm' : 'blue'} />
        <div className="min-w-0 flex-1 max-md:sr-only">
          <Bidi className="block cut font-medium" title={user.name}>
            {user.name}
          </Bidi>
          <div className="text-xs text-ink-2">{t(`common:roles.${user.role}`)}</div>
        </div>
        <div className="flex max-md:flex-col">
          <ActionButton
            variant="ghost"
            size="icon-sm"
            pending={lock.pending}
            aria-label={t('session.lockNow')}
            aria-keyshortcuts="Control+L"
            title={`${t('session.lockNow')} (Ctrl L)`}
            onClick={() => void lock.run()}
          >
            {!lock.pending && <Lock />}
          </ActionButton>
          <ActionButton
            variant="ghost"
            size="icon-sm"
            pending={logout.pending}
            aria-label={t('session.logout')}
            title={t('session.logout')}
            onClick={() => void logout.run()}
          >
            {!logout.pending && <LogOut className="turns" />}
          </ActionButton>
        </div>
      </div>
      <ErrorNote error={lock.error ?? logout.error} />
    </div>
  )
}
