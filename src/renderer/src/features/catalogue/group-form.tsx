/*
 * Creates a group of the catalogue or edits an existing one: its offer, name, room, weekly lessons
 * and, when editing, whether it is archived. Stored numbers become the strings that inputs hold
 * when the form is set up, groupRule checks those strings on submit, and the save step turns them
 * back into numbers. The offer can be picked only while none is given; otherwise it is shown as
 * fixed text. Slots edits the lessons on the same form object, so its lines are validated and sent
 * with the rest.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Plus, Trash2 } from 'lucide-react'
import { useId, useRef } from 'react'
import { useFieldArray } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import type { Catalogue, CatalogueGroup } from '../../../../shared/answers/catalogue.ts'
import { isPackKind, SLOTS_MAX } from '../../../../shared/types/limits.ts'
import { CatalogueForm, FieldSet, FixedValue, Pair } from '../../components/catalogue-form.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { TextField } from '../../components/text-field.tsx'
import { CheckboxField } from '../../components/tick-fields.tsx'
import { TimeField } from '../../components/time-field.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { orNull } from '../../lib/form-rules.ts'
import { timeForInput } from '../../lib/typed-values.ts'
import { useForm } from '../../lib/use-form.ts'
import { type SaveSteps, useCatalogueSave } from './catalogue.ts'
import { groupRule, type GroupValues, slotOf } from './group-rule.ts'
import { useOfferName } from './offer-name.ts'
import { NewOption, spotField, useOnTheSpot } from './on-the-spot.tsx'
import type { CatalogueRights } from './rights.ts'
import { SpotDialog } from './spot-dialog.tsx'

/**
 * Strings, because the values of options and of the form are strings; slotOf turns the chosen one
 * back into a number. The literal types also give the translated weekday labels typed keys.
 */
const WEEKDAYS = ['1', '2', '3', '4', '5', '6', '7'] as const

export interface GroupFormProps {
  catalogue: Catalogue
  rights: CatalogueRights
  /**
   * Without a group the form creates one; with it the form edits that group and its offer can't be
   * changed.
   */
  group?: CatalogueGroup
  /** The offer of a new group, for a picker that needs no other. */
  offerId?: number | undefined
  onSaved: SaveSteps['onSaved']
}

export function GroupForm({ catalogue, rights, group, offerId, onSaved }: GroupFormProps) {
  const { t } = useTranslation(['catalogue', 'common'])
  const nameOf = useLocalName()
  const byName = useByName()
  const offerName = useOfferName(catalogue)
  // The group's own offer wins over offerId when both are given. An id that matches no offer
  // leaves this undefined, and the form falls back to the select.
  const fixed = catalogue.offers.find(({ id }) => id === (group?.offerId ?? offerId))
  // A new group can't be put under a pack or an archived offer. The lookup above isn't filtered in
  // this way, so a group whose offer has been archived still shows its name.
  const offers = byName(
    catalogue.offers.filter(({ kind, archived }) => !isPackKind(kind) && !archived),
    nameOf,
  )
  // When the offer is fixed no input registers offerId, so the id that is sent comes from this
  // default. Each value takes the type its input needs: weekday 3 becomes '3', and a null room
  // becomes empty text.
  const form = useForm({
    resolver: standardSchemaResolver(groupRule),
    defaultValues: {
      offerId: String(fixed?.id ?? ''),
      name: group?.name ?? '',
      room: group?.room ?? '',
      slots: (group?.slots ?? []).map(({ weekday, startMin, endMin }) => ({
        weekday: String(weekday),
        start: timeForInput(startMin),
        end: timeForInput(endMin),
      })),
      archived: group?.archived ?? false,
    },
  })
  // Reading these during render subscribes the component to them; react-hook-form doesn't render
  // again for state that nobody has read.
  const { errors, isSubmitted } = form.formState
  // Undoes the conversions of the default values: offerId '12' is sent as 12 and weekday '3' as 3.
  // slotOf asserts that both times can be parsed, so it must only receive values that groupRule
  // has accepted. The id is null for a new group.
  const save = useCatalogueSave(
    'catalogue.saveGroup',
    (values: GroupValues) => ({
      id: group?.id ?? null,
      offerId: Number(values.offerId),
      name: values.name,
      room: orNull(values.room),
      slots: values.slots.map(slotOf),
      archived: values.archived,
    }),
    { notice: t('groups.form.saved'), onSaved },
  )
  // Lets the user add a missing offer without leaving the form. The kinds asked for leave out
  // packs, just as the list above does.
  const offer = useOnTheSpot(
    { kind: 'offer', kinds: ['subject', 'course'] },
    {
      // The new id is stored as a string to match the option values. After a submit the field is
      // validated again, which removes an error shown under the select; before the first submit no
      // validation is forced.
      select: (id) => form.setValue('offerId', String(id), { shouldValidate: isSubmitted }),
      // Focus can only reach a registered field, and offerId is registered only while the select
      // is shown.
      focus: () => form.setFocus('offerId'),
    },
  )
  return (
    <CatalogueForm
      {...{ form, save }}
      sendLabel={group ? t('common:actions.save') : t('groups.form.create')}
    >
      {fixed ? (
        <FixedValue label={t('groups.form.offer')} hint={t('groups.form.offerFixed')}>
          <Bidi>{offerName(fixed)}</Bidi>
        </FixedValue>
      ) : (
        <SelectField
          {...spotField(form.register('offerId'), offer, () => form.getValues('offerId'))}
          label={t('groups.form.offer')}
          hint={offers.length === 0 && offer.whoAdds}
          error={errors.offerId?.message}
        >
          <option value="">{t('groups.form.chooseOffer')}</option>
          {offers.map((listed) => (
            <option key={listed.id} value={listed.id}>
              {offerName(listed)}
            </option>
          ))}
          <NewOption spot={offer} />
        </SelectField>
      )}
      <SpotDialog spot={offer} />
      <Pair>
        <TextField
          {...form.register('name')}
          label={t('groups.form.name')}
          autoComplete="off"
          error={errors.name?.message}
        />
        <TextField
          {...form.register('room')}
          label={t('groups.form.room')}
          hint={t('optional')}
          autoComplete="off"
          error={errors.room?.message}
        />
      </Pair>
      <Slots form={form} />
      {group && rights.catalogue && (
        <CheckboxField {...form.register('archived')} label={t('groups.form.archived')} />
      )}
    </CatalogueForm>
  )
}

