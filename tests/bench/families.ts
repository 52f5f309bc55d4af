import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { MODULES } from '../../src/data/modules.ts'
import { Service } from '../../src/data/service.ts'
import type { ChannelTo, Sent } from '../../src/shared/types/channels.ts'
import { growCentre, noonOf, TODAY } from './centre.ts'
import { millisecondsLater, print } from './figures.ts'

const RUNS = 30

/** What the desk waits for all day, after ten years of records and, beside it, after one. */
export async function measureFamilies(): Promise<void> {
  const afterOne = await answersOf({ years: 1, students: 2000 })
  const afterTen = await answersOf({ years: 10, students: 2000 })
  for (const [what, taken] of afterTen) {
    print(`${what} after ten years`, 'ms', { taken, floor: afterOne.get(what)!, of: 'after one' })
  }
}

async function answersOf(size: { years: number; students: number }): Promise<Map<string, number>> {
  const root = mkdtempSync(join(tmpdir(), 'bench-'))
  const paths = {
    root,
    dataDir: join(root, 'data'),
    dropDir: join(root, 'drop'),
    vaultDir: join(root, 'vault'),
    statusDir: join(root, 'status'),
    licenceDir: join(root, 'licence'),
  }
  try {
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
    const answers = await measure(service)
    service.close()
    return answers
  } finally {
    rmSync(root, { recursive: true })
  }
}

async function measure(service: Service): Promise<Map<string, number>> {
  const median = (run: (index: number) => Promise<unknown>) => millisecondsLater(run, RUNS)
  // Those who have been here longest, each with a subject that they never took.
  const present = service.db.all<{ payerId: number; studentId: number; offerId: number }>(
    `SELECT payer_id AS payerId, student.id AS studentId,
       (SELECT min(id) FROM offer
        WHERE id NOT IN (SELECT offer_id FROM enrolment WHERE student_id = student.id)) AS offerId
     FROM enrolment
     JOIN student ON student.id = student_id
     GROUP BY student.id
     HAVING offerId IS NOT NULL
       AND max(enrolment.id) > (SELECT max(id) - 2000 FROM enrolment)
     ORDER BY count(*) DESC
     LIMIT ?`,
    [RUNS],
  )
  const ask = async <Name extends ChannelTo<'data'>>(name: Name, input: Sent<Name>) => {
    const result = await service.handle(name, input)
    if (!result.ok) throw new Error(`${name} was refused: ${result.error.code}`)
  }
  const payer = (n: number) => ({ payerId: present[n]!.payerId })
  const enrolment = (n: number) => {
    const { studentId, offerId } = present[n]!
    const groupIds = [1 + (offerId - 1) * 12]
    const price = { amountC: 300_00, reasonId: null }
    return { studentId, offerId, startDate: TODAY, groupIds, ...price, clientId: `bench-new-${n}` }
  }
  return new Map([
    ['a search by name', await median(() => ask('people.search', { query: 'salma tazi' }))],
    ['a family’s page', await median((n) => ask('people.getFamily', payer(n)))],
    ['a family’s dues', await median((n) => ask('dues.ofPayer', payer(n)))],
    ['the unpaid list', await median(() => ask('dues.unpaid', {}))],
    ['a new enrolment', await median((n) => ask('enrolment.create', enrolment(n)))],
  ])
}
