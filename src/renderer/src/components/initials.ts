/** The first letter or digit of each of the first two words that have one, in capitals. */
export const initialsOf = (name: string): string[] =>
  name
    .trim()
    .split(/\s+/)
    .flatMap((word) => word.match(/[\p{L}\p{N}]/u) ?? [])
    .slice(0, 2)
    .map((letter) => letter.toLocaleUpperCase('fr'))
