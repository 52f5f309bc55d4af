/*
 * Shows a checked request for confirmation and writes it. The request and the student form one
 * input, sent first for a preview and then, on confirmation, for the write. Lines that the request
 * can fill appear at once; list price, months, fees and total join them when the preview arrives,
 * and so does the confirm button. After the write, the family it returns and the preview go up
 * together through onWritten.
 */
import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { CatalogueOffer } from '../../../../../shared/answers/catalogue.ts'
import type { EnrolmentPreview } from '../../../../../shared/answers/enrolment.ts'
import type { Family, StudentRow } from '../../../../../shared/answers/people.ts'
import { isPackKind } from '../../../../../shared/types/limits.ts'
import { ConfirmButton } from '../../../components/confirm-button.tsx'
import { DuePeriod } from '../../../components/due-text.tsx'
import { EnterKey } from '../../../components/enter-key.tsx'
import { ErrorNote, Loading } from '../../../components/notes.tsx'
import { Badge } from '../../../components/ui/badge.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { DialogFooter } from '../../../components/ui/dialog.tsx'
import { Day } from '../../../components/values.tsx'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { useLocalName } from '../../../i18n/local-name.ts'
import { Money } from '../../../i18n/money.tsx'
import { answerLost } from '../../../lib/call.ts'
import { reading } from '../../../lib/readings.ts'
import { useWrite } from '../../../lib/write.ts'
import type { CatalogueIndex } from '../../catalogue/catalogue-index.ts'
import { GroupText } from '../timetable.tsx'
import { EnrolHead } from './enrol-head.tsx'
import { type EnrolmentRequest, subjectsOf } from './rules.ts'

export interface EnrolSummaryProps {
  student: StudentRow
  index: CatalogueIndex
  request: EnrolmentRequest
  onBack: () => void
  /**
   * Gets the preview too, so the next screen can tell what is owed without asking again.
   */
  onWritten: (family: Family, preview: EnrolmentPreview) => void
}

/** The enrolment as it will be written, with what the data process says that it owes. */
export function EnrolSummary({ student, index, request, onBack, onWritten }: EnrolSummaryProps) {
  const { t } = useTranslation('people')
  // The same object goes to the preview and to the write, so what is written is what was checked.
  const asked = { studentId: student.id, ...request }
  // Each check asks afresh: nothing of it is kept. It stands after a lost answer, for the next try.
  const preview = useQuery({
    ...reading('enrolment.preview', asked),
    gcTime: 0,
    staleTime: 'static',
  })
  // The preview is sure to be there when this runs, as the confirm button that starts the write is
  // drawn only with its data. Keep the two tied, or the assertion on preview.data no longer holds.
  const write = useWrite(
    'enrolment.create',
    () => asked,
    (family) => onWritten(family, preview.data!),
  )
  // True when the write failed because its answer was lost, which leaves open whether the
  // enrolment was written. The intro sentence is then left out, while the confirm button stays for
  // another try. An error of another kind keeps the sentence.
  const mayBeWritten = write.error !== undefined && answerLost(write.error)
  return (
    <>
      <EnrolHead student={student} step={3} />
      <section className="flex flex-1 flex-col gap-3">
        <div>
          <h3 className="text-lg">{t('enrol.confirm.title')}</h3>
          {!mayBeWritten && <p className="text-sm text-ink-2">{t('enrol.confirm.intro')}</p>}
        </div>
        <SummaryLines {...{ student, index, request }} preview={preview.data} />
        {preview.isPending && <Loading />}
        <ErrorNote error={preview.error ?? write.error} />
      </section>
      <DialogFooter>
        <Button
          // Drawn anew once the check has refused, it is all there is to press and takes the focus.
          key={preview.status}
          type="button"
          variant="outline"
          autoFocus={preview.isError}
          disabled={write.pending}
          onClick={onBack}
        >
          {t('enrol.confirm.back')}
        </Button>
        {preview.data && (
          <ConfirmButton
            amountC={preview.data.startC}
            autoFocus
            aria-keyshortcuts="Enter"
            pending={write.pending}
            onClick={() => void write.run()}
          >
            {t('enrol.confirm.yes')}
            <EnterKey />
          </ConfirmButton>
        )}
      </DialogFooter>
    </>
  )
}

interface SummaryLinesProps extends Pick<EnrolSummaryProps, 'student' | 'index' | 'request'> {
  /**
   * Undefined while the check runs or after it failed; the lines that depend on it are then left
   * out.
   */
  preview: EnrolmentPreview | undefined
}

/**
 * The list price and the reason appear only when the agreed amount is below the list price: 450000
 * against 500000 shows both lines, while an equal or higher amount shows neither. The price is
 * marked as monthly for each kind of offer but a course.
 */
