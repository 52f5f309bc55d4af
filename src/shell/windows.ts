/*
 * Does for Windows what the shell needs from its operating system. Printers, sheet sizes, the
 * Documents folder and the save dialog go through PowerShell: a script, its variables and a reader
 * of its output are bundled into a question, which `ask` takes or the caller receives. PDFs reach
 * the printer through a temporary file and the print package, and the rest is worked out from
 * paths and variables in this process.
 */
import { rmSync } from 'node:fs'
import { mkdtemp, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join, win32 } from 'node:path'

import { ask, type Question } from './ask.ts'
import type { Printer, Sheet } from './shell.ts'
import type { System } from './system.ts'

const MM_PER_HUNDREDTH_INCH = 0.254

/** Every Windows 10 and 11 has Edge; it is the same engine as the others. */
export const windows: System = {
  // The folders vary within each program, so Edge is sought in all three places before Chrome.
  // Variables that are not set are dropped first, because `win32.join` throws on undefined.
  browsers: (env) =>
    ['Microsoft\\Edge\\Application\\msedge.exe', 'Google\\Chrome\\Application\\chrome.exe'].flatMap(
      (program) =>
        [env['ProgramFiles(x86)'], env.ProgramFiles, env.LOCALAPPDATA]
          .filter((folder) => folder !== undefined)
          .map((folder) => win32.join(folder, program)),
    ),

  // An empty variable falls back to the home folder too, which `??` would not do.
  accountData: ({ LOCALAPPDATA }, home) => LOCALAPPDATA || win32.join(home, 'AppData', 'Local'),

  // A named pipe, which Node.js can listen at like a socket. Windows drops it with the last
  // handle, so a killed process leaves nothing that blocks the next start.
  instanceAddress: (key) => `\\\\.\\pipe\\${key}`,

  // The browser holds this file as long as it runs, and Windows removes no file that is held.
  freeProfile(folder) {
    try {
      // With `force` a missing file is no error, so a profile that was never used counts as free.
      rmSync(join(folder, 'lockfile'), { force: true })
      return true
    } catch {
      // The `force` of the interface is not taken here: no browser is ended, and `orphanGone` goes
      // on asking until the file is released or its own limit throws.
      return false
    }
  },

  documents: () =>
    ask(
      powershell(`[Environment]::GetFolderPath('MyDocuments')`, {}, (output) => {
        // Windows gives an empty text, not an error, for a folder that it can't find.
        if (!output) throw new Error('no Documents folder')
        return output
      }),
    ),

  printers: powershell(
    `ConvertTo-Json @(Get-CimInstance Win32_Printer | Select-Object Name, Default)`,
    {},
    (output): Printer[] =>
      (JSON.parse(output) as { Name: string; Default: boolean }[]).map((printer) => ({
        name: printer.Name,
        isDefault: printer.Default,
      })),
  ),

  // The paper size comes in hundredths of an inch: "827 1169" becomes about 210 by 297 mm.
  defaultSheet: (printer) =>
    powershell(
      `Add-Type -AssemblyName System.Drawing
$settings = New-Object System.Drawing.Printing.PrinterSettings
$settings.PrinterName = $env:SHELL_PRINTER
$paper = $settings.DefaultPageSettings.PaperSize
"$($paper.Width) $($paper.Height)"`,
      { SHELL_PRINTER: printer },
      (output): Sheet => {
        const [width, height] = output.split(' ').map(Number)
        // Catches zero, NaN and a missing second number alike; empty output ends here as well,
        // since `Number('')` is 0.
        if (!width || !height) throw new Error('no page size')
        return {
          widthMm: width * MM_PER_HUNDREDTH_INCH,
          heightMm: height * MM_PER_HUNDREDTH_INCH,
        }
      },
    ),

  async print(pdf, printer, sheet) {
    // A CommonJS bundle, in which Node.js finds no names.
    const { default: printing } = await import('pdf-to-printer')
    // Each print gets a new folder, so prints that overlap don't overwrite each other's
    // `page.pdf`.
    const folder = await mkdtemp(join(tmpdir(), 'print-'))
    try {
      const file = join(folder, 'page.pdf')
      await writeFile(file, pdf)
      await printing.print(file, printOptions(printer, sheet))
    } finally {
      // Runs after a failed print too, and not before the package's promise has settled, because
      // the package reads the file by its path.
      await rm(folder, { recursive: true, force: true })
    }
  },

  // The folder is where the dialog opens and the file name is what it proposes. The kind "PDF"
  // with the ending "pdf" gives the filter `PDF (*.pdf)|*.pdf`, whose bar the script turns into
  // the null character that the system call expects. Cancelling prints an empty line, which is
  // trimmed to '' and read as null.
  saveAs: (proposedPath, { name, ending }, { pid }) =>
    powershell(
      SAVE_AS,
      {
        SHELL_BROWSER: String(pid),
        SHELL_FOLDER: win32.dirname(proposedPath),
        SHELL_FILE: win32.basename(proposedPath),
        SHELL_FILTER: `${name} (*.${ending})|*.${ending}`,
        SHELL_ENDING: ending,
      },
      (output) => output || null,
    ),
}

