/*
 * Ties each channel name to the four arguments of `channel`: the word 'data' or 'main', an access
 * value, the rule for the input and the type of the answer. The input rules are strict objects, so
 * a key that the row does not name makes the request fail, and `nothing` accepts no key at all. A
 * nullable field must still be sent, as null when it has no value, unless `absentMeansNull` wraps
 * it. Every `settings.set…` row is typed to answer with the full Settings, so a caller need not
 * merge a partial reply.
 */
import * as z from 'zod'

import type {
  AppStatus,
  ChainCheck,
  DatedCentre,
  HealthReport,
  IssuedCode,
  Settings,
  UserSummary,
  WriteTestStatus,
} from '../../answers/core.ts'
import { ADMIN, answer, BOTH, channel } from '../access.ts'
import {
  ADDRESS_MAX,
  GRACE_DAYS_MAX,
  LOCK_MINUTES,
  LOGO_BASE64_MAX,
  RECEIPT_START_MAX,
} from '../limits.ts'
import {
  amountC,
  catalogueName,
  centreId,
  clientId,
  footerText,
  humanText,
  ice,
  id,
  nothing,
  password,
  personName,
  phone,
  printerSetting,
  reminderTemplate,
  strict,
  textOf,
  wholeNumber,
} from '../rules.ts'

/**
 * Shared by `auth.useRecoveryCode` and `auth.recoveryCodeMatches`, so that a text which one of
 * them accepts as a code is also accepted by the other. Just the length is checked, in UTF-16
 * units: an empty text and one of 65 units fail, 1 to 64 pass. Nothing is trimmed or changed in
 * case here, so spaces and small letters reach the handler as they were typed.
 * `print.recoverySheet` in files.ts writes the same bounds out for itself; when codes grow longer,
 * both places must change, or a code could be used but not printed.
 */
const code = textOf(1, 64)
/**
 * Turns a key that was left out into null, so a request without it still passes the strict object
 * and the handler meets a value or null, never undefined. The default steps in for undefined
 * alone: a missing `cnss` becomes null, null stays null, and any other value must satisfy the
 * wrapped rule. An empty text is therefore not taken for null; it fails, because `centreId` and
 * `footerText` both want at least one character. `rc` and `patente` go without this wrapper and
 * must be present. The handler cannot tell a missing key from a null one, so leaving a field out
 * means the same as sending null.
 */
const absentMeansNull = <Rule extends z.ZodType>(rule: Rule) => rule.nullable().default(null)

