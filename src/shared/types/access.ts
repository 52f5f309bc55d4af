import type * as z from 'zod'

export type Role = 'admin' | 'secretary'

export const BOTH: readonly Role[] = ['admin', 'secretary']
export const ADMIN: readonly Role[] = ['admin']

/**
 * Who may use a channel: everybody; whoever has logged in, locked or not; a list of roles, unlocked;
 * or anybody until the first admin exists, and the unlocked admin from then on.
 */
export type Access = 'public' | 'locked' | 'setup_or_admin' | readonly Role[]

export type Target = 'data' | 'main'

/** One request that the window can make. `Answer` exists for the compiler alone. */
export interface Channel<
  To extends Target = Target,
  Rule extends z.ZodType = z.ZodType,
  Answer = unknown,
> {
  readonly target: To
  readonly access: Access
  readonly input: Rule
  readonly answer?: Answer
}

/** `answer<Family>()` closes a row with the type of what the channel answers. */
export const answer = <Answer>(): Answer | undefined => undefined

export const channel = <To extends Target, Rule extends z.ZodType, Answer>(
  target: To,
  access: Access,
  input: Rule,
  _answer: Answer | undefined,
): Channel<To, Rule, Answer> => ({ target, access, input })
