/*
 * Turns the typed supplier into values to save, and a saved one back into text for the fields. An
 * empty name becomes null, spaces alone are refused, and the length is measured after trimming, so
 * outer spaces do not count towards NAME_MAX.
 */
import * as z from 'zod'

import type { Settings } from '../../../../shared/answers/core.ts'
import { NAME_MAX } from '../../../../shared/types/limits.ts'
import { formError } from '../../lib/form-errors.ts'
import { optionalPhone } from '../../lib/form-rules.ts'
import { phoneForForm } from '../../lib/typed-values.ts'

/** Both may be left empty: nobody is to be called then. */
export const supplierRule = z.object({
  name: z
    .string()
    .refine((typed) => typed === '' || typed.trim() !== '', formError('required'))
    .transform((typed) => typed.trim())
    .refine((name) => name.length <= NAME_MAX, formError('tooLong'))
    .transform((name) => name || null),
  phone: optionalPhone,
})
export type SupplierValues = z.output<typeof supplierRule>

type Supplier = Settings['supplier']

/** What the form shows of the one saved. */
export const typedSupplier = (supplier: Supplier) => ({
  name: supplier?.name ?? '',
  phone: phoneForForm(supplier?.phone ?? null),
})

/**
 * Expects parsed values, not raw text. A missing supplier is read as two nulls, so a null name
 * with a null phone is then no change.
 */
export const supplierChanged = ({ name, phone }: SupplierValues, supplier: Supplier) =>
  name !== (supplier?.name ?? null) || phone !== (supplier?.phone ?? null)
