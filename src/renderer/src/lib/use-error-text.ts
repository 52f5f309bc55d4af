import type { TFunction } from 'i18next'
import { useCallback } from 'react'
import { useTranslation } from 'react-i18next'

import type { ErrorParams } from '../../../shared/errors.ts'
import { PASSWORD_MIN } from '../../../shared/types/limits.ts'
import { bidiText } from '../i18n/isolate.ts'
import { codeOf, isAppError } from './call.ts'

/** Gives the function from anything thrown to the text that a person reads. */
export function useErrorText() {
  const { t } = useTranslation('errors')
  return useCallback((thrown: unknown) => errorText(thrown, t), [t])
}

export function errorText(thrown: unknown, t: TFunction<'errors'>): string {
  const code = codeOf(thrown)
  const params = (isAppError(thrown) && thrown.params) || {}
  const { seconds } = params
  if (code === 'too_many_attempts' && isWait(seconds)) {
    return seconds < 60
      ? t('too_many_attempts_wait_seconds', { count: seconds })
      : t('too_many_attempts_wait', { count: Math.ceil(seconds / 60) })
  }
  if (code === 'internal' && isAppError(thrown) && thrown.ofWrite === false) return t('unanswered')
  return t(code, { ...NO_PARAMS, ...isolated(params) })
}

const isWait = (seconds: unknown): seconds is number =>
  Number.isInteger(seconds) && (seconds as number) > 0

/** A folder or a word typed by a person keeps its direction inside an Arabic sentence. */
const isolated = (params: ErrorParams): ErrorParams =>
  Object.fromEntries(
    Object.entries(params).map(([name, value]) => [
      name,
      typeof value === 'string' ? bidiText(value) : value,
    ]),
  )

/** What the texts name, for a refusal that comes without it. */
const NO_PARAMS = { min: PASSWORD_MIN, folder: '', name: '', parts: '', days: '' }
