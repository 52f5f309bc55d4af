/*
 * Holds the delay as typed text and derives the rest from it on each render: the number, whether
 * it differs from the status, and whether it lies within LOCK_MINUTES. Saving hands useSectionForm
 * a single write, which sends the number and then reads the status again, so that the next
 * comparison is made with the new delay.
 */
import { useQueryClient } from '@tanstack/react-query'
import { Lock } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { westernDigits } from '../../../../../shared/text.ts'
import { LOCK_MINUTES } from '../../../../../shared/types/limits.ts'
import { FieldNotes, useFieldIds } from '../../../components/field.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { Input, Label } from '../../../components/ui/input.tsx'
import { Kbd } from '../../../components/ui/kbd.tsx'
import { useStatus } from '../../../lib/app-status.ts'
import { call } from '../../../lib/call.ts'
import { formError } from '../../../lib/form-errors.ts'
import { keyOf } from '../../../lib/readings.ts'
import { CHANGED_FIELD } from '../changed.tsx'
import { useSectionForm } from '../section-form.ts'
import { SettingsCard, SettingsSection } from '../section.tsx'

const { min, max } = LOCK_MINUTES

/** How long nobody has to touch the PC before the screen locks itself. */
export function LockSection() {
  const { t } = useTranslation('settings')
  const client = useQueryClient()
  const { lockMinutes } = useStatus()
  const form = useSectionForm({ typed: String(lockMinutes) })
  const { typed } = form.values
  // Digits become western ones before Number reads them. Text that is no number gives NaN, which
  // differs from every saved delay and fails the integer test, so "abc" counts as a change but not
  // as a sound one. "05" gives 5, which is no change when 5 is saved.
  const minutes = Number(westernDigits(typed))
  const isChanged = minutes !== lockMinutes
  const isSound = Number.isInteger(minutes) && minutes >= min && minutes <= max
  // A wrong delay is reported only once a save has been tried, so nobody is corrected while still
  // typing.
  const error = form.tried && !isSound ? formError('lockMinutesRange') : undefined
  const hint = t('lock.hint', LOCK_MINUTES)
  const { describedBy, ...ids } = useFieldIds(undefined, hint, error)

  const save = () => {
    const send = async () => {
      // The refetch is awaited inside the write, so the write ends only when the status has been
      // read again. A refused call throws before that and leaves the status as it was.
      const settings = await call('settings.setLockMinutes', { minutes })
      // The saved delay is the one of the status.
      await client.refetchQueries({ queryKey: keyOf('app.status') })
      return settings
    }
    form.save([{ fields: ['typed'], send }], isSound)
  }
  return (
    <SettingsSection
      id="lock"
      title={t('lock.section')}
      subtitle={t('lock.intro')}
      save={{ ...form.report(Number(isChanged), t('lock.saved')), onSave: save }}
      error={form.error}
    >
      <SettingsCard icon={<Lock />} title={t('lock.title')}>
        <div className="flex flex-col gap-1">
          <Label htmlFor={ids.id}>{t('lock.minutes')}</Label>
          <div className="flex items-center gap-2">
            <Input
              id={ids.id}
              dir="ltr"
              inputMode="numeric"
              autoComplete="off"
              aria-invalid={error ? true : undefined}
              aria-describedby={describedBy}
              className={`max-w-24 tabular-nums ${isChanged ? CHANGED_FIELD : ''}`}
              value={typed}
              onChange={(event) => form.change({ typed: event.target.value })}
            />
            <span className="text-ink-2">{t('lock.unit', { count: minutes })}</span>
          </div>
          <FieldNotes {...ids} {...{ hint, error }} />
          <p className="mt-3 paragraph text-ink-2">
            <Sentence text={t('lock.now')} parts={{ keys: <Kbd>Ctrl L</Kbd> }} />
          </p>
        </div>
      </SettingsCard>
    </SettingsSection>
  )
}
