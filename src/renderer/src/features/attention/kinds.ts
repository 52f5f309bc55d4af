/*
 * Keeps what sets the kinds of items apart on screen: a table of icons and tones, and a function
 * that picks the sentence. The table must have an entry for every kind or it won't compile, and
 * since the page builds its filter from the keys, moving an entry moves it in the menu. The
 * function may return only keys of the French sentences, which ties each kind to a text that
 * exists.
 */
import {
  ArrowLeftRight,
  Banknote,
  CalendarCheck,
  CalendarClock,
  CalendarDays,
  Clock,
  HardDrive,
  KeyRound,
  Layers,
  type LucideIcon,
  ReceiptText,
  RotateCcw,
  ShieldAlert,
  TriangleAlert,
  UserX,
  Wallet,
  X,
} from 'lucide-react'

import type { AttentionItem, AttentionKind } from '../../../../shared/answers/attention.ts'
import type { Tone } from '../../components/tone.ts'
import type { sentences } from '../../i18n/fr/attention/items.ts'

/** How each kind looks, in the order in which the page's filter lists them. */
export const KINDS: Record<AttentionKind, { Icon: LucideIcon; tone: Tone }> = {
  receipt_void: { Icon: X, tone: 'bad' },
  receipt_refund: { Icon: X, tone: 'bad' },
  paper_receipt: { Icon: Clock, tone: 'info' },
  price_below_list: { Icon: Banknote, tone: 'warn' },
  enrolment_paid_until: { Icon: CalendarCheck, tone: 'warn' },
  due_replaced: { Icon: CalendarDays, tone: 'info' },
  due_cancelled: { Icon: CalendarDays, tone: 'info' },
  due_waived_by_end: { Icon: CalendarDays, tone: 'info' },
  enrolment_cancelled: { Icon: UserX, tone: 'warn' },
  expense_above_limit: { Icon: Wallet, tone: 'mute' },
  expense_cancelled: { Icon: Wallet, tone: 'mute' },
  cash_difference: { Icon: TriangleAlert, tone: 'bad' },
  date_confirmed: { Icon: CalendarClock, tone: 'warn' },
  restore: { Icon: RotateCcw, tone: 'mute' },
  backup_set_aside: { Icon: HardDrive, tone: 'mute' },
  recovery_code_used: { Icon: KeyRound, tone: 'mute' },
  secretary_password_reset: { Icon: KeyRound, tone: 'mute' },
  admin_login_failures: { Icon: ShieldAlert, tone: 'bad' },
  catalogue_by_secretary: { Icon: Layers, tone: 'warn' },
  teacher_pay_moved: { Icon: ArrowLeftRight, tone: 'warn' },
  receipt_start: { Icon: ReceiptText, tone: 'info' },
}

/** The sentence that tells an item: most kinds have one, some tell several cases apart. */
export function sentenceKeyOf(item: AttentionItem): keyof typeof sentences {
  switch (item.kind) {
    case 'cash_difference':
      // The sign decides: with 100_00 expected and 50_00 counted, the amount is -50_00 and the
      // text is the one for a shortage.
      return (item.amountC ?? 0) < 0 ? 'cash_shortage' : 'cash_surplus'
    case 'date_confirmed':
      return item.facts.confirmed === 'behind' ? 'date_confirmed_earlier' : item.kind
    case 'price_below_list':
      return item.facts.fromImport ? 'price_below_list_import' : item.kind
    case 'due_replaced':
      // A due is either a fee or a charge for a period, and the two are worded differently here
      // and in the two cases below.
      return item.facts.fee ? 'fee_replaced' : item.kind
    case 'due_cancelled':
      return item.facts.fee ? 'fee_cancelled' : item.kind
    case 'due_waived_by_end':
      return item.facts.fee ? 'fee_waived_by_end' : item.kind
    case 'catalogue_by_secretary':
      // Tests whether the property is there, not its value: a reason with created set to false
      // still comes this way and gives reason_changed. Facts without it get the key that ends in
      // _set.
      return 'created' in item.facts
        ? `${item.facts.change}_${item.facts.created ? 'added' : 'changed'}`
        : `${item.facts.change}_set`
    default:
      // Here the kind is itself the key, so a new kind needs a sentence of the same name or a case
      // above.
      return item.kind
  }
}
