/*
 * Lists two conditions for a new password, its minimum length and its match with the second
 * typing, and marks each as met, wrong or pending. It keeps no state: each render works the marks
 * out from the two strings it is given. A met rule also says so in hidden text, since the tick is
 * hidden from screen readers.
 */
import { Check } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { PASSWORD_MIN } from '../../../shared/types/limits.ts'
import { Ltr } from '../i18n/isolated.tsx'
import { Sentence } from './sentence.tsx'

export interface PasswordRulesProps {
  password: string
  /** The same one typed again. */
  confirm: string
  /** In one row. */
  inline?: boolean
}

/** Shows, while a new password is typed twice, what it still needs. The form judges when it is sent. */
export function PasswordRules({ password, confirm, inline = false }: PasswordRulesProps) {
  const { t } = useTranslation('auth')
  // Two empty fields don't count as a match. A mismatch turns wrong only once the second text is
  // at least as long as the first: against "abcdef", "abx" is still pending, while "abcxyz" is
  // wrong.
  const same = confirm !== '' && confirm === password
  return (
    <ul
      aria-label={t('password.rules.label')}
      className={
        inline
          ? 'flex flex-wrap gap-x-5 gap-y-1.5'
          : 'flex flex-col gap-1.5 rounded-md border border-line bg-sunken px-3 py-2.5'
      }
    >
      <PasswordRule met={password.length >= PASSWORD_MIN}>
        <Sentence text={t('password.rules.length')} parts={{ min: <Ltr>{PASSWORD_MIN}</Ltr> }} />
      </PasswordRule>
      <PasswordRule met={same} wrong={!same && confirm !== '' && confirm.length >= password.length}>
        {t('password.rules.same')}
      </PasswordRule>
    </ul>
  )
}

interface PasswordRuleProps {
  met: boolean
  /** Not met, and more typing won't help. */
  wrong?: boolean
  children: React.ReactNode
}

function PasswordRule({ met, wrong = false, children }: PasswordRuleProps) {
  const { t } = useTranslation('auth')
  // Met wins over wrong. The length rule never passes `wrong`, so a short password stays pending.
  const look = met ? 'met' : wrong ? 'wrong' : 'pending'
  return (
    <li className={`flex items-center gap-2 text-sm transition-colors ${TEXTS[look]}`}>
      <span
        aria-hidden
        className={`grid size-4 shrink-0 place-items-center rounded-full border transition-colors ${MARKS[look]}`}
      >
        {met && <Check className="size-2.5 stroke-3" />}
      </span>
      <span>
        {children}
        {met && <span className="sr-only"> {t('password.rules.met')}</span>}
      </span>
    </li>
  )
}

const TEXTS = { met: 'text-ink', wrong: 'text-bad', pending: 'text-ink-3' }
const MARKS = {
  met: 'border-ok-dot bg-ok-dot text-white',
  wrong: 'border-bad',
  pending: 'border-field',
}
