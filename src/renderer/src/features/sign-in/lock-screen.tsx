/*
 * Stands in front of the program while it is locked and offers two ways on: entering the password,
 * or logging out so that somebody else can sign in. The typed password passes the form rule first,
 * so an entry refused there never reaches the unlock call. Both actions end by refreshing the app
 * status; neither opens another screen itself. The status may have no user, in which case avatar
 * and name are left out and the form still works.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Lock, LockOpen, Users } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { UserSummary } from '../../../../shared/answers/core.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { Avatar } from '../../components/avatar.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { FrontCard, FrontFrame } from '../../components/front-frame.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { PasswordField } from '../../components/password-field.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { call } from '../../lib/call.ts'
import { currentPassword } from '../../lib/form-rules.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { useForm } from '../../lib/use-form.ts'
import { AppGhost } from './app-ghost.tsx'

/**
 * The unlock action takes its argument type from this rule, so the two can't drift apart. The key
 * must match the name under which the field is registered.
 */
const unlockRule = z.object({ password: currentPassword })

export function LockScreen() {
  const { t } = useTranslation('auth')
  const { user } = useStatus()
  const refresh = useRefresh()
  // The form is marked noValidate, so this resolver does the checking, and its message stands at
  // the field instead of in a bubble of the browser.
  const { register, handleSubmit, formState } = useForm({
    resolver: standardSchemaResolver(unlockRule),
    defaultValues: { password: '' },
  })
  // Sends the password alone, without naming the user. An error of the call shows in the note
  // above the button, apart from the rule's message at the field.
  const unlock = useAction(
    ({ password }: z.infer<typeof unlockRule>) => call('auth.unlock', { password }),
    () => refresh('app.status'),
  )
  // An action of its own, so each button shows only its own progress. The two share one error
  // note, where an unlock error comes first.
  const changeUser = useAction(
    () => call('auth.logout', {}),
    () => refresh('app.status'),
  )

  return (
    <FrontFrame className="max-w-90 *:animate-pop!" backdrop={<AppGhost />}>
      <FrontCard className="items-center text-center">
        {user && <LockedAvatar user={user} />}
        <div className="flex flex-col gap-1">
          <h1 className="text-3xl">{t('lock.title')}</h1>
          {user && <LockedName user={user} />}
          <p className="paragraph text-ink-2">{t('lock.intro')}</p>
        </div>
        <form
          noValidate
          className="flex w-full flex-col gap-4 text-start"
          onSubmit={(event) => void handleSubmit(unlock.run)(event)}
        >
          <PasswordField
            {...register('password')}
            large
            autoFocus
            label={t('lock.password')}
            error={formState.errors.password?.message}
          />
          <ErrorNote error={unlock.error ?? changeUser.error} />
          <ActionButton type="submit" size="lg" aria-keyshortcuts="Enter" pending={unlock.pending}>
            {!unlock.pending && <LockOpen />}
            {t('lock.submit')}
            <EnterKey />
          </ActionButton>
        </form>
        <ActionButton
          variant="ghost"
          size="sm"
          pending={changeUser.pending}
          onClick={() => void changeUser.run()}
        >
          {!changeUser.pending && <Users />}
          {t('lock.changeUser')}
        </ActionButton>
      </FrontCard>
    </FrontFrame>
  )
}

/**
 * The tone tells admins (warm) from everybody else (blue). The small lock is hidden from screen
 * readers, as the heading already gives the state in words.
 */
const LockedAvatar = ({ user }: { user: UserSummary }) => (
  <div className="relative">
    <Avatar name={user.name} size="lg" tone={user.role === 'admin' ? 'warm' : 'blue'} />
    <span
      aria-hidden
      className="absolute -end-1.5 -bottom-1.5 grid size-5.5 place-items-center rounded-full bg-ink text-white ring-2 ring-surface"
    >
      <Lock className="size-3" />
    </span>
  </div>
)

function LockedName({ user }: { user: UserSummary }) {
  // The first namespace is the default, so "lock.user" is looked up in auth without a prefix,
  // while the role names need "common:". Both have to be listed here so that they are loaded.
  const { t } = useTranslation(['auth', 'common'])
  return (
    <p>
      {t('lock.user')} <Bidi className="font-semibold">{user.name}</Bidi>
      <span aria-hidden> · </span>
      {t(`common:roles.${user.role}`)}
    </p>
  )
}
