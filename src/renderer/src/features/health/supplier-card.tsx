/*
 * Lets the supplier's name and phone be edited on a health card. The saved settings fill the form,
 * the rule checks and normalizes what was typed, and a write is made only when the result differs
 * from the saved supplier. Both ways lead to the same last step, which refills the form from the
 * saved supplier and allows the done note.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Phone } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Settings } from '../../../../shared/answers/core.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { DoneNote, ErrorNote, Loading } from '../../components/notes.tsx'
import { TextField } from '../../components/text-field.tsx'
import { useRead } from '../../lib/readings.ts'
import { useForm } from '../../lib/use-form.ts'
import { useSettingsWrite } from '../settings/settings-write.ts'
import { HealthCard } from './health-card.tsx'
import {
  supplierChanged,
  supplierRule,
  type SupplierValues,
  typedSupplier,
} from './supplier-rule.ts'

export function SupplierCard() {
  const { t } = useTranslation('common')
  const { data, error, isPending } = useRead('settings.get')
  return (
    <HealthCard title={t('supplier.title')} icon={<Phone />}>
      {isPending && <Loading />}
      <ErrorNote error={error} />
      {data && <SupplierForm supplier={data.supplier} />}
    </HealthCard>
  )
}

function SupplierForm({ supplier }: Pick<Settings, 'supplier'>) {
  const { t } = useTranslation(['health', 'common'])
  // The default values count when the form is first mounted, so SupplierCard waits for the
  // settings before drawing it. Later values enter through form.reset.
  const form = useForm({
    resolver: standardSchemaResolver(supplierRule),
    defaultValues: typedSupplier(supplier),
  })
  const { errors, isDirty } = form.formState
  const [saved, setSaved] = useState(false)
  /** What was typed while the save was on its way stays, as a change still to be saved. */
  const showSaved = (kept: Settings['supplier'], typed: ReturnType<typeof typedSupplier>) => {
    // Must be read before the reset overwrites it. Say Atlas was sent and Atlas 2 typed since: the
    // reset enters Atlas as the saved text, then the loop puts Atlas 2 back and marks it dirty,
    // which holds back the done note.
    const now = form.getValues()
    form.reset(typedSupplier(kept))
    for (const field of ['name', 'phone'] as const) {
      if (now[field] !== typed[field]) form.setValue(field, now[field], { shouldDirty: true })
    }
    setSaved(true)
  }
  // Only values are sent; typed travels along so that the last function can compare it with the
  // fields.
  const save = useSettingsWrite(
    'settings.setSupplier',
    ({ values }: { values: SupplierValues; typed: ReturnType<typeof typedSupplier> }) => values,
    ({ supplier: kept }, { typed }) => showSaved(kept, typed),
  )
  const submit = form.handleSubmit((values) => {
    // The values are the rule's output, such as a trimmed name or null. Later edits have to be
    // compared with the raw text, so that is taken as well.
    const typed = form.getValues()
    if (supplierChanged(values, supplier)) return void save.run({ values, typed })
    // Nothing needs writing, as when spaces were put around the name: an error from an earlier
    // save is cleared and the fields return to the saved spelling.
    save.reset()
    showSaved(supplier, typed)
  })
  return (
    <form
      noValidate
      className="flex flex-col gap-3"
      onSubmit={(event) => {
        setSaved(false)
        void submit(event)
      }}
    >
      <p className="paragraph text-ink-2">{t('supplier.intro')}</p>
      <TextField
        {...form.register('name')}
        autoComplete="off"
        label={t('supplier.name')}
        error={errors.name?.message}
      />
      <TextField
        {...form.register('phone')}
        type="tel"
        ltr
        autoComplete="off"
        label={t('supplier.phone')}
        error={errors.phone?.message}
      />
      <ErrorNote error={save.error} />
      {saved && !isDirty && <DoneNote>{t('supplier.saved')}</DoneNote>}
      <ActionButton
        type="submit"
        variant="outline"
        size="sm"
        className="self-end"
        pending={save.pending}
      >
        {t('common:actions.save')}
      </ActionButton>
    </form>
  )
}
