import * as z from 'zod'

import { endsAfterStart } from '../../../../shared/types/rules.ts'
import { formError } from '../../lib/form-errors.ts'
import { parseTimeMin } from '../../lib/typed-values.ts'
import { nameFr, optionalText, required } from './form-rules.ts'

const ROOM_MAX = 40
export const SLOTS_MAX = 14

const time = (end: boolean) =>
  required.refine((typed) => parseTimeMin(typed, end) !== null, formError('invalid'))

const slot = z
  .object({ weekday: z.string(), start: time(false), end: time(true) })
  .refine((typed) => endsAfterStart(slotOf(typed)), { path: ['end'], error: formError('invalid') })

/** The lesson that a line of the form describes, once its times are read. */
export const slotOf = ({ weekday, start, end }: Record<'weekday' | 'start' | 'end', string>) => ({
  weekday: Number(weekday),
  startMin: parseTimeMin(start)!,
  endMin: parseTimeMin(end, true)!,
})

export const groupRule = z.object({
  offerId: required,
  name: nameFr,
  room: optionalText(ROOM_MAX),
  slots: z.array(slot).max(SLOTS_MAX),
  archived: z.boolean(),
})
export type GroupValues = z.output<typeof groupRule>
