import { useCallback } from 'react'
import { useTranslation } from 'react-i18next'

import {
  CASH_MAX_C,
  FOOTER_LINES_MAX,
  LOCK_MINUTES,
  PASSPHRASE_MIN,
  PASSWORD_MIN,
} from '../../../shared/types/limits.ts'
import { formatMoney } from '../i18n/formats.ts'

/** Everything that a form can say of a field; the data process judges the values again. */
const FORM_ERRORS = [
  'required',
  'invalid',
  'tooLong',
  'passwordTooShort',
  'passwordMismatch',
  'passphraseTooShort',
  'passphraseMismatch',
  'lockMinutesRange',
  'chooseUser',
  'packTwoSubjects',
  'cashTooLarge',
  'tooManyLines',
] as const
export type FormError = (typeof FORM_ERRORS)[number]

/** A form's rule names its failure through this, and so by one of the keys. */
export const formError = (key: FormError) => key

/** Gives the function from a failed rule's message to the text under the field. */
export function useFieldErrorText() {
  const { t } = useTranslation()
  return useCallback(
    (message: string) =>
      t(`form.${isFormError(message) ? message : 'invalid'}`, {
        passwordMin: PASSWORD_MIN,
        passphraseMin: PASSPHRASE_MIN,
        lockMin: LOCK_MINUTES.min,
        lockMax: LOCK_MINUTES.max,
        cashMax: formatMoney(CASH_MAX_C),
        linesMax: FOOTER_LINES_MAX,
      }),
    [t],
  )
}

const isFormError = (message: string): message is FormError =>
  FORM_ERRORS.some((key) => key === message)
