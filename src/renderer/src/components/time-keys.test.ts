/*
 * Drives the two functions of `time-keys.ts` as a text field would. `press` feeds keys one by one
 * through `typeKey`, carrying text and caret from each result to the next, while `tidyTime` is
 * called directly with the text that a field is left with.
 */
import { expect, test } from 'vitest'

import { tidyTime, typeKey } from './time-keys.ts'

/** "18|:30" has its caret before the colon, "[18:30]" is selected whole. */
function press(field: string, keys: string): string {
  let [value, start, end] = [field.replace(/[[\]|]/g, ''), field.search(/[[|]/), 0]
  // The opening bracket is gone from the value, hence the minus one: in "[18:30]" the closing
  // bracket stands at 6, so the selection ends at 5.
  end = field.includes(']') ? field.indexOf(']') - 1 : start
  for (const key of keys) {
    const typed = typeKey({ value, selectionStart: start, selectionEnd: end }, key)
    // One refused key ends the run, whatever was accepted before it.
    if (!typed) return 'refused'
    value = typed.text
    start = end = typed.caret
  }
  return `${value.slice(0, start)}|${value.slice(start)}`
}

test.for([
  ['|', '1', '1|'],
  ['|', '18', '18:|'],
  ['|', '183', '18:3|'],
  ['|', '1830', '18:30|'],
  ['|', '18305', 'refused'],
  ['|', '9', '09:|'],
  ['|', '2', '2|'],
  ['|', '1h', '01:|'],
  ['|', '18:', 'refused'],
  ['|', ':', 'refused'],
  ['|', 'a', 'refused'],
  ['|18:30', '2', '2|8:30'],
  ['|8:30', '1', '1|8:30'],
  ['18|:30', '2', '18:2|0'],
  ['[18:30]', '7', '07:|'],
  ['|', '١٨٣٠', '18:30|'],
] as const)('"%s" and the keys "%s" give "%s"', ([field, keys, result]) => {
  expect(press(field, keys)).toBe(result)
})

test.for([
  ['1830', false, '18:30'],
  ['18h30', false, '18:30'],
  ['18:', false, '18:00'],
  ['8', false, '08:00'],
  ['25:', false, '25:'],
  ['18:3', false, '18:3'],
  ['24:00', false, '24:00'],
  ['24:00', true, '24:00'],
] as const)('a field left with "%s" (end: %s) holds "%s"', ([typed, end, tidy]) => {
  expect(tidyTime(typed, end)).toBe(tidy)
})
