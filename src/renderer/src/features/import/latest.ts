import { useEffect, useRef, useState } from 'react'

export interface Latest<Input, Answer> {
  /** Gives nothing when it was refused, or when its answer no longer counts. */
  run: (input: Input) => Promise<Answer | undefined>
  /** What is on its way is no longer wanted; the last refusal is forgotten. */
  drop: () => void
  pending: boolean
  /** What was asked last, until it is answered; kept beside its refusal. */
  asked: Input | undefined
  error: unknown
}

/**
 * For requests of which each takes the place of the one before. A choice is never held back by an
 * earlier one that is still being answered, and no answer to it comes too late.
 */
export function useLatest<Input, Answer>(
  send: (input: Input) => Promise<Answer>,
): Latest<Input, Answer> {
  const [state, setState] = useState<{ asked?: Input; error?: unknown }>({})
  const latest = useRef(0)
  const drop = () => {
    latest.current += 1
    setState({})
  }
  useEffect(
    () => () => {
      latest.current += 1
    },
    [],
  )

  const run = async (asked: Input) => {
    const ticket = (latest.current += 1)
    const counts = () => ticket === latest.current
    setState({ asked })
    try {
      const answer = await send(asked)
      if (!counts()) return undefined
      setState({})
      return answer
    } catch (error) {
      if (counts()) setState({ asked, error })
      return undefined
    }
  }
  const { asked, error } = state
  return { run, drop, pending: asked !== undefined && error === undefined, asked, error }
}
