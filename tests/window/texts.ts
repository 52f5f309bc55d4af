/*
 * Looks up a text by its checked key in the language given for that call, so tests need not repeat
 * wording or switch the i18n language.
 */
import type { ParseKeys } from 'i18next'

import { i18n } from '../../src/renderer/src/i18n/i18n.ts'
import type { french } from '../../src/renderer/src/i18n/texts.ts'
import type { Language } from '../../src/shared/types/limits.ts'

/** The name of a text, after its namespace: "auth:login.submit". */
export type TextKey = {
  [Space in keyof typeof french]: `${Space}:${ParseKeys<Space>}`
}[keyof typeof french]

export const textsIn = (language: Language) => (key: TextKey) =>
  i18n.t(key as never, { lng: language }) as string
