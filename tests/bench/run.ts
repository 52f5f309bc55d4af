import { measureAttention } from './attention.ts'
import { measureBackup } from './backup.ts'
import { measureChain } from './chain.ts'
import { measureContract } from './contract.ts'
import { measureFamilies } from './families.ts'
import { measureImport } from './import.ts'
import { measurePayments } from './payments.ts'
import { measureScreens } from './screens.ts'
import { measureStart } from './start.ts'
import { measureWindow } from './window.ts'

const SUBJECTS: Partial<Record<string, () => void | Promise<void>>> = {
  start: measureStart,
  window: measureWindow,
  screens: measureScreens,
  contract: measureContract,
  payments: measurePayments,
  families: measureFamilies,
  attention: measureAttention,
  chain: measureChain,
  backup: measureBackup,
  import: measureImport,
}

/** All subjects, or those that are named: `npm run bench -- start backup`. */
const named = process.argv.slice(2)
for (const subject of named.length > 0 ? named : Object.keys(SUBJECTS)) {
  const measure = SUBJECTS[subject]
  if (!measure) throw new Error(`there is no "${subject}" to measure`)
  await measure()
}
