/*
 * Fills a desk with a believable centre through the same channels that the program uses, in French
 * or in Arabic. The order counts: a started centre is filled first, then late families and lessons
 * are added, and the day at the desk comes last. The later steps name offers, groups and teachers
 * by the ids 1 and 2, so they rest on the order in which the catalogue is filled. Dates are
 * reckoned back from the desk's own business date, so the ages of debts and lessons don't depend
 * on the day of the run.
 */
import { addDays, weekdayOf } from '../../src/shared/dates.ts'
import { addMonths } from '../../src/shared/periods.ts'
import type { Role } from '../../src/shared/types/access.ts'
import type { Sent } from '../../src/shared/types/channels.ts'
import type { Language } from '../../src/shared/types/limits.ts'
import type { Desk } from './desk.ts'

/** What somebody at the desk typed in French or in Arabic. */
const WORDS = {
  fr: {
    groups: ['Groupe A', 'Groupe B', 'Groupe C'],
    rooms: ['Salle 1', 'Salle 2', 'Salle 3'],
    teachers: ['M. Tazi', 'Mme Lahlou', 'M. Chraïbi'],
  },
  ar: {
    groups: ['الفوج أ', 'الفوج ب', 'الفوج ج'],
    rooms: ['القاعة 1', 'القاعة 2', 'القاعة 3'],
    teachers: ['ذ. التازي', 'ذة. لحلو', 'ذ. الشرايبي'],
  },
}
/**
 * French first, then Arabic: `named` takes the pairs apart by position.
 */
const PEOPLE = {
  parent: ['Karima Bennani', 'كريمة بناني'],
  son: ['Yassine Bennani', 'ياسين بناني'],
  daughter: ['Salma Bennani', 'سلمى بناني'],
} as const

/** Of everybody who logs in. */
export const PASSWORD = 'atlas 1998'

/** A new centre, with its admin at the desk and the recovery code on paper. */
export async function startCentre(desk: Desk, admin = 'Hind Berrada'): Promise<void> {
  await desk.write('setup.createAdmin', { name: admin, password: PASSWORD })
  await desk.call('setup.confirmRecoverySheet', {})
}

