/**
 * The window shell: one main window, hidden print pages and the system around them, over the
 * browser that is already on the PC. It knows nothing of what the program is for.
 */
export interface DesktopShell {
  /** True for the built program, false when it runs from its sources. */
  readonly installed: boolean
  readonly places: Places
  /** Takes these switches off the program's command line and answers those that were there. */
  takeSwitches(names: readonly string[]): string[]
  /** False when the program already runs; that one is then told through its own `onSecondStart`. */
  claimOnlyInstance(onSecondStart: () => void): Promise<boolean>
  /**
   * Versions of the browser and of its page engine, each '' when unknown. The main window's browser
   * tells them, so they come once that window has been asked for. Never fails.
   */
  versions(): Promise<{ shell: string; renderer: string }>
  /**
   * Called once, when the last window has closed or the system asks the program to end; the
   * program ends when `hold` does, however often it is asked meanwhile.
   */
  onQuitAsked(hold: () => Promise<void>): void

  /** Answers every request of every page for an "app://" address. Nothing reaches a network. */
  servePages(answer: (ask: PageRequest) => Promise<PageFile>): void
  /** Asked for every navigation, redirect and frame; what is refused stays where it is. */
  mayOpen(isOwnPage: (url: string) => boolean): void
  /** Answers what a page asks through its `PageLink`; what is asked earlier waits for it. */
  onAsk(reply: (channel: unknown, input: unknown, from: Sender) => Promise<unknown>): void
  /** Tells the listeners of every open page, print pages included. */
  tellAllPages(event: unknown): void

  /** Opens the one main window; it is shown once its page is drawn. */
  openMainWindow(url: string, look: WindowLook): MainWindow
  /** Opens a page that is never shown and draws at full speed. */
  openPrintPage(url: string, size: { width: number; height: number }): PrintPage

  /** The installed printers, in the system's order. */
  printers(): Promise<Printer[]>
  putOnClipboard(text: string): Promise<void>
  /**
   * The system's Save as dialog, over the window of that page. It asks before a file is replaced
   * and keeps no trace among the recent documents. Null when the person cancels; fails with
   * `MissingProgram` on a PC that has no such dialog.
   */
  askWhereToSave(overPage: number, proposedPath: string, kind: FileKind): Promise<string | null>
  /** Also told when the main window's page has crashed; the shell then opens it again. */
  onScreenLocked(tell: () => void): void
  onSleep(tell: () => void): void
  /** Whether keyboard and mouse have rested for that long; 'unknown' when the system can't tell. */
  idleFor(seconds: number): 'active' | 'idle' | 'locked' | 'unknown'
}

export interface ShellOptions {
  /** Names the program's folder in the account's data, and with it the one running instance. */
  name: string
  /** Language of the browser's own texts, its date fields among them. */
  language: string
  /** The browser's program file, for a developer; else it is the first one found on this PC. */
  browser?: string | undefined
  /**
   * Runs in every page before the page's own scripts. It is sent there as text, so it can use its
   * argument and what every page has, nothing else.
   */
  bridge: (link: PageLink) => void
}

/** The only way out of a page, in the hands of the bridge alone. */
export interface PageLink {
  ask(channel: unknown, input: unknown): Promise<unknown>
  /** Answers a function that removes exactly this listener. */
  listen(listener: (event: unknown) => void): () => void
}

export interface Places {
  /** The folder above the program's own code: the repository, or where the built program lies. */
  resources: string
  home: string
  /** The account's folder for the data of programs. */
  accountData: string
  /** The account's Documents folder; fails when the system can't tell. */
  documents(): Promise<string>
}

/** Who asks: `url` is null when the frame is already gone. */
export interface Sender {
  pageId: number
  topFrame: boolean
  url: string | null
}

export interface PageRequest {
  method: string
  url: string
}

export interface PageFile {
  status: number
  headers: Record<string, string>
  body: Uint8Array | null
}

export interface WindowLook {
  width: number
  height: number
  minWidth: number
  minHeight: number
  /** Never shown, and not slowed for it. */
  hidden: boolean
  /** Stays out of view however long its page takes to be drawn. */
  onlyWhenDrawn?: boolean
  devTools: boolean
}

export interface MainWindow {
  readonly closed: Promise<void>
  /** Restores the window when it is minimised. */
  bringToFront(): void
}

export interface PrintPage {
  readonly pageId: number
  /** Fails with "the page stopped", "the window closed" or "the page did not load". */
  readonly failed: Promise<never>
  /** Answers once the printer has taken the page, at its true size; fails with its reason. */
  print(printer: string, sheet: Sheet | PrinterDefault): Promise<void>
  /** The size that the page's own `@page` rule names wins over `sheet`. */
  toPdf(sheet: Sheet): Promise<Uint8Array>
  destroy(): void
}

/** A sheet without margins, upright unless `landscape`. */
export interface Sheet {
  widthMm: number
  heightMm: number
  landscape?: boolean
}

/** The size that the printer is set to. */
export interface PrinterDefault {
  size: 'printer default'
  landscape?: boolean
}

export interface Printer {
  name: string
  displayName?: string
  isDefault?: boolean
}

export interface FileKind {
  name: string
  ending: string
}
