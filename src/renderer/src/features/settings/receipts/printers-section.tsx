/*
 * Reads the print settings and the system's printers, then shows a form with a card for each
 * printer role and one save for both. The form edits flat values made from the saved settings;
 * `printerOf` turns them back into one setting per role, both for comparing and for sending. It is
 * mounted only once the settings are there and the list has either come or failed.
 */
import { useTranslation } from 'react-i18next'

import type { PrintSettings } from '../../../../../shared/answers/core.ts'
import type { PrinterInfo } from '../../../../../shared/answers/printing.ts'
import { ErrorNote, Loading } from '../../../components/notes.tsx'
import { call } from '../../../lib/call.ts'
import { useRead } from '../../../lib/readings.ts'
import { useSectionForm } from '../section-form.ts'
import { type SectionHeading, SettingsSection } from '../section.tsx'
import { PrinterCard } from './printer-card.tsx'
import {
  isSamePrinter,
  PRINTER_ROLES,
  printerOf,
  printersRule,
  type PrinterValues,
  valuesOf,
} from './printers.ts'

export function PrintersSection() {
  const { t } = useTranslation('settings')
  const settings = useRead('settings.get')
  const printers = useRead('print.listPrinters')
  const heading = {
    id: 'printers',
    title: t('printers.title'),
    subtitle: t('printers.intro'),
  } as const

  // A failed list doesn't block the form: it is no longer pending, so an empty list and its error
  // are passed on, and a saved printer can still be shown from its name. The settings must have
  // data, since the form starts from them.
  if (settings.data && !printers.isPending) {
    return (
      <PrintersForm
        heading={heading}
        print={settings.data.print}
        printers={printers.data ?? []}
        listError={printers.error}
      />
    )
  }
  return (
    <SettingsSection {...heading} error={settings.error}>
      <ErrorNote error={printers.error} />
      {(settings.isPending || printers.isPending) && <Loading />}
    </SettingsSection>
  )
}

interface PrintersFormProps {
  heading: SectionHeading
  print: PrintSettings
  printers: readonly PrinterInfo[]
  listError: unknown
}

function PrintersForm({ heading, print, printers, listError }: PrintersFormProps) {
  const { t } = useTranslation('settings')
  const saved = valuesOf(print)
  const form = useSectionForm(saved)
  const { values } = form
  // Whole printers are compared, not fields. A role without a name is null on both sides, so
  // choosing another paper for it doesn't count as a change.
  const changed = PRINTER_ROLES.filter(
    (role) => !isSamePrinter(printerOf(values, role), printerOf(saved, role)),
  )
  const save = () => {
    // One call sends both printers, so the write covers every field, whichever card was touched.
    const fields = Object.keys(saved) as (keyof PrinterValues)[]
    // A role without a printer is sent as null.
    const input = { ticket: printerOf(values, 'ticket'), office: printerOf(values, 'office') }
    const write = { fields, send: () => call('settings.setPrint', input) }
    // The rule checks the length of the two names; only whether it passed is handed on.
    form.save([write], printersRule.safeParse(values).success)
  }
  return (
    <SettingsSection
      {...heading}
      save={{ ...form.report(changed.length, t('printers.saved')), onSave: save }}
      error={form.error}
    >
      <ErrorNote error={listError} />
      <div className="grid gap-4 lg:grid-cols-2">
        {PRINTER_ROLES.map((role) => (
          <PrinterCard
            key={role}
            {...{ role, values, saved, printers }}
            changed={changed.includes(role)}
            onChange={form.change}
          />
        ))}
      </div>
    </SettingsSection>
  )
}