/** Gives a centre, in which the admin is logged in, its catalogue and a family that pays late. */
export async function fillCentre(desk: Desk, language: Language): Promise<void> {
  const { bizDate: today } = await desk.call('app.status', {})
  // Prices, the pack's fee and teachers hold from 200 days back, well before the earliest
  // enrolment, which is 75 days old.
  const back = (days: number) => addDays(today, -days)
  const words = WORDS[language]
  // What a new entry of the catalogue has in common: no id yet, and not archived.
  const current = { id: null, archived: false }

  const addOffer = async (
    nameFr: string,
    nameAr: string,
    amountC: number,
    items: number[] = [],
  ) => {
    // An offer made of other offers is a pack, so those offers must be saved before it.
    const kind = items.length > 0 ? ('pack' as const) : ('subject' as const)
    const content = { ...current, categoryId: 1, kind, nameFr, nameAr, items, chooseN: null }
    // The answer brings the whole list, and the new offer is taken to be its last. The same holds
    // for groups, teachers, reasons and students here: a list in another order would give the
    // wrong id.
    const offerId = (await desk.write('catalogue.saveOffer', content)).offers.at(-1)!.id
    await desk.write('catalogue.setOfferPrice', { offerId, validFrom: back(200), amountC })
    return offerId
  }
  // `at` picks the group's name, its room and its teacher together, so it has to stay within the
  // three words of each list.
  const addGroup = async (offerId: number, at: number, weekdays: number[], hour: number) => {
    // Each weekday gets the same 90 minutes: hour 18 gives 1110 to 1200, which is 18:30 to 20:00.
    const slots = weekdays.map((weekday) => ({
      weekday,
      startMin: hour * 60 + 30,
      endMin: (hour + 2) * 60,
    }))
    const content = { ...current, offerId, name: words.groups[at]!, room: words.rooms[at]!, slots }
    const groupId = (await desk.write('catalogue.saveGroup', content)).groups.at(-1)!.id
    const teacher = { ...current, name: words.teachers[at]!, phone: null }
    const teacherId = (await desk.write('catalogue.saveTeacher', teacher)).teachers.at(-1)!.id
    await desk.write('catalogue.setGroupTeacher', { groupId, teacherId, validFrom: back(200) })
    return groupId
  }
  // The name in the centre's language comes first and the other becomes the alternative.
  const named = ([fr, ar]: readonly [string, string]) =>
    language === 'fr' ? { name: fr, nameAlt: ar } : { name: ar, nameAlt: fr }

  await desk.write('settings.setRegistrationFee', { yearStartMonth: 9 })
  await desk.write('settings.setGraceDays', { days: 10 })
  await desk.write('catalogue.saveCategory', { ...current, nameFr: 'Lycée', nameAr: 'الثانوي' })
  // Maths has to stay the first offer and its group the first group: `addLateFamilies` enrols in
  // offer 1 and group 1.
  const maths = await addOffer('Mathématiques 2e bac', 'الرياضيات الثانية باكالوريا', 350_00)
  const physics = await addOffer('Physique-chimie 2e bac', 'الفيزياء الثانية باكالوريا', 300_00)
  const french = await addOffer('Français', 'الفرنسية', 300_00)
  // The two subjects cost 350 and 300 apart, 650 together, and 600 as a pack.
  const pack = await addOffer('Pack 2 matières', 'باقة مادتين', 600_00, [maths, french])
  await desk.write('catalogue.setOfferFee', {
    offerId: pack,
    validFrom: back(200),
    amountC: 200_00,
  })
  const inMaths = await addGroup(maths, 0, [2, 6], 18)
  const inPhysics = await addGroup(physics, 1, [5], 18)
  const inFrench = await addGroup(french, 2, [3], 16)
  // The reason's id is taken from this answer, because the answers in the loop below would end
  // with a reason for receipts.
  const { reasons } = await desk.write('catalogue.saveReason', {
    ...current,
    use: 'price',
    labelFr: 'Fratrie',
    labelAr: 'إخوة',
    suggestC: 100_00,
    suggestBp: null,
  })
  for (const [labelFr, labelAr] of [
    ['Erreur de saisie', 'خطأ في الإدخال'],
    ['Élève parti', 'غادر التلميذ'],
  ] as const) {
    const reason = { ...current, use: 'receipt' as const, labelFr, labelAr }
    await desk.write('catalogue.saveReason', { ...reason, suggestC: null, suggestBp: null })
  }

  const phones = { phone1: '0612345678', phone2: '0698765432' }
  const parent = { id: null, ...named(PEOPLE.parent), ...phones }
  const payerId = (await desk.write('people.saveFamily', parent)).payer.id
  const addChild = async (names: readonly [string, string], phone: string | null) => {
    const content = { id: null, payerId, ...named(names), phone }
    return (await desk.write('people.saveStudent', content)).students.at(-1)!.id
  }
  // Begins the enrolment `days` before today. A reason goes with a price other than the offer's,
  // as for the daughter below.
  const enrol = (
    studentId: number,
    offerId: number,
    groupIds: number[],
    days: number,
    amountC: number,
    reasonId: number | null = null,
  ) => {
    const startDate = back(days)
    const content = { studentId, offerId, groupIds, startDate, amountC, reasonId }
    return desk.write('enrolment.create', content)
  }
  const son = await addChild(PEOPLE.son, '0655443322')
  const daughter = await addChild(PEOPLE.daughter, null)
  await enrol(son, maths, [inMaths], 65, 350_00)
  await enrol(son, physics, [inPhysics], 7, 300_00)
  // The pack's 600 less the 100 that the reason suggests makes 500.
  await enrol(daughter, pack, [inMaths, inFrench], 42, 500_00, reasons.at(-1)!.id)

  const { students } = await desk.call('dues.ofPayer', { payerId })
  // Expects the son, saved first, to be listed first. The daughter has maths only within her pack,
  // so the search would find nothing for her and the next step would throw.
  const first = students[0]!.enrolments.find(({ offerId }) => offerId === maths)!.dues[0]!
  // One due is paid and the others stay open, which gives the family both a receipt and a debt.
  await desk.write('pay.create', { payerId, dueIds: [first.id], paper: null })
}

