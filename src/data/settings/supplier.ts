/*
 * Keeps the supplier's name and phone in one setting, read through storedTexts both for the answer
 * and for the comparison before a change.
 */
import type { Settings } from '../../shared/answers/core.ts'
import type { Input } from '../../shared/types/channels.ts'
import { plannedWrite } from '../planned-write.ts'
import type { Service } from '../service.ts'
import { removeSetting, storedTexts } from '../setting-rows.ts'

const SUPPLIER = 'supplier'
const FIELDS = ['name', 'phone'] as const

/** Whom the owner calls when an alarm needs more than the people on site. */
export function supplierOf(ctx: Service): Settings['supplier'] {
  const supplier = storedTexts(ctx, SUPPLIER, FIELDS)
  return supplier.name === null && supplier.phone === null ? null : supplier
}

export function setSupplier(input: Input<'settings.setSupplier'>, ctx: Service): void {
  const { name, phone } = input
  const plan = () => {
    const before = storedTexts(ctx, SUPPLIER, FIELDS)
    // Names the changed fields without their values. An absent field reads as null, so a first
    // phone with a null name gives ['phone'].
    return {
      detail: { changed: FIELDS.filter((field) => input[field] !== before[field]) },
      run: () => {
        // Clearing both fields deletes the row instead of storing two nulls.
        if (name === null && phone === null) removeSetting(ctx, SUPPLIER)
        else ctx.setSetting(SUPPLIER, { name, phone })
      },
    }
  }
  plannedWrite(ctx, 'settings.supplier_set', input, plan, () => {})
}
