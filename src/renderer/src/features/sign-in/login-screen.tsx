/*
 * Signs a person in on a front page that offers one card per user, a password field and a way over
 * to the recovery form. The users and the business date come from the app status. The form keeps
 * the chosen id as a string, has it checked by loginRule, sends it as a number and then has the
 * app status refreshed. While recovery is open, this component returns the recovery form instead
 * of its own markup but stays mounted, so its state is still there when the person comes back.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Check } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import { civilOf, weekdayOf } from '../../../../shared/dates.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { FrontCard, FrontFrame } from '../../components/front-frame.tsx'
import { AppMark } from '../../components/marks.tsx'
import { ErrorNote, Refusal } from '../../components/notes.tsx'
import { PasswordField } from '../../components/password-field.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Alert, AlertTitle } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { call } from '../../lib/call.ts'
import { formError, useFieldErrorText } from '../../lib/form-errors.ts'
import { currentPassword } from '../../lib/form-rules.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { useForm } from '../../lib/use-form.ts'
import { PersonChoice } from './person-choice.tsx'
import { RecoveryForm } from './recovery-form.tsx'

/**
 * The message stands twice because a missing choice can arrive in two ways: as the default '',
 * which min refuses, or as a value that is no string, which the type check refuses.
 */
const loginRule = z.object({
  userId: z.string(formError('chooseUser')).min(1, formError('chooseUser')),
  password: currentPassword,
})

export function LoginScreen() {
  const { t } = useTranslation('auth')
  const { users, bizDate } = useStatus()
  const refresh = useRefresh()
  const fieldError = useFieldErrorText()
  const [recovering, setRecovering] = useState(false)
  // Set by a finished recovery and never reset here, so the notice stays until this screen is
  // unmounted; going back without recovering leaves it false.
  const [passwordChanged, setPasswordChanged] = useState(false)

  // With one user there is nothing to choose: the card starts out picked and the focus goes to the
  // password. Otherwise the focus starts on the first card.
  const isAlone = users.length === 1
  // Ids are held as strings because a radio button's value is one: a lone user 3 starts as '3',
  // and Number turns it back into 3 when the login is sent.
  const { register, handleSubmit, setFocus, setValue, formState } = useForm({
    resolver: standardSchemaResolver(loginRule),
    defaultValues: { userId: isAlone ? String(users[0]!.id) : '', password: '' },
  })
  const { errors } = formState
  // Nothing here moves on to another page after a login; success only has the app status
  // refreshed.
  const login = useAction(
    ({ userId, password }: z.infer<typeof loginRule>) =>
      call('auth.login', { userId: Number(userId), password }),
    () => refresh('app.status'),
  )

  // Stands after all the hooks, since React needs them called in the same order on each render.
  if (recovering) {
    // Undefined when no user has the role; the recovery form then names no account and the choice
    // below stays as it was.
    const admin = users.find(({ role }) => role === 'admin')
    return (
      <RecoveryForm
        admin={admin}
        onBack={() => setRecovering(false)}
        onDone={() => {
          setRecovering(false)
          setPasswordChanged(true)
          // Picks the admin's card, so that the new password is all that is left to type.
          if (admin) setValue('userId', String(admin.id))
        }}
      />
    )
  }

  return (
    <FrontFrame className="max-w-100">
      <div className="flex flex-col items-center text-center">
        <AppMark className="mb-4 size-13" />
        <h1 className="text-4xl">{t('login.title')}</h1>
        <p className="mt-1 text-lg font-normal text-ink-2">
          <Today date={bizDate} />
        </p>
      </div>
      {passwordChanged && (
        <Alert variant="ok" role="status">
          <Check />
          <AlertTitle>{t('login.passwordChanged')}</AlertTitle>
        </Alert>
      )}
      <FrontCard>
        <form
          noValidate
          className="flex flex-col gap-4"
          onSubmit={(event) => void handleSubmit(login.run)(event)}
        >
          <fieldset className="flex flex-col gap-2">
            <legend className="pb-2.5 text-sm font-medium">{t('login.who')}</legend>
            <div className="flex gap-3">
              {users.map((user, at) => (
                <PersonChoice
                  key={user.id}
                  {...register('userId')}
                  user={user}
                  autoFocus={!isAlone && at === 0}
                  aria-invalid={errors.userId ? true : undefined}
                  onPointed={() => setFocus('password')}
                />
              ))}
            </div>
            {errors.userId?.message && <Refusal>{fieldError(errors.userId.message)}</Refusal>}
          </fieldset>
          <PasswordField
            {...register('password')}
            large
            label={t('login.password')}
            autoFocus={isAlone}
            error={errors.password?.message}
          />
          <ErrorNote error={login.error} />
          <ActionButton type="submit" size="lg" aria-keyshortcuts="Enter" pending={login.pending}>
            {t('login.submit')}
            <EnterKey />
          </ActionButton>
          <Button
            type="button"
            variant="link"
            size="sm"
            className="self-center"
            onClick={() => setRecovering(true)}
          >
            {t('login.forgot')}
          </Button>
        </form>
      </FrontCard>
    </FrontFrame>
  )
}

/** "Nous sommes le jeudi 12 novembre 2026." */
function Today({ date }: { date: string }) {
  const { t } = useTranslation(['auth', 'common'])
  const { year, month, day } = civilOf(date)
  // The casts only satisfy the typed translation keys; at run time the real number goes in, so a
  // Thursday reads weekdays.4.
  const names = {
    weekday: t(`weekdays.${weekdayOf(date) as 1}`),
    month: t(`common:months.${month as 1}`),
  }
  // Weekday and month are filled in by t as plain text, while day and year are left to Sentence,
  // which takes elements, so that each can be wrapped in Ltr.
  return (
    <Sentence
      text={t('login.today', names)}
      parts={{ day: <Ltr>{day}</Ltr>, year: <Ltr>{year}</Ltr> }}
    />
  )
}
