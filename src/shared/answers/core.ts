import type { Role } from '../types/access.ts'
import type { PrinterSetting } from '../types/rules.ts'
import type { ExcusedBackupView } from './backup.ts'
import type { BillingOptions } from './billing.ts'
import type { FollowUpSettings } from './follow-up.ts'
import type { ReceiptStart } from './receipts.ts'

/** Which screen the window shows. */
export type Phase = 'setup' | 'login' | 'locked' | 'recovery_sheet' | 'ready'

export interface AppStatus {
  phase: Phase
  appVersion: string
  /** Whoever has logged in, locked or not. */
  user: UserSummary | null
  /** Every login, the admin first. */
  users: UserSummary[]
  alarms: Alarm[]
  lockMinutes: number
  /** Today at the centre, whatever time zone the PC is set to. */
  bizDate: string
  setupDone: boolean
}

export interface UserSummary {
  id: number
  name: string
  role: Role
}

export interface Session {
  user: UserSummary
  locked: boolean
}

/** While a blocking alarm stands, nothing ordinary is written. */
export type Alarm =
  /** `at` is the entry at which the chain breaks. */
  | { kind: 'chain_broken'; blocking: true; params: { at: number } }
  | { kind: 'schema_changed' | 'integrity_failed' | 'clock_behind'; blocking: true }
  | { kind: 'date_gap' | 'logo_damaged' | 'protected_folder_unsafe'; blocking: false }
  /** A protected backup, `file`, holds entries up to `headSeq` that the open database lacks. */
  | {
      kind: 'database_older_than_backup'
      blocking: true
      params: { file: string; headSeq: number }
    }

/** A recovery code, shown this once: five groups of four characters. */
export interface IssuedCode {
  code: string
  issuedAtMs: number
}

export interface Settings {
  lockMinutes: number
  print: PrintSettings
  /** Null until the admin has typed it. */
  centre: Centre | null
  hasLogo: boolean
  /** Null for no limit, and always for the secretary. */
  expenseLimitC: number | null
  billing: BillingOptions
  followUp: FollowUpSettings
  receiptStart: ReceiptStart
  /** At least one of the two is known. */
  supplier: { name: string | null; phone: string | null } | null
}

export interface PrintSettings {
  ticket: PrinterSetting | null
  office: PrinterSetting | null
}

export interface Centre {
  name: string
  address: string | null
  phone: string | null
  ice: string | null
  if: string | null
  rc: string | null
  patente: string | null
  cnss: string | null
  authorisation: string | null
  footerFr: string | null
  footerAr: string | null
}

/** The centre as a document of its day shows it. */
export interface DatedCentre {
  centre: Centre | null
  /** A PNG image in base64; a cash close never has one. */
  logo: string | null
}

/** How far the chain was found whole, and where it breaks. */
export interface ChainCheck {
  ok: boolean
  count: number
  /** The last entry that verified: 0 and "GENESIS" when none did. */
  headSeq: number
  headHash: string
  /** Only when the chain is broken. */
  brokenAt?: number
  reason?: string
  tookMs: number
}

export interface HealthReport {
  appVersion: string
  build: string
  /** The installed program, not a development build. */
  packaged: boolean
  platform: string
  arch: string
  /** Empty texts for what is not known. */
  versions: { shell: string; renderer: string; node: string; sqlite: string }
  startupWarnings: string[]
  database: {
    path: string
    /** 0 when it cannot be read. */
    sizeBytes: number
    schemaVersion: number
    installId: string
    journalMode: string
    synchronous: 'off' | 'normal' | 'full' | 'extra' | 'unknown'
    foreignKeys: boolean
    recursiveTriggers: boolean
  }
  folders: { data: FolderCheck; drop: FolderCheck; vault: FolderCheck }
  excusedBackups: ExcusedBackupView[]
  chain: ChainCheck
  clock: {
    nowMs: number
    bizDate: string
    timeZone: string
    /** The PC's clock is as far from UTC as the centre's. */
    osOffsetMatches: boolean
  }
  /** The shell's build-time security switches. The host fills them in: null when it has none. */
  fuses: Record<string, boolean> | null
  readingFuses: boolean
  /** Windows has not answered yet: the owners are missing, and a later report may have them. */
  askingWindows: boolean
}

export interface FolderCheck {
  path: string
  exists: boolean
  /** By this program, not by the people of the PC. */
  writable: boolean
  /** The owner's security identifier, where Windows tells it. */
  owner: string | null
}

export interface WriteTestStatus {
  running: boolean
  /** The last number known to be on the disk. */
  lastConfirmed: number
  /** The last number that the database held when it was opened. */
  foundAtStart: number
}
