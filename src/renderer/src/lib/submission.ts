import { useLayoutEffect, useState } from 'react'

import { useRefusedWrite } from './refused-write.ts'

export interface SubmissionState<Answer> {
  /** A request is on its way. */
  pending: boolean
  /** The last refusal. */
  error: unknown
  /** The last run succeeded. */
  done: boolean
  /** The last answer. */
  result: Answer | undefined
}

export interface Submission<Input, Answer> extends SubmissionState<Answer> {
  /** Never fails: a refusal is in `error`, and the promise gives nothing. */
  run: (input: Input) => Promise<Answer | undefined>
  /** Forgets how the last run ended. */
  reset: () => void
}

export interface Steps<Input, Answer> {
  send(input: Input): Promise<Answer>
  onSuccess?: ((answer: Answer, input: Input) => void) | undefined
  onRefusal?: ((refusal: unknown, input: Input) => void) | undefined
}

/** Runs what a person starts from a screen, one request at a time. */
export function useSubmission<Input = void, Answer = unknown>(
  send: Steps<Input, Answer>['send'],
  onSuccess?: Steps<Input, Answer>['onSuccess'],
  onRefusal?: Steps<Input, Answer>['onRefusal'],
): Submission<Input, Answer> {
  const [state, show] = useState<SubmissionState<Answer>>(IDLE)
  const refusedWrite = useRefusedWrite()
  const steps: Steps<Input, Answer> = {
    send,
    onSuccess,
    onRefusal: (refusal, input) => {
      refusedWrite(refusal)
      onRefusal?.(refusal, input)
    },
  }
  const [runner] = useState(() => oneAtATime(steps, show))
  useLayoutEffect(() => runner.follow(steps))
  return { ...state, run: runner.run, reset: runner.reset }
}

/** For a request without `clientId`: a reading on demand, a login, a lock, a print job. */
export const useAction = <Input = void, Answer = unknown>(
  send: (input: Input) => Promise<Answer>,
  onSuccess?: (answer: Answer, input: Input) => void,
) => useSubmission(send, onSuccess)

/**
 * The part of a submission that knows nothing of React. What was sent and answered stays out of
 * any cache, as it may be a password or a recovery code.
 */
export function oneAtATime<Input, Answer>(
  steps: Steps<Input, Answer>,
  show: (change: (state: SubmissionState<Answer>) => SubmissionState<Answer>) => void,
) {
  let onItsWay: Promise<Answer | undefined> | undefined

  const start = async (input: Input) => {
    show(() => ({ ...IDLE, pending: true }))
    let answer: Answer
    try {
      answer = await steps.send(input)
    } catch (refusal) {
      show(() => ({ ...IDLE, error: refusal }))
      afterwards(() => steps.onRefusal?.(refusal, input))
      return undefined
    }
    show(() => ({ ...IDLE, done: true, result: answer }))
    afterwards(() => steps.onSuccess?.(answer, input))
    return answer
  }

  return {
    run: (input: Input) =>
      (onItsWay ??= start(input).finally(() => {
        onItsWay = undefined
      })),
    reset: () => show(({ pending }) => ({ ...IDLE, pending })),
    /** A run ends with the steps drawn last, even when its screen has gone meanwhile. */
    follow: (latest: Steps<Input, Answer>) => {
      steps = latest
    },
  }
}

/** A fault in what follows an answer is reported, and never taken for a refusal of the request. */
function afterwards(step: () => void) {
  try {
    step()
  } catch (fault) {
    reportError(fault)
  }
}

const IDLE = { pending: false, error: undefined, done: false, result: undefined }
