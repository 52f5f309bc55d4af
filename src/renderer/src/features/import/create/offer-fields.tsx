/*
 * Draws the fields of a new offer and locks those whose item has been made. OfferFields joins the
 * form around it through the form context, and shows the category and pack fields as the choices
 * require. Locked disables a group of fields and moves the focus out of it; GroupForm uses it too.
 * Subjects keeps the ticked subjects of a pack as a list of ids in the form.
 */
import { type ReactNode, useLayoutEffect, useRef } from 'react'
import { useController, useFormContext, useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import { DATE_MAX, DATE_MIN } from '../../../../../shared/dates.ts'
import { isPackKind, type OfferKind } from '../../../../../shared/types/limits.ts'
import { FieldSet, Pair } from '../../../components/catalogue-form.tsx'
import { DoneNote } from '../../../components/notes.tsx'
import { SelectField } from '../../../components/select-field.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { CheckboxField } from '../../../components/tick-fields.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import { useByName, useLocalName } from '../../../i18n/local-name.ts'
import { inUse } from '../../catalogue/catalogue.ts'
import { useOfferName } from '../../catalogue/offer-name.ts'
import { NEW, type OfferDraft } from './drafts.ts'
import type { Made } from './steps.ts'

export interface OfferFieldsProps {
  catalogue: Catalogue
  /**
   * The kinds on offer in the list. GroupForm passes no packs, so the fields for subjects stay
   * away there.
   */
  kinds: readonly OfferKind[]
  /**
   * Tells which of category, offer and price exist already, and so which fields are closed.
   */
  made: Made
}

/** The fields of a new offer, inside the form that creates it. */
export function OfferFields({ catalogue, kinds, made }: OfferFieldsProps) {
  const { t } = useTranslation(['catalogue', 'import'])
  const nameOf = useLocalName()
  const byName = useByName()
  // Needs a FormProvider above it. The form may hold more than an offer: that of a group works
  // because groupDraft includes the offer fields under the same names.
  const { register, control, formState } = useFormContext<OfferDraft>()
  const { errors } = formState
  const [kind, categoryId] = useWatch({ control, name: ['kind', 'categoryId'] })
  // The price has its own fieldset, closed by made.price: when the offer exists but its price
  // doesn't, amount and date can still be corrected. The lock around a new category gives way once
  // the offer is made, as the outer lock then covers it and a second note would appear.
  return (
    <>
      <Locked when={made.offer !== undefined}>
        <Pair>
          <TextField
            {...register('nameFr')}
            label={t('import:create.offerNameFr')}
            autoComplete="off"
            error={errors.nameFr?.message}
          />
          <TextField
            {...register('nameAr')}
            label={t('import:create.offerNameAr')}
            hint={t('optional')}
            autoComplete="off"
            error={errors.nameAr?.message}
          />
          <SelectField
            {...register('categoryId')}
            label={t('offers.form.category')}
            disabled={made.category !== undefined}
            error={errors.categoryId?.message}
          >
            <option value="">{t('offers.form.chooseCategory')}</option>
            {byName(catalogue.categories.filter(inUse), nameOf).map((category) => (
              <option key={category.id} value={category.id}>
                {nameOf(category)}
              </option>
            ))}
            <option value={NEW}>{t('spot.new.category')}</option>
          </SelectField>
          <SelectField {...register('kind')} label={t('offers.form.kind')}>
            {kinds.map((offered) => (
              <option key={offered} value={offered}>
                {t(`kinds.${offered}`)}
              </option>
            ))}
          </SelectField>
        </Pair>
        {categoryId === NEW && (
          <Locked when={made.category !== undefined && made.offer === undefined}>
            <Pair>
              <TextField
                {...register('categoryFr')}
                label={t('import:create.categoryNameFr')}
                autoComplete="off"
                error={errors.categoryFr?.message}
              />
              <TextField
                {...register('categoryAr')}
                label={t('import:create.categoryNameAr')}
                hint={t('optional')}
                autoComplete="off"
                error={errors.categoryAr?.message}
              />
            </Pair>
          </Locked>
        )}
        {isPackKind(kind) && <Subjects catalogue={catalogue} />}
        {kind === 'pack_choice' && (
          <Pair>
            <TextField
              {...register('chooseN')}
              label={t('offers.form.chooseN')}
              hint={t('offers.form.chooseNHint')}
              ltr
              inputMode="numeric"
              autoComplete="off"
              error={errors.chooseN?.message}
            />
          </Pair>
        )}
      </Locked>
      <fieldset disabled={made.price !== undefined} className="min-w-0">
        <Pair>
          <TextField
            {...register('amount')}
            label={`${t('import:create.price')} (${t(kind === 'course' ? 'units.once' : 'units.month')})`}
            hint={t('prices.amountHint')}
            ltr
            inputMode="decimal"
            autoComplete="off"
            error={errors.amount?.message}
          />
          <TextField
            {...register('from')}
            type="date"
            min={DATE_MIN}
            max={DATE_MAX}
            label={t('prices.fromField')}
            hint={t('import:create.fromHint')}
            error={errors.from?.message}
          />
        </Pair>
      </fieldset>
    </>
  )
}

/** What a form has written can't be changed in it any more; the focus goes on to its button. */
export function Locked({ when, children }: { when: boolean; children: ReactNode }) {
  const { t } = useTranslation('import')
  const fields = useRef<HTMLFieldSetElement>(null)
  // Runs once the fieldset is disabled but before the browser paints, while the focus can still be
  // found in the field. Someone who sends the form with Enter from a text field would otherwise
  // lose their place on the keyboard.
  useLayoutEffect(() => {
    // A fieldset knows the form it belongs to. Locked must therefore stand inside a form, and that
    // form must have a button of type submit.
    const { form } = fields.current!
    const hadFocus = fields.current!.contains(document.activeElement)
    // Focus that is elsewhere stays there, so a lock that closes doesn't pull the user away from
    // another field.
    if (when && hadFocus) form!.querySelector<HTMLElement>('[type=submit]')!.focus()
  }, [when])
  // A disabled fieldset disables all the controls inside it, so the fields needn't be told one by
  // one.
  return (
    <fieldset ref={fields} disabled={when} className="flex min-w-0 flex-col gap-4">
      {children}
      {when && <DoneNote>{t('create.made')}</DoneNote>}
    </fieldset>
  )
}

function Subjects({ catalogue }: { catalogue: Catalogue }) {
  const { t } = useTranslation(['catalogue', 'import'])
  const nameOf = useLocalName()
  const byName = useByName()
  const offerName = useOfferName(catalogue)
  // The highest chooseN is the number of ticked subjects, so a change here has it judged again: 3
  // is right with three ticked, but wrong once one is unticked.
  const { field, fieldState } = useController<OfferDraft, 'items'>({
    name: 'items',
    rules: { deps: 'chooseN' },
  })
  // A pack is made up of single subjects: courses and other packs can't be ticked.
  const subjects = byName(
    catalogue.offers.filter((offer) => offer.kind === 'subject' && inUse(offer)),
    nameOf,
  )
  // The first box carries the ref of the whole field, so when items is refused the focus has
  // somewhere to land.
  return (
    <FieldSet
      legend={t('offers.form.items')}
      hint={t('import:create.itemsHint')}
      error={fieldState.error?.message}
    >
      {subjects.length === 0 && <p className="text-ink-2">{t('import:create.noSubjects')}</p>}
      <div className="grid gap-x-4 gap-y-2 empty:hidden sm:grid-cols-2">
        {subjects.map((subject, at) => (
          <CheckboxField
            key={subject.id}
            ref={at === 0 ? field.ref : undefined}
            checked={field.value.includes(subject.id)}
            onChange={({ target }) => {
              // The id is taken out first and then added at the end, so it can't stand twice and
              // the list keeps the order of ticking: from [4, 7], unticking 4 gives [7], and
              // ticking it again gives [7, 4].
              const others = field.value.filter((id) => id !== subject.id)
              field.onChange(target.checked ? [...others, subject.id] : others)
            }}
            label={<Bidi>{offerName(subject)}</Bidi>}
          />
        ))}
      </div>
    </FieldSet>
  )
}
