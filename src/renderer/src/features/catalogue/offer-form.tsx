/*
 * Edits one offer, new or existing, and sends it as `catalogue.saveOffer`. The fields hold what
 * the inputs give, ids and numbers often as text; `offerRule` checks them and the save step turns
 * them into the request. The kind is watched while the form is open, because it decides whether
 * the list of subjects and the number to choose are drawn. A missing category or subject can be
 * created from inside the form, and its id is then put into the field that lacked it.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { useRef } from 'react'
import { useController, useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import type { Catalogue, CatalogueOffer } from '../../../../shared/answers/catalogue.ts'
import {
  isPackKind,
  OFFER_KINDS,
  type OfferKind,
  PACK_ITEMS_MAX,
} from '../../../../shared/types/limits.ts'
import { CatalogueForm, FieldSet, FixedValue, Pair } from '../../components/catalogue-form.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { TextField } from '../../components/text-field.tsx'
import { CheckboxField } from '../../components/tick-fields.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { orNull } from '../../lib/form-rules.ts'
import { useForm } from '../../lib/use-form.ts'
import { type SaveSteps, useCatalogueSave } from './catalogue.ts'
import { KindTag } from './kind-tag.tsx'
import { useOfferName } from './offer-name.ts'
import { offerRule, type OfferValues } from './offer-rule.ts'
import { NewEntry, NewOption, spotField, useOnTheSpot, WhoAdds } from './on-the-spot.tsx'
import { SpotDialog } from './spot-dialog.tsx'

export interface OfferFormProps {
  catalogue: Catalogue
  offer?: CatalogueOffer
  kinds?: readonly OfferKind[] | undefined
  categoryId?: number | undefined
  onSaved: SaveSteps['onSaved']
}

export function OfferForm({
  catalogue,
  offer,
  kinds = OFFER_KINDS,
  categoryId,
  onSaved,
}: OfferFormProps) {
  const { t } = useTranslation(['catalogue', 'common'])
  const nameOf = useLocalName()
  const byName = useByName()
  // Archived categories are left out, except the one the offer already has; without that
  // exception, the list would have no option for the offer's present value.
  const categories = byName(
    catalogue.categories.filter(({ id, archived }) => !archived || id === offer?.categoryId),
    nameOf,
  )
  // The category asked for is searched among those listed, so an archived one is not proposed for
  // a new offer. Failing that, a sole category is chosen in advance; with none or several, the
  // field starts empty.
  const proposed = categories.find(({ id }) => id === categoryId) ?? only(categories)
  // `kinds` must hold at least one entry, since its first one is the starting kind of a new offer.
  // The values are text where an input or a list edits them, so an absent `chooseN` starts as "2".
  const form = useForm({
    resolver: standardSchemaResolver(offerRule),
    defaultValues: {
      categoryId: String(offer?.categoryId ?? proposed?.id ?? ''),
      kind: offer?.kind ?? kinds[0]!,
      nameFr: offer?.nameFr ?? '',
      nameAr: offer?.nameAr ?? '',
      items: offer?.items ?? [],
      chooseN: String(offer?.chooseN ?? 2),
      archived: offer?.archived ?? false,
    },
  })
  const { errors, isSubmitted } = form.formState
  const kind = useWatch({ control: form.control, name: 'kind' })
  // Subjects and the number to choose are sent just for the kinds that use them, whatever the form
  // still holds. Three subjects ticked under `pack_choice` and then a switch to `subject` give
  // empty `items` and a null `chooseN`.
  const save = useCatalogueSave(
    'catalogue.saveOffer',
    (values: OfferValues) => ({
      id: offer?.id ?? null,
      categoryId: Number(values.categoryId),
      kind: values.kind,
      nameFr: values.nameFr,
      nameAr: orNull(values.nameAr),
      items: isPackKind(values.kind) ? values.items : [],
      chooseN: values.kind === 'pack_choice' ? Number(values.chooseN) : null,
      archived: values.archived,
    }),
    { notice: t('offers.form.saved'), onSaved },
  )
  const category = useOnTheSpot(
    { kind: 'category' },
    {
      // Before the first attempt to send, the choice is set without a check. After it, the check
      // runs at once, so an error about the missing category does not outlast the choice.
      select: (id) => form.setValue('categoryId', String(id), { shouldValidate: isSubmitted }),
      focus: () => form.setFocus('categoryId'),
    },
  )

  return (
    <CatalogueForm
      {...{ form, save }}
      sendLabel={offer ? t('common:actions.save') : t('offers.form.create')}
    >
      <Pair>
        <SelectField
          {...spotField(form.register('categoryId'), category, () => form.getValues('categoryId'))}
          label={t('offers.form.category')}
          hint={categories.length === 0 && category.whoAdds}
          error={errors.categoryId?.message}
        >
          <option value="">{t('offers.form.chooseCategory')}</option>
          {categories.map((listed) => (
            <option key={listed.id} value={listed.id}>
              {nameOf(listed)}
            </option>
          ))}
          <NewOption spot={category} />
        </SelectField>
        {offer || kinds.length === 1 ? (
          <FixedValue label={t('offers.form.kind')} hint={offer && t('offers.form.kindFixed')}>
            <KindTag kind={kind} /> {t(`kinds.${kind}`)}
          </FixedValue>
        ) : (
          <SelectField {...form.register('kind')} label={t('offers.form.kind')}>
            {kinds.map((offered) => (
              <option key={offered} value={offered}>
                {t(`kinds.${offered}`)}
              </option>
            ))}
          </SelectField>
        )}
        <TextField
          {...form.register('nameFr')}
          label={t('offers.form.nameFr')}
          autoComplete="off"
          error={errors.nameFr?.message}
        />
        <TextField
          {...form.register('nameAr')}
          label={t('offers.form.nameAr')}
          hint={t('optional')}
          autoComplete="off"
          error={errors.nameAr?.message}
        />
      </Pair>
      <SpotDialog spot={category} />
      {isPackKind(kind) && <Subjects {...{ catalogue, offer, form }} />}
      {kind === 'pack_choice' && (
        <Pair>
          <TextField
            {...form.register('chooseN')}
            label={t('offers.form.chooseN')}
            hint={t('offers.form.chooseNHint')}
            ltr
            inputMode="numeric"
            autoComplete="off"
            error={errors.chooseN?.message}
          />
        </Pair>
      )}
      {offer && <CheckboxField {...form.register('archived')} label={t('offers.form.archived')} />}
    </CatalogueForm>
  )
}

/**
 * Gives an entry when there is nothing to choose between: a list of one gives that one, while an
 * empty list or a list of two gives undefined.
 */
