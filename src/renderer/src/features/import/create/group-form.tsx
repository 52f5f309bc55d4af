/*
 * Creates a group for a name in an imported file, together with its offer and its teacher where
 * these are missing too. One form holds the fields of all three, and groupDraft judges those that
 * the choices call for. Choosing NEW in a list opens the fields of the missing item. What has
 * already been made is kept in made and locks its fields, so that sending again after a partial
 * result leaves them as they were.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { FormProvider, useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import { DATE_MAX, DATE_MIN } from '../../../../../shared/dates.ts'
import type { OfferKind } from '../../../../../shared/types/limits.ts'
import { CatalogueForm, Pair } from '../../../components/catalogue-form.tsx'
import { SelectField } from '../../../components/select-field.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { useByName, useLocalName } from '../../../i18n/local-name.ts'
import { useAction } from '../../../lib/submission.ts'
import { useForm } from '../../../lib/use-form.ts'
import { inUse } from '../../catalogue/catalogue.ts'
import { useOfferName } from '../../catalogue/offer-name.ts'
import { useSchoolYearStart } from '../../catalogue/price-form.tsx'
import { groupDraft, NEW, newOffer } from './drafts.ts'
import { Locked, OfferFields } from './offer-fields.tsx'
import { type CreationProps, useCreation } from './steps.ts'

/** What a group is taught for: a pack's students attend the groups of its subjects. */
const TAUGHT: readonly OfferKind[] = ['subject', 'course']

/**
 * The name and the start come from the listed entry; they merely fill in the form and can be
 * changed.
 */
export function GroupForm({ name: { name, start }, catalogue, onCreated }: CreationProps) {
  const { t } = useTranslation(['catalogue', 'import'])
  const nameOf = useLocalName()
  // Labels the offers in the list, while their order follows nameOf.
  const offerName = useOfferName(catalogue)
  const byName = useByName()
  const yearStart = useSchoolYearStart(catalogue.today)
  // Packs and offers no longer in use are left out. If nothing remains, the form opens with NEW
  // chosen and the offer fields in view.
  const offers = catalogue.offers.filter((offer) => TAUGHT.includes(offer.kind) && inUse(offer))
  // The listed name goes to the group, so newOffer gets an empty one. The teacher begins at the
  // earlier of the two dates, which compare as text: with a year start of 2026-09-01, a start of
  // 2026-08-20 is taken, but one of 2026-10-05 gives way to 2026-09-01.
  const form = useForm({
    resolver: standardSchemaResolver(groupDraft),
    defaultValues: {
      ...newOffer('', catalogue, yearStart),
      name,
      offerId: offers.length === 0 ? NEW : '',
      teacherId: '',
      teacherName: '',
      teacherPhone: '',
      teacherFrom: start && start < yearStart ? start : yearStart,
    },
  })
  // Some come and go: known in this order, the first wrong one takes the focus.
  for (const field of groupDraft.keyof().options) form.register(field)
  const { errors } = form.formState
  // Watched so that a new choice draws the form again and shows or hides the fields that depend on
  // it.
  const [offerId, teacherId] = useWatch({ control: form.control, name: ['offerId', 'teacherId'] })
  // made.group, made.offer and made.teacher lock their parts separately. The lists are disabled as
  // well once their item is made; otherwise another choice could hide the locked fields and part
  // the form from what exists.
  const { made, makeGroup } = useCreation()
  const save = useAction(makeGroup, onCreated)
  // The date appears for any chosen teacher, the name and phone just for a new one, which are the
  // same conditions as in groupDraft. A field judged while hidden would block the form with an
  // error that nobody sees. The date stands outside the locks, so it can still be changed after
  // the teacher is made.
  return (
    <FormProvider {...form}>
      <CatalogueForm {...{ form, save }} sendLabel={t('groups.form.create')}>
        <Locked when={made.group !== undefined}>
          <Pair>
            <TextField
              {...form.register('name')}
              label={t('groups.form.name')}
              autoComplete="off"
              error={errors.name?.message}
            />
            <SelectField
              {...form.register('offerId')}
              label={t('groups.form.offer')}
              disabled={made.offer !== undefined}
              error={errors.offerId?.message}
            >
              <option value="">{t('groups.form.chooseOffer')}</option>
              {byName(offers, nameOf).map((offer) => (
                <option key={offer.id} value={offer.id}>
                  {offerName(offer)}
                </option>
              ))}
              <option value={NEW}>{t('spot.new.offer')}</option>
            </SelectField>
          </Pair>
        </Locked>
        {offerId === NEW && (
          <div className="flex flex-col gap-4 rounded-lg border border-line bg-sunken p-4">
            <OfferFields {...{ catalogue, made }} kinds={TAUGHT} />
          </div>
        )}
        <Pair>
          <SelectField
            {...form.register('teacherId')}
            label={t('groups.teacherDialog.field')}
            disabled={made.teacher !== undefined}
          >
            <option value="">{t('import:create.noTeacher')}</option>
            {byName(catalogue.teachers.filter(inUse), (teacher) => teacher.name).map((teacher) => (
              <option key={teacher.id} value={teacher.id}>
                {teacher.name}
              </option>
            ))}
            <option value={NEW}>{t('spot.new.teacher')}</option>
          </SelectField>
          {teacherId && (
            <TextField
              {...form.register('teacherFrom')}
              type="date"
              min={DATE_MIN}
              max={DATE_MAX}
              label={t('import:create.teacherFrom')}
              hint={t('import:create.teacherFromHint')}
              error={errors.teacherFrom?.message}
            />
          )}
        </Pair>
        {teacherId === NEW && (
          <Locked when={made.teacher !== undefined}>
            <Pair>
              <TextField
                {...form.register('teacherName')}
                label={t('import:create.teacherName')}
                autoComplete="off"
                error={errors.teacherName?.message}
              />
              <TextField
                {...form.register('teacherPhone')}
                label={t('import:create.teacherPhone')}
                hint={t('optional')}
                ltr
                type="tel"
                autoComplete="off"
                error={errors.teacherPhone?.message}
              />
            </Pair>
          </Locked>
        )}
      </CatalogueForm>
    </FormProvider>
  )
}
