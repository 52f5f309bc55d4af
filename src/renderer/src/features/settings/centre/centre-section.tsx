/*
 * Edits the centre's details, footers and logo as one form with one save bar. ReadSection supplies
 * the saved settings, and CentreSettingsForm turns them into text and compares each typed value
 * with them. Saving builds up to two separate writes, one for all the details and one for the
 * logo, and gives them to useSectionForm together with whether the details are sound. The two are
 * kept apart so that a logo can be saved alone.
 */
import { useQueryClient } from '@tanstack/react-query'
import { useId } from 'react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { Centre } from '../../../../../shared/answers/core.ts'
import { CENTRE_IDS } from '../../../../../shared/centre.ts'
import { FOOTER_LINES_MAX, FOOTER_MAX } from '../../../../../shared/types/limits.ts'
import { TextField } from '../../../components/text-field.tsx'
import { keyOf } from '../../../lib/readings.ts'
import { sendWrite } from '../../../lib/write.ts'
import { CHANGED_FIELD, countChanges } from '../changed.tsx'
import { type SectionWrite, useSectionForm } from '../section-form.ts'
import { ReadSection, SettingsCard, type SettingsFormProps, SettingsSection } from '../section.tsx'
import { centreRule, type TypedCentre, typedOf } from './centre-values.ts'
import { FooterField } from './footer-field.tsx'
import { LogoCard } from './logo-card.tsx'
import { type LogoChange, useLogoDraft } from './logo-draft.ts'
import { TicketPreview } from './ticket-preview.tsx'

export function CentreSection() {
  const { t } = useTranslation('settings')
  return (
    <ReadSection
      id="centre"
      title={t('centre.title')}
      subtitle={t('centre.intro')}
      form={CentreSettingsForm}
    />
  )
}

interface CentreFormValues extends TypedCentre {
  /**
   * Undefined means that the logo is left as it is; any other value is sent on save.
   */
  logo: LogoChange
}

function CentreSettingsForm({ settings, heading }: SettingsFormProps) {
  const { t } = useTranslation('settings')
  const client = useQueryClient()
  const hintId = useId()
  const details = typedOf(settings.centre)
  // Worked out from the settings on each render, so the comparison follows them when they are read
  // anew.
  const saved: CentreFormValues = { ...details, logo: undefined }
  const form = useSectionForm(saved)
  const { values, change } = form
  const logo = useLogoDraft(values.logo, (next) => change({ logo: next }))

  // Compares text with text, as shown in the fields. Typing a value and then restoring it by hand
  // is therefore no change.
  const isChanged = (field: keyof Centre) => values[field] !== saved[field]
  const fields = Object.keys(details) as (keyof Centre)[]
  const detailsChanged = fields.some(isChanged)
  // The values also hold the logo, which centreRule does not name. Zod drops unknown keys, so the
  // parsed data has the details only.
  const checked = centreRule.safeParse(values)
  // A logo can be saved before the centre has a name.
  const problems =
    form.tried && detailsChanged && checked.error ? z.flattenError(checked.error).fieldErrors : {}

  const save = () => {
    const writes: SectionWrite<CentreFormValues>[] = []
    // One changed detail sends them all, so the write names every detail as its fields. When the
    // rule refuses them, checked.data is undefined and this write is left out.
    if (detailsChanged && checked.data) {
      const input = checked.data
      writes.push({ fields, send: () => sendWrite('settings.setCentre', input) })
    }
    const { logo: png } = values
    if (png !== undefined) {
      writes.push({
        fields: ['logo'],
        send: async () => {
          const answer = await sendWrite('settings.setLogo', { png })
          // The picture just sent is put in the cache as the answer of settings.getLogo, so its
          // readers get it without another call. This comes after the await: a failed write leaves
          // the old picture cached.
          client.setQueryData(keyOf('settings.getLogo'), { png })
          return answer
        },
      })
    }
    // Unchanged details count as sound even if the rule refuses them. With no centre saved yet and
    // only a logo chosen, the empty name fails the rule, yet detailsChanged is false, so the flag
    // is true and the logo is the single write.
    form.save(writes, !detailsChanged || checked.success)
  }

  // Shared by the plain text fields. Only the first problem of a field is shown, and the key given
  // to change is the field's own name.
  const field = (name: keyof Centre) => ({
    autoComplete: 'off',
    className: `tabular-nums ${isChanged(name) ? CHANGED_FIELD : ''}`,
    value: values[name],
    error: problems[name]?.[0],
    onChange: (event: React.ChangeEvent<HTMLInputElement>) =>
      change({ [name]: event.target.value }),
  })
  // Both footers get the same hintId, the id of the paragraph below them, so that one hint
  // describes both.
  const footer = (name: 'footerFr' | 'footerAr') => ({
    hintId,
    value: values[name],
    changed: isChanged(name),
    error: problems[name]?.[0],
    onChange: (text: string) => change({ [name]: text }),
  })

  const report = form.report(countChanges(values, saved), t('centre.saved'))
  return (
    <SettingsSection
      {...heading}
      save={{
        ...report,
        onSave: save,
        // Must stay after the spread of the report, whose onCancel it replaces: the logo draft is
        // cancelled first, then the form's own cancel runs.
        onCancel: () => {
          logo.cancel()
          report.onCancel()
        },
      }}
      error={form.error}
    >
      <div className="grid gap-4 lg:grid-cols-[1fr_280px]">
        <SettingsCard title={t('centre.identity.title')} description={t('centre.identity.hint')}>
          <div className="flex flex-col gap-4">
            <TextField {...field('name')} label={t('centre.identity.name')} />
            <TextField {...field('address')} label={t('centre.identity.address')} />
            <TextField {...field('phone')} type="tel" ltr label={t('centre.identity.phone')} />
          </div>
        </SettingsCard>
        <LogoCard hasLogo={settings.hasLogo} draft={logo} />
      </div>
      <SettingsCard
        title={t('receipts.ids.title')}
        aside={<span className="text-sm text-ink-2">{t('receipts.ids.aside')}</span>}
      >
        <div className="grid gap-4 sm:grid-cols-2 lg:grid-cols-3">
          {CENTRE_IDS.map((name) => (
            <TextField
              key={name}
              {...field(name)}
              ltr
              inputMode={name === 'ice' ? 'numeric' : undefined}
              label={t(`receipts.ids.${name}`)}
              hint={name === 'ice' && t('receipts.ids.iceHint')}
            />
          ))}
        </div>
      </SettingsCard>
      <SettingsCard
        title={t('receipts.footer.title')}
        aside={
          <span className="text-sm text-ink-2">
            {t('receipts.footer.aside', { lines: FOOTER_LINES_MAX })}
          </span>
        }
      >
        <div className="flex flex-wrap gap-6">
          <div className="flex min-w-60 flex-1 flex-col gap-4">
            <FooterField {...footer('footerFr')} language="fr" />
            <FooterField {...footer('footerAr')} language="ar" />
            <p id={hintId} className="text-sm paragraph text-ink-2">
              {t('receipts.footer.hint', { max: FOOTER_MAX, lines: FOOTER_LINES_MAX })}
            </p>
          </div>
          <TicketPreview fr={values.footerFr} ar={values.footerAr} />
        </div>
      </SettingsCard>
    </SettingsSection>
  )
}
