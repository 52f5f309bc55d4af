import { openCentre } from '../testing.ts'

const PRICES_C = [300_00, 300_00, 500_01]

/**
 * A centre that teaches two subjects at 300 DH a month, or both as a pack at 500,01 DH. Each has a
 * group of the same number, taught by the teacher of that number; a third teacher stands by.
 */
export async function teachingCentre(today: string) {
  const centre = openCentre({ today })
  const write = centre.write.bind(centre)

  const fresh = { id: null, archived: false }
  const validFrom = '2025-09-01'
  await write('catalogue.saveCategory', { ...fresh, nameFr: 'Soutien', nameAr: null })
  for (const [index, amountC] of PRICES_C.entries()) {
    const items = index === 2 ? [1, 2] : []
    const kind = index === 2 ? 'pack' : 'subject'
    const names = { nameFr: `Offre ${index + 1}`, nameAr: null }
    const offer = { ...fresh, ...names, categoryId: 1, kind, items, chooseN: null } as const
    await write('catalogue.saveOffer', offer)
    await write('catalogue.setOfferPrice', { offerId: index + 1, amountC, validFrom })
  }
  for (const name of ['Karim', 'Leila', 'Amine']) {
    await write('catalogue.saveTeacher', { ...fresh, name, phone: null })
  }
  for (const id of [1, 2]) {
    const name = `Groupe ${id}`
    await write('catalogue.saveGroup', { ...fresh, offerId: id, name, room: null, slots: [] })
    await write('catalogue.setGroupTeacher', { groupId: id, teacherId: id, validFrom })
  }
  for (const use of ['receipt', 'price'] as const) {
    const labels = { labelFr: 'Erreur', labelAr: null, suggestC: null, suggestBp: null }
    await write('catalogue.saveReason', { ...fresh, ...labels, use })
  }
  await write('cash.start', { openingC: 0 })

  return {
    centre,
    write,

    /** Time passes. Where nothing was written for long, somebody vouches for the date. */
    goTo: async (date: string) => {
      centre.goTo(date)
      await write('clock.confirm', { kind: 'gap' })
    },

    /** A new family, whose only child starts a subject or the pack. */
    enrol: async (offerId: number, groupIds: number[], startDate: string, amountC?: number) => {
      const person = { id: null, name: 'Yasmine', nameAlt: null }
      const phones = { phone1: null, phone2: null }
      const { payer } = await write('people.saveFamily', { ...person, ...phones })
      const child = { ...person, payerId: payer.id, phone: null }
      const { students } = await write('people.saveStudent', child)
      await write('enrolment.create', {
        studentId: students[0]!.id,
        offerId,
        groupIds,
        startDate,
        amountC: amountC ?? PRICES_C[offerId - 1]!,
        reasonId: amountC === undefined ? null : 2,
      })
      return payer.id
    },

    /** All that a family owes today, on one receipt. */
    pay: async (payerId: number) => {
      const { students } = await centre.call('dues.ofPayer', { payerId })
      const dues = students.flatMap((student) => [
        ...student.enrolments.flatMap((enrolment) => enrolment.dues),
        ...student.fees,
      ])
      const dueIds = dues.filter(({ status }) => status === 'open').map(({ id }) => id)
      return write('pay.create', { payerId, dueIds, paper: null })
    },

    /** What the rows of a month earned each teacher, by the teachers' ids. */
    earnedIn: async (month: string) => {
      const { teachers } = await centre.call('teacherPay.month', { month })
      return teachers.toSorted((a, b) => a.teacherId - b.teacherId).map(({ earnedC }) => earnedC)
    },
  }
}

export const NO_TERM = { groupId: null, mode: 'none', rateBp: null, amountC: null } as const
