/*
 * Sets a group's last day or removes it, both through one write, `catalogue.setGroupEnd`, where a
 * null date means removal. Sending the form passes its date through `endRule` first, while the
 * remove button runs the write directly with null. Once answered, the write replaces the catalogue
 * that screens show, gives its notice and closes the dialog.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { CalendarX2 } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import { DATE_MAX, DATE_MIN } from '../../../../shared/dates.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { CatalogueDialog, type ItemDialogProps } from '../../components/catalogue-dialog.tsx'
import { CatalogueForm, Pair } from '../../components/catalogue-form.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { day } from '../../lib/form-rules.ts'
import { useForm } from '../../lib/use-form.ts'
import { useCatalogueWrite } from './catalogue.ts'

export interface GroupEndDialogProps extends ItemDialogProps {
  group: CatalogueGroup
}

/** Sets the last day of a group, or takes it back. */
export function GroupEndDialog({ group, ...opening }: GroupEndDialogProps) {
  const { t } = useTranslation('catalogue')
  return (
    <CatalogueDialog
      wide
      icon={<CalendarX2 />}
      title={t('groups.endDialog.title')}
      description={<Bidi>{group.name}</Bidi>}
      {...opening}
    >
      {(close) => <GroupEndForm group={group} onSaved={close} />}
    </CatalogueDialog>
  )
}

/**
 * Applies only to what the form sends. The null of the remove button does not come through here,
 * so the rule need not allow for it.
 */
const endRule = z.object({ lastDate: day })

function GroupEndForm({ group, onSaved }: { group: CatalogueGroup; onSaved: () => void }) {
  const { t } = useTranslation('catalogue')
  // A date input works with text, so a group without a last day starts with an empty string here,
  // while the write uses null for the same state.
  const form = useForm({
    resolver: standardSchemaResolver(endRule),
    defaultValues: { lastDate: group.lastDate ?? '' },
  })
  // Accepts null besides the form's text, so that both buttons share one submission and its
  // pending state. The group's id comes from the prop and is not a form value. This channel is
  // among those that change what families owe, so dues, reports and attention are refreshed after
  // it too.
  const save = useCatalogueWrite(
    'catalogue.setGroupEnd',
    ({ lastDate }: { lastDate: string | null }) => ({ groupId: group.id, lastDate }),
    {
      // Chosen from the values that were sent: null gives the `removed` text, a date the `saved`
      // one. The notice is given even if the dialog was closed before the answer came, whereas
      // `onSaved` is then skipped.
      notice: ({ lastDate }) => t(`groups.endDialog.${lastDate === null ? 'removed' : 'saved'}`),
      onSaved,
    },
  )
  return (
    <CatalogueForm
      {...{ form, save }}
      sendLabel={t('groups.endDialog.save')}
      moreButtons={
        group.lastDate && (
          <ActionButton
            variant="outline"
            pending={save.pending}
            onClick={() => void save.run({ lastDate: null })}
          >
            {t('groups.endDialog.remove')}
          </ActionButton>
        )
      }
    >
      <p>
        {group.lastDate ? (
          <>
            {t('withColon', { label: t('groups.endDialog.current') })}{' '}
            <strong className="font-semibold">
              <Day date={group.lastDate} />
            </strong>
          </>
        ) : (
          t('groups.endDialog.none')
        )}
      </p>
      <Pair>
        <TextField
          {...form.register('lastDate')}
          type="date"
          min={DATE_MIN}
          max={DATE_MAX}
          label={t('groups.endDialog.field')}
          hint={t('groups.endDialog.hint')}
          error={form.formState.errors.lastDate?.message}
        />
      </Pair>
    </CatalogueForm>
  )
}
