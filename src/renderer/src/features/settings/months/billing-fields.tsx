/*
 * Two controlled fields for the billing settings: a pair of radio buttons for the first month's
 * price and a list of the twelve months. Neither keeps a value of its own; each shows the one it
 * is given and hands a new one to its onChange. Months travel as numbers from 1 to 12, which also
 * end the keys of their texts.
 */
import type { ComponentProps } from 'react'
import { useTranslation } from 'react-i18next'

import { SelectField } from '../../../components/select-field.tsx'
import { RadioField } from '../../../components/tick-fields.tsx'
import type { BillingValues } from './billing.ts'

export const MONTHS = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12] as const

/**
 * The order on the screen. Each name is both the value handed on and the end of its text's key.
 */
const FIRST_MONTHS = ['prorata', 'full'] as const

export interface FirstMonthFieldProps {
  value: BillingValues['firstMonth']
  onChange: (firstMonth: BillingValues['firstMonth']) => void
}

/** What the month of the calendar costs in which an enrolment begins. */
export function FirstMonthField({ value, onChange }: FirstMonthFieldProps) {
  const { t } = useTranslation('settings')
  return (
    <fieldset>
      <legend className="mb-1 text-sm font-medium">{t('billing.calendar.firstMonth')}</legend>
      <div className="grid gap-2 sm:grid-cols-2">
        {FIRST_MONTHS.map((firstMonth) => (
          <RadioField
            key={firstMonth}
            name="first-month"
            label={t(`billing.calendar.${firstMonth}`)}
            checked={value === firstMonth}
            onChange={() => onChange(firstMonth)}
          />
        ))}
      </div>
    </fieldset>
  )
}

/**
 * The select's own onChange is left out because this one takes a month, not an event: the option's
 * text "9" arrives as the number 9.
 */
export interface SchoolYearFieldProps extends Omit<ComponentProps<'select'>, 'id' | 'onChange'> {
  value: number
  onChange: (month: number) => void
}

/** The month that fees are counted from. */
export function SchoolYearField({ onChange, ...props }: SchoolYearFieldProps) {
  const { t } = useTranslation(['settings', 'common'])
  return (
    <SelectField
      {...props}
      label={t('billing.fee.month')}
      onChange={(event) => onChange(Number(event.target.value))}
    >
      {MONTHS.map((month) => (
        <option key={month} value={month}>
          {t(`common:months.${month}`)}
        </option>
      ))}
    </SelectField>
  )
}
