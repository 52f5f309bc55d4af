/*
 * Lists the sessions held in a chosen period, with filters for the two dates and the group.
 * SessionList owns the filters and reads the sessions; SessionTable splits them by group and holds
 * the one cancel dialog; GroupSessions and SessionRow draw the blocks and their rows. The right to
 * cancel is decided in SessionTable and travels down as a callback that is absent where it doesn't
 * apply. The same sum of sessions serves the whole list and each group's heading.
 */
import { CalendarCheck, X } from 'lucide-react'
import { useId, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import type { SessionView } from '../../../../shared/answers/teachers.ts'
import { DATE_MAX, DATE_MIN, isIsoDate, monthOf, weekdayOf } from '../../../../shared/dates.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { RowMenu } from '../../components/row-menu.tsx'
import { Section } from '../../components/section.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { StatusPill } from '../../components/status.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Instant } from '../../components/values.tsx'
import { ltrText } from '../../i18n/isolate.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useByName } from '../../i18n/local-name.ts'
import { useIsAdmin } from '../../lib/app-status.ts'
import { useRowDialog } from '../../lib/row-dialog.ts'
import { Timetable } from '../families/timetable.tsx'
import { CancelSession } from './cancel-session.tsx'
import { useDuration } from './duration.ts'
import { useGroupLabel, useGroupParts } from './group-names.ts'
import { GroupOptions } from './group-options.tsx'
import { GroupCode, Times } from './session-text.tsx'
import { useSessions } from './teacher-readings.ts'

/**
 * Has to equal the number of heads in SessionTable, since each group's heading row spans the full
 * width with it.
 */
const COLUMNS = 7

interface SessionListProps {
  catalogue: Catalogue
  today: string
}

/** The sessions noted in a period, group by group. */
export function SessionList({ catalogue, today }: SessionListProps) {
  const { t } = useTranslation('teachers')
  const title = useRef<HTMLHeadingElement>(null)
  // The period starts out as the current month so far: with today at 2026-11-05 it runs from
  // 2026-11-01 to 2026-11-05.
  const [from, setFrom] = useState(`${monthOf(today)}-01`)
  const [to, setTo] = useState(today)
  // The select works with strings, and the empty one means all groups. It becomes null for the
  // query, because Number('') would give 0, which is an id and not "no filter".
  const [groupId, setGroupId] = useState('')
  // ISO dates sort as text in the order of time, so comparing the strings is enough. A single day,
  // with from equal to to, is a valid period. A half-typed or emptied date field makes this false.
  const isPeriod = isIsoDate(from) && isIsoDate(to) && from <= to
  // Hooks must run on every render, so an invalid period is passed along as a flag instead of
  // skipping the call.
  const { data: sessions, error } = useSessions(
    { from, to, groupId: groupId === '' ? null : Number(groupId) },
    isPeriod,
  )
  const days = { type: 'date', min: DATE_MIN, max: DATE_MAX }
  // The order of the checks matters: a bad period is told before any error or loading state, and
  // the empty state shows only once a reading has come back with no sessions. The totals are left
  // out in all those cases. The heading stays mounted throughout, which makes it a steady place
  // for the focus after a cancellation.
  return (
    <Section
      flush
      title={t('sessions.list.title')}
      titleRef={title}
      description={isPeriod && !error && sessions?.length ? <Total sessions={sessions} /> : null}
      actions={
        <>
          <TextField
            {...days}
            label={t('sessions.list.from')}
            value={from}
            onChange={(event) => setFrom(event.target.value)}
          />
          <TextField
            {...days}
            label={t('sessions.list.to')}
            value={to}
            onChange={(event) => setTo(event.target.value)}
          />
          <SelectField
            label={t('sessions.list.group')}
            value={groupId}
            onChange={(event) => setGroupId(event.target.value)}
          >
            <option value="">{t('sessions.list.all')}</option>
            <GroupOptions catalogue={catalogue} />
          </SelectField>
        </>
      }
    >
      {!isPeriod ? (
        <Alert variant="destructive" className="m-4">
          {t('sessions.list.badPeriod')}
        </Alert>
      ) : error || !sessions ? (
        <div className="p-4">{error ? <ErrorNote error={error} /> : <Loading />}</div>
      ) : sessions.length === 0 ? (
        <EmptyState icon={<CalendarCheck />} title={t('sessions.list.none')} />
      ) : (
        <SessionTable {...{ catalogue, today, sessions }} focusAfterCancel={() => title.current} />
      )}
    </Section>
  )
}

