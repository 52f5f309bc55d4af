/*
 * Offers the form by which a lesson is noted after it was held. Choosing a group or a day fills
 * the times from the timetable, and picking a planned lesson in ToNote fills all four fields at
 * once. On submit, sessionRule checks the typed texts, and save turns them into numbers and sends
 * them. Below the fields, DayOfGroup and TypedDuration follow what is typed, so they must cope
 * with values that haven't been checked yet.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { CalendarDays, Check } from 'lucide-react'
import { useRef } from 'react'
import { useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import { DATE_MAX, DATE_MIN, isIsoDate } from '../../../../shared/dates.ts'
import type { Slot } from '../../../../shared/types/rules.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { Section } from '../../components/section.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { TextField } from '../../components/text-field.tsx'
import { TimeField } from '../../components/time-field.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { day, required } from '../../lib/form-rules.ts'
import { submitOnEnter } from '../../lib/submit-on-enter.ts'
import { toast } from '../../lib/toast.ts'
import { parseTimeMin, timeForInput } from '../../lib/typed-values.ts'
import { useForm } from '../../lib/use-form.ts'
import { lessonTimes, minutesOf, OUT_OF_ORDER, timesInOrder } from '../catalogue/group-rule.ts'
import { useOnTheSpot } from '../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../catalogue/spot-dialog.tsx'
import { useDuration } from './duration.ts'
import { slotsOn, teacherOn } from './group-days.ts'
import { useGroupLabel } from './group-names.ts'
import { GroupOptions } from './group-options.tsx'
import { SessionText, Times } from './session-text.tsx'
import { useRecordSession } from './teacher-writes.ts'
import { ToNote } from './to-note.tsx'

/**
 * The order of the times involves two fields, so it is checked on the whole object once the fields
 * have their own rules.
 */
const sessionRule = z
  .object({ groupId: required, day, ...lessonTimes })
  .refine(timesInOrder, OUT_OF_ORDER)
type SessionValues = z.output<typeof sessionRule>

interface RecordSessionProps {
  catalogue: Catalogue
  today: string
}

/** Notes a lesson that a group had. Its times come from the timetable and can be changed. */
export function RecordSession({ catalogue, today }: RecordSessionProps) {
  const { t } = useTranslation(['teachers', 'catalogue'])
  const labelOf = useGroupLabel(catalogue)
  // Gets the focus when a planned lesson was picked or a teacher was set, as the next step is then
  // to save.
  const saveButton = useRef<HTMLButtonElement>(null)
  const form = useForm({
    resolver: standardSchemaResolver(sessionRule),
    defaultValues: { groupId: '', day: today, start: '', end: '' },
  })
  const { register, setValue, getValues } = form
  // Until the first submit, times filled in by code aren't validated, so a fresh form shows no
  // errors for fields nobody has touched. Afterwards each filled value is checked at once, which
  // also clears old errors.
  const { errors, isSubmitted: shouldValidate } = form.formState
  // These are the raw texts of the fields, despite the cast: the day may be empty and the times
  // unreadable.
  const typed = useWatch({ control: form.control }) as SessionValues
  // The value of a select is text, so the ids are compared as text. The empty choice matches no
  // group and gives undefined.
  const groupOf = (id: string) => catalogue.groups.find((group) => String(group.id) === id)

  const save = useRecordSession(
    (values: SessionValues) => ({
      groupId: Number(values.groupId),
      heldOn: values.day,
      ...minutesOf(values),
    }),
    (session, values) => {
      // Looked up from the values that were sent, as the form may show another group by the time
      // the answer comes. If the catalogue no longer has the group, the message goes without its
      // label.
      const group = groupOf(values.groupId)
      const what = <SessionText session={session} label={group ? labelOf(group) : ''} />
      toast('success', t('sessions.record.done'), what)
      // In this order: a form that was just reset doesn't know its fields yet.
      form.setFocus('groupId')
      // The day stays, so that several lessons of one day can be noted in a row. The reset also
      // makes the form count as not submitted, so the emptied fields show no errors.
      form.reset({ groupId: '', day: values.day, start: '', end: '' })
    },
  )

  // Without a slot both times are emptied, so that those of the group or day chosen before don't
  // stay behind.
  const fillTimes = (slot: Slot | undefined) => {
    setValue('start', slot ? timeForInput(slot.startMin) : '', { shouldValidate })
    setValue('end', slot ? timeForInput(slot.endMin) : '', { shouldValidate })
  }
  // Runs when the person changes the group or the day, and replaces times that were typed by hand.
  // It reads the form with getValues, as the watched values still belong to the last render.
  const onChange = () => {
    const group = groupOf(getValues('groupId'))
    // Of several slots on that day the first is taken. The others are listed below the fields and
    // have to be typed or picked.
    fillTimes(group && slotsOn(group, getValues('day'))[0])
  }

  const group = groupOf(typed.groupId)
  // A planned lesson counts as picked by its group, today's date and its start. The end isn't
  // compared, so a lesson that ran longer stays picked. The groups are compared as objects, which
  // needs ToNote to hand on those of this same catalogue. DayOfGroup appears only once the day is
  // a full date.
  return (
    <Section
      title={t('sessions.record.title')}
      actions={
        <ToNote
          {...{ catalogue, today }}
          isPicked={(planned) =>
            planned.group === group &&
            typed.day === today &&
            typed.start === timeForInput(planned.slot.startMin)
          }
          onPick={(planned) => {
            setValue('groupId', String(planned.group.id), { shouldValidate })
            setValue('day', today, { shouldValidate })
            // Setting a value from code doesn't run onChange, so the times are filled here, with
            // the slot that was picked and not simply the first of the day.
            fillTimes(planned.slot)
            saveButton.current?.focus()
          }}
        />
      }
    >
      <form
        noValidate
        className="flex flex-col gap-3"
        onKeyDown={submitOnEnter}
        onSubmit={(event) => void form.handleSubmit((values) => void save.run(values))(event)}
      >
        <div className="flex flex-wrap items-start gap-3">
          <div className="basis-full lg:flex-1 lg:basis-0">
            <SelectField
              {...register('groupId', { onChange })}
              label={t('sessions.record.group')}
              error={errors.groupId?.message}
            >
              <option value="">{t('sessions.record.choose')}</option>
              <GroupOptions catalogue={catalogue} />
            </SelectField>
          </div>
          <div className="w-40">
            <TextField
              {...register('day', { onChange })}
              type="date"
              min={DATE_MIN}
              max={DATE_MAX}
              label={t('sessions.record.day')}
              error={errors.day?.message}
            />
          </div>
          <div className="w-28">
            <TimeField
              {...register('start')}
              placeholder="18:00"
              label={t('sessions.record.start')}
              error={errors.start?.message}
            />
          </div>
          <div className="w-28">
            <TimeField
              {...register('end')}
              end
              clockFrom={() => getValues('start')}
              placeholder="19:30"
              label={t('sessions.record.end')}
              error={errors.end?.message}
            />
          </div>
          <ActionButton
            ref={saveButton}
            type="submit"
            className="mt-5.75"
            aria-keyshortcuts="Enter"
            pending={save.pending}
          >
            {!save.pending && <Check />}
            {t('sessions.record.save')}
            <EnterKey />
          </ActionButton>
        </div>
        <div className="flex min-h-6 flex-wrap items-center justify-between gap-x-6 text-sm text-ink-2">
          <span className="flex items-start gap-2">
            <CalendarDays aria-hidden className="mt-px shrink-0" />
            {group && isIsoDate(typed.day) ? (
              <DayOfGroup
                {...{ catalogue, group }}
                date={typed.day}
                onTeacherSet={() => saveButton.current?.focus()}
              />
            ) : (
              <Pieces>
                {t('sessions.record.intro')}
                {t('catalogue:groups.form.timeHint')}
              </Pieces>
            )}
          </span>
          <TypedDuration {...typed} />
        </div>
        <ErrorNote error={save.error} />
      </form>
    </Section>
  )
}

