import {
  type ErrorCode,
  type ErrorParams,
  isErrorCode,
  type Result,
} from '../../../shared/errors.ts'
import type { Answer, ChannelName, Sent } from '../../../shared/types/channels.ts'
import { ask } from './bridge.ts'

/** A refusal as the window knows it. A screen makes one itself where it mirrors a refusal. */
export class AppError extends Error {
  override readonly name = 'AppError'
  readonly code: ErrorCode
  readonly params?: ErrorParams
  /** Whether the request that it answers would have made an entry; unknown without a request. */
  readonly ofWrite: boolean | undefined

  constructor(
    code: ErrorCode,
    params?: ErrorParams,
    options?: { cause?: unknown; ofWrite?: boolean },
  ) {
    super(code, options)
    this.code = code
    this.ofWrite = options?.ofWrite
    if (params) this.params = params
  }

  get messageKey() {
    return `errors:${this.code}` as const
  }
}

export const isAppError = (value: unknown): value is AppError => value instanceof AppError

/** Whatever was thrown, a fault of the window itself included, reads as one of the codes. */
export const codeOf = (thrown: unknown): ErrorCode =>
  isAppError(thrown) ? thrown.code : 'internal'

/** What was asked may have been done all the same. */
export const answerLost = (refusal: unknown) => codeOf(refusal) === 'internal'

/** Sends one request and answers its data, or throws an `AppError`. */
export async function call<Name extends ChannelName>(
  channel: Name,
  input: Sent<Name>,
): Promise<Answer<Name>> {
  const ofWrite = 'clientId' in input
  let result: Result
  try {
    result = await ask(channel, input)
  } catch (cause) {
    throw new AppError('internal', undefined, { cause, ofWrite })
  }
  if (result.ok) return result.data as Answer<Name>
  const { code, params } = result.error
  throw new AppError(isErrorCode(code) ? code : 'internal', params, { ofWrite })
}
