/*
 * Checks how `itemsOf` joins the starters with what was on screen and drops the names that exist,
 * and which French names `addedRule` refuses.
 */
import { expect, test } from 'vitest'

import { addedItem, addedRule, itemsOf } from './starters.ts'

const name = (labelFr: string) => ({ labelFr, labelAr: null })

test('a starter list leaves out the names that exist, and keeps its ticks and added names', () => {
  const [absence, stopped, mistake] = itemsOf('reasonsDue', [])
  const unticked = { ...stopped!, ticked: false }
  const moved = addedItem(name('Déménagement'))
  const onScreen = [absence!, unticked, mistake!, moved]

  expect(itemsOf('reasonsDue', [], onScreen)).toEqual(onScreen)
  // Neither the capitals nor the blank at the end keep this name from removing the first starter.
  expect(itemsOf('reasonsDue', [name('LONGUE ABSENCE ')], onScreen)).toEqual([
    unticked,
    mistake,
    moved,
  ])
  expect(itemsOf('reasonsDue', [name('déménagement')], onScreen)).toEqual(onScreen.slice(0, 3))
})

test.for([
  [' ', 'required'],
  ['é'.repeat(81), 'tooLong'],
  ['Deux\nlignes', 'invalid'],
  [' déménagement', 'invalid'],
  ['Demenagement', undefined],
])('adding the name "%s" gives the error %s', ([labelFr, problem]) => {
  // A name that passes has no issues, so the row with `undefined` expects success: without its
  // accents the name is another one.
  const added = addedRule([name('Déménagement')]).safeParse({ labelFr, labelAr: '' })
  expect(added.error?.issues[0]?.message).toBe(problem)
})
