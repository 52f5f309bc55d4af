export interface BackupRun {
  todo: 'BackupRun'
}
export interface BackupStatus {
  todo: 'BackupStatus'
}
export interface CopyCheck {
  todo: 'CopyCheck'
}
export interface DriveCandidate {
  todo: 'DriveCandidate'
}
export interface DriveStatus {
  todo: 'DriveStatus'
}
export interface RestoreCandidate {
  todo: 'RestoreCandidate'
}
export interface RestorePreview {
  todo: 'RestorePreview'
}
