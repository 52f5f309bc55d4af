/*
 * Creates or changes a teacher in a dialog. Whether `teacher` is given decides the mode
 * throughout: the titles, the default values, the id that is sent and whether the archived box is
 * shown. The dialog hands its close function down to the form, the form checks the typed values
 * against the rule and passes the result to the save hook, and after the save the id is reported
 * and the dialog closes.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { GraduationCap } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { CatalogueTeacher } from '../../../../shared/answers/catalogue.ts'
import {
  AddButton,
  CatalogueDialog,
  type ItemDialogProps,
} from '../../components/catalogue-dialog.tsx'
import { CatalogueForm, Pair } from '../../components/catalogue-form.tsx'
import { TextField } from '../../components/text-field.tsx'
import { CheckboxField } from '../../components/tick-fields.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { optionalPhone, personNameField } from '../../lib/form-rules.ts'
import { phoneForForm } from '../../lib/typed-values.ts'
import { useForm } from '../../lib/use-form.ts'
import { type SaveSteps, useCatalogueSave } from './catalogue.ts'

export interface TeacherDialogProps extends ItemDialogProps {
  /** The one to change; without it, a new one is created. */
  teacher?: CatalogueTeacher
}

export function TeacherDialog({ teacher, onCreated, ...opening }: TeacherDialogProps) {
  const { t } = useTranslation('catalogue')
  return (
    <CatalogueDialog
      wide
      icon={<GraduationCap />}
      title={t(teacher ? 'teachers.form.editTitle' : 'teachers.form.newTitle')}
      description={teacher && <Bidi>{teacher.name}</Bidi>}
      {...opening}
    >
      {(close) => (
        <TeacherForm
          teacher={teacher}
          notice={onCreated ? undefined : t('teachers.form.saved')}
          onSaved={(id) => {
            // The caller gets the id before the dialog closes. Giving onCreated also means that no
            // saved notice is handed to the form.
            onCreated?.(id)
            close()
          }}
        />
      )}
    </CatalogueDialog>
  )
}

/**
 * The save receives the parsed output of this rule, not the raw text of the fields. A new field
 * needs its entry here, a default value and a place in the payload.
 */
const teacherRule = z.object({
  name: personNameField,
  phone: optionalPhone,
  archived: z.boolean(),
})

interface TeacherFormProps extends SaveSteps {
  teacher: CatalogueTeacher | undefined
}

function TeacherForm({ teacher, ...steps }: TeacherFormProps) {
  const { t } = useTranslation(['catalogue', 'common'])
  const form = useForm({
    resolver: standardSchemaResolver(teacherRule),
    defaultValues: {
      name: teacher?.name ?? '',
      phone: phoneForForm(teacher?.phone ?? null),
      archived: teacher?.archived ?? false,
    },
  })
  const { errors } = form.formState
  // A null id asks for a new teacher. The archived box is not rendered in that case, so `archived`
  // keeps its default of false.
  const save = useCatalogueSave(
    'catalogue.saveTeacher',
    (values: z.output<typeof teacherRule>) => ({
      id: teacher?.id ?? null,
      name: values.name,
      phone: values.phone,
      archived: values.archived,
    }),
    steps,
  )
  return (
    <CatalogueForm
      {...{ form, save }}
      sendLabel={teacher ? t('common:actions.save') : t('teachers.form.create')}
    >
      <Pair>
        <TextField
          {...form.register('name')}
          label={t('teachers.form.name')}
          autoComplete="off"
          error={errors.name?.message}
        />
        <TextField
          {...form.register('phone')}
          label={t('teachers.form.phone')}
          hint={t('teachers.form.phoneHint')}
          ltr
          type="tel"
          autoComplete="off"
          error={errors.phone?.message}
        />
      </Pair>
      {teacher && (
        <CheckboxField {...form.register('archived')} label={t('teachers.form.archived')} />
      )}
    </CatalogueForm>
  )
}

export function NewTeacherButton() {
  const { t } = useTranslation('catalogue')
  // Without `teacher` the dialog opens in its creating mode, and without onCreated the form gets
  // the saved notice.
  return <TeacherDialog trigger={<AddButton>{t('teachers.new')}</AddButton>} />
}
