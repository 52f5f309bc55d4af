/*
 * Checks a reminder template for emptiness, length, number of lines and unknown placeholders, in
 * that order, and returns the first problem found or null.
 */
import { unknownPlaceholders } from '../../../../../shared/reminder.ts'
import { TEMPLATE_CHARS_MAX, TEMPLATE_LINES_MAX } from '../../../../../shared/types/limits.ts'

export type TemplateProblem =
  | { kind: 'required' | 'tooLong' | 'tooManyLines' }
  | { kind: 'unknown'; placeholder: string }

/** What keeps a reminder's wording from being saved; blanks around it don't count. */
export function problemOf(template: string): TemplateProblem | null {
  const text = template.trim()
  if (text === '') return { kind: 'required' }
  if (text.length > TEMPLATE_CHARS_MAX) return { kind: 'tooLong' }
  if (text.split('\n').length > TEMPLATE_LINES_MAX) return { kind: 'tooManyLines' }
  // Only the first unknown placeholder is named; another one shows up once that is put right.
  const [placeholder] = unknownPlaceholders(text)
  return placeholder === undefined ? null : { kind: 'unknown', placeholder }
}