/** The program itself, its accounts, its settings and its health. */
export const appRows = {
  'app.status': channel('data', 'public', nothing, answer<AppStatus>()),
  'app.retryStart': channel('main', 'public', nothing, answer<{}>()),

  'setup.createAdmin': channel(
    'data',
    'public',
    strict({ name: personName, password, clientId }),
    answer<IssuedCode>(),
  ),
  'setup.reissueRecoveryCode': channel('data', ADMIN, strict({ clientId }), answer<IssuedCode>()),
  'setup.confirmRecoverySheet': channel('data', ADMIN, nothing, answer<{}>()),
  'setup.finish': channel('data', ADMIN, strict({ clientId }), answer<{}>()),

  'auth.login': channel(
    'data',
    'public',
    strict({ userId: wholeNumber(1, Number.MAX_SAFE_INTEGER), password }),
    answer<UserSummary>(),
  ),
  'auth.logout': channel('data', 'locked', nothing, answer<{}>()),
  'auth.unlock': channel('data', 'locked', strict({ password }), answer<{}>()),
  'auth.lockNow': channel('data', BOTH, nothing, answer<{}>()),
  'auth.changeOwnPassword': channel(
    'data',
    BOTH,
    strict({ currentPassword: password, newPassword: password, clientId }),
    answer<{}>(),
  ),
  'auth.createSecretary': channel(
    'data',
    ADMIN,
    strict({ name: personName, password, clientId }),
    answer<UserSummary>(),
  ),
  'auth.resetSecretaryPassword': channel(
    'data',
    ADMIN,
    strict({ newPassword: password, clientId }),
    answer<{}>(),
  ),
  'auth.useRecoveryCode': channel(
    'data',
    'public',
    strict({ code, newPassword: password, clientId }),
    answer<IssuedCode>(),
  ),
  'auth.recoveryCodeMatches': channel('data', ADMIN, strict({ code }), answer<{ ok: boolean }>()),

  'settings.get': channel('data', BOTH, nothing, answer<Settings>()),
  'settings.setLockMinutes': channel(
    'data',
    ADMIN,
    strict({ minutes: wholeNumber(LOCK_MINUTES.min, LOCK_MINUTES.max) }),
    answer<Settings>(),
  ),
  'settings.setPrint': channel(
    'data',
    'setup_or_admin',
    strict({ ticket: printerSetting.nullable(), office: printerSetting.nullable() }),
    answer<Settings>(),
  ),
  'settings.setCentre': channel(
    'data',
    ADMIN,
    strict({
      name: catalogueName,
      address: humanText(ADDRESS_MAX).nullable(),
      phone,
      ice,
      if: centreId,
      rc: centreId,
      patente: centreId,
      cnss: absentMeansNull(centreId),
      authorisation: absentMeansNull(centreId),
      footerFr: absentMeansNull(footerText),
      footerAr: absentMeansNull(footerText),
      clientId,
    }),
    answer<Settings>(),
  ),
  'settings.centreOf': channel(
    'data',
    BOTH,
    strict({ document: z.enum(['receipt', 'close']), id }),
    answer<DatedCentre>(),
  ),
  'settings.setReceiptStart': channel(
    'data',
    ADMIN,
    strict({
      year: wholeNumber(2000, 2099),
      lastNo: wholeNumber(1, RECEIPT_START_MAX),
      clientId,
    }),
    answer<Settings>(),
  ),
  'settings.setLogo': channel(
    'data',
    ADMIN,
    strict({
      png: textOf(1, LOGO_BASE64_MAX)
        .regex(/^[A-Za-z0-9+/]+={0,2}$/)
        .nullable(),
      clientId,
    }),
    answer<Settings>(),
  ),
  'settings.getLogo': channel('data', BOTH, nothing, answer<{ png: string | null }>()),
  'settings.setCalendarMonths': channel(
    'data',
    ADMIN,
    strict({ firstMonth: z.enum(['full', 'prorata']).nullable(), clientId }),
    answer<Settings>(),
  ),
  'settings.setRegistrationFee': channel(
    'data',
    ADMIN,
    strict({ yearStartMonth: wholeNumber(1, 12).nullable(), clientId }),
    answer<Settings>(),
  ),
  'settings.setPayAhead': channel(
    'data',
    ADMIN,
    strict({ months: wholeNumber(0, 12), clientId }),
    answer<Settings>(),
  ),
  'settings.setPaymentMethods': channel(
    'data',
    ADMIN,
    strict({ cheque: z.boolean(), transfer: z.boolean(), clientId }),
    answer<Settings>(),
  ),
  'settings.setGraceDays': channel(
    'data',
    ADMIN,
    strict({ days: wholeNumber(0, GRACE_DAYS_MAX), clientId }),
    answer<Settings>(),
  ),
  'settings.setReminderTemplates': channel(
    'data',
    ADMIN,
    strict({ fr: reminderTemplate, ar: reminderTemplate, clientId }),
    answer<Settings>(),
  ),
  'settings.setExpenseLimit': channel(
    'data',
    ADMIN,
    strict({ amountC: amountC.nullable(), clientId }),
    answer<Settings>(),
  ),
  'settings.setSupplier': channel(
    'data',
    ADMIN,
    strict({ name: personName.nullable(), phone, clientId }),
    answer<Settings>(),
  ),

  'health.report': channel('data', BOTH, nothing, answer<HealthReport>()),
  'health.writeTestStart': channel('data', ADMIN, nothing, answer<WriteTestStatus>()),
  'health.writeTestStop': channel('data', ADMIN, nothing, answer<WriteTestStatus>()),
  'health.writeTestStatus': channel('data', BOTH, nothing, answer<WriteTestStatus>()),
  'health.copyReport': channel('main', ADMIN, nothing, answer<{}>()),
  'chain.verify': channel('data', ADMIN, nothing, answer<ChainCheck>()),
  'clock.confirm': channel(
    'data',
    BOTH,
    strict({ kind: z.enum(['behind', 'gap']), clientId }),
    answer<{}>(),
  ),
}
