/*
 * Lets the user pick an office printer with its paper and a ticket printer, or say that there is
 * none. The saved settings become picks when the form mounts, the picks are turned back into print
 * settings on save, and an unchanged result is not sent. Which questions are open is worked out
 * from the picks on each render, while missing remembers what was open at the last submit. Both
 * printer lists share one component, which translates between picks and the text values of a
 * select.
 */
import { useQueryClient } from '@tanstack/react-query'
import { FileText, Printer } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PrintSettings } from '../../../../../shared/answers/core.ts'
import type { PrinterInfo } from '../../../../../shared/answers/printing.ts'
import { ErrorNote } from '../../../components/notes.tsx'
import { SelectField } from '../../../components/select-field.tsx'
import { call } from '../../../lib/call.ts'
import { formError } from '../../../lib/form-errors.ts'
import { keyOf, useRead } from '../../../lib/readings.ts'
import { useAction } from '../../../lib/submission.ts'
import { PrinterOption } from '../../settings/receipts/printer-option.tsx'
import {
  isSamePrinter,
  PRINTER_ROLES,
  type PrinterChoice,
  printerChoices,
  type PrinterRole,
} from '../../settings/receipts/printers.ts'
import { ChoiceGroup } from '../choice-group.tsx'
import type { StepProps } from '../guide-steps.ts'
import { GuideCard, GuideStepForm, InfoLine, StepLoading } from '../step-form.tsx'
import {
  firstPicks,
  OFFICE_PAPERS,
  type PrinterPicks,
  printersOf,
  unanswered,
} from './printer-picks.ts'

export function PrintersStep(step: StepProps) {
  const settings = useRead('settings.get')
  const printers = useRead('print.listPrinters')
  // The two reads are treated differently: settings must have arrived, but the printer list only
  // has to be settled. If it failed, the form still opens with an empty list and shows the error,
  // so the step can be answered with no printer.
  if (!settings.data || printers.isPending) {
    return <StepLoading readings={[settings, printers]} onBack={step.onBack} />
  }
  return (
    <PrintersForm
      {...step}
      saved={settings.data.print}
      printers={printers.data ?? []}
      listError={printers.error}
    />
  )
}

interface PrintersFormProps extends StepProps {
  saved: PrintSettings
  printers: readonly PrinterInfo[]
  /** The system couldn't tell its printers. */
  listError: unknown
}

function PrintersForm({ saved, printers, listError, ...step }: PrintersFormProps) {
  const { t } = useTranslation(['setup', 'settings'])
  const client = useQueryClient()
  // Runs once, on mount. A later change of the saved settings leaves the user's picks alone.
  const [picks, setPicks] = useState(() => firstPicks(saved, step.confirmed))
  // Undefined until the first submit, so nothing is marked before the user has tried to go on.
  const [missing, setMissing] = useState<ReturnType<typeof unanswered>>()
  const open = unanswered(picks)
  // A mark needs both the last submit and the present state, so it goes away as soon as the
  // question is answered. If an office printer is picked after a submit without one, its paper
  // question is open but stays unmarked until the next submit.
  const isMissing = (question: keyof PrinterPicks) =>
    missing !== undefined && missing[question] && open[question]

  const save = useAction(async () => {
    const print = printersOf(picks, saved)
    // Compares role by role and returns before the call when both printers are as saved.
    if (PRINTER_ROLES.every((role) => isSamePrinter(print[role], saved[role]))) return
    // Puts the answer of the call into the query cache, so whatever reads 'settings.get' shows the
    // new printers without another read. It comes after the await, so a failed call leaves the
    // cache as it was.
    client.setQueryData(keyOf('settings.get'), await call('settings.setPrint', print))
  }, step.onNext)

  // Gathers what both selects need, so they differ in nothing but role and icon. The saved name
  // goes in with the system's list when the choices are made.
  const select = (role: PrinterRole) => ({
    role,
    picked: picks[role],
    choices: printerChoices(printers, saved[role]?.name),
    missing: isMissing(role),
    // Changes one role and keeps the rest. A paper picked before stays in picks when the office
    // printer is set to none; printersOf ignores it then.
    onPick: (name: string | null) => setPicks({ ...picks, [role]: name }),
  })
  return (
    <GuideStepForm
      {...step}
      title={t('guide.steps.printers')}
      lead={t('guide.printers.lead')}
      pending={save.pending}
      error={save.error}
      onSubmit={() => {
        // Stores the open questions of this moment; the line below decides on the same object.
        setMissing(open)
        if (!Object.values(open).includes(true)) void save.run()
      }}
    >
      <ErrorNote error={listError} />
      {printers.length === 0 && <p>{t('guide.printers.none')}</p>}
      <GuideCard>
        <PrinterSelect {...select('office')} icon={<FileText />} />
        {picks.office && (
          <ChoiceGroup
            legend={t('guide.printers.paper')}
            name="office-paper"
            value={picks.paper}
            choices={OFFICE_PAPERS.map((value) => ({
              value,
              label: t(`settings:printers.papers.${value}`),
            }))}
            missing={isMissing('paper')}
            onChange={(paper) => setPicks({ ...picks, paper })}
          />
        )}
      </GuideCard>
      <GuideCard>
        <PrinterSelect {...select('ticket')} icon={<Printer />} />
      </GuideCard>
      <InfoLine>{t('guide.printers.later')}</InfoLine>
    </GuideStepForm>
  )
}

interface PrinterSelectProps {
  role: PrinterRole
  icon: ReactNode
  picked: string | null | undefined
  choices: readonly PrinterChoice[]
  missing: boolean
  onPick: (name: string | null) => void
}

/**
 * A select holds only text, so the three states of a pick each need their own: undefined is the
 * empty value, null is 'none', and a name gets a prefix. A printer called none becomes 'p:none'
 * and can't be mistaken for having no printer.
 */
const NO_PRINTER = 'none'
/** Parts the names of printers from the list's other values. */
const NAMED = 'p:'

/**
 * On change the prefix is cut off again by its length, so 'p:Bureau' comes back as 'Bureau'. The
 * empty option is disabled, so an answered question can't return to unanswered from here.
 */
function PrinterSelect({ role, icon, picked, choices, missing, onPick }: PrinterSelectProps) {
  const { t } = useTranslation(['setup', 'settings'])
  const title = t(`settings:printers.${role}`)
  return (
    <>
      <div className="flex gap-2.5">
        <span aria-hidden className="mt-0.5 shrink-0 text-ink-2">
          {icon}
        </span>
        <div>
          <h3 className="text-lg">{title}</h3>
          <p className="text-sm paragraph text-ink-2">{t(`settings:printers.${role}Hint`)}</p>
        </div>
      </div>
      <SelectField
        label={<span className="sr-only">{title}</span>}
        value={picked === undefined ? '' : picked === null ? NO_PRINTER : NAMED + picked}
        error={missing ? formError('required') : undefined}
        onChange={({ target: { value } }) =>
          onPick(value === NO_PRINTER ? null : value.slice(NAMED.length))
        }
      >
        <option value="" disabled>
          {t('guide.printers.pick')}
        </option>
        <option value={NO_PRINTER}>{t(`guide.printers.${role}None`)}</option>
        {choices.map((choice) => (
          <PrinterOption key={choice.name} value={NAMED + choice.name} choice={choice} />
        ))}
      </SelectField>
    </>
  )
}
