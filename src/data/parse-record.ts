import type * as z from 'zod'

/** What a text says, when it is JSON and follows the rule. */
export function parseRecord<Rule extends z.ZodType>(
  text: string,
  rule: Rule,
): z.output<Rule> | undefined {
  try {
    return rule.safeParse(JSON.parse(text)).data
  } catch {
    return undefined
  }
}
