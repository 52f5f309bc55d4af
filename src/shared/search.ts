import { barePhone, westernDigits } from './text.ts'

/** What a stored name is found by: its keys in both scripts. */
export const nameSearchOf = (name: string, nameAlt: string | null) =>
  `${searchKey(name)} ${searchKey(nameAlt ?? '')}`.trim()

/**
 * The comparable form of a name: words of plain lower-case letters and digits. Accents, vowel
 * signs and the spellings that Arabic allows for one letter make no difference.
 */
export const searchKey = (text: string) =>
  westernDigits(text.normalize('NFKD').toLowerCase().replace(DROPPED, ''))
    .replace(VARIANTS, (letter) => PLAIN[letter]!)
    .replace(BETWEEN_WORDS, ' ')
    .trim()

/** The digits to look for when somebody searches by phone number; null for a name. */
export function phoneQueryOf(query: string): string | null {
  const digits = barePhone(query).replace(/^\+/, '')
  return /^[0-9]{4,}$/.test(digits) ? digits : null
}

/** The ways in which one Moroccan number may have been written, the given one first. */
export function phoneForms(digits: string): string[] {
  const national = /^(?:00212|212|0(?=[1-9]))([0-9]{3,})$/.exec(digits)?.[1]
  if (!national) return [digits]
  return [...new Set([digits, `0${national}`, `212${national}`, `00212${national}`])]
}

/** Marks on and around letters, the stroke that lengthens an Arabic word, and apostrophes. */
const DROPPED = /[\p{M}\p{Cf}\u0640'\u2018\u2019\u02bc`]+/gu
const BETWEEN_WORDS = /[^\p{L}\p{N}]+/gu

/** Letters that are typed for one another. Hamza and madda are marks, gone by now. */
const PLAIN: Record<string, string> = {
  '\u0671': '\u0627', // alef with wasla: alef
  '\u0649': '\u064a', // alef maksura: yeh
  '\u06cc': '\u064a', // Farsi yeh: yeh
  '\u06a9': '\u0643', // keheh: kaf
  '\u0629': '\u0647', // teh marbuta: heh
  œ: 'oe',
  æ: 'ae',
}
const VARIANTS = new RegExp(`[${Object.keys(PLAIN).join('')}]`, 'g')
