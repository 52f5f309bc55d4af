/*
 * Turns the reduction that a catalogue reason proposes into text, as an amount or a percentage
 * with a minus sign.
 */
import type { CatalogueReason } from '../../../../shared/answers/catalogue.ts'
import { formatAmount } from '../../../../shared/formats.ts'
import type { Language } from '../../../../shared/types/limits.ts'
import { formatPercent, moneyUnit } from '../../i18n/formats.ts'
import { bidiText, ltrText } from '../../i18n/isolate.ts'

const MINUS = '\u2212'
/**
 * Keeps the amount and its unit on one line.
 */
const NBSP = '\u00a0'

/** The reduction that a reason proposes, "−50,00 DH" or "−12,5 %"; null when it proposes none. */
export function suggestionText(
  { suggestC, suggestBp }: Pick<CatalogueReason, 'suggestC' | 'suggestBp'>,
  language: Language,
): string | null {
  // An amount goes before a percentage if both are set. Only null counts as absent, so a suggestC
  // of 0 still gives a text.
  if (suggestC !== null) {
    return bidiText(ltrText(MINUS + formatAmount(suggestC)) + NBSP + moneyUnit(language))
  }
  return suggestBp === null ? null : ltrText(MINUS + formatPercent(suggestBp))
}
