/*
 * Shows a list of names to tick and lets the admin add others. The parent owns the offered items:
 * each tick or added name goes up as a whole new array through `onChange`, and shows once the
 * parent passes it back. Names that exist already stand first as fixed rows. The form for a new
 * name opens in the place of its button and checks the name against the whole list before handing
 * it over.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Plus } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useId, useState } from 'react'
import { useTranslation } from 'react-i18next'

import { Refusal } from '../../../components/notes.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { Badge } from '../../../components/ui/badge.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import { useLocalName } from '../../../i18n/local-name.ts'
import { useForm } from '../../../lib/use-form.ts'
import { addedItem, addedRule, type Label, type StarterItem } from './starters.ts'

export interface StarterListProps {
  legend: ReactNode
  hint?: ReactNode
  /** The names that the catalogue has already. */
  existing: readonly Label[]
  /**
   * Rows are matched by object identity when one is ticked, so the parent should pass on the same
   * objects that it was given.
   */
  items: readonly StarterItem[]
  /** The admin wanted to go on with an empty list. */
  missing?: boolean
  /**
   * Gets the full list in its order, not the one item that changed.
   */
  onChange: (items: StarterItem[]) => void
}

/** Names to tick, and a place for those that the centre adds. */
export function StarterList({
  legend,
  hint,
  existing,
  items,
  missing = false,
  onChange,
}: StarterListProps) {
  const { t } = useTranslation('setup')
  const id = useId()
  // Once the form was open, the button that comes back takes the focus again.
  const [isAdding, setAdding] = useState<boolean>()
  // An existing name is keyed by its place, since a Label has no key of its own. The offered items
  // use theirs, so a row keeps its identity when a name above it leaves the list.
  return (
    <fieldset className="flex flex-col" aria-describedby={hint ? `${id}-hint` : undefined}>
      <legend className="font-semibold">{legend}</legend>
      {hint && (
        <p id={`${id}-hint`} className="text-sm paragraph text-ink-2">
          {hint}
        </p>
      )}
      <div className="my-2 grid grid-cols-2 gap-x-6">
        {existing.map((name, at) => (
          <StarterRow key={at} name={name} />
        ))}
        {items.map((item) => (
          <StarterRow
            key={item.key}
            name={item}
            ticked={item.ticked}
            invalid={missing}
            onTick={(ticked) =>
              onChange(items.map((each) => (each === item ? { ...item, ticked } : each)))
            }
          />
        ))}
      </div>
      {missing && <Refusal className="mb-2">{t('guide.lists.atLeastOne')}</Refusal>}
      {isAdding ? (
        <AddForm
          shown={[...existing, ...items]}
          onAdd={(name) => {
            // The new item comes last and is ticked already. Its key is made from the French name
            // in small letters, 'added-déménagement' for "Déménagement"; as the form refuses a
            // name that differs from a shown one by capitals alone, two added items don't share a
            // key.
            onChange([...items, addedItem(name)])
            setAdding(false)
          }}
          onCancel={() => setAdding(false)}
        />
      ) : (
        <Button
          type="button"
          variant="outline"
          size="sm"
          className="self-start"
          autoFocus={isAdding === false}
          onClick={() => setAdding(true)}
        >
          <Plus />
          {t('guide.lists.add')}
        </Button>
      )}
    </fieldset>
  )
}

interface StarterRowProps {
  name: Label
  ticked?: boolean
  /**
   * Ends up as `aria-invalid="true"`, the mark by which the step form finds what to focus after a
   * submit. When false, the attribute is left out.
   */
  invalid?: boolean
  /** Left out for a name that exists: it stays. */
  onTick?: (ticked: boolean) => void
}

/**
 * Without `onTick` the row stands for a name that exists: ticked by default, disabled and with a
 * badge.
 */
function StarterRow({ name, ticked = true, invalid = false, onTick }: StarterRowProps) {
  const { t } = useTranslation('setup')
  const id = useId()
  const shown = useLocalName()(name)
  // The name in the other language stands beside the shown one. With French shown and no Arabic
  // name this is null, and with the same text in both it equals `shown`; in either case nothing is
  // drawn beside it.
  const other = shown === name.labelFr ? name.labelAr : name.labelFr
  // The label's `after` layer stretches over the whole row, so a click beside the name ticks it
  // too. `relative` keeps that layer within the row, and `z-1` keeps the box above it.
  return (
    <div className="relative flex min-w-0 items-center gap-2 py-1">
      <input
        data-slot="tick"
        className="z-1"
        id={id}
        type="checkbox"
        checked={ticked}
        disabled={!onTick}
        aria-invalid={invalid || undefined}
        onChange={(event) => onTick?.(event.target.checked)}
      />
      <label htmlFor={id} className="max-w-full cut after:absolute after:inset-0">
        <Bidi>{shown}</Bidi>
      </label>
      {other && other !== shown && (
        <Bidi className="cut min-w-0 flex-1 text-xs text-ink-3">{other}</Bidi>
      )}
      {!onTick && <Badge variant="secondary">{t('guide.lists.exists')}</Badge>}
    </div>
  )
}

interface AddFormProps {
  /** Every name of the list, ticked or not. */
  shown: readonly Label[]
  /**
   * Gets the values as the rule gives them out, not the raw text, and only when both fields pass.
   */
  onAdd: (name: Label) => void
  onCancel: () => void
}

/** It stands inside the step's form, so it is none itself: its keys act on it alone. */
function AddForm({ shown, onAdd, onCancel }: AddFormProps) {
  const { t } = useTranslation('setup')
  // Ticked, unticked and existing names all count as taken. With "Déménagement" in the list, "
  // déménagement" is refused as 'invalid', while "Demenagement" passes, because accents make
  // another name.
  const { register, handleSubmit, formState } = useForm({
    resolver: standardSchemaResolver(addedRule(shown)),
    defaultValues: { labelFr: '', labelAr: '' },
  })
  const { errors } = formState
  // Checks the fields first; a refusal shows under its field and leaves the form open.
  const add = () => void handleSubmit(onAdd)()
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' && event.key !== 'Escape') return
    // Keeps the browser from submitting the step's form around these fields when Enter is pressed.
    event.preventDefault()
    if (event.key === 'Enter') add()
    else onCancel()
  }
  // Inside the step's form a button submits by default, hence the explicit `type="button"` on
  // both. The keys are handled on the fields alone, so Enter on a button still presses that
  // button.
  return (
    <div className="flex flex-col gap-3 rounded-lg border border-line bg-sunken p-3">
      <div className="grid grid-cols-2 gap-3">
        <TextField
          {...register('labelFr')}
          autoFocus
          autoComplete="off"
          label={t('guide.lists.addFr')}
          error={errors.labelFr?.message}
          onKeyDown={onKeyDown}
        />
        <TextField
          {...register('labelAr')}
          autoComplete="off"
          label={t('guide.lists.addAr')}
          error={errors.labelAr?.message}
          onKeyDown={onKeyDown}
        />
      </div>
      <div className="flex gap-2">
        <Button type="button" variant="outline" size="sm" onClick={add}>
          {t('guide.lists.addConfirm')}
        </Button>
        <Button type="button" variant="ghost" size="sm" onClick={onCancel}>
          {t('guide.lists.addCancel')}
        </Button>
      </div>
    </div>
  )
}
