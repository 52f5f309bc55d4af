import { AppFailure } from '../../shared/errors.ts'
import { FEE_PERIOD_BASE } from '../../shared/periods.ts'
import type { Input } from '../../shared/types/channels.ts'
import { FEE_LAST_MONTH_SETTING } from '../lookup/fee-years.ts'
import type { Service } from '../service.ts'
import { changeOption } from './billing-options.ts'
import { feeDetail, writeFees } from './write-dues.ts'

/**
 * Owes a registration fee for each school year, or none any more. Switched on, the same write owes
 * the fees of the months there are; switched off, those already written stay owed.
 */
export function setRegistrationFee(
  input: Input<'settings.setRegistrationFee'>,
  ctx: Service,
): void {
  const { yearStartMonth } = input
  if (yearStartMonth === null) {
    changeOption(ctx, 'settings.registration_fee_set', input, 'registrationFee', null)
    return
  }
  changeOption(
    ctx,
    'settings.registration_fee_set',
    input,
    'registrationFee',
    { yearStartMonth },
    {
      check: () => requireSameSchoolYear(ctx, yearStartMonth),
      alsoWrite: (seq) => {
        // The lock on the month rests on this alone, so it is stored with the fees or not at all.
        ctx.setSetting(FEE_LAST_MONTH_SETTING, yearStartMonth)
        return feeDetail(writeFees(ctx, seq, null))
      },
    },
  )
}

/** Another first month would make students owe a second fee for months they have paid one for. */
function requireSameSchoolYear(ctx: Service, yearStartMonth: number): void {
  const last = ctx.getSetting<number | null>(FEE_LAST_MONTH_SETTING, null)
  if (last === null || last === yearStartMonth) return
  const anyFee = ctx.db.get(`SELECT 1 FROM due WHERE period >= ${FEE_PERIOD_BASE} LIMIT 1`)
  if (anyFee) throw new AppFailure('setting_locked')
}
