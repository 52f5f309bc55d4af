import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { ArrowLeft, Compass } from 'lucide-react'
import { useForm, useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { CardBand, FrontCard, FrontHead } from '../../components/front-frame.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { PasswordField } from '../../components/password-field.tsx'
import { PasswordRules } from '../../components/password-rules.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Button } from '../../components/ui/button.tsx'
import { MISMATCH, newPassword, personNameField, typedTwice } from '../../lib/form-rules.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useWrite } from '../../lib/write.ts'
import { useIssuedCode } from '../sign-in/issued-code.tsx'
import { StepOf } from './wizard-panel.tsx'

const adminRule = z
  .object({ name: personNameField, password: newPassword, confirm: z.string() })
  .refine(typedTwice, MISMATCH)

/** Creates the one admin, and brings the recovery code to the screen that prints it. */
export function AdminStep({ onBack }: { onBack: () => void }) {
  const { t } = useTranslation('setup')
  const refresh = useRefresh()
  const issuedCode = useIssuedCode()
  const { register, handleSubmit, control, formState } = useForm({
    resolver: standardSchemaResolver(adminRule),
    defaultValues: { name: '', password: '', confirm: '' },
  })
  const typed = useWatch({ control, compute: (values) => values })
  const { errors } = formState
  const creation = useWrite(
    'setup.createAdmin',
    ({ name, password }: z.infer<typeof adminRule>) => ({ name, password }),
    (issued) => {
      issuedCode.keep(issued, 'setup')
      refresh('app.status')
    },
  )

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
        onSubmit={(event) => void handleSubmit(creation.run)(event)}
      >
        <FrontCard
          footer={<CardBand icon={<Compass aria-hidden />}>{t('guide.wizardNext')}</CardBand>}
        >
          <TextField
            {...register('name')}
            autoFocus
            label={t('admin.name')}
            autoComplete="off"
            error={errors.name?.message}
          />
          <PasswordField
            {...register('password')}
            label={t('admin.password')}
            autoComplete="new-password"
            error={errors.password?.message}
          />
          <PasswordField
            {...register('confirm')}
            label={t('admin.confirm')}
            autoComplete="new-password"
            error={errors.confirm?.message}
          />
          <PasswordRules password={typed.password} confirm={typed.confirm} />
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
