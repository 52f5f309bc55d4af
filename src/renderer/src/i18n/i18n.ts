import { createInstance, type i18n as Translations } from 'i18next'
import { initReactI18next } from 'react-i18next'

import { type Language, LANGUAGES } from '../../../shared/types/limits.ts'
import { withFrenchSpaces } from './french-spaces.ts'
import { arabic, french } from './texts.ts'

declare module 'i18next' {
  interface CustomTypeOptions {
    defaultNS: 'common'
    resources: typeof french
  }
}

/** The one setting of the program that lives in the window. */
const LANGUAGE_STORAGE_KEY = 'ui.language'

const DIRECTIONS = { fr: 'ltr', ar: 'rtl' } as const

const isLanguage = (value: unknown): value is Language =>
  LANGUAGES.some((language) => language === value)

export const directionOf = (language: Language) => DIRECTIONS[language]

export const i18n: Translations = createInstance()
void i18n.use(initReactI18next).init({
  lng: storedLanguage(),
  fallbackLng: LANGUAGES[0],
  resources: { fr: withFrenchSpaces(french), ar: arabic },
  defaultNS: 'common',
  initAsync: false,
  // Screens draw texts as text, never as markup.
  interpolation: { escapeValue: false },
})

export const getLanguage = (): Language =>
  isLanguage(i18n.language) ? i18n.language : LANGUAGES[0]

export const setLanguage = async (language: Language) => {
  await i18n.changeLanguage(language)
}

/** Keeps the page's language, direction and title, and the choice for the next start. */
export function followLanguage() {
  applyToPage()
  i18n.on('languageChanged', () => {
    applyToPage()
    try {
      window.localStorage.setItem(LANGUAGE_STORAGE_KEY, getLanguage())
    } catch {
      // The choice then lasts until the window closes.
    }
  })
}

function applyToPage() {
  const language = getLanguage()
  document.documentElement.lang = language
  document.documentElement.dir = directionOf(language)
  document.title = i18n.t('appName')
}

function storedLanguage(): Language {
  try {
    const stored = window.localStorage.getItem(LANGUAGE_STORAGE_KEY)
    return isLanguage(stored) ? stored : LANGUAGES[0]
  } catch {
    return LANGUAGES[0]
  }
}
