/*
 * Turns the health report, the alarms and the backup status into one plain text, a line for each
 * topic. `healthReportText` first works out the verdict and its reasons, then fills the lines with
 * the small helpers below. Length is held down twice: long values are cut one by one, then the
 * whole text is cut. Absent values come out as words such as `none`, `never` or `unknown`, so a
 * line keeps its place even with nothing to tell.
 */
import type { BackupStatus, Manifest } from '../shared/answers/backup.ts'
import type { Alarm, ChainCheck, FolderCheck, HealthReport } from '../shared/answers/core.ts'
import { supportReasons, supportVerdict } from '../shared/support.ts'

/** One chat message takes it whole. */
const REPORT_MAX = 12_000
/**
 * With 23 warnings, 20 are written out and a last line says `3 more`; the heading line still gives
 * 23.
 */
const WARNINGS_MAX = 20
const WARNING_CHARS = 300
/**
 * The limit `clipped` uses when the caller names none.
 */
const VALUE_CHARS = 200

/** What the chain check says of its own; another reason may hold the content of a row. */
const CHAIN_REASONS =
  /^(a write is missing or out of order|the link to the previous write does not match|the content does not match its hash|unreadable row|a row of [a-z_]+ belongs to no write)$/

/** What the admin pastes into a message when help is needed: technical facts, and nobody's name. */
export function healthReportText(facts: {
  report: HealthReport
  alarms: readonly Alarm[]
  backups: BackupStatus
}): string {
  const { report, alarms, backups } = facts
  const { database, clock, versions } = report
  const { lastVerified, lastProtected, usbDrives, encryptedCopy } = backups
  // Reasons and verdict are worked out from the same three facts, so the two can't speak of
  // different states.
  const reasons = supportReasons({ report, alarms, backups: backups.level })
  const verdict = supportVerdict({ report, alarms, backups: backups.level })
  const warnings = report.startupWarnings.slice(0, WARNINGS_MAX)
  const warningsLeft = report.startupWarnings.length - warnings.length

  // The order matters because the final cut takes from the end: the verdict stands near the top,
  // the warnings and fuses last.
  const text = [
    `Halvissa ${report.appVersion} - rapport technique`,
    `verdict: ${verdict}${inBrackets(reasons)}`,
    '',
    `app: build ${report.build}, schema ${database.schemaVersion}, ${report.packaged ? 'installed' : 'development'}`,
    `engine: chromium ${versions.shell}, node ${versions.node}, blink ${versions.renderer}, sqlite ${versions.sqlite}`,
    `platform: ${report.platform} ${report.arch}`,
    `database: ${database.path}, ${database.sizeBytes} bytes`,
    `database settings: journal ${database.journalMode}, synchronous ${database.synchronous}, foreign keys ${onOff(database.foreignKeys)}, recursive triggers ${onOff(database.recursiveTriggers)}`,
    `installation id: ${database.installId}`,
    chainLine(report.chain),
    `clock: ${instant(clock.nowMs)}, day ${clock.bizDate}, zone ${clock.timeZone}, Windows offset ${clock.osOffsetMatches ? 'matches' : 'DIFFERS'}`,
    ...Object.entries(report.folders).map(folderLine),
    `alarms: ${listed(alarms, alarmText)}`,
    `backups: ${backups.level}${inBrackets(backups.reasons)}`,
    `last verified backup: ${manifestText(lastVerified)}`,
    `last protected backup: ${manifestText(lastProtected)}`,
    `task heartbeat: ${instant(backups.taskHeartbeatAtMs)}`,
    `usb drives: ${usbDrives.length}, present ${usbDrives.filter(({ present }) => present).length}`,
    `encrypted copy: ${onOff(encryptedCopy.enabled)}, last ${instant(encryptedCopy.lastCopyAtMs)}`,
    `not contained: ${listed(backups.notContained, clipped)}`,
    `left in the drop folder: ${listed(backups.taskSkipped, ({ file, reason }) => `${clipped(file)} (${reason})`)}`,
    `excused backups: ${listed(report.excusedBackups, ({ file, how, seq, atMs }) => `${clipped(file)} (${how}, seq ${seq}, ${instant(atMs)})`)}`,
    `start-up warnings: ${report.startupWarnings.length || 'none'}`,
    ...warnings.map((warning) => `  - ${clipped(warning, WARNING_CHARS)}`),
    ...(warningsLeft > 0 ? [`  - ${warningsLeft} more`] : []),
    `fuses: ${fusesText(report)}`,
  ].join('\r\n')
  return clipped(text, REPORT_MAX)
}

