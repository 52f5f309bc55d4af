import type { BackupLevel } from './answers/backup.ts'
import type { Alarm, HealthReport } from './answers/core.ts'

/** What tells whether the people of the centre need help. */
interface SupportFacts {
  report: HealthReport
  alarms: readonly Alarm[]
  /** Null until it has been read. */
  backups: BackupLevel | null
}

export type SupportReason = 'alarm' | 'chain' | 'folders' | 'clock' | 'warnings' | 'backups'

export type FolderProblem = 'missing' | 'vaultWritable' | 'notWritable'

/** Call the supplier, confirm the date, or carry on. */
export function supportVerdict(facts: SupportFacts): 'call' | 'date' | 'ok' {
  if (supportReasons(facts).length > 0) return 'call'
  return facts.alarms.some(isAboutTheDate) ? 'date' : 'ok'
}

/** Why the supplier is needed. */
export function supportReasons({ report, alarms, backups }: SupportFacts): SupportReason[] {
  return holding({
    alarm: !alarms.every(isAboutTheDate),
    chain: !report.chain.ok,
    folders: folderProblems(report).length > 0,
    clock: !report.clock.osOffsetMatches,
    warnings: report.startupWarnings.length > 0,
    backups: backups === 'red',
  })
}

export function folderProblems({
  folders: { data, drop, vault },
}: Pick<HealthReport, 'folders'>): FolderProblem[] {
  return holding({
    missing: ![data, drop, vault].every(({ exists }) => exists),
    // Only the task that protects the backups may write there.
    vaultWritable: vault.writable,
    notWritable: [data, drop].some(({ exists, writable }) => exists && !writable),
  })
}

/** The alarms that the people of the centre settle themselves, by confirming the date. */
const ABOUT_THE_DATE: ReadonlySet<Alarm['kind']> = new Set(['clock_behind', 'date_gap'])

const isAboutTheDate = ({ kind }: Alarm) => ABOUT_THE_DATE.has(kind)

/** The names of the conditions that hold, in their order. */
const holding = <Name extends string>(conditions: Record<Name, boolean>) =>
  (Object.keys(conditions) as Name[]).filter((name) => conditions[name])
