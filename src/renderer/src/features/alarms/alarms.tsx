/*
 * Lists the alarms found in the app's status, each with its explanation and the step open to this
 * person. `Alarms` draws one `AlarmNote` per alarm; `Detail` and `Supplier` add facts to it, and
 * `AlarmAction` picks a button, a link or a plea from the alarm's kind and the person's role.
 * `onRestore` is passed down to that choice, because its presence means that links to pages must
 * not be offered.
 */
import { useQueryClient } from '@tanstack/react-query'
import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { Alarm } from '../../../../shared/answers/core.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { SupplierContact } from '../../components/supplier-contact.tsx'
import { Alert, AlertDescription, AlertTitle } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { useIsAdmin, useStatus } from '../../lib/app-status.ts'
import { useRead } from '../../lib/readings.ts'
import { useWrite } from '../../lib/write.ts'
import { RESTORE_HASH } from '../restore/restore-hash.ts'

export interface AlarmsProps {
  /**
   * Opens the restore flow where the pages can't be reached, as in the guided start; nothing then
   * leads to a page.
   */
  onRestore?: () => void
}

/** What stands wrong now, and what the person at the screen can do about it. */
export function Alarms({
  onRestore,
  className = 'px-6 pb-4',
}: AlarmsProps & { className?: string }) {
  const { t } = useTranslation('shell')
  const { alarms } = useStatus()
  // Without alarms not even the labelled section is drawn. Below, the kind is the React key, so
  // the status must list a kind once at most.
  if (alarms.length === 0) return null
  return (
    <section aria-label={t('alarms.label')} className={`flex flex-col gap-2 ${className}`}>
      {alarms.map((alarm) => (
        <AlarmNote key={alarm.kind} alarm={alarm} onRestore={onRestore} />
      ))}
    </section>
  )
}

function AlarmNote({ alarm, onRestore }: AlarmsProps & { alarm: Alarm }) {
  const { t } = useTranslation('shell')
  // `kind` serves for lookups, but the check for "chain_broken" below reads `alarm.kind`, since
  // that is what lets TypeScript narrow `alarm.params`. A position of 0 is not shown.
  const { kind, blocking } = alarm
  return (
    <Alert
      variant={blocking ? 'destructive' : 'warn'}
      className="grid-cols-[18px_1fr_auto] gap-x-4"
    >
      <TriangleAlert />
      <AlertTitle>{t(`alarms.${kind}.title`)}</AlertTitle>
      <AlertDescription>
        <p className="paragraph">
          {t(`alarms.${kind}.body`)}
          <Detail alarm={alarm} />
        </p>
        {CALL_THE_SUPPLIER.has(kind) && <Supplier />}
        {alarm.kind === 'chain_broken' && alarm.params.at > 0 && (
          <div className="text-xs text-ink-2">
            {t('alarms.chain_broken.at')} <Ltr>{alarm.params.at}</Ltr>
          </div>
        )}
      </AlertDescription>
      <div className="col-start-3 row-span-2 row-start-1 flex max-w-60 flex-col items-end justify-center gap-1">
        <AlarmAction kind={kind} onRestore={onRestore} />
      </div>
    </Alert>
  )
}

/**
 * For these kinds the note also shows how to reach the supplier, whatever the person's role.
 */
const CALL_THE_SUPPLIER: ReadonlySet<Alarm['kind']> = new Set([
  'chain_broken',
  'schema_changed',
  'integrity_failed',
])

/** Ends the alarm's sentence. */
function Detail({ alarm }: { alarm: Alarm }): ReactNode {
  const { t } = useTranslation('shell')
  const { bizDate } = useStatus()
  // The date comes from the status, not from the alarm, so it follows the current business date.
  if (alarm.kind === 'date_gap') {
    return (
      <>
        {' '}
        <Ltr className="font-semibold">{formatDate(bizDate)}</Ltr>
      </>
    )
  }
  // An alarm without a file name falls through to null, and its sentence ends as it stands.
  if (alarm.kind === 'database_older_than_backup' && alarm.params.file) {
    return (
      <>
        {' '}
        {t('alarms.database_older_than_backup.file')}{' '}
        <bdi dir="ltr" className="wrap-anywhere">
          {alarm.params.file}
        </bdi>
      </>
    )
  }
  return null
}

/**
 * A component of its own, so the settings are read just when a note needs them. Until they arrive
 * the contact gets null.
 */
function Supplier() {
  const { data } = useRead('settings.get')
  return <SupplierContact supplier={data?.supplier ?? null} />
}

function AlarmAction({ kind, onRestore }: AlarmsProps & { kind: Alarm['kind'] }): ReactNode {
  const { t } = useTranslation('shell')
  const isAdmin = useIsAdmin()
  // Anyone may confirm a date gap, but a clock that is behind takes an administrator. In the other
  // cases the role is checked before `onRestore`, so others see the plea to call an administrator
  // in the guided start too.
  switch (kind) {
    case 'date_gap':
      return <ConfirmDate kind="gap" label={t('alarms.date_gap.confirm')} />
    case 'clock_behind':
      return isAdmin ? (
        <ConfirmDate kind="behind" label={t('alarms.clock_behind.confirm')} />
      ) : (
        <Plea>{t('alarms.clock_behind.secretary')}</Plea>
      )
    case 'protected_folder_unsafe':
      if (!isAdmin) return <Plea>{t('alarms.callAdmin')}</Plea>
      // The health page can't be reached in the guided start, so no action is offered there.
      return onRestore ? null : <PageLink to="/health">{t('alarms.toHealth')}</PageLink>
    // Kinds not named above lead to a restore: through the callback where there is one, else by a
    // link to the backups page. A new kind of alarm lands here too unless it gets its own case.
    default:
      if (!isAdmin) return <Plea>{t('alarms.callAdmin')}</Plea>
      return onRestore ? (
        <Button type="button" variant="outline" size="sm" onClick={onRestore}>
          {t('alarms.toRestore')}
        </Button>
      ) : (
        <PageLink to={`/backups${RESTORE_HASH}`}>{t('alarms.toRestore')}</PageLink>
      )
  }
}

const Plea = ({ children }: { children: ReactNode }) => (
  <p className="text-sm font-semibold">{children}</p>
)

/**
 * `asChild` gives the link the button's look while it stays a real link, without a button around
 * it.
 */
const PageLink = ({ to, children }: { to: string; children: ReactNode }) => (
  <Button asChild variant="outline" size="sm">
    <Link to={to}>{children}</Link>
  </Button>
)

/**
 * The written kind is shorter than the alarm's: "gap" stands for "date_gap" and "behind" for
 * "clock_behind". Confirming does not hide the note itself; it goes once the status no longer
 * lists the alarm. A failed write shows its error under the button.
 */
function ConfirmDate({ kind, label }: { kind: 'behind' | 'gap'; label: string }) {
  const client = useQueryClient()
  const confirm = useWrite(
    'clock.confirm',
    () => ({ kind }),
    // The months that fell due meanwhile are written with it: any figure may have changed.
    () => void client.invalidateQueries(),
  )
  return (
    <>
      <ActionButton
        variant="outline"
        size="sm"
        pending={confirm.pending}
        onClick={() => void confirm.run()}
      >
        {label}
      </ActionButton>
      <ErrorNote error={confirm.error} />
    </>
  )
}