const only = <Item,>(items: readonly Item[]) => (items.length === 1 ? items[0] : undefined)

interface SubjectsProps {
  catalogue: Catalogue
  offer: CatalogueOffer | undefined
  form: ReturnType<typeof useForm<OfferValues>>
}

/** The subjects that a pack holds, or among which its students choose. */
function Subjects({ catalogue, offer, form: { control } }: SubjectsProps) {
  const { t } = useTranslation('catalogue')
  const nameOf = useLocalName()
  const byName = useByName()
  const offerName = useOfferName(catalogue)
  const set = useRef<HTMLDivElement>(null)
  // The ticks form a single array of ids, so one controller holds them for all the boxes. The
  // highest `chooseN` allowed depends on how many are ticked, hence `deps`: with 4 ticked and 4 to
  // choose, unticking one makes 4 too many, though `chooseN` itself has not changed.
  const { field, fieldState } = useController({
    control,
    name: 'items',
    rules: { deps: 'chooseN' },
  })
  const [kind, categoryId] = useWatch({ control, name: ['kind', 'categoryId'] })
  // An archived subject stays listed when the saved offer holds it. Otherwise its id would remain
  // among the values with no box to untick. The test reads the saved offer and not the present
  // ticks, so the box does not vanish once unticked.
  const subjects = byName(
    catalogue.offers.filter(
      ({ id, archived, ...other }) =>
        other.kind === 'subject' && (!archived || offer?.items.includes(id)),
    ),
    nameOf,
  )
  const tick = (id: number, ticked: boolean) => {
    // The id is taken out first, so ticking it again cannot enter it twice. From [3, 8], ticking 5
    // gives [3, 5, 8] and unticking 3 gives [8]. Sorting by id makes the result independent of the
    // order of the clicks.
    const others = field.value.filter((item) => item !== id)
    field.onChange((ticked ? [...others, id] : others).toSorted((a, b) => a - b))
  }
  const subject = useOnTheSpot(
    { kind: 'offer', kinds: ['subject'], categoryId: Number(categoryId) || undefined },
    {
      select: (id) => tick(id, true),
      // Each box carries its subject's id as its value, which is how the new one is found. This
      // runs in an effect after the tick; if the box is not drawn, nothing happens.
      focus: (id) => set.current?.querySelector<HTMLElement>(`[value="${id}"]`)?.focus(),
    },
  )
  return (
    <FieldSet
      legend={t(kind === 'pack' ? 'offers.form.items' : 'offers.form.itemsChoice')}
      hint={t('offers.form.itemsHint', { max: PACK_ITEMS_MAX })}
      error={fieldState.error?.message}
    >
      <div ref={set} className="grid items-center gap-x-4 gap-y-2 sm:grid-cols-2">
        {subjects.map((listed, at) => (
          <CheckboxField
            key={listed.id}
            ref={at === 0 ? field.ref : undefined}
            value={listed.id}
            checked={field.value.includes(listed.id)}
            onChange={(event) => tick(listed.id, event.target.checked)}
            onBlur={field.onBlur}
            label={<Bidi>{offerName(listed)}</Bidi>}
          />
        ))}
        <NewEntry spot={subject} />
        {subjects.length === 0 && <WhoAdds spot={subject} />}
      </div>
      <SpotDialog spot={subject} />
    </FieldSet>
  )
}
