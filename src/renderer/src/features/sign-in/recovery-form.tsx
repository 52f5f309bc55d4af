/*
 * Sets a new admin password against a recovery code, without a login. The typed values pass
 * recoveryRule and go out as one write, whose answer is a newly issued code. That answer is handed
 * to useIssuedCode, where the sheet screen finds it, before the app status is refreshed and the
 * parent is told. The values are also watched while they are typed, so that the code field and the
 * password rules can follow them.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { ArrowLeft, RefreshCw, Users } from 'lucide-react'
import { useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { UserSummary } from '../../../../shared/answers/core.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { CardBand, FrontCard, FrontFrame } from '../../components/front-frame.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { PasswordField } from '../../components/password-field.tsx'
import { PasswordRules } from '../../components/password-rules.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { formError } from '../../lib/form-errors.ts'
import { atMost, MISMATCH, newPassword, typedTwice } from '../../lib/form-rules.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useForm } from '../../lib/use-form.ts'
import { useWrite } from '../../lib/write.ts'
import { CodeField } from './code-field.tsx'
import { useIssuedCode } from './issued-code.tsx'
import { KeySign } from './key-sign.tsx'

/**
 * The code is trimmed before its length is checked: blanks alone are refused as missing, and
 * blanks around a code do not count towards the 64. The comparison of the two passwords sits on
 * the whole object, because the rule of one field cannot see the other.
 */
const recoveryRule = z
  .object({
    code: z.string().trim().min(1, formError('required')).check(atMost(64)),
    password: newPassword,
    confirm: z.string(),
  })
  .refine(typedTwice, MISMATCH)
/**
 * What the rule gives out, so the code is already trimmed here.
 */
type Typed = z.infer<typeof recoveryRule>

export interface RecoveryFormProps {
  /**
   * Undefined when no user is an admin; the sentence that names the account is then left out, and
   * the form works all the same.
   */
  admin: UserSummary | undefined
  /**
   * Leaves the form without writing anything.
   */
  onBack: () => void
  /**
   * Called after the new code was kept and the refresh asked for; a failed write does not lead
   * here, its error is shown above the button.
   */
  onDone: () => void
}

/** The admin's way back in: the code of the printed sheet, and a new password. */
export function RecoveryForm({ admin, onBack, onDone }: RecoveryFormProps) {
  const { t } = useTranslation('auth')
  const refresh = useRefresh()
  const issuedCode = useIssuedCode()
  const { register, handleSubmit, control, formState } = useForm({
    resolver: standardSchemaResolver(recoveryRule),
    defaultValues: { code: '', password: '', confirm: '' },
  })
  // The raw values at each keystroke, before the rule has trimmed or checked them, as CodeField
  // and PasswordRules show their state ahead of any submit.
  const typed = useWatch({ control, compute: (values) => values })
  const { errors } = formState
  // The second step shapes what is sent: password goes out as newPassword, and confirm stays
  // behind because it serves only the comparison in the form.
  const recovery = useWrite(
    'auth.useRecoveryCode',
    ({ code, password }: Typed) => ({ code, newPassword: password }),
    (issued) => {
      // Kept before anything else, because onDone makes the login screen drop this form, and the
      // answer would go with it. Without a kept code the sheet screen could only offer to issue
      // another.
      issuedCode.keep(issued)
      refresh('app.status')
      onDone()
    },
  )

  return (
    <FrontFrame className="max-w-120">
      <Button type="button" variant="ghost" size="sm" className="self-start" onClick={onBack}>
        <ArrowLeft className="turns" />
        {t('recovery.back')}
      </Button>
      <FrontCard
        footer={<CardBand icon={<RefreshCw aria-hidden />}>{t('recovery.after')}</CardBand>}
      >
        <div className="flex items-center gap-4">
          <KeySign />
          <div>
            <h1 className="text-3xl">{t('recovery.title')}</h1>
            <p className="paragraph text-ink-2">
              {admin && (
                <>
                  <Sentence
                    text={t('recovery.forAccount')}
                    parts={{ name: <Bidi className="font-semibold text-ink">{admin.name}</Bidi> }}
                  />{' '}
                </>
              )}
              {t('recovery.intro')}
            </p>
          </div>
        </div>
        <form
          noValidate
          className="flex flex-col gap-4"
          onSubmit={(event) => void handleSubmit(recovery.run)(event)}
        >
          <CodeField
            {...register('code')}
            autoFocus
            typed={typed.code}
            error={errors.code?.message}
          />
          <div className="grid grid-cols-2 items-start gap-3 max-sm:grid-cols-1">
            <PasswordField
              {...register('password')}
              label={t('recovery.newPassword')}
              error={errors.password?.message}
            />
            <PasswordField
              {...register('confirm')}
              label={t('recovery.confirmPassword')}
              error={errors.confirm?.message}
            />
          </div>
          <PasswordRules inline password={typed.password} confirm={typed.confirm} />
          <ErrorNote error={recovery.error} />
          <ActionButton
            type="submit"
            size="lg"
            aria-keyshortcuts="Enter"
            pending={recovery.pending}
          >
            {t('recovery.submit')}
            <EnterKey />
          </ActionButton>
        </form>
      </FrontCard>
      <p className="flex items-center justify-center gap-2 text-sm text-ink-2">
        <Users aria-hidden className="shrink-0" />
        {t('recovery.secretary')}
      </p>
    </FrontFrame>
  )
}
