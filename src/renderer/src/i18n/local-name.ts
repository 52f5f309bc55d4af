import type { Language } from '../../../shared/types/limits.ts'

/** Of a name kept in both languages, the one to show: Arabic names are not always typed. */
export const localName = (nameFr: string, nameAr: string | null, language: Language) =>
  (language === 'ar' && nameAr) || nameFr
