/*
 * Checks the words that small display components leave on the page, by rendering them to static
 * markup and comparing the bare text. The initials and the sentence with placeholders are tested
 * here too.
 */
import type { ReactNode } from 'react'
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'

import { Money } from '../i18n/money.tsx'
import { initialsOf } from './initials.ts'
import { Sentence } from './sentence.tsx'
import { Instant, Size } from './values.tsx'

/**
 * Tags go and no-break spaces become plain ones, so the expected texts can be typed normally.
 * Escaped characters stay escaped.
 */
const textOf = (shown: ReactNode) =>
  renderToStaticMarkup(shown)
    .replace(/<[^>]+>/g, '')
    .replaceAll('\u00a0', ' ')

// The two sizes around 1,048,064 bytes pin the change of unit: one byte less rounds to 1023
// kilobytes, while that size is 1023.5, rounds to 1024 and so reads as 1,0 megabytes.
test.for<[string, ReactNode]>(
  Object.entries({
    '1023 octets': <Size bytes={1023} />,
    '1 Ko': <Size bytes={1024} />,
    '1023 Ko': <Size bytes={1_048_063} />,
    '1,0 Mo': <Size bytes={1_048_064} />,
    '5,2 Mo': <Size bytes={5_452_595} />,
    jamais: <Instant ms={null} />,
    '—': <Instant ms={1.5} />,
    '+1,00 DH': <Money centimes={100} signed />,
    '0,00 DH': <Money centimes={0} signed />,
    '-1,00 DH': <Money centimes={-100} signed />,
    '-1,00 درهم': <Money centimes={-100} language="ar" />,
  }),
)('a value reads "%s"', ([text, shown]) => {
  expect(textOf(shown)).toBe(text)
})

test.for([
  ['Karima El Bennani', 'KE'],
  ['(karima) élan', 'KÉ'],
  ['كريمة بناني', 'كب'],
  ['Amandier', 'A'],
  ['– —', ''],
  ['', ''],
] as const)('the initials of "%s" are "%s"', ([name, initials]) => {
  expect(initialsOf(name).join('')).toBe(initials)
})

test('a sentence puts each element where its text has the placeholder', () => {
  // The name looks like a placeholder on purpose: text put in for one must not be searched again.
  const parts = { day: <b>14/11</b>, name: '<day/>' }
  expect(textOf(<Sentence text="<name/> viendra le <day/>." parts={parts} />)).toBe(
    '&lt;day/&gt; viendra le 14/11.',
  )
  // A placeholder without a part throws an error that names it.
  expect(() => textOf(<Sentence text="Le <year/>" parts={parts} />)).toThrow('year')
})
