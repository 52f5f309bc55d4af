/*
 * Builds the two lists of unpaid dues, late and due soon. The listed dues are split by whether
 * their grace has run out today, grouped by payer, and each group becomes one line, joined with
 * the family's last contact and open promise.
 */
import type { UnpaidPayer, UnpaidPayers } from '../../shared/answers/dues.ts'
import { isLateOn, lateFrom } from '../../shared/late.ts'
import { FEE_PERIOD_BASE } from '../../shared/periods.ts'
import { sumC } from '../../shared/sums.ts'
import { graceDaysOf } from '../dues/grace-days.ts'
import { type ListedDue, listedDues } from '../dues/listed-dues.ts'
import { requirePayer } from '../lookup/people.ts'
import { todayOf } from '../now.ts'
import type { Service } from '../service.ts'
import { type ContactSummary, contactSummaries } from './contacts.ts'

/** Who is late, and who soon will be. A payer with dues of both sorts has a line in each list. */
export function unpaidList(ctx: Service): UnpaidPayers {
  const today = todayOf(ctx)
  const graceDays = graceDaysOf(ctx)
  const dues = listedDues(ctx.db, today, null)
  // Contacts are fetched once for all payers, each id given once, instead of payer by payer.
  const contacts = contactSummaries(ctx.db, [...new Set(dues.map(({ payerId }) => payerId))])
  const isLate = ({ startDate }: ListedDue) => isLateOn(startDate, graceDays, today)
  const linesOf = (listed: ListedDue[]) =>
    [...Map.groupBy(listed, ({ payerId }) => payerId)]
      .map(([payerId, owed]) => lineOf(ctx, owed, graceDays, contacts.get(payerId)))
      .toSorted((a, b) => compare(a.lateSince, b.lateSince) || a.payer.id - b.payer.id)
  return {
    today,
    graceDays,
    late: linesOf(dues.filter(isLate)).map((line) => ({
      ...line,
      promiseBroken: line.promisedOn !== null && line.promisedOn < today,
    })),
    dueSoon: linesOf(dues.filter((due) => !isLate(due))),
  }
}

/** One payer's line, from the dues that it counts. */
function lineOf(
  ctx: Service,
  owed: readonly ListedDue[],
  graceDays: number,
  contact: ContactSummary | undefined,
): UnpaidPayer {
  // Keyed by student, so a child with several dues is named once while two children of the same
  // name both stay.
  const students = new Map(owed.map(({ studentId, name }) => [studentId, name]))
  // Periods from FEE_PERIOD_BASE up are registration fees; all other dues count as months.
  const fees = owed.filter(({ period }) => period >= FEE_PERIOD_BASE).length
  const [oldest] = owed.map(({ startDate }) => startDate).toSorted()
  return {
    payer: requirePayer(ctx.db, owed[0]!.payerId),
    studentNames: [...students.values()],
    lateSince: lateFrom(oldest!, graceDays),
    months: owed.length - fees,
    fees,
    totalC: sumC(owed),
    lastContact: contact?.last ?? null,
    promisedOn: contact?.promisedOn ?? null,
    promiseBroken: false,
  }
}

/**
 * ISO dates sort as plain text, so no parsing is needed.
 */
const compare = (a: string, b: string) => (a < b ? -1 : a > b ? 1 : 0)
