import { unknownPlaceholders } from '../../../../../shared/reminder.ts'

export const TEMPLATE_CHARS_MAX = 600
export const TEMPLATE_LINES_MAX = 8

export type TemplateProblem =
  | { kind: 'required' | 'tooLong' | 'tooManyLines' }
  | { kind: 'unknown'; placeholder: string }

/** What keeps a reminder's wording from being saved; blanks around it don't count. */
export function problemOf(template: string): TemplateProblem | null {
  const text = template.trim()
  if (text === '') return { kind: 'required' }
  if (text.length > TEMPLATE_CHARS_MAX) return { kind: 'tooLong' }
  if (text.split('\n').length > TEMPLATE_LINES_MAX) return { kind: 'tooManyLines' }
  const [placeholder] = unknownPlaceholders(text)
  return placeholder === undefined ? null : { kind: 'unknown', placeholder }
}
