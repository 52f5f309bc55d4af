/*
 * Adapts the month stepper of the reports to the teacher pay texts and keeps no month of its own.
 */
import { useTranslation } from 'react-i18next'

import { MonthStepper, type MonthStepperProps } from '../reports/month-stepper.tsx'
import { monthChoices } from '../reports/months.ts'

interface MonthChooserProps extends Pick<MonthStepperProps, 'compact'> {
  month: string
  today: string
  onChoose: (month: string) => void
}

/** A month of the address may lie outside those usually offered. */
export function MonthChooser({ month, today, onChoose, compact }: MonthChooserProps) {
  const { t } = useTranslation('teachers')
  // The shown month is added to the choices so that the value is always among them; it may then
  // stand there twice.
  return (
    <MonthStepper
      {...{ compact }}
      label={t('pay.month')}
      previousLabel={t('pay.screen.previous')}
      nextLabel={t('pay.screen.next')}
      months={[...monthChoices(today), month]}
      value={month}
      onChange={onChoose}
    />
  )
}
