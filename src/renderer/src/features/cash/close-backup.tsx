/*
 * Tells, after a close, whether a backup made since then exists. Each answer of backup.status is
 * folded into the watch state, and backupStateOf turns the answer, that state and the closing time
 * into one of the keys of LOOKS. While that key is running the status is read again at intervals.
 * A finished backup is shown by its time, and an unconfirmed one by a link to the backups page.
 */
import { HardDrive, ShieldCheck, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { ErrorNote } from '../../components/notes.tsx'
import { instantParts } from '../../i18n/formats.ts'
import { Ltr } from '../../i18n/isolated.tsx'
import { useRead } from '../../lib/readings.ts'
import { backupSince, backupStateOf, UNWATCHED, WATCH_EVERY_MS, watched } from './backup-watch.ts'

const LOOKS = {
  running: { icon: <HardDrive />, tone: 'info' },
  made: { icon: <ShieldCheck />, tone: 'ok' },
  unconfirmed: { icon: <TriangleAlert />, tone: 'bad' },
} as const

/** Follows the backup that a close brings about, until one that holds the close is seen. */
export function CloseBackup({ closedAtMs }: { closedAtMs: number }) {
  const { t } = useTranslation('cash')
  const [watch, setWatch] = useState(UNWATCHED)
  const { data, dataUpdatedAt, error } = useRead('backup.status', {
    // The interval lasts only while the state is running; undefined for the other two states gives
    // no interval to read by.
    every: (last) =>
      backupStateOf(last, watch, closedAtMs) === 'running' ? WATCH_EVERY_MS : undefined,
  })
  // Set during rendering, so React renders again at once with the new watch. The comparison lets
  // each answer in once; it relies on watched storing dataUpdatedAt as the new at, or rendering
  // would loop.
  if (data && dataUpdatedAt !== watch.at) setWatch(watched(watch, data, dataUpdatedAt))

  const state = backupStateOf(data, watch, closedAtMs)
  const made = backupSince(data, closedAtMs)
  const { icon, tone } = LOOKS[state]
  return (
    <div className="flex flex-col items-center gap-1 text-sm">
      <p role="status" data-tone={tone} className="flex items-center gap-2 text-(--tone)">
        {icon}
        <span>
          {made ? (
            <>
              {t('backup.done')} <Ltr>{instantParts(made.createdAtMs).time}</Ltr>
            </>
          ) : (
            t(state === 'running' ? 'backup.running' : 'backup.unconfirmed')
          )}
        </span>
      </p>
      {state === 'unconfirmed' && (
        <Link to="/backups" className="text-link underline">
          {t('backup.toBackups')}
        </Link>
      )}
      <ErrorNote error={error} />
    </div>
  )
}
