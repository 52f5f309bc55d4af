/* oxlint-disable unicorn/no-thenable -- "then" is a text here, never called */
import type { Language } from './types/limits.ts'

/** What a reminder's wording may leave open, each written between braces. */
export const REMINDER_PLACEHOLDERS = [
  'famille',
  'eleves',
  'mois',
  'montant',
  'centre',
  'telephone_centre',
] as const
export type ReminderPlaceholder = (typeof REMINDER_PLACEHOLDERS)[number]

/** The placeholders of a wording that nothing can fill, as typed, each once. */
export const unknownPlaceholders = (template: string): string[] => [
  ...new Set(template.match(/\{[^{}]*\}/g)?.filter((typed) => !KNOWN.has(typed))),
]

const KNOWN: ReadonlySet<string> = new Set(REMINDER_PLACEHOLDERS.map((name) => `{${name}}`))

/** The wording until the admin writes another. */
export const DEFAULT_REMINDER_TEMPLATES: Record<Language, string> = {
  fr: `Bonjour {famille},
Sauf erreur de notre part, il reste à régler pour {eleves} :
{mois}
Total : {montant}.
Merci de passer au centre dès que possible. Pour toute question : {telephone_centre}.
Cordialement, {centre}`,
  ar: `السلام عليكم {famille}،
نذكّركم، ما لم يكن هناك خطأ من جهتنا، بأن المبالغ التالية لم تُؤدَّ بعد عن {eleves}:
{mois}
المجموع: {montant}.
المرجو المرور بالمركز في أقرب وقت. لأي استفسار: {telephone_centre}.
مع الشكر، {centre}`,
}

/** The words around the values filled in, the same as on the screens. */
export const REMINDER_WORDS: Record<Language, ReminderWords> = {
  fr: {
    from: 'du',
    to: 'au',
    fee: 'Frais d’inscription',
    unit: 'DH',
    and: ', ',
    then: ', ',
    colon: ' : ',
  },
  ar: {
    from: 'من',
    to: 'إلى',
    fee: 'رسوم التسجيل',
    unit: 'درهم',
    and: '، ',
    then: '، ',
    colon: ': ',
  },
}

interface ReminderWords {
  /** Before a month's first day and before its last. */
  from: string
  to: string
  fee: string
  unit: string
  /** Between two students. */
  and: string
  /** Between what is owed and its amount. */
  then: string
  /** Between an offer and the days owed of it. */
  colon: string
}
