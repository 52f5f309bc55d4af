/*
 * Draws the wizard step that asks for the admin's name and password, and sends them. A submit
 * passes the newLogin rules first, and then creation.run makes the write. On success the issued
 * code is kept and app.status is read again. No prop tells the parent of the success, so moving on
 * depends on those two; onBack serves only the way back.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { ArrowLeft, Compass } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { CardBand, FrontCard, FrontHead } from '../../components/front-frame.tsx'
import { NewLoginFields } from '../../components/new-login-fields.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Button } from '../../components/ui/button.tsx'
import { type NewLogin, newLogin } from '../../lib/form-rules.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useForm } from '../../lib/use-form.ts'
import { useWrite } from '../../lib/write.ts'
import { useIssuedCode } from '../sign-in/issued-code.tsx'
import { StepOf } from './wizard-panel.tsx'

/** Creates the one admin, and brings the recovery code to the screen that prints it. */
export function AdminStep({ onBack }: { onBack: () => void }) {
  const { t } = useTranslation('setup')
  const refresh = useRefresh()
  const issuedCode = useIssuedCode()
  // Empty strings rather than undefined, so that the rules get text to check even when nothing was
  // typed.
  const form = useForm({
    resolver: standardSchemaResolver(newLogin),
    defaultValues: { name: '', password: '', confirm: '' },
  })
  // The confirmation matters only to the form; just the name and password are sent.
  const creation = useWrite(
    'setup.createAdmin',
    ({ name, password }: NewLogin) => ({ name, password }),
    (issued) => {
      // The code is kept before the refresh. A new app.status can take this step off the screen,
      // and by then the code has to be where the next screen finds it.
      issuedCode.keep(issued, 'setup')
      refresh('app.status')
    },
  )

  // The submit button stays busy through creation.done after a success too, while the status is
  // being read, so the form doesn't invite a second submit.
  return (
    <>
      <FrontHead
        eyebrow={<StepOf step="admin" />}
        title={<h2>{t('admin.title')}</h2>}
        lead={t('admin.intro')}
      />
      <form
        noValidate
        className="flex flex-col gap-4"
        onSubmit={(event) => void form.handleSubmit(creation.run)(event)}
      >
        <FrontCard
          footer={<CardBand icon={<Compass aria-hidden />}>{t('guide.wizardNext')}</CardBand>}
        >
          <NewLoginFields
            autoFocus
            form={form}
            labels={{
              name: t('admin.name'),
              password: t('admin.password'),
              confirm: t('admin.confirm'),
            }}
          />
        </FrontCard>
        <ErrorNote error={creation.error} />
        <div className="flex items-center justify-between">
          <Button type="button" variant="ghost" size="lg" onClick={onBack}>
            <ArrowLeft className="turns" />
            {t('admin.back')}
          </Button>
          <ActionButton
            type="submit"
            size="lg"
            aria-keyshortcuts="Enter"
            pending={creation.pending || creation.done}
          >
            {t('admin.submit')}
            <EnterKey />
          </ActionButton>
        </div>
      </form>
    </>
  )
}
