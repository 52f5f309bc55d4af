/*
 * Exercises the people channels from outside, each test on a centre of its own: saving payers and
 * students, retries, search and the check for similar people. The expected ids count up from 1 in
 * the order of saving, so moving or adding a save in the set-up shifts them.
 */
import { expect, test } from 'vitest'

import type { Family } from '../../shared/answers/people.ts'
import { codeOf, newId, openCentre, type TestCentre } from '../testing.ts'

/**
 * A null id asks for a new person. The tests spread these records and change only what matters to
 * them.
 */
const nobody = { id: null, nameAlt: null }
const family = { ...nobody, name: 'Amina Tazi', phone1: '0612345678', phone2: null }
const student = { ...nobody, payerId: null, name: 'Omar', phone: null }

/**
 * The payer's name comes first, so an adult who pays for themself appears twice.
 */
const namesIn = ({
  payer,
  students,
}: Omit<Family, 'students'> & { students: { name: string }[] }) =>
  [payer, ...students].map(({ name }) => name)

// Follows one adult through changes made from the payer's side and then from the student's side.
test('an adult who pays for themself is changed on both sides at once', async () => {
  const centre = openCentre()
  const adult = { ...student, name: 'Salma Berrada', phone: '+212661000000' }
  const { payer, students } = await centre.write('people.saveStudent', adult)
  // Nobody was named as payer, so saving the student made one of kind "self" with the same name
  // and phone.
  expect(payer).toMatchObject({ kind: 'self', name: adult.name, phone1: adult.phone, phone2: null })
  const id = students[0]!.id

  const asPayer = { id: payer.id, name: 'Salma Bennis', nameAlt: 'سلمى', phone1: '0700000000' }
  const renamed = await centre.write('people.saveFamily', { ...asPayer, phone2: '0522000000' })
  // The student takes over the payer's name and first phone; the second phone has no place on a
  // student.
  expect(renamed.students[0]).toMatchObject({ name: 'Salma Bennis', phone: '0700000000' })

  // A second student under the same payer shows that only the adult is tied to the payer's name:
  // renaming Omar must leave it alone.
  const sister = await centre.write('people.saveStudent', { ...student, payerId: payer.id })
  expect(namesIn(sister)).toEqual(['Salma Bennis', 'Salma Bennis', 'Omar'])
  const other = { ...student, id: sister.students[1]!.id, name: 'Omar Bennis' }
  expect((await centre.write('people.saveStudent', other)).payer.name).toBe('Salma Bennis')
  // Saving the adult again clears the Arabic name on the payer too, since it is null here, but
  // leaves the second phone, which a student's record can't speak for.
  const back = await centre.write('people.saveStudent', { ...adult, id })
  expect(back.payer).toMatchObject({
    name: adult.name,
    nameAlt: null,
    phone1: adult.phone,
    phone2: '0522000000',
  })
})

// The test sets the clientId itself, so that it can send exactly the same request twice.
test('a retry answers the family as it is now and writes nothing', async () => {
  const centre = openCentre()
  const first = { ...family, clientId: newId() }
  const { payer } = await centre.call('people.saveFamily', first)
  await centre.write('people.saveFamily', { ...family, id: payer.id, name: 'Amina Alaoui' })

  // The repeated request still says Amina Tazi, yet the later name must survive and no second
  // payer may appear.
  const again = await centre.call('people.saveFamily', first)
  expect(again).toEqual({ payer: { ...payer, name: 'Amina Alaoui' }, students: [] })
  // The same clientId with other content is no retry, so it is refused.
  const changed = centre.call('people.saveFamily', { ...first, name: 'Amina' })
  expect(await codeOf(changed)).toBe('conflict')

  // Nobody has the id 9, neither as payer nor as student. The last case gives a student's id
  // together with a payer's, which is refused as invalid input and not as "not_found".
  const cases: [Promise<unknown>, string][] = [
    [centre.call('people.getFamily', { payerId: 9 }), 'not_found'],
    [centre.write('people.saveFamily', { ...family, id: 9 }), 'not_found'],
    [centre.write('people.saveStudent', { ...student, payerId: 9 }), 'not_found'],
    [centre.write('people.saveStudent', { ...student, id: 9 }), 'not_found'],
    [centre.write('people.saveStudent', { ...student, payerId: payer.id }), 'ok'],
    [centre.write('people.saveStudent', { ...student, id: 1, payerId: 9 }), 'invalid_input'],
  ]
  for (const [answer, code] of cases) expect(await codeOf(answer)).toBe(code)
})

