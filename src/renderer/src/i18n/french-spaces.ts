/**
 * French puts a space before "?", "!", ":", ";" and "»", and after "«", at which no line may break.
 * The texts are written with plain ones.
 */
export function withFrenchSpaces<Texts extends object>(texts: Texts): Texts {
  const entries = Object.entries(texts).map(([key, text]) => [
    key,
    typeof text === 'string'
      ? text.replace(/ (?=[?!:;»])|(?<=«) /g, '\u00a0')
      : withFrenchSpaces(text),
  ])
  return Object.fromEntries(entries) as Texts
}
