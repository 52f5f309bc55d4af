/*
 * Connects backup and restore to the data module: handlers answer requests by name, and hooks act
 * when the database opens, closes, is upgraded or has its date confirmed. Most handlers that
 * change drives, settings or set-aside backups go through thenTold, which emits backup_changed
 * afterwards. The parts share their running state and alarms through backupState.
 */
import type { DataModule } from '../module.ts'
import type { Service } from '../service.ts'
import {
  backupAlarms,
  checkProtectedFolderOwner,
  refreshBackupAlarms,
  tellBackupAlarms,
} from './alarms.ts'
import { listCandidates } from './candidates.ts'
import { cleanDrop } from './collect.ts'
import { forgetDrive, registerDrive } from './drives.ts'
import { checkEncryptedCopy, configureEncryptedCopy, moveCopyKeyOut } from './encrypted-copy.ts'
import { logBackup } from './log.ts'
import { clearAbandonedPreviews } from './prepared.ts'
import { previewRestore, switchToRestored } from './restore.ts'
import {
  backupBeforeUpgrade,
  cancelStartupBackup,
  runBackup,
  scheduleStartupBackup,
} from './run-backup.ts'
import { setAside } from './set-aside.ts'
import { backupState } from './state.ts'
import { backupStatus } from './status.ts'

/** The centre's records outlive its PC: verified copies, and a road back from each. */
export const backupModule = {
  name: 'backup',
  handlers: {
    'backup.status': (_, ctx) => {
      // The drop folder is left alone while a backup runs. The alarms are then worked out afresh,
      // since backupAlarms only repeats the last result.
      if (!backupState(ctx).running) cleanDrop(ctx)
      tellBackupAlarms(ctx)
      return backupStatus(ctx)
    },
    'backup.runNow': (_, ctx) => runBackup(ctx, 'manual'),
    'backup.listDriveCandidates': (_, ctx) => backupState(ctx).driveRoots(),
    'backup.registerUsbDrive': thenTold(registerDrive),
    'backup.forgetUsbDrive': thenTold(forgetDrive),
    'backup.configureEncryptedCopy': thenTold((choice, ctx) => {
      configureEncryptedCopy(choice, ctx)
      return backupStatus(ctx)
    }),
    'backup.checkEncryptedCopy': checkEncryptedCopy,
    'backup.setAside': thenTold(setAside),

    'restore.list': (_, ctx) => listCandidates(ctx),
    'restore.preview': previewRestore,
    'restore.switch': switchToRestored,
  },
  onOpen(ctx) {
    clearAbandonedPreviews(ctx)
    try {
      // A failure here is logged and goes no further; otherwise the alarms and the startup backup
      // below would be skipped.
      moveCopyKeyOut(ctx)
    } catch (failure) {
      logBackup("the encrypted copy's setting could not be read", failure)
    }
    refreshBackupAlarms(ctx)
    // Not awaited, so opening does not wait for the owner. The alarms worked out just above do
    // without this answer and are refreshed when it arrives.
    checkProtectedFolderOwner(ctx).catch(() => {
      // Without an owner, only the look for write access counts.
    })
    scheduleStartupBackup(ctx)
  },
  onClose: cancelStartupBackup,
  beforeUpgrade: backupBeforeUpgrade,
  onDateConfirmed: scheduleStartupBackup,
  alarms: backupAlarms,
} satisfies DataModule

/** What changes the backups has the window read them again. */
function thenTold<Input, Answer>(change: (input: Input, ctx: Service) => Answer) {
  // If the change throws, no event goes out. Its answer is not awaited, so a change must have done
  // its work by the time it returns.
  return (input: Input, ctx: Service): Answer => {
    const answer = change(input, ctx)
    ctx.emit({ type: 'backup_changed' })
    return answer
  }
}
