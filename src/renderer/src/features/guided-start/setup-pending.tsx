/*
 * Shows a waiting card with logging out as its one action. Nothing here leads on to the pages:
 * ReadyGate draws this card for a user who isn't an admin, and puts the shell in its place once
 * the status says that the setup is done.
 */
import { Hourglass } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../../components/action-button.tsx'
import { FrontCard, FrontFrame, FrontHead } from '../../components/front-frame.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { call } from '../../lib/call.ts'
import { useAction } from '../../lib/submission.ts'

/** All that the secretary can reach until the admin has started the centre. */
export function SetupPending() {
  // The first namespace is the default one, so only the texts of the shell need a prefix.
  const { t } = useTranslation(['setup', 'shell'])
  // A failed logout leaves its error above the button.
  const logout = useAction(() => call('auth.logout', {}))
  return (
    <FrontFrame className="max-w-110">
      <FrontCard className="items-center text-center">
        <span
          aria-hidden
          className="grid size-11 place-items-center rounded-xl bg-info-fill text-info [&>svg]:size-5"
        >
          <Hourglass />
        </span>
        <FrontHead title={<h1>{t('guide.pending.title')}</h1>} lead={t('guide.pending.body')} />
        <ErrorNote error={logout.error} />
        <ActionButton
          autoFocus
          size="lg"
          pending={logout.pending}
          onClick={() => void logout.run()}
        >
          {t('shell:session.logout')}
        </ActionButton>
      </FrontCard>
    </FrontFrame>
  )
}
