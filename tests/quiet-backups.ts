// Loaded into a data process before the program: it sees no USB drive of the PC that runs the
// tests, and makes no backup by itself a few seconds into whatever a test is doing.
import { backupModule } from '../src/data/backup/backup.ts'
import { cancelStartupBackup } from '../src/data/backup/run-backup.ts'
import { backupState } from '../src/data/backup/state.ts'

const { onOpen } = backupModule
Object.assign(backupModule, {
  onOpen(ctx) {
    backupState(ctx).driveRoots = () => []
    onOpen!(ctx)
    cancelStartupBackup(ctx)
  },
  onDateConfirmed() {},
} satisfies Partial<typeof backupModule>)
