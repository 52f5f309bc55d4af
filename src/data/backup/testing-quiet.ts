import type { DataModule } from '../module.ts'
import { cancelStartupBackup } from './run-backup.ts'
import { backupState } from './state.ts'

/**
 * Follows the real modules in a test: the centre sees no USB drive of the PC, and makes no backup
 * by itself a few seconds into whatever the test is doing.
 */
export const quietBackups: DataModule = {
  name: 'quiet backups',
  handlers: {},
  onOpen(ctx) {
    backupState(ctx).driveRoots = () => []
    cancelStartupBackup(ctx)
  },
  onDateConfirmed: cancelStartupBackup,
}
