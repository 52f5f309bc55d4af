import type { DataModule } from '../module.ts'
import { familyStatement } from './family-statement.ts'
import { monthReport } from './month-report.ts'

/** What the month and a family's account add up to. */
export const reportsModule = {
  name: 'reports',
  handlers: {
    'reports.month': ({ month }, ctx) => monthReport(ctx, month),
    'reports.familyStatement': ({ payerId }, ctx) => familyStatement(ctx, payerId),
  },
} satisfies DataModule
