/*
 * Gathers the modules into one ordered list and has the compiler prove that together they handle
 * every data channel. The list stays "as const" so that the types below see the handlers each
 * module really declares; MODULES then offers it under the plain DataModule type.
 */
import type { ChannelTo } from '../shared/types/channels.ts'
import { authModule } from './accounts/accounts.ts'
import { attentionModule } from './attention/attention.ts'
import { backupModule } from './backup/backup.ts'
import { cashModule } from './cash/cash.ts'
import { catalogueModule } from './catalogue/catalogue.ts'
import { duesModule } from './dues/dues.ts'
import { enrolmentModule } from './enrolment/enrolment.ts'
import { followUpModule } from './follow-up/follow-up.ts'
import { coreModule } from './health/health.ts'
import { importModule } from './import/import.ts'
import type { DataModule } from './module.ts'
import { peopleModule } from './people/people.ts'
import { receiptsModule } from './receipts/receipts.ts'
import { reportsModule } from './reports/reports.ts'
import { teachersModule } from './teachers/teachers.ts'

/** In the order in which their hooks run and their alarms are told. */
const modules = [
  coreModule,
  authModule,
  backupModule,
  catalogueModule,
  peopleModule,
  enrolmentModule,
  duesModule,
  followUpModule,
  receiptsModule,
  cashModule,
  attentionModule,
  reportsModule,
  teachersModule,
  importModule,
] as const

/**
 * Runs over the union of modules one by one, so a single module with the handler is enough to
 * yield the name. An optional handler doesn't count.
 */
type Answered<Name, Module> = Module extends { handlers: Record<Name & string, unknown> }
  ? Name
  : never
/**
 * Each answered channel turns into never and drops out of the union. With none left, the Record
 * demands nothing and the list fits it.
 */
type Unanswered = {
  [Name in ChannelTo<'data'>]: Exclude<Name, Answered<Name, (typeof modules)[number]>>
}[ChannelTo<'data'>]

/** While a channel has no handler this doesn't compile, and the message names the channel. */
export const MODULES: readonly DataModule[] = modules satisfies Record<Unanswered, unknown>
