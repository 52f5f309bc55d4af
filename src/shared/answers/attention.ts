import type { Role } from '../types/access.ts'
import type { ReasonUse } from '../types/limits.ts'
import type { ExcusedBackupView } from './backup.ts'
import type { MethodKind } from './receipts.ts'
import type { OverpaidTeacherView } from './teachers.ts'

/** What the owner should look at after the fact. */
export interface AttentionList {
  from: string
  to: string
  /** The newest first. */
  items: AttentionItem[]
  /** Items of later entries are new; 0 until the admin has marked any as seen. */
  lastSeenSeq: number
  oldestUnseenDay: string | null
  /** These two are whole, whatever the days asked for. */
  excusedBackups: ExcusedBackupView[]
  overpaidTeachers: OverpaidTeacherView[]
}

/** Once `kind` is known, so is the shape of `facts`. */
export type AttentionItem<Kind extends AttentionKind = AttentionKind> = {
  [Each in Kind]: AttentionFields & { kind: Each; facts: AttentionFacts[Each] }
}[Kind]

export type AttentionKind = keyof AttentionFacts

export interface AttentionFields {
  /** The entry that made it. */
  seq: number
  atMs: number
  onDate: string
  byName: string | null
  byRole: Role | null
  amountC: number | null
  reasonId: number | null
  payer: { id: number; name: string } | null
  receipt: { id: number; number: string } | null
  enrolmentId: number | null
  closeId: number | null
}

/** What each kind tells besides. Null stands for what the entry doesn't tell. */
export interface AttentionFacts {
  receipt_void: ReversalFacts
  receipt_refund: ReversalFacts
  paper_receipt: { paperDate: string; paperNo: string; paidOn: string }
  /** `fromImport`: the price came with the import that brought the enrolment. */
  price_below_list: StudentFacts & { listC: number; fromPeriod: number; fromImport: boolean }
  /** `firstOwedOn` is null for a course, which is then paid. */
  enrolment_paid_until: StudentFacts & {
    paidUntil: string | null
    firstPeriod: number
    firstOwedOn: string | null
  }
  /** `sameDay`: on the day on which it was typed. */
  enrolment_cancelled: StudentFacts & { sameDay: boolean; startDate: string }
  due_replaced: DueFacts & { newDueId: number; oldC: number; newC: number }
  due_cancelled: DueFacts
  due_waived_by_end: DueFacts & {
    /** What ended: the enrolment, its stay in a group, or the group itself. */
    endKind: 'enrolment' | 'enrolment_group' | 'group'
    groupId: number | null
    lastDate: string | null
  }
  expense_above_limit: { limitC: number; expenseKindId: number; movementId: number }
  /** `movementId` puts the money of `cancelsId` back into the box. */
  expense_cancelled: {
    movementId: number
    cancelsId: number
    expenseKindId: number
    expenseOn: string
  }
  cash_difference: { bizDate: string; expectedC: number; countedC: number }
  teacher_pay_moved: MoveFacts
  date_confirmed: { confirmed: 'gap' | 'behind'; lastAtMs: number | null; nowMs: number | null }
  /** `setAside` counts the backups that the restore left behind. */
  restore: { file: string | null; setAside: number | null; duringSetup: boolean | null }
  backup_set_aside: { file: string | null }
  recovery_code_used: NoFacts
  secretary_password_reset: NoFacts
  /** `role` tells whose login it was, the secretary's too. */
  admin_login_failures: { role: Role | null; failures: number | null }
  /** The last number of the paper book and the next receipt's, both also as printed. */
  receipt_start: {
    year: number | null
    lastNo: number | null
    lastNumber: string | null
    nextNumber: string | null
  }
  catalogue_by_secretary: CatalogueFacts
}

type NoFacts = Record<string, never>

export interface ReversalFacts {
  paidOn: string
  method: MethodKind
}

export interface StudentFacts {
  studentId: number
  studentName: string
  offerId: number
  offerNameFr: string
  offerNameAr: string | null
}

export interface DueFacts extends StudentFacts {
  dueId: number
  period: number
  startDate: string
  /** Null for a course or a fee. */
  endDate: string | null
  /** A registration fee, with its school year and label. */
  fee: boolean
  schoolYear: number | null
  feeLabel: string | null
}

/** The student is there when the move concerns one enrolment. */
export interface MoveFacts extends Partial<StudentFacts> {
  move: 'group_teacher_set' | 'group_changed' | 'group_added' | 'group_ended' | 'ended'
  groupId: number | null
  fromGroupId: number | null
  /** Ids joined by commas, "3,7"; empty for none. */
  fromTeacherIds: string
  toTeacherIds: string
}

/** `changed` holds the names of the changed fields, joined by commas. */
export type CatalogueFacts =
  | { change: 'price' | 'fee'; offerId: number | null; validFrom: string | null }
  | { change: 'offer' | 'pack'; offerId: number | null; created: boolean; changed: string }
  | {
      change: 'reason'
      reasonId: number | null
      use: ReasonUse | null
      created: boolean
      changed: string
    }
