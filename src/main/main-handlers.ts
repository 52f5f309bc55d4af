/*
 * Puts together the answers the host gives without the data process: printing, file imports and
 * two handlers that end on the clipboard. One `saveAs` is shared by printing and importing, and
 * the same `printing` instance serves the print channels and hears of new receipts. The additions
 * are functions keyed by channel, each taking an answer and returning the one to pass on.
 */
import type { HealthReport } from '../shared/answers/core.ts'
import type { DesktopShell } from '../shell/shell.ts'
import { importFiles } from './import-files.ts'
import type { Additions, MainHandlers } from './ipc.ts'
import { printing } from './printing/printing.ts'
import { savingWith } from './save-as.ts'
import { healthReportText } from './technical-report.ts'

interface HostOptions {
  shell: DesktopShell
  /** The address of one of the program's own pages. */
  pageUrl: (path: string) => string
  /** The environment of a development build; empty for the installed program. */
  development: NodeJS.ProcessEnv
}

/** Everything that the host answers itself. */
export function mainHandlers({ shell, pageUrl, development }: HostOptions): {
  handlers: MainHandlers
  additions: Additions
} {
  const saveAs = savingWith(shell, development.ORBELANE_SAVE_PDF_DIR)
  const printToFolder = development.ORBELANE_PRINT_TO_PDF_DIR
  const paper = printing({ shell, pageUrl, saveAs, printToFolder })
  // The shell's versions are spread last, so they win where both sides name the same key.
  const withShell = async (report: HealthReport) => ({
    ...report,
    versions: { ...report.versions, ...(await shell.versions()) },
  })
  return {
    handlers: {
      ...paper.handlers,
      ...importFiles(saveAs),
      'followUp.copyReminder': async ({ payerId, language }, { ask }) => {
        const { text } = await ask('followUp.reminder', { payerId, language })
        await shell.putOnClipboard(text)
        return {}
      },
      'health.copyReport': async (_, { ask }) => {
        const [report, { alarms }, backups] = await Promise.all([
          ask('health.report', {}).then(withShell),
          ask('app.status', {}),
          ask('backup.status', {}),
        ])
        await shell.putOnClipboard(healthReportText({ report, alarms, backups }))
        return {}
      },
    },
    additions: {
      'health.report': withShell,
      'pay.create': (receipt) => {
        // Printing has to know the new id for its first copy to count as the original; the receipt
        // itself goes back unchanged.
        paper.receiptWritten(receipt.id)
        return receipt
      },
    },
  }
}