/** Four families, found by these names and numbers. */
async function fourFamilies() {
  // Saved one after another, the payers get the ids 1 to 4 and the children 1 to 5: Ali, Omar,
  // Éléonore, Ghita, Fatima-Zahra.
  const centre = openCentre()
  const add = async (payer: object, ...children: object[]) => {
    const { payer: saved } = await centre.write('people.saveFamily', { ...family, ...payer })
    for (const child of children) {
      await centre.write('people.saveStudent', { ...student, payerId: saved.id, ...child })
    }
  }
  await add({ name: 'Zineb Omari', phone1: '+212612345678' }, { name: 'Ali' })
  await add({ name: 'Amina Tazi', phone1: '0522123456' }, { name: 'Omar' }, { name: 'Éléonore' })
  await add({ name: 'Omar Tazi', phone1: null, phone2: '0699612345' }, { name: 'Ghita' })
  await add(
    { name: 'Ahmed Idrissi', nameAlt: 'أحمد الإدريسي', phone1: null },
    { name: 'Fatima-Zahra' },
  )
  return centre
}

/**
 * Keeps the order of the answer, so the cases check the ranking as well as the matches.
 */
const found = async (centre: TestCentre, query: string) =>
  (await centre.call('people.search', { query })).map(({ payer }) => payer.id)

test('a search finds families by any of their names, in either script, or their numbers', async () => {
  const centre = await fourFamilies()
  // The words of a query may belong to different people of one family: "ghita omar" finds family 3
  // through the student Ghita and the payer Omar Tazi. Four digits are enough to look inside
  // numbers, three are not.
  const cases: [string, number[]][] = [
    // A whole name comes first, then beginnings of words, then letters inside them.
    ['omar', [2, 3, 1]],
    ['mar', [2, 3, 1]],
    ['OMAR  tazi', [3, 2]],
    ['ghita omar', [3]],
    ['eleonore', [2]],
    ['احمد', [4]],
    ['احمد الادريسي', [4]],
    ['fatima zahra', [4]],
    ['... !', []],
    ['zzz', []],
    ['06 12-34.56.78', [1]],
    ['+212 (0)6 12 34 56 78', [1]],
    ['٠٦١٢٣٤٥٦٧٨', [1]],
    ['6123', [3, 1]],
    ['612', []],
  ]
  // The query stands on both sides so that a failing case shows which one it was.
  for (const [query, ids] of cases)
    expect([query, await found(centre, query)]).toEqual([query, ids])

  // What was saved since the last search is found by its new name alone.
  await centre.write('people.saveFamily', { ...family, id: 1, name: 'Zineb Kettani' })
  await centre.write('people.saveStudent', { ...student, payerId: 4, name: 'Omar' })
  // Family 4 now has a student called exactly Omar and joins family 2 ahead of Omar Tazi. Family 1
  // is gone, because Omari was its only match.
  expect(await found(centre, 'omar')).toEqual([4, 2, 3])
})

// Unlike the search, part of a name isn't enough here.
test('a person about to be saved is compared with whole names and whole numbers', async () => {
  const centre = await fourFamilies()
  const similar = async (name: string, nameAlt: string | null, phone: string | null) => {
    const { payers, students } = await centre.call('people.findSimilar', { name, nameAlt, phone })
    return [payers, students].map((people) => people.map(({ id }) => id))
  }
  // Only the student Omar of family 2 matches; the payer Omar Tazi doesn't.
  expect(await similar('OMAR', null, null)).toEqual([[], [2]])
  expect(await similar('احمد الادريسي', 'Hamid', null)).toEqual([[4], []])
  // Either name may match either script's field, and the phone counts by itself: payer 4 is found
  // by name, payer 1 by the number, written with 00 instead of +.
  expect(await similar('Hamid', 'ahmed idrissi', '00212612345678')).toEqual([[1, 4], []])
  // A name without letters has an empty key, which must not match the many people who have no
  // second name.
  expect(await similar('?', null, null)).toEqual([[], []])
})
