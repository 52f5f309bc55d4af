import type { BillingOptions } from '../../shared/answers/billing.ts'
import type { Input } from '../../shared/types/channels.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'

const KEYS: Record<keyof BillingOptions, string> = {
  calendarMonths: 'billing.calendarMonths',
  registrationFee: 'billing.registrationFee',
  payAheadMonths: 'billing.payAheadMonths',
  methods: 'payment.methods',
}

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

/**
 * Stores one option as one entry, which tells its value before and after. What `alsoWrite` gives
 * back joins that.
 */
export function changeOption<Option extends keyof BillingOptions>(
  ctx: Service,
  kind: string,
  input: { clientId: string },
  option: Option,
  after: BillingOptions[Option],
  { check, alsoWrite }: { check?: () => void; alsoWrite?: (seq: number) => object } = {},
): void {
  const plan = () => {
    check?.()
    return {
      detail: { before: billingOf(ctx)[option], after },
      run: (seq: number) => {
        ctx.setSetting(KEYS[option], after)
        return alsoWrite?.(seq)
      },
    }
  }
  plannedWrite(ctx, kind, input, plan, () => {})
}
