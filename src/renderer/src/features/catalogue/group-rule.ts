import * as z from 'zod'

import { ROOM_MAX, SLOTS_MAX } from '../../../../shared/types/limits.ts'
import { endsAfterStart } from '../../../../shared/types/rules.ts'
import { formError } from '../../lib/form-errors.ts'
import { optionalText, personNameField, required } from '../../lib/form-rules.ts'
import { parseTimeMin } from '../../lib/typed-values.ts'

const time = (end: boolean) =>
  required.refine((typed) => parseTimeMin(typed, end) !== null, formError('invalid'))

type TypedTimes = Record<'start' | 'end', string>

/** The fields of a lesson's times. */
export const lessonTimes = { start: time(false), end: time(true) }

/** For a record with these fields: `.refine(timesInOrder, OUT_OF_ORDER)`. */
export const timesInOrder = (typed: TypedTimes) => endsAfterStart(minutesOf(typed))

export const OUT_OF_ORDER = { path: ['end'], error: formError('invalid') }

/** The times, once the rules have accepted them. */
export const minutesOf = ({ start, end }: TypedTimes) => ({
  startMin: parseTimeMin(start)!,
  endMin: parseTimeMin(end, true)!,
})

const slot = z.object({ weekday: z.string(), ...lessonTimes }).refine(timesInOrder, OUT_OF_ORDER)

/** The lesson that a line of the form describes. */
export const slotOf = ({ weekday, ...times }: z.output<typeof slot>) => ({
  weekday: Number(weekday),
  ...minutesOf(times),
})

export const groupRule = z.object({
  offerId: required,
  name: personNameField,
  room: optionalText(ROOM_MAX),
  slots: z.array(slot).max(SLOTS_MAX),
  archived: z.boolean(),
})
export type GroupValues = z.output<typeof groupRule>