/**
 * Shows how long the typed lesson lasts, so that a slip in the times is noticed before saving.
 */
function TypedDuration({ start, end }: Pick<SessionValues, 'start' | 'end'>) {
  const { t } = useTranslation(['teachers', 'catalogue'])
  const durationOf = useDuration()
  const [startMin, endMin] = [parseTimeMin(start), parseTimeMin(end, true)]
  // Shows nothing while a time is missing or unreadable, or while the end isn't after the start.
  // With a start of 1080 and an end of 1170 minutes, durationOf gets 90.
  if (startMin === null || endMin === null || endMin <= startMin) return null
  return (
    <span>
      {t('catalogue:withColon', { label: t('sessions.record.duration') })}{' '}
      <Bidi className="font-semibold text-ink">{durationOf(endMin - startMin)}</Bidi>
    </span>
  )
}

interface DayOfGroupProps {
  catalogue: Catalogue
  group: CatalogueGroup
  date: string
  onTeacherSet: () => void
}

/** What the timetable says of the group that day, and who teaches it then. */
function DayOfGroup({ catalogue, group, date, onTeacherSet }: DayOfGroupProps) {
  const { t } = useTranslation(['teachers', 'catalogue'])
  // May be empty: a lesson can also be noted on a day without a slot, and a hint on typing the
  // times then takes the place of the list.
  const slots = slotsOn(group, date)
  // Undefined when no teacher of the catalogue has the id found for that day; the text then says
  // so.
  const teacher = catalogue.teachers.find(({ id }) => id === teacherOn(group, date))
  // Called even when there is a teacher, as hooks must run in every render. The button that starts
  // it shows only without a teacher and if newTeacher.may allows it.
  const newTeacher = useOnTheSpot(
    { kind: 'groupTeacher', groupId: group.id, from: date },
    { focus: onTeacherSet },
  )
  return (
    <>
      <Pieces>
        {slots.length > 0 ? (
          <span>
            {t('catalogue:withColon', { label: t('sessions.record.slotsOfDay') })}{' '}
            {slots.map((slot, at) => (
              <span key={at}>
                {at > 0 && ', '}
                <Times {...slot} />
              </span>
            ))}
          </span>
        ) : (
          t('sessions.record.noSlot')
        )}
        {slots.length === 0 && t('catalogue:groups.form.timeHint')}
        {teacher ? (
          <span>
            {t('catalogue:withColon', { label: t('sessions.record.teacherOfDay') })}{' '}
            <Bidi>{teacher.name}</Bidi>
          </span>
        ) : (
          <span>
            {t('sessions.record.noTeacher')}{' '}
            {newTeacher.may && (
              <Button
                type="button"
                variant="link"
                size="xs"
                className="-my-1"
                onClick={() => newTeacher.start()}
              >
                {newTeacher.label}
              </Button>
            )}
          </span>
        )}
      </Pieces>
      <SpotDialog spot={newTeacher} />
    </>
  )
}
