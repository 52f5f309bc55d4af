/*
 * Shows one enrolment as an article: its name and state, its price, the menu of acts, its groups,
 * its first day and its months. The enrolment comes from the parent, the names come from the
 * catalogue index and the months from the payer's dues. Index and dues can both be undefined at
 * first: a text with the bare id then replaces a name, and the months are left out. Price and
 * Groups share one grid and must judge by the same comparison of the two prices who gets the
 * second row.
 */
import { Check } from 'lucide-react'
import { useId, useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { DueView } from '../../../../shared/answers/dues.ts'
import type { AttendanceView, EnrolmentView } from '../../../../shared/answers/enrolment.ts'
import { isPackKind } from '../../../../shared/types/limits.ts'
import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Badge } from '../../components/ui/badge.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { type CatalogueIndex, useCatalogueIndex } from '../catalogue/catalogue-index.ts'
import { usePayerDues } from '../payments/money-readings.ts'
import { EnrolmentMenu } from './enrolment-menu.tsx'
import { Timetable } from './timetable.tsx'

export interface EnrolmentItemProps {
  enrolment: EnrolmentView
  payerId: number
}

/** What a student is enrolled in: its groups, its price and how far it is paid. */
export function EnrolmentItem({ enrolment, payerId }: EnrolmentItemProps) {
  const { t } = useTranslation(['people', 'catalogue'])
  const localName = useLocalName()
  const titleId = useId()
  // The heading takes the focus when the menu's button has gone after an act. Its tabIndex of -1
  // lets a script focus it without adding a stop for the Tab key.
  const title = useRef<HTMLHeadingElement>(null)
  const index = useCatalogueIndex()
  const { bizDate: today } = useStatus()
  // The reading covers all students of the payer, so their enrolments are joined into one list and
  // searched for this one. The result is undefined while nothing is read or when no entry matches.
  const dues = usePayerDues(payerId)
    .data?.students.flatMap(({ enrolments }) => enrolments)
    .find(({ enrolmentId }) => enrolmentId === enrolment.id)

  const { offerId, startDate, status } = enrolment
  const offer = index?.offers.get(offerId)
  // Kept as a plain string because the menu needs it for its label too; the isolation for mixed
  // writing directions is added where it is shown.
  const name = offer ? localName(offer) : t('unknown.offer', { id: offerId })
  // An offer that is not known yet counts as no pack, so the kind badge and the subjects of the
  // groups appear only once the index is there.
  const ofPack = offer !== undefined && isPackKind(offer.kind)
  return (
    <article aria-labelledby={titleId} className="flex flex-col gap-1.5 py-3 ps-4 pe-2">
      <div className="grid grid-cols-[minmax(0,1fr)_auto_30px] gap-x-2">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <h4
            ref={title}
            id={titleId}
            tabIndex={-1}
            className={`font-semibold ${status === 'active' ? '' : 'text-ink-2'}`}
          >
            <Bidi>{name}</Bidi>
          </h4>
          {ofPack && <Badge variant="mute">{t(`catalogue:kindTags.${offer.kind}`)}</Badge>}
          {enrolment.months === 'calendar' && (
            <Badge variant="outline">{t('enrolment.calendarMonths')}</Badge>
          )}
          <Status enrolment={enrolment} />
        </div>
        <Price enrolment={enrolment} index={index} />
        <div className="-my-1.25 h-7.5">
          <EnrolmentMenu
            enrolment={enrolment}
            name={name}
            payerId={payerId}
            fallbackFocus={() => title.current ?? false}
          />
        </div>
        <Groups {...{ enrolment, index, ofPack, today }} />
      </div>
      <div className="flex flex-wrap items-center gap-x-3 gap-y-1">
        <p className="text-sm text-ink-2">
          {t(startDate > today ? 'enrolment.startsOn' : 'enrolment.since')} <Day date={startDate} />
        </p>
        {dues && dues.dues.length > 0 && <Months dues={dues.dues} />}
      </div>
    </article>
  )
}

/**
 * A cancelled enrolment shows that and nothing else, whatever its dates. With a last date, the
 * status tells the two remaining cases apart: `ended` gives the muted pill, while an active one
 * with a last day still ahead gives the warning pill.
 */
function Status({ enrolment: { status, lastDate } }: { enrolment: EnrolmentView }) {
  const { t } = useTranslation('people')
  if (status === 'cancelled') {
    return <StatusPill tone="mute">{t('enrolment.status.cancelled')}</StatusPill>
  }
  // The normal state has no visible pill, but screen readers still announce it.
  if (lastDate === null) return <span className="sr-only">{t('enrolment.status.active')}</span>
  const isOver = status === 'ended'
  return (
    <StatusPill tone={isOver ? 'mute' : 'warn'}>
      <span>
        {t(isOver ? 'enrolment.status.ended' : 'enrolment.status.ending')} <Day date={lastDate} />
      </span>
    </StatusPill>
  )
}

interface GroupsProps {
  enrolment: EnrolmentView
  index: CatalogueIndex | undefined
  ofPack: boolean
  today: string
}