type Names = readonly [string, string]
interface LateFamily {
  /** Null for an adult who pays for themself. */
  parent: Names | null
  student: Names
  /** How long ago the lessons began. */
  days: number
  /**
   * The fields left out are filled in when the contact is written, as they depend on the family
   * and on today.
   */
  contact?: Omit<Sent<'followUp.note'>, 'payerId' | 'clientId' | 'promisedOn'>
  /** In how many days the family promised to pay. */
  promisedIn?: number
}

/**
 * The ages run from 15 to 75 days and the outcomes differ, so that the list of late payers shows
 * varied rows. The last family has not been contacted.
 */
const LATE_FAMILIES: LateFamily[] = [
  {
    parent: ['Abderrahim Mansouri', 'عبد الرحيم المنصوري'],
    student: ['Hiba Mansouri', 'هبة المنصوري'],
    days: 75,
    contact: { how: 'phone', outcome: 'promised' },
    promisedIn: 0,
  },
  {
    parent: null,
    student: ['Youssef Cherkaoui', 'يوسف الشرقاوي'],
    days: 44,
    contact: { how: 'phone', outcome: 'no_answer' },
  },
  {
    parent: ['Fatima-Zahra Aït Ali', 'فاطمة الزهراء أيت علي'],
    student: ['Anas Aït Ali', 'أنس أيت علي'],
    days: 40,
    contact: { how: 'phone', outcome: 'wrong_number' },
  },
  {
    parent: ['Mostafa Haddad', 'مصطفى الحداد'],
    student: ['Imane Haddad', 'إيمان الحداد'],
    days: 24,
    contact: { how: 'whatsapp', outcome: 'reminder_sent' },
  },
  {
    parent: ['Souad Kabbaj', 'سعاد القباج'],
    student: ['Omar Kabbaj', 'عمر القباج'],
    days: 15,
  },
]

/** Gives the same centre more families that pay late, some of them called before. */
export async function addLateFamilies(desk: Desk, language: Language): Promise<void> {
  const { bizDate: today } = await desk.call('app.status', {})
  const named = ([fr, ar]: Names) =>
    language === 'fr' ? { name: fr, nameAlt: ar } : { name: ar, nameAlt: fr }
  for (const { parent, student, days, contact, promisedIn } of LATE_FAMILIES) {
    const phones = { phone1: '0661234567', phone2: null }
    // Holds the whole answer and not an id. For an adult without a parent it stays null, and null
    // is what the student is then saved with.
    const payerId =
      parent && (await desk.write('people.saveFamily', { id: null, ...named(parent), ...phones }))
    const family = await desk.write('people.saveStudent', {
      id: null,
      payerId: payerId && payerId.payer.id,
      ...named(student),
      phone: null,
    })
    // The payer is new, so the student just saved is the only one and stands first.
    await desk.write('enrolment.create', {
      studentId: family.students[0]!.id,
      offerId: 1,
      groupIds: [1],
      startDate: addDays(today, -days),
      amountC: 350_00,
      reasonId: null,
    })
    if (!contact) continue
    // Compared with undefined because 0 is a real promise: it means today, and a plain truth test
    // would lose it.
    const promisedOn = promisedIn === undefined ? null : addDays(today, promisedIn)
    await desk.write('followUp.note', { payerId: family.payer.id, ...contact, promisedOn })
  }
}

