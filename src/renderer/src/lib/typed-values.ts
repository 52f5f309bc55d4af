import { formatPhone, toCentimes } from '../../../shared/formats.ts'
import { barePhone, westernDigits } from '../../../shared/text.ts'
import { BASIS_POINTS_MAX } from '../../../shared/types/limits.ts'

/** Whole centimes of an amount typed in dirhams, "1 250,5" or "1250.50"; null when it is none. */
export function parseAmountC(typed: string): number | null {
  const plain = westernDigits(typed).replace(/\s/g, '').replace(',', '.')
  const [, dirhams, centimes = ''] = /^(\d{1,9})(?:\.(\d{1,2}))?$/.exec(plain) ?? []
  return dirhams ? Number(dirhams) * 100 + Number(centimes.padEnd(2, '0')) : null
}

/** Without separators of thousands, so that what is shown can be typed back unchanged. */
export function amountForInput(centimes: number): string {
  if (toCentimes(centimes) < 0) throw new RangeError(`Not an amount to type: ${centimes}`)
  const rest = centimes % 100
  const dirhams = String((centimes - rest) / 100)
  return rest === 0 ? dirhams : `${dirhams},${String(rest).padStart(2, '0')}`
}

/** Basis points of a percentage typed "10", "12,5" or "15 %"; null when it is none, or 0. */
export function parsePercentBp(typed: string): number | null {
  const bp = parseAmountC(typed.replaceAll('%', ''))
  return bp !== null && bp >= 1 && bp <= BASIS_POINTS_MAX ? bp : null
}

/** 1250 basis points are "12,5". */
export const percentForInput = (bp: number) => String(bp / 100).replace('.', ',')

/** A typed phone as it is stored; null when it is none. */
export function phoneForContract(typed: string): string | null {
  const phone = barePhone(typed)
  return /^\+?\d{8,15}$/.test(phone) ? phone : null
}

export const phoneForForm = (phone: string | null) => (phone ? formatPhone(phone) : '')

/**
 * Minutes since midnight of a time typed "18", "18:30", "18h30" or "1830"; null when it is none.
 * The end of a slot may be 24:00 and is never 00:00.
 */
export function parseTimeMin(typed: string, end = false): number | null {
  const match = /^(\d{1,2})(?:[:hH]?(\d\d)|[:hH])?$/.exec(westernDigits(typed).trim())
  if (!match) return null
  const [hours, minutes] = [Number(match[1]), Number(match[2] ?? 0)]
  const total = hours * 60 + minutes
  if (minutes > 59) return null
  return (end ? total >= 1 && total <= 1440 : total < 1440) ? total : null
}

/** 485 is "08:05", and 1440 "24:00", the end of the day. */
export const timeForInput = (minutes: number) =>
  `${twoDigits(Math.floor(minutes / 60))}:${twoDigits(minutes % 60)}`

const twoDigits = (value: number) => String(value).padStart(2, '0')
