/*
 * Checks a job's payload against the few fields its sheet relies on, before anything is drawn.
 * REQUIRED holds one rule per kind of document, and checkPayload looks up the rule and throws when
 * the payload breaks it. The print page calls it while rendering, so a throw comes before the
 * height is measured and the host told.
 */
import * as z from 'zod'

import type { PrintJob } from '../../../../shared/answers/printing.ts'

const text = z.string()
/**
 * Unknown keys pass, so a rule names just what must be there.
 */
const record = z.looseObject
/**
 * Entries are not looked into, and an empty list passes.
 */
const list = z.array(z.unknown())
const letterhead = { centre: record({ name: text }), logo: text.nullable() }

/** What each document can't be drawn without, and the name it is missed under. */
const REQUIRED: Partial<Record<PrintJob['kind'], [rule: z.ZodType, document: string]>> = {
  receipt: [
    record({
      ...letterhead,
      receipt: record({ number: text, lines: list }),
      copy: z.enum(['original', 'duplicate']),
    }),
    'receipt',
  ],
  close_sheet: [
    record({ centre: letterhead.centre, close: record({ headHash: text }) }),
    'close sheet',
  ],
  payout_slip: [
    record({
      ...letterhead,
      groups: list,
      statement: record({
        teacherName: text,
        month: text,
        rows: list,
        payout: record({ amountC: z.number(), onDate: text }),
      }),
    }),
    'payout slip',
  ],
  family_statement: [
    record({
      ...letterhead,
      statement: record({ payer: record({ name: text }), lines: list, today: text }),
    }),
    "family's statement",
  ],
  month_report: [
    record({
      ...letterhead,
      upToShown: z.boolean(),
      report: record({ month: text, byOffer: list }),
    }),
    "month's report",
  ],
}

/** Half a document must not reach the paper: without its content the job fails. */
export function checkPayload({ kind, payload }: PrintJob): void {
  // A kind without an entry, such as calibration, gets no rule and passes unchecked.
  const [rule, document] = REQUIRED[kind] ?? []
  if (rule && !rule.safeParse(payload).success) {
    throw new TypeError(`The job does not carry a ${document}.`)
  }
}
