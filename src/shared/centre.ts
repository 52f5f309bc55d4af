/** Business days are counted and times shown in this zone, whatever the PC is set to. */
export const TIME_ZONE = 'Africa/Casablanca'

/** The day "2026-11-12" and the time "18:30" of an instant, as the centre's clocks show them. */
export function atCentre(ms: number): { date: string; time: string } {
  const { year, month, day, hour, minute } = Object.fromEntries(
    CLOCK.formatToParts(ms).map(({ type, value }) => [type, value]),
  )
  return { date: `${year!.padStart(4, '0')}-${month}-${day}`, time: `${hour}:${minute}` }
}

// Kept for the life of the process: making a formatter costs hundreds of times as much as using it.
const CLOCK = new Intl.DateTimeFormat('en-CA-u-ca-gregory-nu-latn', {
  timeZone: TIME_ZONE,
  hourCycle: 'h23',
  year: 'numeric',
  month: '2-digit',
  day: '2-digit',
  hour: '2-digit',
  minute: '2-digit',
})
