/*
 * Lays out the settings with their title and menu beside the open content, stacked on narrow
 * screens. The caller says which entry is current and which groups hold something unsaved, while
 * the admin role, read here, decides which entries the menu offers. The frame holds no state of
 * its own: groups are opened through links, so the address carries the choice.
 */
import { Activity, CalendarCheck, House, Printer, Upload, Users } from 'lucide-react'
import { type ReactNode, useId } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useLocation } from 'react-router'

import { Sentence } from '../../components/sentence.tsx'
import { StatusDot } from '../../components/status.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { focusMain } from '../../lib/main-area.ts'
import { useRead } from '../../lib/readings.ts'
import { type GroupId, groupsFor, sectionPath } from './address.ts'

export interface SettingsFrameProps extends SettingsMenuProps {
  children: ReactNode
}

/** The settings and the program's health: their menu beside what is open. */
export const SettingsFrame = ({ children, ...menu }: SettingsFrameProps) => (
  <div className="flex items-start gap-8 max-md:flex-col max-md:gap-4">
    <div className="sticky top-0 flex w-52 shrink-0 flex-col gap-4 max-md:static max-md:w-full">
      <FrameTitle />
      <SettingsMenu {...menu} />
    </div>
    <div className="w-full min-w-0 flex-1">{children}</div>
  </div>
)

function FrameTitle() {
  const { t } = useTranslation('settings')
  // Missing until the settings are read, and also when they hold no centre or no name for it; the
  // subtitle then uses the general wording instead of a sentence with a gap.
  const name = useRead('settings.get').data?.centre?.name
  return (
    <div className="flex flex-col gap-0.5 pt-2">
      <h1 className="text-3xl">{t('title')}</h1>
      <p className="paragraph text-ink-2">
        {name ? (
          <Sentence text={t('subtitle')} parts={{ centre: <Bidi>{name}</Bidi> }} />
        ) : (
          t('thisPost')
        )}
      </p>
    </div>
  )
}

interface SettingsMenuProps {
  /**
   * The health page belongs to no group, so it has a value of its own; with it, none of the group
   * links is marked as current.
   */
  current: GroupId | 'advanced'
  /** The groups with something not saved yet. */
  changed?: readonly GroupId[]
}

/**
 * Keyed by the whole GroupId type, so a new group without an icon fails the type check.
 */
const ICONS: Record<GroupId, ReactNode> = {
  centre: <House />,
  receipts: <Printer />,
  months: <CalendarCheck />,
  accounts: <Users />,
}

function SettingsMenu({ current, changed = [] }: SettingsMenuProps) {
  const { t } = useTranslation('settings')
  // Used twice: it is handed to groupsFor, which gives the group links, and it decides whether the
  // system entries are drawn at all.
  const isAdmin = useIsAdmin()
  const systemId = useId()
  return (
    <nav aria-label={t('nav.label')} className="flex flex-col gap-4">
      <div className="flex flex-col gap-px">
        {groupsFor(isAdmin).map((id) => (
          <MenuLink
            key={id}
            to={sectionPath(id)}
            icon={ICONS[id]}
            current={id === current}
            note={changed.includes(id) && t('nav.changed')}
          >
            {t(`nav.${id}`)}
          </MenuLink>
        ))}
      </div>
      {isAdmin && (
        <div role="group" aria-labelledby={systemId} className="flex flex-col gap-px">
          <div id={systemId} className="px-2 pb-1 text-sm text-ink-2">
            {t('nav.groups.system')}
          </div>
          <MenuLink to="/import" icon={<Upload />}>
            {t('nav.import')}
          </MenuLink>
          <MenuLink to="/health" icon={<Activity />} current={current === 'advanced'}>
            {t('nav.advanced')}
          </MenuLink>
        </div>
      )}
    </nav>
  )
}

interface MenuLinkProps {
  to: string
  icon: ReactNode
  /**
   * The import entry leaves this out, so its link is never marked as the open one.
   */
  current?: boolean
  /** Shown as a dot at the line's end, and told to screen readers. */
  note?: string | false
  children: ReactNode
}

/**
 * The aria-current attribute does two jobs: it tells screen readers which page is open, and the
 * aria-[current=page] classes take the highlighted look from it. Without the attribute the look
 * would go too.
 */
function MenuLink({ to, icon, current = false, note, children }: MenuLinkProps) {
  const { pathname } = useLocation()
  // A prefix test, so a target that adds a query to the present path still counts as the same
  // page, and focus stays on the link. From "/import", the link to "/health" gives false, and the
  // click calls focusMain.
  const staysOnPage = to.startsWith(pathname)
  return (
    <Link
      to={to}
      aria-current={current ? 'page' : undefined}
      className="flex h-8 items-center gap-2.5 rounded-md px-2.5 font-medium text-ink-2 transition-colors hover:bg-press hover:text-ink aria-[current=page]:bg-surface aria-[current=page]:font-semibold aria-[current=page]:text-primary aria-[current=page]:shadow-raised"
      onClick={staysOnPage ? undefined : focusMain}
    >
      <span aria-hidden className="[&>svg]:shrink-0">
        {icon}
      </span>
      <span className="cut flex-1">{children}</span>
      {note && (
        <>
          <StatusDot tone="warn" />
          <span className="sr-only"> {note}</span>
        </>
      )}
    </Link>
  )
}
