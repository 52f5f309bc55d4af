import type { PaperKind, PaperMode } from '../types/rules.ts'
import type { CloseView } from './cash.ts'
import type { Centre } from './core.ts'
import type { ReceiptView } from './receipts.ts'
import type { MonthSums, PayerStatement } from './reports.ts'
import type { TeacherStatement } from './teachers.ts'

export interface PrinterInfo {
  /** By which the system knows it. */
  name: string
  displayName: string
  isDefault: boolean
}

/** What the print page draws, and for which paper. */
export type PrintJob = PrintDocument & {
  id: string
  paper: PrintPaper
  mode: PaperMode
}

/** Office documents also take a whole A4 page, which no printer setting names. */
export type PrintPaper = PaperKind | 'a4'

export type PrintDocument =
  | { kind: 'calibration'; payload: {} }
  | { kind: 'sample_receipt'; payload: { lines: number } }
  | { kind: 'recovery_sheet'; payload: RecoverySheetPayload }
  | { kind: 'receipt'; payload: ReceiptPayload }
  | { kind: 'close_sheet'; payload: CloseSheetPayload }
  | { kind: 'payout_slip'; payload: PayoutSlipPayload }
  | { kind: 'family_statement'; payload: FamilyStatementPayload }
  | { kind: 'month_report'; payload: MonthReportPayload }

export interface RecoverySheetPayload {
  code: string
  adminName: string
  issuedOn: string
}

export interface ReceiptPayload extends Letterhead {
  receipt: ReceiptView
  copy: ReceiptCopy
}

export type ReceiptCopy = 'original' | 'duplicate'

export interface CloseSheetPayload {
  close: CloseView
  centre: Centre
}

export interface PayoutSlipPayload extends Letterhead {
  /** Of a month that was paid out. */
  statement: TeacherStatement & { payout: {} }
  /** The groups that the statement's rows name. */
  groups: PayoutSlipGroup[]
}

export interface PayoutSlipGroup {
  id: number
  name: string
  /** Empty when the offer is not found. */
  offerNameFr: string
  offerNameAr: string | null
}

export interface FamilyStatementPayload extends Letterhead {
  statement: PayerStatement
}

export interface MonthReportPayload extends Letterhead {
  report: MonthSums
  /** The sheet says at which closed cash day its sums stop, as the secretary's do. */
  upToShown: boolean
}

interface Letterhead {
  centre: Centre
  /** A PNG image in base64. */
  logo: string | null
}

/** Without `pdf`, the printer has taken the document. */
export interface SendOutcome {
  pdf?: 'saved' | 'cancelled'
}

export interface SaveOutcome {
  file: 'saved' | 'cancelled'
}
