import { accessSync, constants } from 'node:fs'

import type { Question } from './ask.ts'
import { linux } from './linux.ts'
import type { FileKind, Printer, Sheet } from './shell.ts'
import { windows } from './windows.ts'

/** All that differs from one operating system to the other. */
export interface System {
  /** Where a browser may lie, the preferred one first. */
  browsers(env: Environment): string[]
  /** What brings a browser its languages, where it can come without them. */
  languagePackage?: string
  accountData(env: Environment, home: string): string
  /** An address that one process can listen at, free again however that process ends. */
  instanceAddress(key: string): string
  /** Whether no browser uses the profile; `force` ends the one that does, where that is possible. */
  freeProfile(folder: string, force: boolean): boolean
  /** Fails when the account has none. */
  documents(home: string): Promise<string>
  printers: Question<Printer[]>
  /** The sheet that a printer takes when none is named. */
  defaultSheet(printer: string): Question<Sheet>
  print(pdf: Uint8Array, printer: string, sheet: Sheet | null): Promise<void>
  /** Reads null when the person cancels. */
  saveAs(proposedPath: string, kind: FileKind, over: OwnWindow): Question<string | null>
}

/** Linux finds the program's window by its class, Windows by the process that shows it. */
interface OwnWindow {
  windowClass: string
  pid: number | undefined
}

export type Environment = Partial<Record<string, string>>

export const system: System = process.platform === 'win32' ? windows : linux

/** The browser that was asked for, or the first one that this PC has. */
export function findBrowser(chosen: string | undefined, env: Environment): string | null {
  const places = chosen ? [chosen] : system.browsers(env)
  return places.find(isProgram) ?? null
}

function isProgram(path: string): boolean {
  try {
    accessSync(path, constants.X_OK)
    return true
  } catch {
    return false
  }
}
