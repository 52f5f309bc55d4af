/*
 * Takes in a new pay term for a teacher: for what, in which mode, with which figure and from which
 * day. The chosen target decides which modes are offered, and the mode decides whether a rate, an
 * amount or no figure is asked for. Changing the target therefore also adjusts the fields that
 * depend on it. On submit the rule checks the typed text, `termRequest` turns it into what is
 * sent, and the saving hook stores the answer before `onSaved` runs.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { useState } from 'react'
import { useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import type {
  Catalogue,
  CatalogueGroup,
  CatalogueTeacher,
} from '../../../../shared/answers/catalogue.ts'
import type { PayTerm } from '../../../../shared/answers/teachers.ts'
import { DATE_MAX, DATE_MIN } from '../../../../shared/dates.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { FieldSet, Pair } from '../../components/catalogue-form.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { TextField } from '../../components/text-field.tsx'
import { RadioField } from '../../components/tick-fields.tsx'
import { Button } from '../../components/ui/button.tsx'
import { DialogFooter } from '../../components/ui/dialog.tsx'
import { submitOnEnter } from '../../lib/submit-on-enter.ts'
import { useForm } from '../../lib/use-form.ts'
import { useSchoolYearStart } from '../catalogue/price-form.tsx'
import { GroupOptions } from './group-options.tsx'
import { useSetTerm } from './teacher-writes.ts'
import {
  figureOf,
  modesFor,
  MONTHLY_TARGET,
  termRequest,
  termRule,
  type TermValues,
} from './term-rule.ts'

/**
 * `terms` serves to tell whether a group has had a term before, so it must hold past and coming
 * terms too, not just the one in force.
 */
interface TermFormProps {
  catalogue: Catalogue
  teacher: CatalogueTeacher
  terms: readonly PayTerm[]
  onBack: () => void
  onSaved: () => void
}

