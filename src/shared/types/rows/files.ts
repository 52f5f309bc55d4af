/*
 * Declares the requests for backups, restoring, importing and printing. Backup and restore rows
 * are marked 'data' and print rows 'main', while import has both: its preview and run are 'data',
 * its saved files 'main'. A passphrase must reach PASSPHRASE_MIN where the encrypted copy is
 * configured, but needs just one character where a copy is checked or previewed for restoring, so
 * raising the minimum does not shut out copies made with a shorter one. Optional and nullable
 * differ here: `folder` must be sent, if need be as null, whereas `passphrase` may be left out
 * when configuring.
 */
import * as z from 'zod'

import type {
  BackupRun,
  BackupStatus,
  CopyCheck,
  DriveCandidate,
  DriveStatus,
  RestoreCandidate,
  RestorePreview,
} from '../../answers/backup.ts'
import type { ImportPreview, ImportResult } from '../../answers/import.ts'
import type { PrinterInfo, PrintJob, SaveOutcome, SendOutcome } from '../../answers/printing.ts'
import { ADMIN, answer, BOTH, channel } from '../access.ts'
import {
  DRIVE_LABEL_MAX,
  FILE_PATH_MAX,
  FOLDER_MAX,
  IMPORT_TEXT_MAX,
  NAME_MAX,
  PASSPHRASE_MAX,
  PASSPHRASE_MIN,
  RECEIPT_LINES_MAX,
  SHEET_HEIGHT_MAX_MM,
} from '../limits.ts'
import {
  clientId,
  destination,
  humanText,
  id,
  importInput,
  month,
  nothing,
  printerSetting,
  strict,
  textOf,
  wholeNumber,
} from '../rules.ts'

/**
 * Matches the usual written form of a UUID: groups of 8, 4, 4, 4 and 12 hexadecimal digits, which
 * makes 32 digits and 4 hyphens, 36 characters in all. The anchors refuse braces, spaces or
 * anything else around it. The version and variant digits are not examined, so an id passes
 * whichever way it was generated. Capital and small letters both pass and are handed on unchanged;
 * code that compares ids as plain strings will see two spellings of one id as different.
 * `print.getJob` and `print.ready` share the rule, so an id that one accepts in form suits the
 * other too.
 */
const jobId = z.string().regex(/^[0-9a-fA-F]{8}(-[0-9a-fA-F]{4}){3}-[0-9a-fA-F]{12}$/)

/** What leaves the program and comes back: backups, imported lists, printed sheets. */
export const fileRows = {
  'backup.status': channel('data', BOTH, nothing, answer<BackupStatus>()),
  'backup.runNow': channel('data', BOTH, nothing, answer<BackupRun>()),
  'backup.listDriveCandidates': channel('data', ADMIN, nothing, answer<DriveCandidate[]>()),
  'backup.registerUsbDrive': channel(
    'data',
    ADMIN,
    strict({ root: textOf(1, FOLDER_MAX), label: humanText(DRIVE_LABEL_MAX) }),
    answer<DriveStatus>(),
  ),
  'backup.forgetUsbDrive': channel('data', ADMIN, strict({ driveId: textOf(1, 64) }), answer<{}>()),
  'backup.configureEncryptedCopy': channel(
    'data',
    ADMIN,
    strict({
      enabled: z.boolean(),
      folder: textOf(1, FOLDER_MAX).nullable(),
      passphrase: textOf(PASSPHRASE_MIN, PASSPHRASE_MAX).optional(),
    }),
    answer<BackupStatus>(),
  ),
  'backup.checkEncryptedCopy': channel(
    'data',
    ADMIN,
    strict({ file: textOf(1, FILE_PATH_MAX), passphrase: textOf(1, PASSPHRASE_MAX) }),
    answer<CopyCheck>(),
  ),
  'backup.setAside': channel(
    'data',
    ADMIN,
    strict({ file: textOf(1, 80), clientId }),
    answer<{}>(),
  ),

  'restore.list': channel('data', 'setup_or_admin', nothing, answer<RestoreCandidate[]>()),
  'restore.preview': channel(
    'data',
    'setup_or_admin',
    strict({ candidateId: textOf(1, 600), passphrase: textOf(1, PASSPHRASE_MAX).optional() }),
    answer<RestorePreview>(),
  ),
  'restore.switch': channel(
    'data',
    'setup_or_admin',
    strict({ token: textOf(1, 64), clientId }),
    answer<{}>(),
  ),

  'import.preview': channel('data', ADMIN, strict(importInput), answer<ImportPreview>()),
  'import.run': channel(
    'data',
    ADMIN,
    strict({ ...importInput, clientId, keepOut: z.boolean().optional() }),
    answer<ImportResult>(),
  ),
  'import.saveTemplate': channel('main', ADMIN, nothing, answer<SaveOutcome>()),
  'import.saveRowsToFix': channel(
    'main',
    ADMIN,
    strict({ text: textOf(1, 2 * IMPORT_TEXT_MAX) }),
    answer<SaveOutcome>(),
  ),

  'print.listPrinters': channel('main', 'setup_or_admin', nothing, answer<PrinterInfo[]>()),
  'print.calibration': channel(
    'main',
    'setup_or_admin',
    strict({ printer: printerSetting }),
    answer<{}>(),
  ),
  'print.sampleReceipt': channel(
    'main',
    'setup_or_admin',
    strict({ printer: printerSetting, lines: wholeNumber(1, RECEIPT_LINES_MAX) }),
    answer<{}>(),
  ),
  'print.recoverySheet': channel(
    'main',
    ADMIN,
    strict({
      printer: printerSetting,
      code: textOf(1, 64),
      issuedAtMs: wholeNumber(0, Number.MAX_SAFE_INTEGER),
      adminName: z.string().trim().pipe(textOf(1, NAME_MAX)),
    }),
    answer<{}>(),
  ),
  'print.receipt': channel(
    'main',
    BOTH,
    strict({
      receiptId: id,
      copy: z.enum(['original', 'duplicate']),
      printer: z.enum(['ticket', 'office']),
      destination,
    }),
    answer<SendOutcome>(),
  ),
  'print.closeSheet': channel(
    'main',
    BOTH,
    strict({ closeId: id, destination }),
    answer<SendOutcome>(),
  ),
  'print.payoutSlip': channel(
    'main',
    ADMIN,
    strict({ teacherId: id, month, destination }),
    answer<SendOutcome>(),
  ),
  'print.familyStatement': channel(
    'main',
    BOTH,
    strict({ payerId: id, destination }),
    answer<SendOutcome>(),
  ),
  'print.monthReport': channel('main', BOTH, strict({ month, destination }), answer<SendOutcome>()),
  'print.getJob': channel('main', 'public', strict({ jobId }), answer<PrintJob>()),
  'print.ready': channel(
    'main',
    'public',
    strict({ jobId, heightMm: z.number().positive().max(SHEET_HEIGHT_MAX_MM) }),
    answer<{}>(),
  ),
}
