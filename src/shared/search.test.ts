/*
 * Checks how typed names and phone numbers become the text that is searched for. Names are reduced
 * to one key, numbers to plain digits and then to the forms in which one number may stand.
 */
import { expect, test } from 'vitest'

import { nameSearchOf, phoneForms, phoneQueryOf, searchKey } from './search.ts'

test.each([
  ['elodie benedicte lhopital', ['Élodie  BÉNÉDICTE L’Hôpital', "elodie-benedicte l'hopital. "]],
  ['el fassi coeur', ['EL-FASSI Cœur', 'el\u200f fassi (cœur)']],
  ['فاطمه الزهراء', ['فاطِمَة الزَّهراء', 'فاطمه الزهـــراء']],
  ['احمد', ['أحمد', 'إحمد', 'آحمد', 'ٱحمد', 'ا\u0654حمد']],
  ['موسي كريم', ['موسى کریم', 'موسي كريم']],
  ['groupe 12', ['Groupe ١٢', 'groupe ۱۲']],
  ['', ['', ' -’. ']],
])('every spelling of a name gives the search key %j', (key, typed) => {
  expect(typed.map(searchKey)).toEqual(typed.map(() => key))
})

test('a name is found in both scripts', () => {
  expect(nameSearchOf('Sara Alami', 'سارة العلمي')).toBe('sara alami ساره العلمي')
  // Without a second name the joining space is trimmed away.
  expect(nameSearchOf('Sara Alami', null)).toBe('sara alami')
})

// The "(0)" goes only behind something else; at the start just its brackets go and the zero stays.
// Fewer than four digits, a letter or a plus in the middle give null.
test.each([
  ['+212 6 12-34.56 78', '212612345678'],
  ['+212 (0)6 12 34 56 78', '212612345678'],
  ['(0)6 12 34 56 78', '0612345678'],
  ['\u202a06–12–34\u202c', '061234'],
  ['٠٦١٢', '0612'],
  ['061', null],
  ['0612 a', null],
  ['06+12', null],
])('a search for %j looks for the number %j', (query, digits) => {
  expect(phoneQueryOf(query)).toBe(digits)
})

test('one number is looked for in every form in which it may be stored', () => {
  const forms = ['0612345678', '212612345678', '00212612345678']
  for (const typed of forms) {
    expect(phoneForms(typed)).toEqual([typed, ...forms.filter((form) => form !== typed)])
  }
  // These stay alone: a prefix needs at least three digits behind it, and a 0 followed by another
  // 0 is no national prefix.
  for (const other of ['0033612345678', '21212', '0021212', '612345678', '012']) {
    expect(phoneForms(other)).toEqual([other])
  }
})
