import type { Answer, ChannelName, Sent } from '../../../shared/types/channels.ts'
import { call, codeOf } from './call.ts'
import { fingerprint } from './fingerprint.ts'
import { useSubmission } from './submission.ts'

/** The channels that make an entry of the chain. */
type WriteChannel = {
  [Name in ChannelName]: Sent<Name> extends { clientId: string } ? Name : never
}[ChannelName]

/** What a screen sends: everything but the id. */
export type Content<Name extends WriteChannel> = Omit<Sent<Name>, 'clientId'>

/**
 * Runs a write. The id that makes a repeated try harmless is added here, and nothing else is: the
 * data process knows a repeated try by its content.
 */
export const useWrite = <Name extends WriteChannel, Input = void>(
  channel: Name,
  request: (input: Input) => Content<Name>,
  onSuccess?: (answer: Answer<Name>, input: Input) => void,
  onRefusal?: (refusal: unknown, input: Input) => void,
) => useSubmission((input: Input) => sendWrite(channel, request(input)), onSuccess, onRefusal)

/**
 * One content under one id, however often it is sent. The content itself may be a password, so
 * only its fingerprint is kept.
 */
interface Attempt {
  readonly id: string
  readonly channel: ChannelName
  readonly print: string
  /** It got a clear answer, or its author has left: its id is never used again. */
  closed: boolean
}

/** By channel, the last write that got no clear answer: it may have been made. */
const unanswered = new Map<ChannelName, Attempt>()
const onTheirWay = new Set<Attempt>()

export async function sendWrite<Name extends WriteChannel>(
  channel: Name,
  content: Content<Name>,
): Promise<Answer<Name>> {
  const attempt = attemptFor(channel, fingerprint(JSON.stringify(content)))
  onTheirWay.add(attempt)
  try {
    const answer = await call(channel, { ...content, clientId: attempt.id } as Sent<Name>)
    close(attempt)
    unanswered.delete(channel)
    return answer
  } catch (refusal) {
    const code = codeOf(refusal)
    if (code === 'internal') {
      if (!attempt.closed) unanswered.set(channel, attempt)
    } else if (!ASKED_BEFORE_THE_ID.has(code)) {
      close(attempt)
    }
    throw refusal
  } finally {
    onTheirWay.delete(attempt)
  }
}

/** These refusals come before the id is looked up, so they don't say whether the write was made. */
const ASKED_BEFORE_THE_ID: ReadonlySet<string> = new Set(['locked', 'not_logged_in'])

/**
 * The same content sent again takes the same id while its first try has no clear answer, and also
 * while that try is still on its way: the person may have closed the dialog and opened it again.
 */
function attemptFor(channel: ChannelName, print: string): Attempt {
  const same = (attempt: Attempt) =>
    attempt.channel === channel && attempt.print === print && !attempt.closed
  return (
    [...unanswered.values(), ...onTheirWay].find(same) ?? {
      id: newClientId(),
      channel,
      print,
      closed: false,
    }
  )
}

function close(attempt: Attempt) {
  attempt.closed = true
  if (unanswered.get(attempt.channel) === attempt) unanswered.delete(attempt.channel)
}

/**
 * Called when the person leaves; for some channels alone when `which` is given. The same person is
 * then still there, so what is on its way stays one write, however often it is sent.
 */
export function forgetUnansweredWrites(which?: (channel: ChannelName) => boolean) {
  for (const attempt of [...unanswered.values(), ...onTheirWay]) {
    if (!which || (which(attempt.channel) && !onTheirWay.has(attempt))) close(attempt)
  }
}

export const newClientId = () => crypto.randomUUID()
