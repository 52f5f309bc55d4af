/*
 * Shows who teaches a group today and the teachers recorded for it with their starting days, and
 * records a teacher from a chosen day on. The dialog reads all this from the catalogue it is given
 * and places the form under it. The form is exported and needs only the id of the group, so it can
 * also be used without the dialog. Its behaviour after a save depends on onSaved: without it the
 * form resets itself and shows a note, with it the caller decides what follows.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { GraduationCap } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import { DATE_MAX, DATE_MIN } from '../../../../shared/dates.ts'
import { CatalogueDialog, type ItemDialogProps } from '../../components/catalogue-dialog.tsx'
import { CatalogueForm, Pair } from '../../components/catalogue-form.tsx'
import { DoneNote } from '../../components/notes.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { TextField } from '../../components/text-field.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useByName } from '../../i18n/local-name.ts'
import { day, required } from '../../lib/form-rules.ts'
import { useForm } from '../../lib/use-form.ts'
import { useCatalogueWrite } from './catalogue.ts'
import { NewOption, spotField, useOnTheSpot } from './on-the-spot.tsx'
import { SpotDialog } from './spot-dialog.tsx'

/**
 * The props inherited from ItemDialogProps are passed on untouched to CatalogueDialog.
 */
export interface GroupTeacherDialogProps extends ItemDialogProps {
  catalogue: Catalogue
  group: CatalogueGroup
}

/** Who teaches a group and who did, and the form that changes it from a day on. */
export function GroupTeacherDialog({ catalogue, group, ...opening }: GroupTeacherDialogProps) {
  const { t } = useTranslation(['catalogue', 'common'])
  // Searches all teachers, archived ones included, so that the history can still name them. A null
  // id, or one that matches no teacher, gives the text for none.
  const nameOf = (teacherId: number | null) => {
    const teacher = catalogue.teachers.find(({ id }) => id === teacherId)
    return teacher ? <Bidi>{teacher.name}</Bidi> : t('none')
  }
  // The history is left out when it is empty. Its row keys count down to 1, so three entries get
  // 3, 2 and 1; if a fourth is put at the head it gets 4 and the older rows keep their keys.
  return (
    <CatalogueDialog
      wide
      icon={<GraduationCap />}
      title={t('groups.teacherDialog.title')}
      description={<Bidi>{group.name}</Bidi>}
      {...opening}
    >
      <p>
        {t('withColon', { label: t('groups.teacherDialog.today') })}{' '}
        <strong className="font-semibold">{nameOf(group.teacherId)}</strong>
      </p>
      {group.teachers.length > 0 && (
        <div className="overflow-clip rounded-lg border border-line">
          <Table aria-label={t('groups.teacherDialog.history')}>
            <TableHeader>
              <TableRow>
                <TableHead>{t('groups.teacherDialog.field')}</TableHead>
                <TableHead>{t('groups.teacherDialog.from')}</TableHead>
              </TableRow>
            </TableHeader>
            <TableBody>
              {group.teachers.map(({ teacherId, validFrom }, at) => (
                <TableRow key={group.teachers.length - at}>
                  <TableCell>{nameOf(teacherId)}</TableCell>
                  <TableCell>
                    <Day date={validFrom} />
                  </TableCell>
                </TableRow>
              ))}
            </TableBody>
          </Table>
        </div>
      )}
      <GroupTeacherForm
        catalogue={catalogue}
        groupId={group.id}
        closeLabel={t('common:actions.close')}
      />
    </CatalogueDialog>
  )
}

/**
 * The teacher's id stays a string here because it is the value of a select; it becomes a number
 * only when it is sent.
 */
const teacherRule = z.object({ teacherId: required, from: day })
type TeacherValues = z.output<typeof teacherRule>

export interface GroupTeacherFormProps {
  catalogue: Catalogue
  groupId: number
  closeLabel: string
  /** The day proposed; today without it. */
  from?: string | undefined
  notice?: string
  /** Without it, the form is ready for another teacher and says itself that it saved one. */
  onSaved?: () => void
}

/**
 * The default day is the today of the catalogue, so the form computes no date of its own.
 */
export function GroupTeacherForm({
  catalogue,
  groupId,
  closeLabel,
  from = catalogue.today,
  notice,
  onSaved,
}: GroupTeacherFormProps) {
  const { t } = useTranslation('catalogue')
  const byName = useByName()
  // Archived teachers can't be chosen from a new day on, although the dialog still names them in
  // the history.
  const teachers = byName(
    catalogue.teachers.filter(({ archived }) => !archived),
    ({ name }) => name,
  )
  // The teacher starts empty even when the group already has one, so the user has to make a
  // choice.
  const form = useForm({
    resolver: standardSchemaResolver(teacherRule),
    defaultValues: { teacherId: '', from },
  })
  const { errors, isSubmitted } = form.formState
  // A caller's onSaved replaces the reset and isn't added to it. The reset goes back to the today
  // of the catalogue, not to the day proposed through the from prop.
  const save = useCatalogueWrite(
    'catalogue.setGroupTeacher',
    (values: TeacherValues) => ({
      groupId,
      teacherId: Number(values.teacherId),
      validFrom: values.from,
    }),
    { notice, onSaved: onSaved ?? (() => form.reset({ teacherId: '', from: catalogue.today })) },
  )
  const teacher = useOnTheSpot(
    { kind: 'teacher' },
    {
      // A teacher created on the spot is selected at once. Validation runs only if the form was
      // submitted before, so that an error about the missing choice goes away.
      select: (id) => form.setValue('teacherId', String(id), { shouldValidate: isSubmitted }),
      focus: () => form.setFocus('teacherId'),
    },
  )
  // The note depends on the absence of onSaved, as does the reset above, so the two conditions
  // must stay in step. The min and max of the date input only bound what the browser offers;
  // teacherRule checks the value itself.
  return (
    <CatalogueForm
      {...{ form, save, closeLabel }}
      sendLabel={t('groups.teacherDialog.save')}
      note={!onSaved && save.done && <DoneNote>{t('groups.teacherDialog.saved')}</DoneNote>}
    >
      <Pair>
        <SelectField
          {...spotField(form.register('teacherId'), teacher, () => form.getValues('teacherId'))}
          autoFocus
          label={t('groups.teacherDialog.field')}
          hint={teachers.length === 0 && teacher.whoAdds}
          error={errors.teacherId?.message}
        >
          <option value="">{t('groups.teacherDialog.choose')}</option>
          {teachers.map((listed) => (
            <option key={listed.id} value={listed.id}>
              {listed.name}
            </option>
          ))}
          <NewOption spot={teacher} />
        </SelectField>
        <TextField
          {...form.register('from')}
          type="date"
          min={DATE_MIN}
          max={DATE_MAX}
          label={t('groups.teacherDialog.fromField')}
          hint={t('groups.teacherDialog.fromHint')}
          error={errors.from?.message}
        />
      </Pair>
      <SpotDialog spot={teacher} />
    </CatalogueForm>
  )
}
