import type { UserSummary } from '../shared/answers/core.ts'
import { AppFailure, fail, ok, type Result } from '../shared/errors.ts'
import {
  type Answer,
  type ChannelName,
  type ChannelTo,
  channels,
  checkInput,
  type Input,
  isChannel,
  type Sent,
} from '../shared/types/channels.ts'
import type { Sender } from '../shell/shell.ts'
import type { DataHost } from './data-host.ts'
import { log } from './log.ts'

/** Asks the data process with the rights of whoever sits at the desk, never with the host's own. */
export type Ask = <Name extends ChannelTo<'data'>>(
  channel: Name,
  input: Sent<Name>,
) => Promise<Answer<Name>>

export interface HandlerContext {
  user: UserSummary | null
  /** The page that asks. */
  senderId: number
  ask: Ask
}

export type MainHandlers = {
  [Name in Exclude<ChannelTo<'main'>, 'app.retryStart'>]: (
    input: Input<Name>,
    context: HandlerContext,
  ) => Answer<Name> | Promise<Answer<Name>>
}

/** What the host adds to an answer of the data process on its way to the page. */
export type Additions = {
  [Name in ChannelTo<'data'>]?: (answer: Answer<Name>) => Answer<Name> | Promise<Answer<Name>>
}

/** The one door from the pages: every request ends in a result, whoever sent it. */
export function entryPoint({
  host,
  isOwnPage,
  handlers,
  additions,
}: {
  host: DataHost
  isOwnPage: (url: string) => boolean
  handlers: MainHandlers
  additions: Additions
}) {
  const ask = askThrough(host)

  return async (channel: unknown, input: unknown, from: Sender): Promise<Result> => {
    if (!from.topFrame || from.url === null || !isOwnPage(from.url)) return fail('forbidden')
    if (!isChannel(channel)) return fail('unknown_channel')
    if (isFor('data', channel)) {
      const result = await host.request(channel, input)
      const add = additions[channel] as ((answer: unknown) => unknown) | undefined
      return result.ok && add ? ok(await add(result.data)) : result
    }
    // This one works while the data process is down, so nobody can be asked who may use it.
    if (channel === 'app.retryStart') {
      const checked = checkInput(channel, input)
      if (!checked.ok) return checked
      await host.retry()
      return ok({})
    }

    const access = await host.authorize(channels[channel].access)
    if (!access.ok) return access
    const checked = checkInput(channel, input)
    if (!checked.ok) return checked
    const handler = handlers[channel] as (input: unknown, context: HandlerContext) => unknown
    try {
      return ok(await handler(checked.data, { user: access.data, senderId: from.pageId, ask }))
    } catch (failure) {
      if (failure instanceof AppFailure) return failure.toResult()
      log(`${channel} failed`, failure)
      return fail('internal')
    }
  }
}

const askThrough =
  (host: DataHost): Ask =>
  async (channel, input) => {
    const result = await host.request(channel, input)
    if (!result.ok) throw new AppFailure(result.error.code, result.error.params)
    return result.data as Answer<typeof channel>
  }

const isFor = <To extends 'data' | 'main'>(
  target: To,
  channel: ChannelName,
): channel is ChannelTo<To> => channels[channel].target === target
