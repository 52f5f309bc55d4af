/*
 * Closes the guided start: it shows a summary, takes the supplier's details and finishes the
 * setup. Both ways out, to the catalogue or to the import, run the same action: the supplier is
 * checked, saved if it changed, and then the setup is finished. After that the status is
 * refreshed, the chosen page is opened and `onFinished` lets ReadyGate show the shell. If the
 * finish is refused because something is missing, a button leads to the step that lacks it.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { FileSpreadsheet } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import type { Settings } from '../../../../../shared/answers/core.ts'
import { ActionButton } from '../../../components/action-button.tsx'
import { EnterKey } from '../../../components/enter-key.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { isAppError } from '../../../lib/call.ts'
import { useRead, useRefresh } from '../../../lib/readings.ts'
import { useAction } from '../../../lib/submission.ts'
import { useForm } from '../../../lib/use-form.ts'
import { sendWrite } from '../../../lib/write.ts'
import { useCatalogue } from '../../catalogue/catalogue.ts'
import {
  supplierChanged,
  supplierRule,
  type SupplierValues,
  typedSupplier,
} from '../../health/supplier-rule.ts'
import { useSettingsSend } from '../../settings/settings-write.ts'
import { type GuideStep, stepOfMissing, type StepProps } from '../guide-steps.ts'
import { GuideCard, GuideStepForm, StepLoading } from '../step-form.tsx'
import { Summary } from './summary.tsx'

export interface EndStepProps extends StepProps {
  /**
   * Takes the name of a step; GuidedStart turns it into a position.
   */
  onGo: (step: GuideStep) => void
  onFinished: () => void
}

export function EndStep(step: EndStepProps) {
  const settings = useRead('settings.get')
  const catalogue = useCatalogue()
  // Both readings are needed for the summary, and the form takes its default supplier from the
  // settings when it mounts.
  if (!settings.data || !catalogue.data) {
    return <StepLoading readings={[settings, catalogue]} onBack={step.onBack} />
  }
  return <EndForm {...step} settings={settings.data} catalogue={catalogue.data} />
}

interface EndFormProps extends EndStepProps {
  settings: Settings
  catalogue: Catalogue
}

/**
 * What one run of the ending needs. The target travels with the supplier, so the success handler
 * knows which button was used.
 */
interface Ending {
  supplier: SupplierValues
  /** The page that the admin begins with. */
  to: '/catalogue' | '/import'
}

function EndForm({ settings, catalogue, onGo, onFinished, ...step }: EndFormProps) {
  const { t } = useTranslation('setup')
  const navigate = useNavigate()
  const refresh = useRefresh()
  const send = useSettingsSend()
  const form = useForm({
    resolver: standardSchemaResolver(supplierRule),
    defaultValues: typedSupplier(settings.supplier),
  })
  const { errors } = form.formState

  const end = useAction(
    async ({ supplier }: Ending) => {
      // Comes before the finish, so that a refused supplier leaves the setup unfinished and the
      // admin on this step. An unchanged supplier costs no write.
      if (supplierChanged(supplier, settings.supplier)) await send('settings.setSupplier', supplier)
      await sendWrite('setup.finish', {})
    },
    (_, { to }) => {
      // The refresh isn't awaited, as ReadyGate goes by its own flag once `onFinished` has run.
      // That call comes last because it replaces this step with the shell, and the navigation has
      // to be under way by then.
      refresh('app.status')
      void navigate(to)
      onFinished()
    },
  )
  // If the supplier's fields are refused, `end.run` isn't called and their errors show instead.
  const endAt = (to: Ending['to']) =>
    void form.handleSubmit((supplier) => end.run({ supplier, to }))()
  // Undefined for an error that isn't an app error, or when no step matches what is missing; then
  // only the error is shown. If it is 'centre', the button below opens the centre step and takes
  // the focus.
  const lacking = isAppError(end.error) ? stepOfMissing(end.error.params?.missing) : undefined

  // Enter goes to the catalogue, as that button is the form's submit button. The import button
  // calls `endAt` itself. Both show as pending during either run, so a second ending can't be
  // mistaken for an idle one.
  return (
    <GuideStepForm
      {...step}
      title={t('guide.steps.end')}
      lead={t('guide.end.lead')}
      pending={end.pending}
      error={end.error}
      onSubmit={() => endAt('/catalogue')}
      next={
        <>
          <ActionButton
            variant="outline"
            size="lg"
            pending={end.pending}
            onClick={() => endAt('/import')}
          >
            {!end.pending && <FileSpreadsheet />}
            {t('guide.end.import')}
          </ActionButton>
          <ActionButton type="submit" size="lg" aria-keyshortcuts="Enter" pending={end.pending}>
            {t('guide.end.catalogue')}
            <EnterKey />
          </ActionButton>
        </>
      }
    >
      {lacking && (
        <Button
          type="button"
          variant="outline"
          className="self-start"
          autoFocus
          onClick={() => onGo(lacking)}
        >
          {t('guide.end.goTo', { step: t(`guide.steps.${lacking}`) })}
        </Button>
      )}
      <Summary settings={settings} catalogue={catalogue} />
      <GuideCard>
        <div>
          <h3 className="text-lg">{t('guide.end.supplier')}</h3>
          <p className="text-sm paragraph text-ink-2">{t('guide.end.supplierHint')}</p>
        </div>
        <div className="grid gap-4 sm:grid-cols-2">
          <TextField
            {...form.register('name')}
            autoComplete="off"
            label={t('guide.end.supplierName')}
            error={errors.name?.message}
          />
          <TextField
            {...form.register('phone')}
            type="tel"
            ltr
            autoComplete="off"
            label={t('guide.end.supplierPhone')}
            error={errors.phone?.message}
          />
        </div>
      </GuideCard>
    </GuideStepForm>
  )
}
