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
export const MODULES: readonly DataModule[] = [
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
]
