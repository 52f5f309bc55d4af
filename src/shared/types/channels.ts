import type * as z from 'zod'

import { type ErrorCode, fail, ok, type Result } from '../errors.ts'
import { appRows } from './rows/app.ts'
import { familyRows } from './rows/families.ts'
import { fileRows } from './rows/files.ts'
import { moneyRows } from './rows/money.ts'
import { teacherRows } from './rows/teachers.ts'
import { HIDDEN_CHARACTER } from './rules.ts'

/**
 * Every request that the window can make. The window's call, the host and the handler take
 * their types from the same row.
 */
export const channels = {
  ...appRows,
  ...fileRows,
  ...familyRows,
  ...moneyRows,
  ...teacherRows,
}

export type Channels = typeof channels
export type ChannelName = keyof Channels
/** The channels that one process answers. */
export type ChannelTo<To extends 'data' | 'main'> = {
  [Name in ChannelName]: Channels[Name]['target'] extends To ? Name : never
}[ChannelName]

/** What a handler receives: checked, cleaned, defaults filled in. */
export type Input<Name extends ChannelName> = z.output<Channels[Name]['input']>
/** What a caller sends. */
export type Sent<Name extends ChannelName> = z.input<Channels[Name]['input']>
export type Answer<Name extends ChannelName> = NonNullable<Channels[Name]['answer']>

export const isChannel = (value: unknown): value is ChannelName =>
  typeof value === 'string' && Object.hasOwn(channels, value)

/** Judges an input by its channel's rule and cleans it. */
export function checkInput<Name extends ChannelName>(
  name: Name,
  input: unknown,
): Result<Input<Name>> {
  const checked = channels[name].input.safeParse(input)
  if (!checked.success) return fail(inputErrorOf(checked.error))
  return ok(withoutAbsentFields(checked.data) as Input<Name>)
}

/** A refused character is named before any other problem, wherever in the input it stands. */
const inputErrorOf = (refusal: z.ZodError): ErrorCode =>
  refusal.issues.some(({ message }) => message === HIDDEN_CHARACTER)
    ? 'hidden_character'
    : 'invalid_input'

/** An optional field sent without a value is one that was not sent. */
const withoutAbsentFields = (record: object) =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== undefined))
