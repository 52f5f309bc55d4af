import { atCentre } from '../shared/centre.ts'

export interface Clock {
  /** Whole milliseconds since 1970 UTC. */
  nowMs(): number
}

export const systemClock: Clock = { nowMs: () => Date.now() }

/** The calendar day at the centre of an instant. */
export const bizDateOf = (ms: number) => atCentre(ms).date

/** How far the centre's clocks are ahead of UTC at that instant. */
export function centreOffsetMinutes(ms: number): number {
  const { date, time } = atCentre(ms)
  const wall = Date.parse(`${date}T${time}Z`)
  return Math.round((wall - Math.floor(ms / MINUTE_MS) * MINUTE_MS) / MINUTE_MS)
}

/** Whether the PC's own time zone shows the centre's time at that instant. */
export const osOffsetMatches = (ms: number) =>
  -new Date(ms).getTimezoneOffset() === centreOffsetMinutes(ms)

const MINUTE_MS = 60_000
