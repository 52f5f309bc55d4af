import { useTranslation } from 'react-i18next'

import { directionOf, getLanguage, setLanguage } from './i18n.ts'

/** The interface language; whatever uses it is drawn again when it changes. */
export function useLanguage() {
  useTranslation()
  const language = getLanguage()
  return { language, dir: directionOf(language), setLanguage }
}
