/*
 * These tests drive the follow-up handlers through a test centre: noting contacts, reading them
 * back for a payer, and building the reminder text. One family is set up per test, and the steps
 * build on each other, so their order matters. The second test goes from the default wording to
 * custom templates, then pays everything and moves the clock to see when the next month is asked
 * for.
 */
import { expect, test } from 'vitest'

import type { Language } from '../../shared/types/limits.ts'
import { arrive } from '../dues/testing.ts'
import { COURSE, MATHS } from '../enrolment/testing.ts'
import { newChild, newFamily, centreWithCash, openDueIds, pay } from '../receipts/testing.ts'
import { codeOf, newId } from '../testing.ts'

test('each contact with a family is kept, a promise for sixty days at most', async () => {
  const centre = await centreWithCash()
  const { payerId } = await newFamily(centre, MATHS)
  const promise = (promisedOn: string | null, outcome = 'promised' as const) =>
    codeOf(centre.write('followUp.note', { payerId, how: 'phone', outcome, promisedOn }))

  // Today is 15 September, so yesterday is refused and today is the first day allowed. Sixty days
  // on is 14 November: 15 to the end of September, 31 in October, 14 in November.
  expect(await promise('2026-09-14')).toBe('promise_out_of_range')
  expect(await promise('2026-09-15')).toBe('ok')
  expect(await promise('2026-11-14')).toBe('ok')
  expect(await promise('2026-11-15')).toBe('promise_out_of_range')
  expect(await promise(null)).toBe('invalid_input')

  centre.as('secretary')
  const refused = { payerId, how: 'in_person', outcome: 'refused', promisedOn: null } as const
  const request = { ...refused, clientId: newId() }
  // The request holds its own clientId so that the very same one can be sent twice. The repeat
  // below must answer the same three contacts, not add a fourth.
  const contacts = await centre.call('followUp.note', request)
  expect(contacts.map(({ outcome, promisedOn, by }) => [outcome, promisedOn, by])).toEqual([
    ['refused', null, { name: 'Nadia', role: 'secretary' }],
    ['promised', '2026-11-14', { name: 'Salma', role: 'admin' }],
    ['promised', '2026-09-15', { name: 'Salma', role: 'admin' }],
  ])
  expect(await centre.call('followUp.note', request)).toEqual(contacts)
  expect(await centre.call('followUp.ofPayer', { payerId })).toEqual(contacts)
  for (const unknown of [
    centre.call('followUp.ofPayer', { payerId: 99 }),
    centre.write('followUp.note', { ...refused, payerId: 99 }),
  ]) {
    expect(await codeOf(unknown)).toBe('not_found')
  }
})

test('the reminder asks in either language for what is owed, and for nothing else', async () => {
  const centre = await centreWithCash()
  const { payerId, studentId } = await newFamily(centre, MATHS)
  await newChild(centre, payerId, COURSE)
  // The first name is in Arabic script and the alternate in Latin, so French must pick the
  // alternate and Arabic the main one.
  const named = { id: studentId, payerId, name: 'ياسمين', nameAlt: 'Yasmine', phone: null }
  await centre.write('people.saveStudent', named)
  await centre.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  const fee = { offerId: MATHS, validFrom: '2026-09-01', amountC: 200_00 }
  await centre.write('catalogue.setOfferFee', fee)
  // Swaps the invisible direction marks for visible ones: < opens a name, [ opens left-to-right
  // digits, and > closes either.
  const inMarks = async (language: Language) => {
    const { text } = await centre.call('followUp.reminder', { payerId, language })
    return text.replaceAll('\u2068', '<').replaceAll('\u2066', '[').replaceAll('\u2069', '>')
  }

  // 300 + 200 + 1000 gives 1500. Both children read Yasmine in French, so the heading names her
  // once. No centre is set yet, which leaves its name and phone empty.
  expect(await inMarks('fr')).toBe(
    `Bonjour <Bennani>,
Sauf erreur de notre part, il reste à régler pour <Yasmine> :
• <Yasmine> – <Maths> : du 15/09/2026 au 14/10/2026, 300,00\u00a0DH
• <Yasmine> – Frais d’inscription 2026-2027, 200,00\u00a0DH
• <Yasmine> – <Stage>, 1\u00a0000,00\u00a0DH
Total : 1\u00a0500,00\u00a0DH.
Merci de passer au centre dès que possible. Pour toute question : .
Cordialement, `,
  )

  // A name with braces and $& must come out as typed: values are filled in by a function in a
  // single pass, so neither is interpreted.
  const details = { address: null, ice: null, if: null, rc: null, patente: null }
  const centreNamed = { ...details, name: '{mois} $& Atlas', phone: '+212612345678' }
  await centre.write('settings.setCentre', centreNamed)
  const ar = '{famille}|{eleves}|{montant}|{centre}|{telephone_centre}|{mois}'
  await centre.write('settings.setReminderTemplates', { fr: 'Merci {famille}', ar })
  expect(await inMarks('fr')).toBe('Merci <Bennani>')
  expect(await inMarks('ar')).toBe(
    [
      '<بناني>',
      '<ياسمين>، <Yasmine>',
      '[1\u00a0500,00>\u00a0درهم',
      '<{mois} $& Atlas>',
      '[06\u00a012\u00a034\u00a056\u00a078>',
      `• <ياسمين> – <Maths>: من [15/09/2026> إلى [14/10/2026>، [300,00>\u00a0درهم
• <ياسمين> – رسوم التسجيل [2026-2027>، [200,00>\u00a0درهم
• <Yasmine> – <Stage>، [1\u00a0000,00>\u00a0درهم`,
    ].join('|'),
  )

  await pay(centre, payerId, await openDueIds(centre, payerId))
  // The next month is only asked for from a week before it.
  await arrive(centre, '2026-10-07')
  // The next month starts on 15 October. The 7th is eight days before it, so nothing is listed
  // yet; the 8th is seven days before.
  const early = centre.call('followUp.reminder', { payerId, language: 'fr' })
  expect(await codeOf(early)).toBe('nothing_owed')
  centre.goTo('2026-10-08')
  expect(await inMarks('fr')).toBe('Merci <Bennani>')
})