/** A sheet without a name takes the size of the page itself. */
export function printOptions(printer: string, sheet: Sheet | null) {
  const named = { '210x297': 'A4', '148x210': 'A5' } as Partial<Record<string, string>>
  // Only exact measures find a name: 210 by 297 gives A4, while 80 by 203.5 gives undefined, and
  // the spread below then adds no `paperSize` at all.
  const paperSize = sheet ? named[`${sheet.widthMm}x${sheet.heightMm}`] : undefined
  return { printer, scale: 'noscale', silent: true, ...(paperSize && { paperSize }) } as const
}

/**
 * The system's own dialog, over the program's window: after the seconds that PowerShell takes,
 * another one may be in front. Called by hand, since the ready-made one can't be kept from noting
 * the file among the recent documents.
 */
const SAVE_AS = `Add-Type -TypeDefinition @'
using System;
using System.Runtime.InteropServices;
public static class SaveAs {
  [StructLayout(LayoutKind.Sequential, CharSet = CharSet.Unicode)]
  struct Dialog {
    public int Size; public IntPtr Owner, Instance; public string Filter, CustomFilter;
    public int CustomFilterLength, FilterIndex; public IntPtr File; public int FileLength;
    public string FileTitle; public int FileTitleLength; public string Folder, Title;
    public int Flags; public short FileOffset, FileExtension; public string Ending;
    public IntPtr Data, Hook; public string Template; public IntPtr Reserved;
    public int Reserved2, FlagsEx;
  }
  [DllImport("comdlg32.dll", CharSet = CharSet.Unicode)]
  static extern bool GetSaveFileNameW(ref Dialog dialog);
  const int OverwritePrompt = 0x2, HideReadOnly = 0x4, NoChangeDir = 0x8, PathMustExist = 0x800,
    Explorer = 0x80000, DontAddToRecent = 0x2000000, Length = 32768;
  public static string Ask(IntPtr owner, string folder, string file, string filter, string ending) {
    var path = Marshal.AllocHGlobal(Length * 2);
    var text = (file + "\\0").ToCharArray();
    Marshal.Copy(text, 0, path, text.Length);
    var dialog = new Dialog {
      Size = Marshal.SizeOf(typeof(Dialog)), Owner = owner,
      Filter = filter.Replace('|', '\\0') + "\\0", File = path, FileLength = Length,
      Folder = folder, Ending = ending,
      Flags = OverwritePrompt | HideReadOnly | NoChangeDir | PathMustExist | Explorer | DontAddToRecent
    };
    return GetSaveFileNameW(ref dialog) ? Marshal.PtrToStringUni(path) : "";
  }
}
'@
$owner = (Get-Process -Id $env:SHELL_BROWSER).MainWindowHandle
[SaveAs]::Ask($owner, $env:SHELL_FOLDER, $env:SHELL_FILE, $env:SHELL_FILTER, $env:SHELL_ENDING)`

/** A fixed text: what varies is read from variables of that one process. */
function powershell<Answer>(
  text: string,
  env: Record<string, string>,
  read: (output: string) => Answer,
): Question<Answer> {
  // Both settings stand before `text` because they must hold for all of it. `Stop` makes errors
  // that PowerShell would otherwise report and pass over end the script with a failing exit code,
  // and UTF-8 keeps accented printer names and paths whole.
  return {
    program: win32.join(
      process.env.SystemRoot ?? 'C:\\Windows',
      'System32\\WindowsPowerShell\\v1.0\\powershell.exe',
    ),
    args: [
      '-NoProfile',
      '-NonInteractive',
      '-Command',
      `$ErrorActionPreference = 'Stop'
[Console]::OutputEncoding = [Text.Encoding]::UTF8
${text}`,
    ],
    env,
    read(output, exitCode) {
      // Checked before the output is read, or a script that failed without output would look like
      // a cancelled dialog.
      if (exitCode !== 0) throw new Error(`powershell ended with ${exitCode}`)
      // PowerShell ends its output with a line break, which would otherwise become part of a
      // chosen path.
      return read(output.trim())
    },
  }
}