/** They take the whole line, unless the price has a second one. */
function Groups({ enrolment: { groups, priceC, listC }, ...shown }: GroupsProps) {
  const { t } = useTranslation('people')
  // With a reduced price, say 8000 against 10000, Price spans two rows and the groups stay in the
  // first column beside it. With equal prices Price needs one row, and the groups run on below it
  // across two columns. This condition and the one in Price have to change together, or the cells
  // no longer fit.
  const place = `text-sm text-ink-2 ${priceC < listC ? 'col-start-1' : 'col-span-2'}`
  if (groups.length === 0) return <p className={place}>{t('enrolment.noGroup')}</p>
  return (
    <ul aria-label={t('enrolment.groups')} className={place}>
      {groups.map((attendance) => (
        <li key={attendance.id}>
          <Attendance attendance={attendance} {...shown} />
        </li>
      ))}
    </ul>
  )
}

interface AttendanceProps extends Omit<GroupsProps, 'enrolment'> {
  attendance: AttendanceView
}

function Attendance({ attendance, index, ofPack, today }: AttendanceProps) {
  const { t } = useTranslation('people')
  const localName = useLocalName()
  const { groupId, fromDate, lastDate } = attendance
  const group = index?.groups.get(groupId)
  // The title names the pack, so the subject of each place is found by way of the group's own
  // offer.
  const subject = ofPack && group ? index?.offers.get(group.offerId) : undefined
  // When the group is unknown, this compares with undefined, finds nobody, and the teacher is left
  // out.
  const teacher = index?.catalogue.teachers.find(({ id }) => id === group?.teacherId)
  // A last day before the first one marks a place that was never used: from 2026-12-01 until
  // 2026-11-30 is shown as never attended, without its dates. Equal days count as one day
  // attended. Dates in ISO form sort correctly as text, so no parsing is needed.
  const wasAttended = lastDate === null || lastDate >= fromDate
  // Dimmed from the day after the last one; on the last day itself it still looks current.
  return (
    <Pieces className={lastDate !== null && lastDate < today ? 'text-ink-3' : undefined}>
      {subject && <Bidi className="font-semibold text-ink">{localName(subject)}</Bidi>}
      {group ? <Bidi>{group.name}</Bidi> : t('unknown.group', { id: groupId })}
      {group && group.slots.length > 0 && <Timetable slots={group.slots} />}
      {group?.room && <Bidi>{group.room}</Bidi>}
      {teacher && <Bidi>{teacher.name}</Bidi>}
      {wasAttended && fromDate > today && (
        <span>
          {t('enrolment.from')} <Day date={fromDate} />
        </span>
      )}
      {wasAttended && lastDate !== null && (
        <span>
          {t('enrolment.until')} <Day date={lastDate} />
        </span>
      )}
      {!wasAttended && t('enrolment.neverAttended')}
    </Pieces>
  )
}

interface PriceProps {
  enrolment: EnrolmentView
  index: CatalogueIndex | undefined
}

function Price({ enrolment: { offerId, priceC, listC, reasonId }, index }: PriceProps) {
  const { t } = useTranslation('people')
  const localName = useLocalName()
  // As long as the offer is unknown, the price is labelled as monthly.
  const isCourse = index?.offers.get(offerId)?.kind === 'course'
  // Shown only beside a reduced price; with equal prices the result goes unused.
  const reason = index?.reasons.get(reasonId ?? 0)
  return (
    <div
      className={`flex max-w-60 flex-col items-end text-end text-sm text-ink-2 ${priceC < listC ? 'row-span-2' : ''}`}
    >
      <span>
        <Money centimes={priceC} className="text-base font-semibold text-ink" />{' '}
        {t(isCourse ? 'enrolment.once' : 'enrolment.perMonth')}
      </span>
      {priceC < listC && (
        <Pieces>
          <span>
            {t('enrolment.insteadOf')}{' '}
            <s>
              <Money centimes={listC} />
            </s>
          </span>
          {reason ? <Bidi>{localName(reason)}</Bidi> : t('unknown.reason', { id: reasonId ?? 0 })}
        </Pieces>
      )}
    </div>
  )
}

/** The last month paid and those owed; the data process says which are late. */
function Months({ dues }: { dues: readonly DueView[] }) {
  const { t } = useTranslation('people')
  return (
    <ul aria-label={t('enrolment.months')} className="flex flex-wrap gap-1">
      {dues.map(({ id, status, late, startDate, endDate }) => {
        // Paid is asked first, so a month that is paid never shows as late, whatever its flag
        // says.
        const state = status === 'paid' ? 'paid' : late ? 'late' : 'open'
        // The month is cut out of the ISO date: '2026-10-01' gives '10' and then 10, '2026-03-01'
        // gives 3 without its zero. The cast to 1 only satisfies the type of the translation key;
        // at run time the real number stays. A due without an end date shows the course text
        // instead and does not use it.
        const month = Number(startDate.slice(5, 7)) as 1
        return (
          <li
            key={id}
            data-tone={MONTH_TONES[state]}
            className="flex h-5 items-center gap-1 rounded-sm bg-(--tone-fill) px-1.5 text-xs font-semibold text-(--tone)"
          >
            {state === 'paid' && <Check aria-hidden className="size-3 stroke-3" />}
            {endDate === null ? t('enrolment.course') : t(`monthsShort.${month}`)}
            <span className="sr-only"> {t(`enrolment.month.${state}`)}</span>
          </li>
        )
      })}
    </ul>
  )
}

/**
 * The keys are the three states that Months works out. It can stand below its reader because it is
 * read at rendering, when the whole module has already run.
 */
const MONTH_TONES = { paid: 'ok', late: 'bad', open: 'warn' } as const
