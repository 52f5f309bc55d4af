/*
 * Looks up one translation key once per language in LANGUAGES and gathers the answers in a record,
 * so a sheet can set them side by side whichever language the interface is in.
 */
import type { ParseKeys } from 'i18next'
import type { ReactNode } from 'react'

import { LANGUAGES, type Language } from '../../../../shared/types/limits.ts'
import { i18n } from '../../i18n/i18n.ts'

/** What a sheet says, in both languages at once. */
export type Both<Text = ReactNode> = Record<Language, Text>

export const inBoth = <Text>(textIn: (language: Language) => Text) =>
  Object.fromEntries(LANGUAGES.map((language) => [language, textIn(language)])) as Both<Text>

/**
 * Fixes the namespace first, so each lookup below accepts just its own keys.
 */
const textsOf =
  <Namespace extends 'print' | 'reports' | 'teachers'>(namespace: Namespace) =>
  (key: ParseKeys<Namespace>): Both<string> =>
    inBoth((language) => i18n.t(key as never, { lng: language, ns: namespace }))

export const printTexts = textsOf('print')
export const reportsTexts = textsOf('reports')
export const teachersTexts = textsOf('teachers')
