import type { FeeYear } from '../../shared/answers/billing.ts'
import type { Reminder } from '../../shared/answers/follow-up.ts'
import { AppFailure } from '../../shared/errors.ts'
import { formatAmount, formatDate, formatPhone } from '../../shared/formats.ts'
import { REMINDER_WORDS, type ReminderPlaceholder } from '../../shared/reminder.ts'
import { sumC } from '../../shared/sums.ts'
import type { Language } from '../../shared/types/limits.ts'
import { centreToday } from '../centre/centre.ts'
import { type ListedDue, listedDues } from '../dues/listed-dues.ts'
import { feeYearsOf } from '../lookup/fee-years.ts'
import { requirePayer } from '../lookup/people.ts'
import { todayOf } from '../now.ts'
import type { Service } from '../service.ts'
import { followUpSettingsOf } from './settings.ts'

/** What a family is asked for, in the centre's wording, ready to be pasted into a message. */
export function reminderOf(ctx: Service, payerId: number, language: Language): Reminder {
  const payer = requirePayer(ctx.db, payerId)
  const dues = listedDues(ctx.db, todayOf(ctx), payerId)
  if (dues.length === 0) throw new AppFailure('nothing_owed')

  const feeYear = feeYearsOf(ctx.db)
  const centre = centreToday(ctx)
  const { and, then } = REMINDER_WORDS[language]
  const studentOf = ({ name, nameAlt }: ListedDue) => isolated(nameFor(language, name, nameAlt))
  const lines = dues.map((due) => {
    const owed = owedFor(due, feeYear(due.period), language)
    return `• ${studentOf(due)} – ${owed}${then}${amount(due.amountC, language)}`
  })
  const text = filled(followUpSettingsOf(ctx).templates[language], {
    famille: isolated(nameFor(language, payer.name, payer.nameAlt)),
    eleves: [...new Set(dues.map(studentOf))].join(and),
    mois: lines.join('\n'),
    montant: amount(sumC(dues), language),
    centre: centre ? isolated(centre.name) : '',
    telephone_centre: centre?.phone ? digits(formatPhone(centre.phone), language) : '',
  })
  return { language, text }
}

/** A school year's fee, a course, or a month with its days. */
function owedFor(due: ListedDue, feeYear: FeeYear | null, language: Language): string {
  const { fee, colon, from, to } = REMINDER_WORDS[language]
  if (feeYear) return `${fee} ${digits(feeYear.label, language)}`
  const { offerNameFr, offerNameAr, startDate, endDate } = due
  const offer = isolated(language === 'ar' ? (offerNameAr ?? offerNameFr) : offerNameFr)
  if (endDate === null) return offer
  const [first, last] = [startDate, endDate].map((date) => digits(formatDate(date), language))
  return `${offer}${colon}${from} ${first} ${to} ${last}`
}

const NBSP = '\u00a0'

const amount = (amountC: number, language: Language) =>
  digits(formatAmount(amountC), language) + NBSP + REMINDER_WORDS[language].unit

// The message may be pasted between words of either direction. Invisible marks keep what is filled
// in from being reordered there: a name reads in its own direction, digits from left to right.

const isolated = (name: string) => `\u2068${name}\u2069`

const digits = (text: string, language: Language) =>
  language === 'ar' ? `\u2066${text}\u2069` : text

/** Of a person's two names, the one in the script of the language. */
function nameFor(language: Language, name: string, nameAlt: string | null): string {
  const fits = (each: string) => ARABIC_LETTER.test(each) === (language === 'ar')
  return [name, nameAlt].find((each) => each !== null && fits(each)) ?? name
}

const ARABIC_LETTER = /[\u0600-\u06ff\u0750-\u077f\u08a0-\u08ff\ufb50-\ufdff\ufe70-\ufeff]/

/** In one pass: braces within a family's name are never filled in themselves. */
function filled(template: string, values: Record<ReminderPlaceholder, string>): string {
  const byName = new Map<string, string>(Object.entries(values))
  return template.replace(/\{([^{}]*)\}/g, (typed, name) => byName.get(name) ?? typed)
}
