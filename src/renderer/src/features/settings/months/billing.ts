import type { BillingOptions, CalendarMonths } from '../../../../../shared/answers/billing.ts'
import { SCHOOL_YEAR_MONTH } from '../../catalogue/prices.ts'

/** The billing options as the screen shows them, each with what it proposes while it is off. */
export interface BillingValues {
  calendarOn: boolean
  firstMonth: CalendarMonths['firstMonth']
  feeOn: boolean
  /** 1 for January. */
  feeMonth: number
  aheadMonths: number
}

export const billingOf = ({
  calendarMonths,
  registrationFee,
  payAheadMonths,
}: BillingOptions): BillingValues => ({
  calendarOn: calendarMonths !== null,
  firstMonth: calendarMonths?.firstMonth ?? 'prorata',
  feeOn: registrationFee !== null,
  feeMonth: registrationFee?.yearStartMonth ?? SCHOOL_YEAR_MONTH,
  aheadMonths: payAheadMonths,
})

/** The settings that the values make, each sent by a write of its own. */
export const partsOf = (values: BillingValues) => ({
  calendar: values.calendarOn ? values.firstMonth : null,
  fee: values.feeOn ? values.feeMonth : null,
  ahead: values.aheadMonths,
})
