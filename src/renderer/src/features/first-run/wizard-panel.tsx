/*
 * Draws the side panel that lists the wizard's steps with their state, and a short text that tells
 * a step's number and the total. Both count from the same ordered tuple, so a step added or moved
 * there changes the numbers in both.
 */
import { useTranslation } from 'react-i18next'

import { Sentence } from '../../components/sentence.tsx'
import { PanelStep, StepPanel } from '../../components/step-panel.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'

/** The printer comes first: it prints the sheet. */
const WIZARD_STEPS = ['printer', 'admin', 'sheet'] as const
export type WizardStep = (typeof WIZARD_STEPS)[number]

export interface WizardPanelProps {
  /**
   * Without it no step counts as done or current, and the panel is faded.
   */
  current?: WizardStep | undefined
  /** The printer's name, or null when the step was skipped. */
  printer?: string | null | undefined
  admin?: string | undefined
  /** False where the screen has a title of its own. */
  heading?: boolean
}

export function WizardPanel({ current, printer, admin, heading = true }: WizardPanelProps) {
  const { t } = useTranslation('setup')
  const at = current ? WIZARD_STEPS.indexOf(current) : -1
  // Null gets a text of its own. An undefined or empty name is falsy, so the step's hint is shown
  // below instead.
  const outcomes = {
    printer: printer === null ? t('steps.noPrinter') : printer && <Bidi>{printer}</Bidi>,
    admin: admin && <Bidi>{admin}</Bidi>,
    sheet: undefined,
  }
  return (
    <StepPanel
      label={t('panel.label')}
      title={heading ? <h1>{t('title')}</h1> : t('title')}
      quote={t('panel.quote')}
      listLabel={t('steps.label')}
      foot={t('panel.foot')}
      faded={!current}
    >
      {WIZARD_STEPS.map((step, index) => (
        <PanelStep
          key={step}
          number={index + 1}
          state={index < at ? 'done' : index === at ? 'current' : 'todo'}
          title={t(`steps.${step}`)}
        >
          {(index < at && outcomes[step]) || t(`steps.hint.${step}`)}
        </PanelStep>
      ))}
    </StepPanel>
  )
}

/** "Étape 2 sur 3" */
export function StepOf({ step }: { step: WizardStep }) {
  const { t } = useTranslation('setup')
  return (
    <Sentence
      text={t('steps.of')}
      parts={{
        n: <Ltr>{WIZARD_STEPS.indexOf(step) + 1}</Ltr>,
        total: <Ltr>{WIZARD_STEPS.length}</Ltr>,
      }}
    />
  )
}
