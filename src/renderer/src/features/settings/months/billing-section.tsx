/*
 * Lets the admin set three billing options: calendar months, the registration fee and paying
 * ahead. billingOf turns the saved settings into field values, the form holds them while they are
 * edited, and partsOf turns both the saved and the edited values back into settings that can be
 * compared. Each setting that differs gets a write of its own, which names the form fields it
 * covers, and saving hands the list of writes to the form. The same comparison gives the marks on
 * the cards and the number of changes in the section's report.
 */
import { useTranslation } from 'react-i18next'

import { SelectField } from '../../../components/select-field.tsx'
import { useRefresh } from '../../../lib/readings.ts'
import { sendWrite } from '../../../lib/write.ts'
import { CHANGED_FIELD, ChangedMark } from '../changed.tsx'
import { type SectionWrite, useSectionForm } from '../section-form.ts'
import { ReadSection, SettingsCard, type SettingsFormProps, SettingsSection } from '../section.tsx'
import { SwitchField } from '../switch-field.tsx'
import { FirstMonthField, MONTHS, SchoolYearField } from './billing-fields.tsx'
import { billingOf, type BillingValues, partsOf } from './billing.ts'

export function BillingSection() {
  const { t } = useTranslation('settings')
  return (
    <ReadSection
      id="billing"
      title={t('billing.title')}
      subtitle={t('billing.intro')}
      form={BillingForm}
    />
  )
}

/**
 * 0 stands for off, followed by 1 to 12 months.
 */
const AHEAD = [0, ...MONTHS]

function BillingForm({ settings, heading }: SettingsFormProps) {
  const { t } = useTranslation('settings')
  const refresh = useRefresh()
  // An option that is off still gets a proposed value here, such as "prorata" for the first month,
  // so that switching it on has something to show.
  const saved = billingOf(settings.billing)
  const form = useSectionForm(saved)
  const { values, change } = form
  // Compared as settings, not as fields. With the fee saved as off, switching it on with month 9
  // gives 9 against null, a change; switching it off again gives null on both sides, and the month
  // picked meanwhile no longer matters.
  const [parts, savedParts] = [partsOf(values), partsOf(saved)]
  const changed = {
    calendar: parts.calendar !== savedParts.calendar,
    fee: parts.fee !== savedParts.fee,
    ahead: parts.ahead !== savedParts.ahead,
  }

  // Builds a write only for what differs. An option that was switched off is sent as null.
  const save = () => {
    const writes: SectionWrite<BillingValues>[] = []
    if (changed.calendar) {
      const input = { firstMonth: parts.calendar }
      writes.push({
        fields: ['calendarOn', 'firstMonth'],
        send: () => sendWrite('settings.setCalendarMonths', input),
      })
    }
    if (changed.fee) {
      const input = { yearStartMonth: parts.fee }
      writes.push({
        fields: ['feeOn', 'feeMonth'],
        // The refresh waits for the answer, since readings fetched before it could still show the
        // old fees. A write that throws skips the refresh.
        send: async () => {
          const answer = await sendWrite('settings.setRegistrationFee', input)
          // The students owe their fees from this entry on.
          refresh('dues.', 'reports.', 'attention.')
          // Handed back so that the form gets an answer from this write as from the other two.
          return answer
        },
      })
    }
    if (changed.ahead) {
      const input = { months: parts.ahead }
      writes.push({
        fields: ['aheadMonths'],
        send: () => sendWrite('settings.setPayAhead', input),
      })
    }
    form.save(writes)
  }
  // Counts settings, not fields: switching the fee on and choosing its month is 1, and the most is
  // 3.
  const changes = Object.values(changed).filter(Boolean).length

  return (
    <SettingsSection
      {...heading}
      save={{ ...form.report(changes, t('billing.saved')), onSave: save }}
      error={form.error}
    >
      <SettingsCard title={t('billing.calendar.title')} aside={changed.calendar && <ChangedMark />}>
        <div className="flex flex-col gap-4">
          <SwitchField
            label={t('billing.calendar.switch')}
            hint={t('billing.calendar.how')}
            on={values.calendarOn}
            onChange={(calendarOn) => change({ calendarOn })}
          />
          {values.calendarOn && (
            <FirstMonthField
              value={values.firstMonth}
              onChange={(firstMonth) => change({ firstMonth })}
            />
          )}
          <p className="text-sm paragraph text-ink-2">{t('billing.calendar.newOnly')}</p>
        </div>
      </SettingsCard>
      <div className="grid gap-4 lg:grid-cols-2">
        <SettingsCard title={t('billing.fee.title')} aside={changed.fee && <ChangedMark />}>
          <div className="flex flex-col gap-4">
            <SwitchField
              label={t('billing.fee.switch')}
              on={values.feeOn}
              onChange={(feeOn) => change({ feeOn })}
            />
            {values.feeOn && (
              <SchoolYearField
                className={values.feeMonth === saved.feeMonth ? undefined : CHANGED_FIELD}
                value={values.feeMonth}
                onChange={(feeMonth) => change({ feeMonth })}
              />
            )}
            <div className="flex flex-col gap-1 text-sm text-ink-2">
              <p className="paragraph">{t('billing.fee.how')}</p>
              <p className="paragraph">{t('billing.fee.locked')}</p>
            </div>
          </div>
        </SettingsCard>
        <SettingsCard title={t('billing.ahead.title')} aside={changed.ahead && <ChangedMark />}>
          <SelectField
            label={t('billing.ahead.months')}
            hint={t('billing.ahead.how')}
            className={changed.ahead ? CHANGED_FIELD : undefined}
            value={values.aheadMonths}
            onChange={(event) => change({ aheadMonths: Number(event.target.value) })}
          >
            {AHEAD.map((months) => (
              <option key={months} value={months}>
                {months === 0 ? t('billing.ahead.off') : months}
              </option>
            ))}
          </SelectField>
        </SettingsCard>
      </div>
    </SettingsSection>
  )
}