function SummaryLines({ student, index, request, preview }: SummaryLinesProps) {
  const { t } = useTranslation(['people', 'catalogue'])
  const localName = useLocalName()
  const { amountC, startDate, paidUntil, groupIds } = request
  // Relies on the request naming an offer that this index holds, as it was checked against the
  // same index in the form.
  const offer = index.offers.get(request.offerId)!
  // A request without a reason looks up 0; when nothing is found, the reason line has no text.
  const reason = index.reasons.get(request.reasonId ?? 0)
  return (
    <dl className="grid grid-cols-[minmax(8rem,auto)_1fr] gap-x-6 gap-y-2">
      <Line label={t('enrol.confirm.student')}>
        <Bidi>{student.name}</Bidi>
      </Line>
      <Line label={t('enrol.confirm.offer')}>
        <Bidi>{localName(offer)}</Bidi>{' '}
        {isPackKind(offer.kind) && (
          <Badge variant="secondary">{t(`catalogue:kindTags.${offer.kind}`)}</Badge>
        )}
      </Line>
      <Line label={t('enrol.confirm.groups')}>
        <ChosenGroups offer={offer} groupIds={groupIds} index={index} />
      </Line>
      <Line label={t('enrol.confirm.start')}>
        <Day date={startDate} />
      </Line>
      {paidUntil && (
        <Line label={t('enrol.confirm.paidUntil')}>
          <Day date={paidUntil} />{' '}
          <span className="font-normal text-ink-2">({t('enrol.confirm.paidUntilNote')})</span>
        </Line>
      )}
      <Line label={t('enrol.confirm.price')}>
        <Money centimes={amountC} />{' '}
        {offer.kind !== 'course' && (
          <span className="font-normal text-ink-2">{t('enrol.confirm.perMonth')}</span>
        )}
      </Line>
      {preview && amountC < preview.listC && (
        <>
          <Line label={t('enrol.confirm.list')}>
            <Money centimes={preview.listC} />
          </Line>
          <Line label={t('enrol.confirm.reason')}>
            {reason && <Bidi>{localName(reason)}</Bidi>}
          </Line>
        </>
      )}
      {preview?.calendar && (
        <Line label={t('enrol.confirm.months')}>{t('enrolment.calendarMonths')}</Line>
      )}
      {preview && <StartToPay preview={preview} />}
    </dl>
  )
}

/**
 * Gives a bare pair without a wrapper, so that label and value each fill a column of the grid
 * around them.
 */
const Line = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <>
    <dt className="text-ink-2">{label}</dt>
    <dd className="min-w-0 font-medium">{children}</dd>
  </>
)

interface ChosenGroupsProps {
  offer: CatalogueOffer
  groupIds: readonly number[]
  index: CatalogueIndex
}

/**
 * Goes by the subjects of the offer rather than by the chosen ids, so the lines keep the order of
 * the subjects. A pack also lists the subjects that have no group yet: with three subjects and
 * groups for two of them, three lines are drawn and one says that the group comes later. For other
 * kinds, subjects without a group are dropped.
 */
function ChosenGroups({ offer, groupIds, index }: ChosenGroupsProps) {
  const { t } = useTranslation('people')
  const localName = useLocalName()
  // Ids that the index doesn't know drop out here instead of leaving gaps.
  const groups = groupIds.flatMap((id) => index.groups.get(id) ?? [])
  const lines = subjectsOf(index, offer)
    .map((subject) => ({ subject, group: groups.find(({ offerId }) => offerId === subject.id) }))
    .filter(({ group }) => group || offer.kind === 'pack')
  // Reached when no subject is left to list, such as a single offer taken without a group.
  if (lines.length === 0) return t('enrolment.noGroup')
  return lines.map(({ subject, group }) => (
    <div key={subject.id} className="flex flex-wrap gap-x-2">
      {isPackKind(offer.kind) && <Bidi>{localName(subject)}</Bidi>}
      {group ? (
        <GroupText group={group} />
      ) : (
        <span className="font-normal text-ink-2">{t('enrol.later')}</span>
      )}
    </div>
  ))
}

/**
 * Lists the months and fees of the preview, then the total. That total is startC as it was
 * received; nothing is added up here, so the lines explain it but don't produce it. With no months
 * the first line is left out, while fees and total still show.
 */
function StartToPay({ preview: { months, fees, startC } }: { preview: EnrolmentPreview }) {
  const { t } = useTranslation(['people', 'payments'])
  const [first, ...others] = months
  // A first entry with no end date marks something paid once rather than by the month. Without any
  // entry this is false, as undefined isn't null.
  const isCourse = first?.endDate === null
  // One month reads as the first month; two or more read as months owed. The label is used only
  // when it isn't a course.
  const label = others.length > 0 ? 'enrol.confirm.monthsOwed' : 'enrol.confirm.firstMonth'
  return (
    <>
      {first && (
        <Line label={t(isCourse ? 'enrolment.course' : label)}>
          {months.map(({ period, startDate, endDate, amountC, proRata }) => (
            <div key={period} className="flex flex-wrap justify-between gap-x-4">
              <span className="font-normal">
                {endDate === null ? (
                  t('enrolment.once')
                ) : (
                  <DuePeriod start={startDate} end={endDate} />
                )}
                {proRata && (
                  <span className="text-ink-2">
                    {' '}
                    ({t('enrol.confirm.prorata', { count: proRata.days, total: proRata.total })})
                  </span>
                )}
              </span>
              <Money centimes={amountC} />
            </div>
          ))}
        </Line>
      )}
      {fees.map(({ schoolYear, label, amountC }) => (
        <Line key={schoolYear} label={t('payments:due.fee')}>
          <div className="flex justify-between gap-4">
            <Ltr className="font-normal">{label}</Ltr>
            <Money centimes={amountC} />
          </div>
        </Line>
      ))}
      <div className="col-span-full flex items-baseline justify-between gap-4 border-t border-line pt-2">
        <dt className="font-semibold">{t('enrol.confirm.total')}</dt>
        <dd className="text-2xl">
          <Money centimes={startC} />
        </dd>
      </div>
    </>
  )
}
