import type { DriveCandidate, Manifest } from '../../shared/answers/backup.ts'
import type { Alarm } from '../../shared/answers/core.ts'
import type { Service } from '../service.ts'
import { folderOwnerSid } from '../system/windows.ts'
import { platformDriveRoots, windowsVolumeSerial } from './drive-places.ts'
import type { ChainPoint } from './inspect.ts'
import { type CollectLimits, limitsFor } from './limits.ts'
import type { ManifestMemory } from './pairs.ts'

/** What the backups remember while the data process lives, and how they ask the system. */
export interface BackupState {
  running: boolean
  startupTimer: NodeJS.Timeout | undefined
  /** As they were last worked out. */
  alarms: Alarm[]
  prepared: PreparedRestore | undefined
  /** The protected folder's files never change, so each manifest is read once. */
  protectedManifests: ManifestMemory
  /** The notes that this process wrote and the collector has not taken yet. */
  asidesThisRun: Set<string>
  plugged: LookForDrives | undefined
  /** Undefined until Windows was asked, null when it could not tell. */
  vaultOwnerSid: string | null | undefined

  driveRoots: () => DriveCandidate[]
  volumeSerialOf: (root: string) => string | null
  ownerSidOf: (folder: string) => Promise<string | null>
  collectLimits: CollectLimits
  /** The tests keep a lighter cost here; the program has no way to. */
  scryptCost: number
}

/** A copy that stands ready to become the live database. */
interface PreparedRestore {
  token: string
  folder: string
  manifest: Manifest
  head: ChainPoint
}

/** Where each drive's marker was found, and when on a clock that nobody can set. */
interface LookForDrives {
  atMs: number
  driveRoots: BackupState['driveRoots']
  rootOf: ReadonlyMap<string, string>
}

/** Makes every guess at the passphrase of an encrypted copy cost half a second and 128 MB. */
const SCRYPT_COST = 2 ** 17

export const backupState = (ctx: Service) =>
  ctx.state<BackupState>('backup', () => ({
    running: false,
    startupTimer: undefined,
    alarms: [],
    prepared: undefined,
    protectedManifests: new Map(),
    asidesThisRun: new Set(),
    plugged: undefined,
    vaultOwnerSid: undefined,
    driveRoots: platformDriveRoots,
    volumeSerialOf: windowsVolumeSerial,
    ownerSidOf: folderOwnerSid,
    collectLimits: limitsFor(ctx.options),
    scryptCost: SCRYPT_COST,
  }))