/** The lessons of the week. */
function Slots({ form }: { form: ReturnType<typeof useForm<GroupValues>> }) {
  const { t } = useTranslation('catalogue')
  // Gives each line an id that serves as its React key. With the index as key, removing a line
  // from the middle would let the lines after it take over the inputs of their neighbours.
  const { fields, append, remove } = useFieldArray({ control: form.control, name: 'slots' })
  const addButton = useRef<HTMLButtonElement>(null)
  const fullId = useId()
  // Uses the same limit as groupRule, so the button stops adding lines at the count past which
  // validation would refuse the form.
  const isFull = fields.length >= SLOTS_MAX
  const { errors } = form.formState
  return (
    <FieldSet legend={t('groups.form.slots')} hint={fields.length > 0 && t('groups.form.timeHint')}>
      {fields.length === 0 && <p className="text-ink-3">{t('groups.form.noSlot')}</p>}
      {fields.map((field, at) => (
        <div
          key={field.id}
          role="group"
          aria-label={t('groups.form.slot', { number: at + 1 })}
          className="grid grid-cols-[1fr_1fr_1fr_auto] items-start gap-3"
        >
          <SelectField {...form.register(`slots.${at}.weekday`)} label={t('groups.form.day')}>
            {WEEKDAYS.map((weekday) => (
              <option key={weekday} value={weekday}>
                {t(`weekdays.${weekday}`)}
              </option>
            ))}
          </SelectField>
          <TimeField
            {...form.register(`slots.${at}.start`, { deps: `slots.${at}.end` })}
            label={t('groups.form.start')}
            error={errors.slots?.[at]?.start?.message}
          />
          <TimeField
            {...form.register(`slots.${at}.end`)}
            end
            clockFrom={() => form.getValues(`slots.${at}.start`)}
            label={t('groups.form.end')}
            error={errors.slots?.[at]?.end?.message}
          />
          <Button
            type="button"
            variant="ghost"
            size="icon"
            className="mt-5.5"
            aria-label={t('groups.form.removeSlot', { number: at + 1 })}
            onClick={() => {
              // The pressed button disappears with its line, and keyboard focus would be lost with
              // it. The add button is there whatever the number of lines, so focus moves to it.
              remove(at)
              addButton.current?.focus()
            }}
          >
            <Trash2 />
          </Button>
        </div>
      ))}
      <div className="flex items-center gap-3">
        <Button
          ref={addButton}
          type="button"
          variant="outline"
          size="sm"
          aria-disabled={isFull}
          aria-describedby={isFull ? fullId : undefined}
          onClick={() => {
            // The button is only marked with aria-disabled, so it still takes focus and clicks,
            // and the limit has to be checked here. Staying focusable also lets it receive focus
            // after a removal and lets a screen reader announce why it is full. A new line starts
            // on weekday '1' with both times empty.
            if (!isFull) append({ weekday: '1', start: '', end: '' })
          }}
        >
          <Plus />
          {t('groups.form.addSlot')}
        </Button>
        {isFull && (
          <span id={fullId} className="text-sm text-ink-2">
            {t('groups.form.slotsMax', { max: SLOTS_MAX })}
          </span>
        )}
      </div>
    </FieldSet>
  )
}
