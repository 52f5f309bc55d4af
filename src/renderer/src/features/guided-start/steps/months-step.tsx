/*
 * Asks how months are counted and whether there is a registration fee, and sends the answers that
 * differ from the saved settings. The saved billing is turned into form values on entry, and back
 * into two parts, calendar and fee, when the step is submitted. A yes to either question opens a
 * month field below it. Both questions need an answer before the save runs. The pictures beside
 * the first question are drawn here from a start day alone.
 */
import { ArrowRight } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { BillingOptions } from '../../../../../shared/answers/billing.ts'
import { useRead } from '../../../lib/readings.ts'
import { useAction } from '../../../lib/submission.ts'
import { FirstMonthField, SchoolYearField } from '../../settings/months/billing-fields.tsx'
import { billingOf, partsOf } from '../../settings/months/billing.ts'
import { useSettingsSend } from '../../settings/settings-write.ts'
import { ChoiceGroup } from '../choice-group.tsx'
import { chosen, type StepProps } from '../guide-steps.ts'
import { GuideCard, GuideStepForm, StepLoading } from '../step-form.tsx'

export function MonthsStep(step: StepProps) {
  const settings = useRead('settings.get')
  if (!settings.data) return <StepLoading readings={[settings]} onBack={step.onBack} />
  return <MonthsForm {...step} billing={settings.data.billing} />
}

/**
 * Mounted once the settings are read, because its state takes its first values from billing and
 * does not follow later changes of it.
 */
function MonthsForm({ billing, ...step }: StepProps & { billing: BillingOptions }) {
  const { t } = useTranslation(['setup', 'settings'])
  const send = useSettingsSend()
  const saved = billingOf(billing)
  // A saved false that nobody has confirmed becomes undefined here, so neither choice looks picked
  // and the user has to answer. After the step was confirmed the same false shows as the answer.
  const [values, setValues] = useState({
    ...saved,
    calendarOn: chosen(saved.calendarOn, false, step.confirmed),
    feeOn: chosen(saved.feeOn, false, step.confirmed),
  })
  const { calendarOn, feeOn } = values
  const [tried, setTried] = useState(false)
  // Merges one change into the rest, so a month picked earlier is still there when its question is
  // switched to no and back to yes.
  const change = (part: Partial<typeof values>) => setValues({ ...values, ...part })

  // Takes the wanted parts as an argument, since submit has already ruled out undefined answers,
  // and compares them with the saved ones. With neither changed, no call is made. The calls run in
  // turn, so if the first rejects the second is not sent.
  const save = useAction(async (wanted: ReturnType<typeof partsOf>) => {
    const { calendar, fee } = partsOf(saved)
    if (wanted.calendar !== calendar) {
      await send('settings.setCalendarMonths', { firstMonth: wanted.calendar })
    }
    if (wanted.fee !== fee) {
      await send('settings.setRegistrationFee', { yearStartMonth: wanted.fee })
    }
  }, step.onNext)

  return (
    <GuideStepForm
      {...step}
      title={t('guide.steps.months')}
      lead={t('guide.months.lead')}
      pending={save.pending}
      error={save.error}
      onSubmit={() => {
        // Marks appear from the first submit on. They need no clearing, as each one also asks
        // whether its answer is still undefined.
        setTried(true)
        // This test also narrows both answers to booleans for the call below.
        if (calendarOn === undefined || feeOn === undefined) return
        // The narrowed answers are spread over values, whose own type still allows undefined for
        // them.
        void save.run(partsOf({ ...values, calendarOn, feeOn }))
      }}
    >
      <GuideCard>
        <ChoiceGroup
          legend={t('guide.months.count')}
          name="months-count"
          value={calendarOn}
          choices={[
            {
              value: false,
              label: t('guide.months.anchored'),
              hint: t('guide.months.anchoredHint'),
              picture: <MonthPicture firstDay={12} />,
            },
            {
              value: true,
              label: t('guide.months.calendar'),
              hint: t('guide.months.calendarHint'),
              picture: <MonthPicture firstDay={1} />,
            },
          ]}
          missing={tried && calendarOn === undefined}
          onChange={(on) => change({ calendarOn: on })}
        />
        {calendarOn && (
          <FirstMonthField
            value={values.firstMonth}
            onChange={(firstMonth) => change({ firstMonth })}
          />
        )}
        <p className="text-sm paragraph text-ink-2">{t('settings:billing.calendar.newOnly')}</p>
      </GuideCard>
      <GuideCard>
        <ChoiceGroup
          legend={t('guide.months.fee')}
          name="registration-fee"
          value={feeOn}
          choices={[
            { value: false, label: t('guide.months.feeNo') },
            { value: true, label: t('guide.months.feeYes'), hint: t('guide.months.feeAmount') },
          ]}
          missing={tried && feeOn === undefined}
          onChange={(on) => change({ feeOn: on })}
        />
        {feeOn && (
          <SchoolYearField value={values.feeMonth} onChange={(feeMonth) => change({ feeMonth })} />
        )}
        <p className="text-sm paragraph text-ink-2">{t('settings:billing.fee.locked')}</p>
      </GuideCard>
    </GuideStepForm>
  )
}

/**
 * A fixed length, not that of a real month: it fills the ten columns of the grid in exactly three
 * rows.
 */
const DAYS = 30

/** One month of an enrolment that starts on a day, whose last days may stand in the next month. */
function MonthPicture({ firstDay }: { firstDay: number }) {
  const { t } = useTranslation('setup')
  // Counts on from firstDay and wraps after 30. For 12 the first cell is (11 + 0) % 30 + 1 = 12,
  // the nineteenth is 30, the twentieth is 1 and the last is (11 + 29) % 30 + 1 = 11.
  const days = Array.from({ length: DAYS }, (_, past) => ((firstDay - 1 + past) % DAYS) + 1)
  // Takes the position as well as the day, because the first and last cells are told by where they
  // stand and not by their number.
  const lookOf = (day: number, at: number) => {
    // Has to come before the comparison below: for a start on 12 the last cell is 11, which would
    // otherwise get the look of the next month.
    if (at === 0 || at === DAYS - 1) return 'bg-primary text-white'
    // A day below firstDay can only come after the wrap, so it belongs to the next month. For 12
    // those are 1 to 10, and for 1 there are none.
    return day < firstDay ? 'border border-line-strong' : 'bg-press'
  }
  return (
    <div aria-hidden className="mt-2 flex flex-col gap-1 text-xs text-ink-2">
      <div dir="ltr" className="grid grid-cols-10 gap-0.5 tabular-nums">
        {days.map((day, at) => (
          <span key={day} className={`grid h-5 place-items-center rounded-sm ${lookOf(day, at)}`}>
            {day}
          </span>
        ))}
      </div>
      {firstDay > 1 && (
        <p>
          <bdi dir="ltr" className="inline-flex items-center gap-1">
            {firstDay}
            <ArrowRight className="size-3" />
            {DAYS} · 1
            <ArrowRight className="size-3" />
            {firstDay - 1}
          </bdi>{' '}
          ({t('guide.months.newMonth')})
        </p>
      )}
    </div>
  )
}
