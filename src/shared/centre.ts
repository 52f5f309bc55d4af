/** The numbers that the centre is registered under, in the order of screens and documents. */
export const CENTRE_IDS = ['ice', 'if', 'rc', 'patente', 'cnss', 'authorisation'] as const

/** Business days are counted and times shown in this zone, whatever the PC is set to. */
export const TIME_ZONE = 'Africa/Casablanca'

/** Kept once made: that takes 20 ms, a thousand times as long as using it. */
let clock: Intl.DateTimeFormat | undefined

/** The day "2026-11-12" and the time "18:30" of an instant, as the centre's clocks show them. */
export function atCentre(ms: number): { date: string; time: string } {
  clock ??= new Intl.DateTimeFormat('en-CA-u-ca-gregory-nu-latn', {
    timeZone: TIME_ZONE,
    hourCycle: 'h23',
    year: 'numeric',
    month: '2-digit',
    day: '2-digit',
    hour: '2-digit',
    minute: '2-digit',
  })
  const { year, month, day, hour, minute } = Object.fromEntries(
    clock.formatToParts(ms).map(({ type, value }) => [type, value]),
  )
  return { date: `${year!.padStart(4, '0')}-${month}-${day}`, time: `${hour}:${minute}` }
}
