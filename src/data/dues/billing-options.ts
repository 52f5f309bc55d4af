import type { BillingOptions } from '../../shared/answers/billing.ts'
import { AppFailure } from '../../shared/errors.ts'
import { FEE_PERIOD_BASE } from '../../shared/periods.ts'
import type { Input } from '../../shared/types/channels.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'

const KEYS: Record<keyof BillingOptions, string> = {
  calendarMonths: 'billing.calendarMonths',
  registrationFee: 'billing.registrationFee',
  payAheadMonths: 'billing.payAheadMonths',
  methods: 'payment.methods',
}

/** Outlives the fee's switching off: the school years of the fees written are named by it. */
const LAST_YEAR_START_MONTH = 'billing.registrationFee.lastYearStartMonth'

/** What the admin chose about what families are billed and how they may pay. */
export const billingOf = (ctx: Service): BillingOptions => ({
  calendarMonths: ctx.getSetting<BillingOptions['calendarMonths']>(KEYS.calendarMonths, null),
  registrationFee: ctx.getSetting<BillingOptions['registrationFee']>(KEYS.registrationFee, null),
  payAheadMonths: ctx.getSetting(KEYS.payAheadMonths, 0),
  methods: ctx.getSetting(KEYS.methods, { cheque: false, transfer: false }),
})

/** Holds for new enrolments: the months of the others stay as they are. */
export function setCalendarMonths(input: Input<'settings.setCalendarMonths'>, ctx: Service): void {
  const { firstMonth } = input
  const after = firstMonth && { firstMonth }
  changeOption(ctx, 'settings.calendar_months_set', input, 'calendarMonths', after)
}

export function setPayAhead(input: Input<'settings.setPayAhead'>, ctx: Service): void {
  changeOption(ctx, 'settings.pay_ahead_set', input, 'payAheadMonths', input.months)
}

export function setPaymentMethods(input: Input<'settings.setPaymentMethods'>, ctx: Service): void {
  const { cheque, transfer } = input
  changeOption(ctx, 'settings.payment_methods_set', input, 'methods', { cheque, transfer })
}

export function setRegistrationFee(
  input: Input<'settings.setRegistrationFee'>,
  ctx: Service,
): void {
  const { yearStartMonth } = input
  const plan = () => {
    if (yearStartMonth !== null) requireSameSchoolYear(ctx, yearStartMonth)
    const after = yearStartMonth === null ? null : { yearStartMonth }
    return {
      detail: { before: billingOf(ctx).registrationFee, after },
      run: () => {
        ctx.setSetting(KEYS.registrationFee, after)
        if (yearStartMonth !== null) ctx.setSetting(LAST_YEAR_START_MONTH, yearStartMonth)
      },
    }
  }
  plannedWrite(ctx, 'settings.registration_fee_set', input, plan, () => {})
}

/** Another first month would make students owe a second fee for months they have paid one for. */
function requireSameSchoolYear(ctx: Service, yearStartMonth: number): void {
  const last = ctx.getSetting<number | null>(LAST_YEAR_START_MONTH, null)
  if (last === null || last === yearStartMonth) return
  const anyFee = ctx.db.get('SELECT 1 FROM due WHERE period >= ? LIMIT 1', [FEE_PERIOD_BASE])
  if (anyFee) throw new AppFailure('setting_locked')
}

function changeOption<Option extends keyof BillingOptions>(
  ctx: Service,
  kind: string,
  input: { clientId: string },
  option: Option,
  after: BillingOptions[Option],
): void {
  const plan = () => ({
    detail: { before: billingOf(ctx)[option], after },
    run: () => ctx.setSetting(KEYS[option], after),
  })
  plannedWrite(ctx, kind, input, plan, () => {})
}
