// Loaded into a data process of a test, before the program.
import { quietBackups } from '../src/data/backup/testing-quiet.ts'
import type { DataModule } from '../src/data/module.ts'
import { MODULES } from '../src/data/modules.ts'

const modules = MODULES as DataModule[]
modules.push(quietBackups)
