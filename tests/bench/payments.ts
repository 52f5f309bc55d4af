import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { type NodeSqliteDb, openDb } from '../../src/data/db/adapter.ts'
import { MODULES } from '../../src/data/modules.ts'
import { Service } from '../../src/data/service.ts'
import { growCentre, noonOf, TODAY } from './centre.ts'
import { millisecondsLater, print } from './figures.ts'

const PAYMENTS = 30

/** What a family waits for at the desk, in a young centre and in one of ten years. */
export async function measurePayments(): Promise<void> {
  for (const size of [
    { years: 1, students: 240 },
    { years: 10, students: 2000 },
  ]) {
    const root = mkdtempSync(join(tmpdir(), 'bench-'))
    try {
      await measure(root, size)
    } finally {
      rmSync(root, { recursive: true })
    }
  }
}

async function measure(root: string, size: { years: number; students: number }): Promise<void> {
  const paths = {
    root,
    dataDir: join(root, 'data'),
    dropDir: join(root, 'drop'),
    vaultDir: join(root, 'vault'),
    statusDir: join(root, 'status'),
    licenceDir: join(root, 'licence'),
  }
  growCentre(paths, size)
  const service = new Service(MODULES, {
    paths,
    appVersion: '1.0.0',
    build: 'bench',
    shipped: false,
    createFolders: true,
    collectInProcess: true,
    clock: { nowMs: () => noonOf(TODAY) },
    onEvent: () => {},
  })
  service.setSession({ user: { id: 2, name: 'Nadia', role: 'secretary' }, locked: false })
  const bare = openDb(join(root, 'bare.db'), { exclusive: true })
  bare.exec('CREATE TABLE t (n INTEGER PRIMARY KEY, text TEXT NOT NULL) STRICT')
  try {
    const owed = monthsOwed(service.db)
    const { receipts } = service.db.get<{ receipts: number }>(
      'SELECT count(*) AS receipts FROM receipt',
    )!
    print(`a payment, with ${receipts} before it`, 'ms', {
      taken: await millisecondsLater((n) => pay(service, n, owed[n]!), PAYMENTS),
      floor: await millisecondsLater(
        async () => bare.transaction(() => bare.run('INSERT INTO t (text) VALUES (?)', ['x'])),
        PAYMENTS,
      ),
      of: 'one row inserted in a bare table with the same settings',
    })
  } finally {
    bare.close()
    service.close()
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

async function pay(service: Service, n: number, { payerId, dueId }: Owed): Promise<void> {
  const payment = { payerId, dueIds: [dueId], paper: null, clientId: `bench-payment-${n}` }
  const result = await service.handle('pay.create', payment)
  if (!result.ok) throw new Error(`A payment was refused: ${result.error.code}`)
}
