/*
 * Compares the French and Arabic texts key by key and looks for blank ones.
 */
import { expect, test } from 'vitest'

import { arabic, french } from './texts.ts'

/**
 * The languages need different plural forms, so count_one and count_few both become count before
 * they are compared.
 */
const FORMS = /_(zero|one|two|few|many|other)$/

/** The places that a text leaves for values and elements, by key; plural forms share their places. */
function placesOf(texts: object, path = ''): Map<string, Set<string>> {
  const found = new Map<string, Set<string>>()
  for (const [key, text] of Object.entries(texts)) {
    if (typeof text === 'object') {
      for (const [inner, places] of placesOf(text, `${path}${key}.`)) found.set(inner, places)
      continue
    }
    const name = path + key.replace(FORMS, '')
    // Forms of one key add to the same set, so a place missing from just one form goes unnoticed.
    const places = found.get(name) ?? new Set()
    for (const [place] of text.matchAll(/\{\{\w+\}\}|<\w+\/>/g)) places.add(place)
    // A text without places is kept with an empty set, so a key missing from one language still
    // fails the test.
    found.set(name, places)
  }
  return found
}

test('every Arabic text names the same places as the French one', () => {
  expect(placesOf(arabic)).toEqual(placesOf(french))
})

test('no text is left empty', () => {
  const empty = (texts: object): string[] =>
    Object.entries(texts).flatMap(([key, text]) =>
      typeof text === 'object' ? empty(text) : text.trim() ? [] : [key],
    )
  expect([...empty(french), ...empty(arabic)]).toEqual([])
})
