import { randomUUID } from 'node:crypto'

import type { Result } from '../../src/shared/errors.ts'
import type { Answer, ChannelName, Sent } from '../../src/shared/types/channels.ts'

/** Asks a program that runs on the real clock; a refusal fails the test. */
export type Ask = <Name extends ChannelName>(
  channel: Name,
  input: Sent<Name>,
) => Promise<Answer<Name>>

export const askingThrough =
  (send: (channel: ChannelName, input: unknown) => Promise<Result>): Ask =>
  async (channel, input) => {
    const result = await send(channel, input)
    if (!result.ok) throw new Error(`${channel}: ${JSON.stringify(result.error)}`)
    return result.data as never
  }

export const fresh = () => ({ clientId: randomUUID() })

export const OWNER = { name: 'Hind Berrada', password: 'atlas 1998' }

/** Leaves the owner logged in. */
export async function setUpCentre(ask: Ask): Promise<void> {
  await ask('setup.createAdmin', { ...OWNER, ...fresh() })
  await ask('setup.confirmRecoverySheet', {})
  const unknown = { address: null, phone: null, ice: null, if: null, rc: null, patente: null }
  await ask('settings.setCentre', { name: 'Centre Atlas', ...unknown, ...fresh() })
  await ask('cash.start', { openingC: 0, ...fresh() })
}

/** An adult starts a course today and pays for it; answers the receipt's id. */
export async function takePayment(ask: Ask): Promise<number> {
  const { today } = await ask('cash.status', {})
  const item = () => ({ id: null, archived: false, ...fresh() })
  const course = { kind: 'course', nameFr: 'Stage', nameAr: null, chooseN: null } as const
  const price = { offerId: 1, amountC: 1000_00 }
  const adult = { id: null, payerId: null, name: 'Yasmine', nameAlt: null, phone: null }
  const enrolment = { studentId: 1, startDate: today, groupIds: [1], reasonId: null }

  await ask('catalogue.saveCategory', { ...item(), nameFr: 'Lycée', nameAr: null })
  await ask('catalogue.saveOffer', { ...item(), ...course, categoryId: 1, items: [] })
  await ask('catalogue.setOfferPrice', { ...price, validFrom: today, ...fresh() })
  await ask('catalogue.saveGroup', { ...item(), offerId: 1, name: 'Soir', room: null, slots: [] })
  await ask('people.saveStudent', { ...adult, ...fresh() })
  await ask('enrolment.create', { ...enrolment, ...price, ...fresh() })
  const receipt = await ask('pay.create', { payerId: 1, dueIds: [1], paper: null, ...fresh() })
  return receipt.id
}
