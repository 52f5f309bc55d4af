/*
 * Checks the way from a request to the text a person reads: `call` turns the bridge's answer into
 * data or an `AppError`, and `errorText` turns that error into a sentence. The bridge is replaced
 * by a stub for each case, while the translations are the real ones.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { type ErrorParams, fail, ok } from '../../../shared/errors.ts'
import { i18n } from '../i18n/i18n.ts'
import { AppError, call } from './call.ts'
import { errorText } from './use-error-text.ts'

afterEach(() => vi.unstubAllGlobals())

/**
 * `ask` reads `centre` from the global object at each request, so a stub set just before a call is
 * the one used. The `async` wrapper turns a throw inside `invoke` into a rejected promise.
 */
const bridge = (invoke: () => unknown) => vi.stubGlobal('centre', { invoke: async () => invoke() })

test('a request answers its data or throws its refusal', async () => {
  bridge(() => ok({ name: 'Centre Amandier' }))
  await expect(call('settings.get', {})).resolves.toEqual({ name: 'Centre Amandier' })

  bridge(() => fail('weak_password', { min: 10 }))
  await expect(call('settings.get', {})).rejects.toMatchObject({
    code: 'weak_password',
    params: { min: 10 },
  })

  // A code that `isErrorCode` does not know becomes `internal`, but its parameters are kept.
  bridge(() => ({ ok: false, error: { code: 'from_tomorrow', params: { day: 2 } } }))
  await expect(call('settings.get', {})).rejects.toMatchObject({
    code: 'internal',
    params: { day: 2 },
  })

  const cause = new Error('the host is gone')
  bridge(() => {
    throw cause
  })
  await expect(call('settings.get', {})).rejects.toMatchObject({ code: 'internal', cause })
})

// Up to 59 seconds would be told in seconds and from 60 in minutes, rounded up: 61 seconds read as
// 2 minutes. Zero, a fraction or a missing value gives the general advice, and a missing `min`
// falls back to 8.
test.for<[AppError['code'], ErrorParams | undefined, string]>([
  ['too_many_attempts', { seconds: 1 }, '1 seconde.'],
  ['too_many_attempts', { seconds: 30 }, '30 secondes.'],
  ['too_many_attempts', { seconds: 60 }, '1 minute.'],
  ['too_many_attempts', { seconds: 61 }, '2 minutes.'],
  ['too_many_attempts', { seconds: 900 }, '15 minutes.'],
  ['too_many_attempts', { seconds: 0 }, 'Patientez un peu avant de recommencer.'],
  ['too_many_attempts', { seconds: 2.5 }, 'Patientez un peu avant de recommencer.'],
  ['too_many_attempts', undefined, 'Patientez un peu avant de recommencer.'],
  ['weak_password', undefined, 'au moins 8 caractères.'],
  ['weak_password', { min: 10 }, 'au moins 10 caractères.'],
])('%s with %o ends with "%s"', ([code, params, ending]) => {
  const t = i18n.getFixedT('fr', 'errors')
  expect(errorText(new AppError(code, params), t).endsWith(ending)).toBe(true)
})

test('an error thrown by a screen is shown with the text of "internal"', () => {
  const t = i18n.getFixedT('ar', 'errors')
  expect(errorText(new TypeError('x is undefined'), t)).toBe(t('internal'))
})

// `call` marks a request as a write when its input has a `clientId`. With the same `internal`
// refusal, `setup.finish` therefore mentions recording, while `dues.unpaid` gets the plain
// `unanswered` text.
test('only a write without an answer sends the person to check whether it was recorded', async () => {
  const t = i18n.getFixedT('fr', 'errors')
  const told = (request: Promise<unknown>) => request.catch((refusal) => errorText(refusal, t))
  bridge(() => fail('internal'))
  expect(await told(call('setup.finish', { clientId: 'one-click' }))).toContain('enregistré')
  expect(await told(call('dues.unpaid', {}))).toBe(t('unanswered'))
})
