import { statSync } from 'node:fs'
import { join } from 'node:path'

import type { DriveCandidate } from '../../shared/answers/backup.ts'
import { foldersIn, isPlainFolder } from './plain-files.ts'

/** Where a removable drive may be mounted on this system. */
export function platformDriveRoots(): DriveCandidate[] {
  if (process.platform === 'win32') return windowsDrives()
  if (process.platform === 'darwin') return mountedIn('/Volumes')
  return linuxDrives()
}

/** From C on, but for the drive that Windows itself is on. A and B were floppy disks. */
export function windowsDrives(
  systemDrive = process.env.SystemDrive ?? 'C:',
  isThere = isPlainFolder,
): DriveCandidate[] {
  const system = systemDrive.charAt(0).toUpperCase()
  return Array.from('CDEFGHIJKLMNOPQRSTUVWXYZ')
    .filter((letter) => letter !== system && isThere(`${letter}:\\`))
    .map((letter) => ({ root: `${letter}:\\`, label: `${letter}:` }))
}

/** Desktops mount a drive in a folder of the person who plugged it in. */
export function linuxDrives(mnt = '/mnt', media = '/media'): DriveCandidate[] {
  const inMedia = mountedIn(media)
  return [...mountedIn(mnt), ...inMedia, ...inMedia.flatMap(({ root }) => mountedIn(root))]
}

const mountedIn = (place: string): DriveCandidate[] =>
  foldersIn(place).map((label) => ({ root: join(place, label), label }))

/** Tells a drive from another one that has a copy of its marker. Only Windows has such a number. */
export function windowsVolumeSerial(root: string): string | null {
  if (process.platform !== 'win32') return null
  try {
    return serialText(statSync(root, { bigint: true }).dev)
  } catch {
    return null
  }
}

/** The runtime tells the number with 32 bits or with 64, of which these are the lower ones. */
export function serialText(device: bigint): string | null {
  const serial = BigInt.asUintN(32, device)
  return serial === 0n ? null : serial.toString(16)
}