/** A term replaces the one in force from its day on. */
export function TermForm({ catalogue, teacher, terms, onBack, onSaved }: TermFormProps) {
  const { t } = useTranslation('teachers')
  // Every field starts as a string, empty where nothing is typed yet, because the rule reads typed
  // text and turns empty into its own `required` problem.
  const form = useForm({
    resolver: standardSchemaResolver(termRule),
    defaultValues: { target: '', mode: '', rate: '', amount: '', from: catalogue.today },
  })
  // Values set by code are checked only once the form has been submitted. Before that, clearing
  // the mode would show an error on a field that nobody has reached yet.
  const { errors, isSubmitted: shouldValidate } = form.formState
  // Redraws the form as values change, which the choice of modes and figure below needs. The cast
  // holds because the defaults above cover each field.
  const typed = useWatch({ control: form.control }) as TermValues
  const save = useSetTerm(
    teacher.id,
    (values: TermValues) => termRequest(teacher.id, values),
    onSaved,
  )

  // What is agreed first for a group mostly holds for the whole school year.
  const yearStart = useSchoolYearStart(catalogue.today)
  // Select values are strings, so ids are compared as strings: target '3' is a first one if no
  // term has `groupId` 3. The empty choice and the monthly target are ruled out beforehand, as
  // neither is a group.
  const isFirst = (target: string) =>
    target !== '' &&
    target !== MONTHLY_TARGET &&
    !terms.some(({ groupId }) => String(groupId) === target)
  // Turns true when the person edits the day, and stays so. The form's own `setValue` doesn't
  // trigger the field's `onChange`, so a day filled in by code doesn't count as chosen.
  const [dayChosen, setDayChosen] = useState(false)
  // Reads the values from the form, since `typed` still belongs to the last render. With
  // `per_hour` chosen for a group, a change to the monthly target clears the mode, because just
  // `monthly` and `none` are offered there; `none` would stay. The day then follows the target,
  // the year's start for a group's first term and today otherwise, unless the person has set it.
  const onTargetChange = () => {
    const { target, mode } = form.getValues()
    const isOffered = modesFor(target).some((offered) => offered === mode)
    if (!isOffered) form.setValue('mode', '', { shouldValidate })
    if (dayChosen) return
    form.setValue('from', isFirst(target) ? yearStart : catalogue.today, { shouldValidate })
  }

  const modes = modesFor(typed.target)
  // Undefined when the typed mode is empty or not offered for this target, so no hint is shown for
  // a mode that can't be picked.
  const mode = modes.find((offered) => offered === typed.mode)
  const figure = figureOf(typed.mode)
  // `handleSubmit` calls the save only with values that the rule has accepted; otherwise it fills
  // `errors`. The figure field has its name as `key`, so going from a rate to an amount makes a
  // new input rather than reusing the old one under another name.
  return (
    <form
      noValidate
      className="flex flex-col gap-4"
      onKeyDown={submitOnEnter}
      onSubmit={(event) => void form.handleSubmit((values) => void save.run(values))(event)}
    >
      <h3 className="text-lg">{t('terms.form.title')}</h3>
      <SelectField
        {...form.register('target', { onChange: onTargetChange })}
        autoFocus
        label={t('terms.form.for')}
        error={errors.target?.message}
      >
        <option value="">{t('terms.form.choose')}</option>
        <option value={MONTHLY_TARGET}>{t('terms.monthly')}</option>
        <GroupParts {...{ catalogue, teacher }} />
      </SelectField>
      <FieldSet
        legend={t('terms.form.mode')}
        hint={mode && t(`modeHints.${mode}`)}
        error={errors.mode?.message}
      >
        <div className="grid gap-2 sm:grid-cols-3">
          {modes.map((offered) => (
            <RadioField
              key={offered}
              {...form.register('mode')}
              value={offered}
              label={t(`modes.${offered}`)}
            />
          ))}
        </div>
      </FieldSet>
      <Pair>
        {figure && (
          <TextField
            key={figure}
            {...form.register(figure)}
            ltr
            inputMode="decimal"
            autoComplete="off"
            label={t(`terms.form.${figure}`)}
            hint={t(`terms.form.${figure}Hint`)}
            error={errors[figure]?.message}
          />
        )}
        <TextField
          {...form.register('from', { onChange: () => setDayChosen(true) })}
          type="date"
          min={DATE_MIN}
          max={DATE_MAX}
          label={t('terms.form.from')}
          hint={isFirst(typed.target) && typed.from === yearStart && t('terms.form.fromYearStart')}
          error={errors.from?.message}
        />
      </Pair>
      <ErrorNote error={save.error} />
      <DialogFooter>
        <Button type="button" variant="ghost" onClick={onBack}>
          {t('terms.form.back')}
        </Button>
        <ActionButton type="submit" aria-keyshortcuts="Enter" pending={save.pending}>
          {t('terms.form.save')}
          <EnterKey />
        </ActionButton>
      </DialogFooter>
    </form>
  )
}

/** The groups that are or were the teacher's stand before the others. */
function GroupParts({ catalogue, teacher }: Pick<TermFormProps, 'catalogue' | 'teacher'>) {
  const { t } = useTranslation('teachers')
  // Goes by all teachers listed for the group, so a group shared by two teachers counts as his for
  // both.
  const isHis = ({ teachers }: CatalogueGroup) =>
    teachers.some(({ teacherId }) => teacherId === teacher.id)
  // Archived groups are dropped before the split, so they show up in neither part and can't be
  // given a new term here.
  const offered = catalogue.groups.filter(({ archived }) => !archived)
  // Both lists use the same test, once straight and once negated, so each offered group stands in
  // exactly one of them.
  const parts = [
    { label: t('terms.form.hisGroups'), groups: offered.filter(isHis) },
    { label: t('terms.form.otherGroups'), groups: offered.filter((group) => !isHis(group)) },
  ]
  // A part without groups is left out with its heading: a teacher who has none yet sees the other
  // groups alone.
  return parts.map(
    ({ label, groups }) =>
      groups.length > 0 && (
        <optgroup key={label} label={label}>
          <GroupOptions {...{ catalogue, groups }} />
        </optgroup>
      ),
  )
}
