import type { GuideStep } from './guide-steps.ts'

/** Where one admin stands in the guided start. It lives in the window's memory alone. */
interface GuideMemory {
  userId: number
  /** The position of the step open now. */
  at: number
  /** The highest position opened so far. */
  reached: number
  /** The steps gone through. */
  confirmed: readonly GuideStep[]
}

let held: GuideMemory | null = null

/** Asking is what puts this admin in the guide; whoever only wants to know asks `inGuide`. */
export function guideMemory(userId: number): GuideMemory {
  if (held?.userId !== userId) held = { userId, at: 0, reached: 0, confirmed: [] }
  return held
}

export function rememberStep(userId: number, at: number): GuideMemory {
  const memory = guideMemory(userId)
  return (held = { ...memory, at, reached: Math.max(memory.reached, at) })
}

export function rememberConfirmed(userId: number, step: GuideStep): GuideMemory {
  const memory = guideMemory(userId)
  return (held = { ...memory, confirmed: [...new Set([...memory.confirmed, step])] })
}

export const inGuide = (userId: number) => held?.userId === userId

export function forgetGuide() {
  held = null
}
