import { join } from 'node:path'

import { type NodeSqliteDb, openDb } from '../../src/data/db/adapter.ts'
import { millisecondsLater, print } from './figures.ts'
import { inCentre, type MeasuredCentre } from './measured-centre.ts'

const PAYMENTS = 30

/** What a family waits for at the desk, in a young centre and in one of ten years. */
export async function measurePayments(): Promise<void> {
  for (const size of [
    { years: 1, students: 240 },
    { years: 10, students: 2000 },
  ]) {
    await inCentre(size, 'secretary', measure)
  }
}

async function measure(centre: MeasuredCentre): Promise<void> {
  const { db, paths } = centre.service
  const bare = openDb(join(paths.root, 'bare.db'), { exclusive: true })
  bare.exec('CREATE TABLE t (n INTEGER PRIMARY KEY, text TEXT NOT NULL) STRICT')
  try {
    const owed = monthsOwed(db)
    const { receipts } = db.get<{ receipts: number }>('SELECT count(*) AS receipts FROM receipt')!
    print(`a payment, with ${receipts} before it`, 'ms', {
      taken: await millisecondsLater((n) => pay(centre, n, owed[n]!), PAYMENTS),
      floor: await millisecondsLater(
        async () => bare.transaction(() => bare.run('INSERT INTO t (text) VALUES (?)', ['x'])),
        PAYMENTS,
      ),
      of: 'one row inserted in a bare table with the same settings',
    })
  } finally {
    bare.close()
  }
}

interface Owed {
  payerId: number
  dueId: number
}

/** The oldest unpaid month of some enrolments, each of which may be paid without another. */
const monthsOwed = (db: NodeSqliteDb) =>
  db.all<Owed>(
    `SELECT student.payer_id AS payerId, min(due.id) AS dueId
     FROM due
     JOIN enrolment ON enrolment.id = due.enrolment_id
     JOIN student ON student.id = enrolment.student_id
     WHERE due.id NOT IN (SELECT due_id FROM receipt_line)
     GROUP BY enrolment.id
     LIMIT ?`,
    [PAYMENTS],
  )

const pay = (centre: MeasuredCentre, n: number, { payerId, dueId }: Owed) =>
  centre.ask('pay.create', {
    payerId,
    dueIds: [dueId],
    paper: null,
    clientId: `bench-payment-${n}`,
  })
