import { TIME_ZONE } from '../shared/centre.ts'

export interface Clock {
  /** Whole milliseconds since 1970 UTC. */
  nowMs(): number
}

export const systemClock: Clock = { nowMs: () => Date.now() }

// Kept for the life of the process: making a formatter costs hundreds of times as much as using it.
const atCentre = new Intl.DateTimeFormat('en-CA-u-ca-gregory-nu-latn', {
  timeZone: TIME_ZONE,
  hourCycle: 'h23',
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
})

/** The calendar day at the centre of an instant. */
export function bizDateOf(ms: number): string {
  const { year, month, day } = partsAtCentre(ms)
  return `${year!.padStart(4, '0')}-${month}-${day}`
}

/** How far the centre's clocks are ahead of UTC at that instant. */
export function centreOffsetMinutes(ms: number): number {
  const { year, month, day, hour, minute } = partsAtCentre(ms)
  const wall = Date.UTC(Number(year), Number(month) - 1, Number(day), Number(hour), Number(minute))
  return Math.round((wall - Math.floor(ms / MINUTE_MS) * MINUTE_MS) / MINUTE_MS)
}

/** Whether the PC's own time zone shows the centre's time at that instant. */
export const osOffsetMatches = (ms: number) =>
  -new Date(ms).getTimezoneOffset() === centreOffsetMinutes(ms)

const MINUTE_MS = 60_000

const partsAtCentre = (ms: number): Partial<Record<Intl.DateTimeFormatPartTypes, string>> =>
  Object.fromEntries(atCentre.formatToParts(ms).map(({ type, value }) => [type, value]))
