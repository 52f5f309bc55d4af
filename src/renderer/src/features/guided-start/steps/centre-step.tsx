/*
 * Asks for the centre's name, phone and address and saves them in the settings. The form is drawn
 * only after the settings were read, checks the three fields, and goes on to the next step once
 * they are saved or if they are the same as before.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { Centre } from '../../../../../shared/answers/core.ts'
import { TextField } from '../../../components/text-field.tsx'
import { formError } from '../../../lib/form-errors.ts'
import { useRead } from '../../../lib/readings.ts'
import { useAction } from '../../../lib/submission.ts'
import { useForm } from '../../../lib/use-form.ts'
import { centreRule, savedCentreInput, typedOf } from '../../settings/centre/centre-values.ts'
import { useSettingsSend } from '../../settings/settings-write.ts'
import type { StepProps } from '../guide-steps.ts'
import { GuideCard, GuideStepForm, InfoLine, StepLoading } from '../step-form.tsx'

export function CentreStep(step: StepProps) {
  const settings = useRead('settings.get')
  // The form takes its default values at its first render, so it must not mount before the saved
  // centre is there.
  if (!settings.data) return <StepLoading readings={[settings]} />
  return <CentreForm {...step} centre={settings.data.centre} />
}

const { name, phone, address } = centreRule.shape
/**
 * Name and address follow the same rules as in `centreRule`; the phone has to pass one more.
 */
const firstFacts = z.object({
  name,
  /** Unlike on the settings page, it can't be left out: receipts and reminders give it. */
  phone: phone.refine((number) => number !== null, formError('required')),
  address,
})

/**
 * `centre` is null as long as none was saved.
 */
function CentreForm({ centre, ...step }: StepProps & { centre: Centre | null }) {
  const { t } = useTranslation(['setup', 'settings'])
  const send = useSettingsSend()
  const form = useForm({
    resolver: standardSchemaResolver(firstFacts),
    defaultValues: typedOf(centre),
  })
  const { errors } = form.formState
  // `facts` are the values after the rule, so they are compared and sent in their final form.
  // `onNext` follows a skipped save as well, so that an unchanged step can be confirmed.
  const save = useAction(async (facts: z.output<typeof firstFacts>) => {
    // With no saved centre the first comparison is false, a string against undefined, so the other
    // two aren't reached and the facts are sent.
    const isSaved =
      facts.name === centre?.name &&
      facts.phone === centre.phone &&
      facts.address === centre.address
    // The setting is written as a whole. `facts` must come last to win over the saved values,
    // while the fields that this step doesn't ask for stay as they were.
    if (!isSaved) await send('settings.setCentre', { ...savedCentreInput(centre), ...facts })
  }, step.onNext)
  return (
    <GuideStepForm
      {...step}
      title={t('guide.steps.centre')}
      lead={t('guide.centre.lead')}
      pending={save.pending}
      error={save.error}
      onSubmit={() => void form.handleSubmit(save.run)()}
    >
      <GuideCard>
        <TextField
          {...form.register('name')}
          autoComplete="off"
          label={t('settings:centre.identity.name')}
          error={errors.name?.message}
        />
        <TextField
          {...form.register('phone')}
          type="tel"
          ltr
          autoComplete="off"
          className="max-w-60"
          label={t('settings:centre.identity.phone')}
          error={errors.phone?.message}
        />
        <TextField
          {...form.register('address')}
          autoComplete="off"
          label={t('settings:centre.identity.address')}
          error={errors.address?.message}
        />
      </GuideCard>
      <InfoLine>{t('guide.centre.later')}</InfoLine>
    </GuideStepForm>
  )
}