/** Cancelled sessions are no part of the sums. */
function Total({ sessions }: { sessions: readonly SessionView[] }) {
  const { t } = useTranslation('teachers')
  const durationOf = useDuration()
  // Of three sessions of 90 minutes with one cancelled, the count is 2, the duration 180 minutes,
  // and the cancelled one is told apart as 1. If none is cancelled, that last piece is left out.
  const held = sessions.filter(({ cancelled }) => !cancelled)
  const cancelled = sessions.length - held.length
  return (
    <Pieces>
      {t('sessions.list.count', { count: held.length })}
      <Bidi>{durationOf(held.reduce((sum, session) => sum + lengthOf(session), 0))}</Bidi>
      {cancelled > 0 && t('sessions.list.cancelledCount', { count: cancelled })}
    </Pieces>
  )
}

/**
 * Length in minutes: startMin 1110 and endMin 1200 give 90. It assumes that a session ends on the
 * day it starts.
 */
const lengthOf = ({ startMin, endMin }: SessionView) => endMin - startMin

/**
 * The focus target is a function so that the heading is looked up when it is needed, not while
 * rendering, when the ref may still be empty.
 */
interface SessionTableProps extends SessionListProps {
  sessions: readonly SessionView[]
  focusAfterCancel: () => HTMLElement | null
}

/**
 * One dialog serves the whole table: a row's menu puts its session into dialog.what, and the
 * dialog exists only while that is set. Its key is the session's id, so what was entered for one
 * session can't carry over to another. Everyone may cancel a session noted today, an admin also
 * older ones, and nobody one that is already cancelled. The day that counts is the one on which it
 * was noted, not the one on which it was held.
 */
function SessionTable({ catalogue, today, sessions, focusAfterCancel }: SessionTableProps) {
  const { t } = useTranslation('teachers')
  const isAdmin = useIsAdmin()
  const labelOf = useGroupLabel(catalogue)
  const byName = useByName()
  const dialog = useRowDialog<SessionView>()
  // Groups without a session in the period get no block. The order comes later, from byName, which
  // sorts by the label shown.
  const groups = catalogue.groups.filter(({ id }) => sessions.some(({ groupId }) => groupId === id))
  // With no dialog open the id is undefined and matches no group, so the label falls back to an
  // empty string.
  const cancelledGroup = groups.find(({ id }) => id === dialog.what?.groupId)
  return (
    <>
      <Table>
        <TableHeader>
          <TableRow>
            <TableHead>{t('sessions.list.day')}</TableHead>
            <TableHead>{t('sessions.list.time')}</TableHead>
            <TableHead>{t('sessions.list.duration')}</TableHead>
            <TableHead>{t('sessions.list.teacher')}</TableHead>
            <TableHead>{t('sessions.list.notedBy')}</TableHead>
            <TableHead>{t('sessions.list.state')}</TableHead>
            <TableHead className="w-0">
              <span className="sr-only">{t('sessions.list.actions')}</span>
            </TableHead>
          </TableRow>
        </TableHeader>
        {byName(groups, labelOf).map((group) => (
          <GroupSessions
            key={group.id}
            {...{ catalogue, group }}
            sessions={sessions.filter(({ groupId }) => groupId === group.id)}
            mayCancel={({ notedOn, cancelled }) => !cancelled && (isAdmin || notedOn === today)}
            onCancel={dialog.show}
          />
        ))}
      </Table>
      {dialog.what && (
        <CancelSession
          key={dialog.what.id}
          session={dialog.what}
          label={cancelledGroup ? labelOf(cancelledGroup) : ''}
          focusAfter={focusAfterCancel}
          {...dialog.opening}
        />
      )}
    </>
  )
}

/**
 * The sessions are already narrowed to this group. mayCancel is asked once per row, and a refusal
 * turns into a missing onCancel.
 */
interface GroupSessionsProps {
  catalogue: Catalogue
  group: CatalogueGroup
  sessions: readonly SessionView[]
  mayCancel: (session: SessionView) => boolean
  onCancel: (session: SessionView) => void
}

