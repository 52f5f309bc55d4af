// Loaded into a data process of a test, before the program.
import { quietBackups } from '../src/data/backup/testing-quiet.ts'
import type { DataModule } from '../src/data/module.ts'
import { MODULES } from '../src/data/modules.ts'

const modules = MODULES as DataModule[]
modules.push(quietBackups, {
  name: 'light passwords',
  handlers: {},
  // Their real cost, a second for each new centre, is the accounts' to test.
  onOpen: (ctx) => void ctx.state('auth.hashCost', () => 2),
})