/**
 * `brokenAt` and `reason` have defaults because a chain check may leave them out; they are used
 * only when the chain is broken.
 */
function chainLine({
  ok,
  count,
  headSeq,
  headHash,
  brokenAt = 0,
  reason = '',
  tookMs,
}: ChainCheck) {
  const head = `head ${headSeq} ${headHash}, ${tookMs} ms`
  if (ok) return `chain: ok, ${count} writes, ${head}`
  // The pattern is anchored at both ends, so `unreadable row` is quoted, but the same words with a
  // row's content after them are replaced by the general phrase.
  const told = CHAIN_REASONS.test(reason) ? reason : 'other reason (shown on the screen)'
  return `chain: BROKEN at ${brokenAt}: ${told}, ${count} writes checked, ${head}`
}

/**
 * Takes the name and check as one pair, the shape `Object.entries` yields.
 */
const folderLine = ([name, { path, exists, writable, owner }]: [string, FolderCheck]) =>
  `folder ${name} ${path}: ${exists ? 'exists' : 'MISSING'}, ${writable ? 'writable' : 'read-only'}, owner ${owner ?? 'unknown'}`

/**
 * Some alarms have no `params`, hence the `in` test. A blocking alarm with one parameter reads
 * `kind (blocking, days=3)`; one with neither is just its kind.
 */
function alarmText(alarm: Alarm): string {
  const params = 'params' in alarm ? Object.entries(alarm.params) : []
  return (
    alarm.kind +
    inBrackets([
      ...(alarm.blocking ? ['blocking'] : []),
      ...params.map(([name, value]) => `${name}=${clipped(String(value))}`),
    ])
  )
}

const manifestText = (manifest: Manifest | null) =>
  manifest
    ? `${clipped(manifest.file)}, ${instant(manifest.createdAtMs)}, head ${manifest.headSeq}`
    : 'none'

/**
 * The reading flag is tested first: while it is set, absent fuses don't yet mean that they are
 * unavailable.
 */
function fusesText({ fuses, readingFuses }: HealthReport): string {
  if (readingFuses) return 'still being read'
  if (!fuses) return 'unavailable'
  return Object.entries(fuses)
    .map(([name, on]) => `${name} ${onOff(on)}`)
    .join(', ')
}

/**
 * An empty list joins to an empty text, which `||` turns into `none`.
 */
const listed = <Item>(items: readonly Item[], textOf: (item: Item) => string) =>
  items.map((item) => textOf(item)).join(', ') || 'none'

/**
 * The leading space belongs to the result, so callers put it straight after a word and an empty
 * list leaves no trailing space.
 */
const inBrackets = (items: readonly string[]) => (items.length > 0 ? ` (${items.join(', ')})` : '')

const onOff = (on: boolean) => (on ? 'on' : 'off')

/**
 * Only null means never: 0 gives `1970-01-01T00:00:00.000Z`. Times are in UTC, and a number
 * outside the range of `Date` throws.
 */
const instant = (ms: number | null) => (ms === null ? 'never' : new Date(ms).toISOString())

/**
 * The ellipsis comes on top of `max`: 200 characters stay as they are, while 201 become 200 and
 * the ellipsis.
 */
const clipped = (text: string, max = VALUE_CHARS) =>
  text.length > max ? `${text.slice(0, max)}…` : text
