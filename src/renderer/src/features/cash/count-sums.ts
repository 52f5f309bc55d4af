import { parseAmountC } from '../../lib/typed-values.ts'

/** The notes of the dirham. */
export const NOTES = [200, 100, 50, 20] as const

const PILES = [...NOTES, 'coins'] as const

/** What was typed beside each kind of note, and beside the coins. */
export type Piles = Record<(typeof PILES)[number], string>

export const NO_PILES = Object.fromEntries(PILES.map((pile) => [pile, ''])) as Piles

export const isUntouched = (piles: Piles) => Object.values(piles).every((typed) => !typed.trim())

/** The centimes of one pile; null for a text that is no number of notes, or no amount of coins. */
export function valueOf(pile: keyof Piles, typed: string): number | null {
  const text = typed.trim()
  if (!text) return 0
  if (pile === 'coins') return parseAmountC(text)
  return /^\d{1,5}$/.test(text) ? Number(text) * pile * 100 : null
}

/** What can't be read counts for nothing. */
export const totalOf = (piles: Piles) =>
  PILES.reduce((sum, pile) => sum + (valueOf(pile, piles[pile]) ?? 0), 0)