/**
 * Each group is a table body of its own, named by its heading. The id sits on the code and offer
 * alone, so the timetable and totals beside them don't become part of that name.
 */
function GroupSessions({ catalogue, group, sessions, mayCancel, onCancel }: GroupSessionsProps) {
  const partsOf = useGroupParts(catalogue)
  // The offer can be missing, and then the group's own name stands alone.
  const [name, offer] = partsOf(group)
  const headId = useId()
  return (
    <TableBody aria-labelledby={headId}>
      <tr className="border-y border-line bg-sunken">
        <th scope="rowgroup" colSpan={COLUMNS} className="px-4 py-1.5 text-start font-normal">
          <div className="flex flex-wrap items-center justify-between gap-x-6">
            <span className="flex flex-wrap items-center gap-x-3">
              <span id={headId} className="flex items-center gap-2">
                <GroupCode name={name} />
                {offer && <Bidi className="font-semibold">{offer}</Bidi>}
              </span>
              <span className="text-sm text-ink-2">
                <Timetable slots={group.slots} />
              </span>
            </span>
            <span className="text-sm text-ink-2">
              <Total sessions={sessions} />
            </span>
          </div>
        </th>
      </tr>
      {sessions.map((session) => (
        <SessionRow
          key={session.id}
          session={session}
          teacher={catalogue.teachers.find(({ id }) => id === session.teacherId)?.name}
          onCancel={mayCancel(session) ? () => onCancel(session) : undefined}
        />
      ))}
    </TableBody>
  )
}

/**
 * The teacher is undefined when the catalogue holds nobody with the session's teacherId.
 */
interface SessionRowProps {
  session: SessionView
  teacher: string | undefined
  /** Missing where nothing may be cancelled. */
  onCancel: (() => void) | undefined
}

function SessionRow({ session, teacher, onCancel }: SessionRowProps) {
  // The weekday names live in the catalogue namespace and need its prefix. Keys without a prefix
  // are looked up in the first namespace, teachers.
  const { t } = useTranslation(['teachers', 'catalogue'])
  const durationOf = useDuration()
  const { heldOn, cancelled, byName, atMs } = session
  // Only the day and the time are struck through. The rest of a cancelled row is merely paler, so
  // it stays easy to read who noted it and when.
  const struck = cancelled ? 'line-through' : ''
  // Used twice: inside an Ltr element in the cell, and through ltrText in the menu's label, which
  // has to be a plain string.
  const date = formatDate(heldOn)
  // The cast on the weekday serves the typed translation keys only; at run time the key still ends
  // in the real weekday. Without onCancel the last cell stays, empty, so that the columns keep
  // their places.
  return (
    <TableRow className={`h-11 *:py-1 ${cancelled ? 'text-ink-3' : ''}`}>
      <TableCell className={struck}>
        {t(`catalogue:weekdaysShort.${weekdayOf(heldOn) as 1}`)} <Ltr>{date}</Ltr>
      </TableCell>
      <TableCell className={struck}>
        <Times {...session} />
      </TableCell>
      <TableCell>
        <Bidi>{durationOf(lengthOf(session))}</Bidi>
      </TableCell>
      <TableCell className="whitespace-normal">
        <Bidi>{teacher}</Bidi>
      </TableCell>
      <TableCell>
        <Bidi>{byName}</Bidi>
        <div className="text-xs text-ink-3">
          <Instant ms={atMs} />
        </div>
      </TableCell>
      <TableCell>
        <StatusPill tone={cancelled ? 'mute' : 'ok'}>
          {t(cancelled ? 'sessions.list.cancelled' : 'sessions.list.noted')}
        </StatusPill>
      </TableCell>
      <TableCell>
        {onCancel && (
          <RowMenu
            label={t('sessions.list.actionsOf', { date: ltrText(date) })}
            groups={[
              {
                title: t('sessions.list.cancelNote'),
                items: [
                  {
                    label: t('sessions.list.cancelMenu'),
                    icon: <X />,
                    destructive: true,
                    run: onCancel,
                  },
                ],
              },
            ]}
          />
        )}
      </TableCell>
    </TableRow>
  )
}
