import type { Result, ResultError } from './errors.ts'
import type { Access } from './types/access.ts'

/** What the host says to the data process. */
export type HostMessage =
  | InitMessage
  | { type: 'request'; id: number; channel: string; input: unknown }
  /** May whoever has logged in use this access level? */
  | { type: 'authorize'; id: number; access: Access }
  | { type: 'signal'; signal: Signal }

export type Signal = 'lock' | 'shutdown'

/** The first message to every new data process. */
export interface InitMessage {
  type: 'init'
  paths: Paths
  appVersion: string
  build: string
  /** The installed program, not a development build. */
  shipped: boolean
  /** Missing data folders are made; otherwise the installer has made them. */
  createFolders: boolean
  /** The data process protects its backups itself, as no system task does it. */
  collectInProcess: boolean
}

/** The folders of one installation, as full paths. */
export interface Paths {
  root: string
  dataDir: string
  /** Where finished backups wait to be protected. */
  dropDir: string
  /** The protected backups. */
  vaultDir: string
  /** Where the task that protects the backups reports. */
  statusDir: string
  /** The key of the encrypted copies. */
  licenceDir: string
}

/** What the data process says to the host: once "ready" or "fatal", then answers and events. */
export type DataMessage =
  | { type: 'ready' }
  | { type: 'fatal'; error: ResultError }
  | { type: 'response'; id: number; result: Result }
  | { type: 'event'; event: AppEvent }

/** Something that the window should read again: the status, or the backups. */
export interface AppEvent {
  type: 'status_changed' | 'backup_changed'
}