/** Gives the same centre lessons of this month and the last, and agrees on the pay of two teachers. */
export async function addLessons(desk: Desk): Promise<void> {
  const { bizDate: today } = await desk.call('app.status', {})
  // The first day of the month before: any day in March gives 1 February.
  const lastMonth = addMonths(`${today.slice(0, 7)}-01`, -1)
  const since = { validFrom: lastMonth }
  // The mode decides which figure is given: a percentage fills `rateBp`, an hourly pay fills
  // `amountC`, and the other is null.
  await desk.write('teachers.setTerm', {
    ...since,
    teacherId: 1,
    groupId: 1,
    mode: 'percent',
    rateBp: 4000,
    amountC: null,
  })
  await desk.write('teachers.setTerm', {
    ...since,
    teacherId: 2,
    groupId: 2,
    mode: 'per_hour',
    rateBp: null,
    amountC: 120_00,
  })

  // Minutes 1110 to 1200 are 18:30 to 20:00, the hours that `fillCentre` plans for groups 1 and 2.
  const hold = (groupId: number, heldOn: string) =>
    desk.write('sessions.record', { groupId, heldOn, startMin: 1110, endMin: 1200 })
  // Counted from the first, these are the 4th, 11th, 18th and 25th: one weekday, and inside even
  // the shortest month.
  for (const day of [3, 10, 17, 24]) await hold(2, addDays(lastMonth, day))
  // Even on 1 March this is 27 February at the latest slot back, so it never falls on the 25th
  // recorded above.
  await hold(2, addDays(today, -2))
  await hold(1, addDays(today, -4))
  await hold(1, addDays(today, -1))
  // Recorded like the others first, because cancelling needs the id of a recorded lesson.
  const { id: sessionId } = await hold(1, addDays(today, -3))
  await desk.write('sessions.cancel', { sessionId, reasonId: null })
  await desk.write('teacherPay.advance', { teacherId: 2, amountC: 200_00 })
}

/**
 * A day at the desk, as the secretary leaves it: one lesson noted of those that the timetable plans,
 * a payment taken and cancelled, money spent. She is logged in afterwards.
 */
export async function spendDay(desk: Desk): Promise<void> {
  const { bizDate: today } = await desk.call('app.status', {})
  const { groups } = await desk.call('catalogue.get', {})
  for (const [at, { id, offerId, name, room, archived }] of groups.entries()) {
    // Today's lessons follow one another: the first group has 14:30 to 16:00, the second 16:30 to
    // 18:00, the third 18:30 to 20:00. The old slots are replaced, so there is a timetable
    // whatever weekday it is.
    const startMin = (14 + 2 * at) * 60 + 30
    const slots = [{ weekday: weekdayOf(today), startMin, endMin: startMin + 90 }]
    await desk.write('catalogue.saveGroup', { id, offerId, name, room, archived, slots })
  }
  const kind = { id: null, labelFr: 'Fournitures', labelAr: 'لوازم', archived: false }
  const { expenseKinds, reasons } = await desk.write('catalogue.saveExpenseKind', kind)
  // The expense at the end, 450, is above this limit on purpose of the picture: the secretary
  // spends more than 400.
  await desk.write('settings.setExpenseLimit', { amountC: 400_00 })

  await logIn(desk, 'secretary')
  // The same times as the first group's slot above, so this lesson is one of those planned.
  const lesson = { groupId: groups[0]!.id, heldOn: today, startMin: 14 * 60 + 30, endMin: 16 * 60 }
  await desk.write('sessions.record', lesson)
  const { late } = await desk.call('dues.unpaid', {})
  // At most two families pay, and those with a promise are passed over.
  for (const { payer } of late.filter(({ promisedOn }) => !promisedOn).slice(0, 2)) {
    const { students } = await desk.call('dues.ofPayer', { payerId: payer.id })
    const due = students[0]!.enrolments[0]!.dues.find(({ status }) => status === 'open')!
    await desk.write('pay.create', { payerId: payer.id, dueIds: [due.id], paper: null })
  }
  const { movements } = await desk.call('cash.today', {})
  // Takes the latest receipt in the list, so when two families paid, the other payment stands. It
  // needs at least one receipt today.
  const receiptId = movements.findLast(({ kind: what }) => what === 'receipt')!.receiptId!
  const reasonId = reasons.find(({ use }) => use === 'receipt')!.id
  await desk.write('receipt.reverse', { receiptId, reasonId })
  const expenseKindId = expenseKinds[0]!.id
  await desk.write('cash.expense', { expenseKindId, amountC: 450_00 })
}

/** The other person sits down at the desk. */
export async function logIn(desk: Desk, role: Role): Promise<void> {
  // The role must already have an account with `PASSWORD`: `startCentre` creates the admin alone,
  // and the secretary has to be added before `spendDay`. A missing one throws when the desk is
  // already logged out.
  const { users } = await desk.call('app.status', {})
  await desk.call('auth.logout', {})
  const userId = users.find((user) => user.role === role)!.id
  await desk.call('auth.login', { userId, password: PASSWORD })
}
