/*
 * Brings the texts of both languages together, one object per language with the same namespaces.
 * Each pair of modules exports the same name, hence the Ar and Fr endings given on import. From
 * here i18n.ts hands both objects to i18next, the French one after its spaces are made
 * non-breaking. It also takes the type of the French object as the type of the resources, so a key
 * has to exist in French before typed code can use it. A new namespace needs a module in each
 * language and an entry in both objects.
 */
import { attention as attentionAr } from './ar/attention.ts'
import { auth as authAr } from './ar/auth.ts'
import { backups as backupsAr } from './ar/backups.ts'
import { cash as cashAr } from './ar/cash.ts'
import { catalogue as catalogueAr } from './ar/catalogue.ts'
import { common as commonAr } from './ar/common.ts'
import { errors as errorsAr } from './ar/errors.ts'
import { followup as followupAr } from './ar/follow-up.ts'
import { health as healthAr } from './ar/health.ts'
import { imports as importsAr } from './ar/import.ts'
import { payments as paymentsAr } from './ar/payments.ts'
import { people as peopleAr } from './ar/people.ts'
import { print as printAr } from './ar/print.ts'
import { reports as reportsAr } from './ar/reports.ts'
import { settings as settingsAr } from './ar/settings.ts'
import { setup as setupAr } from './ar/setup.ts'
import { shell as shellAr } from './ar/shell.ts'
import { teachers as teachersAr } from './ar/teachers.ts'
import { attention as attentionFr } from './fr/attention.ts'
import { auth as authFr } from './fr/auth.ts'
import { backups as backupsFr } from './fr/backups.ts'
import { cash as cashFr } from './fr/cash.ts'
import { catalogue as catalogueFr } from './fr/catalogue.ts'
import { common as commonFr } from './fr/common.ts'
import { errors as errorsFr } from './fr/errors.ts'
import { followup as followupFr } from './fr/follow-up.ts'
import { health as healthFr } from './fr/health.ts'
import { imports as importsFr } from './fr/import.ts'
import { payments as paymentsFr } from './fr/payments.ts'
import { people as peopleFr } from './fr/people.ts'
import { print as printFr } from './fr/print.ts'
import { reports as reportsFr } from './fr/reports.ts'
import { settings as settingsFr } from './fr/settings.ts'
import { setup as setupFr } from './fr/setup.ts'
import { shell as shellFr } from './fr/shell.ts'
import { teachers as teachersFr } from './fr/teachers.ts'

/** Every text of the window, by namespace. The French ones are the master. */
export const french = {
  common: commonFr,
  errors: errorsFr,
  shell: shellFr,
  auth: authFr,
  setup: setupFr,
  catalogue: catalogueFr,
  people: peopleFr,
  payments: paymentsFr,
  followup: followupFr,
  cash: cashFr,
  teachers: teachersFr,
  reports: reportsFr,
  print: printFr,
  settings: settingsFr,
  backups: backupsFr,
  health: healthFr,
  import: importsFr,
  attention: attentionFr,
}

/**
 * The type demands every French namespace and refuses unknown ones, but says nothing of the keys
 * inside, since object accepts whatever is there. It cannot ask for the exact French type: the
 * French texts are literal types, and Arabic has plural forms that French lacks. Missing keys and
 * differing places are therefore found by texts.test.ts and not by the type check.
 */
export const arabic: Record<keyof typeof french, object> = {
  common: commonAr,
  errors: errorsAr,
  shell: shellAr,
  auth: authAr,
  setup: setupAr,
  catalogue: catalogueAr,
  people: peopleAr,
  payments: paymentsAr,
  followup: followupAr,
  cash: cashAr,
  teachers: teachersAr,
  reports: reportsAr,
  print: printAr,
  settings: settingsAr,
  backups: backupsAr,
  health: healthAr,
  import: importsAr,
  attention: attentionAr,
}
