/*
 * Lets the user settle which catalogue item each offer or group name of the file stands for, then
 * checks the import with those choices. The list starts from the exact matches of listedNames and
 * lives in state here; edits go through change, which also drops a running check and tells the
 * parent. A name without an item can get a new one through the create dialog, whose follow-up
 * waits until the dialog has closed. A check sends the choices as ids by name and hands its input
 * and answer up together.
 */
import { ArrowRight, Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { Sent } from '../../../../shared/types/channels.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { call } from '../../lib/call.ts'
import { usePendingFocus } from '../../lib/pending-focus.ts'
import { inUse } from '../catalogue/catalogue.ts'
import { useGroupLabel } from '../teachers/group-names.ts'
import type { CheckedImport } from './checked-import.ts'
import { CreateDialog } from './create/create-dialog.tsx'
import { useLatest } from './latest.ts'
import { idsByName, type ListedName, listedNames } from './listed-names.ts'
import type { NamedColumns } from './mapping-step.tsx'
import { useStepTitle } from './use-step-title.ts'

export interface NamesStepProps {
  text: string
  mapped: NamedColumns
  catalogue: Catalogue
  /** The reason chosen in the preview before. */
  priceReasonId: number | null
  hasPreview: boolean
  onChange: () => void
  onChecked: (checked: CheckedImport) => void
}

/** Says for which offer and which group of the catalogue each name of the file stands. */
export function NamesStep({
  text,
  mapped,
  catalogue,
  priceReasonId,
  hasPreview,
  onChange,
  onChecked,
}: NamesStepProps) {
  const { t } = useTranslation('import')
  const title = useStepTitle()
  const focusLater = usePendingFocus()
  // Matched once, at mounting: a later catalogue or mapping does not rebuild the list, so the
  // user's choices outlast a change of the catalogue.
  const [names, setNames] = useState(() => listedNames(mapped, catalogue))
  const [toCreate, setToCreate] = useState<ListedName | null>(null)
  // Bridges the time between the creation of an item and the closing of the dialog. It is emptied
  // on use, so closing the dialog without a creation sets nothing off.
  const justCreated = useRef<{ name: ListedName; hadPreview: boolean }>(undefined)
  const checking = useLatest((input: Sent<'import.preview'>) => call('import.preview', input))

  const change = (name: ListedName, changes: Partial<ListedName>) => {
    // Entries are found by identity, so name must be an object of the current list; each change
    // puts a new object in its place.
    setNames(names.map((each) => (each === name ? { ...each, ...changes } : each)))
    checking.drop()
    onChange()
  }
  const check = async () => {
    // The reason comes from the preview before and may since have been archived or be gone from
    // the catalogue; null is sent then, so that no stale id goes along.
    const reason = catalogue.reasons.find(({ id }) => id === priceReasonId)
    const input = {
      text,
      mapping: mapped.mapping,
      offers: idsByName(names, 'offer'),
      groups: idsByName(names, 'group'),
      priceReasonId: reason && !reason.archived ? reason.id : null,
    }
    const preview = await checking.run(input)
    if (preview) onChecked({ input, preview })
  }
  // Runs once the dialog has closed. check reads the names of the render it belongs to, so this
  // must follow the render that change caused, or the new item would be missing from the input.
  const goOnAfterCreation = () => {
    if (!justCreated.current) return
    const { name, hadPreview } = justCreated.current
    justCreated.current = undefined
    // The create button goes as soon as the name has an item, so the focus moves to the select of
    // that name.
    focusLater(focusName(name))
    if (hadPreview) void check()
  }

  const list = (kind: ListedName['kind']) => (
    <NameChoices
      kind={kind}
      names={names.filter((name) => name.kind === kind)}
      catalogue={catalogue}
      onChoose={(name, chosen) => change(name, { chosen })}
      onCreate={setToCreate}
    />
  )
  return (
    <Section
      title={t('names.title')}
      titleRef={title}
      description={t('names.intro')}
      bodyClassName="flex flex-col gap-4"
      footer={
        <div className="flex flex-wrap items-center justify-between gap-3">
          <p className="text-sm text-ink-2">{t('names.footer')}</p>
          <ActionButton
            variant={hasPreview ? 'outline' : 'default'}
            pending={checking.pending}
            onClick={() => void check()}
          >
            {t('names.check')}
            <ArrowRight className="turns" />
          </ActionButton>
        </div>
      }
    >
      {names.length === 0 && <p className="text-ink-2">{t('names.none')}</p>}
      <div className="grid items-start gap-x-8 gap-y-6 empty:hidden md:grid-cols-2">
        {list('offer')}
        {list('group')}
      </div>
      <ErrorNote error={checking.error} />
      <CreateDialog
        name={toCreate}
        catalogue={catalogue}
        onClose={() => setToCreate(null)}
        onClosed={goOnAfterCreation}
        onCreated={(name, created) => {
          // hasPreview is noted before change calls onChange, after which the parent may no longer
          // have a preview.
          justCreated.current = { name, hadPreview: hasPreview }
          change(name, { chosen: created, created })
          setToCreate(null)
        }}
        finalFocus={() => justCreated.current === undefined}
      />
    </Section>
  )
}

/**
 * The kind keeps an offer and a group of the same name apart: 'offer Samedi' and 'group Samedi'.
 */
const focusName = ({ kind, name }: ListedName) => `${kind} ${name}`

interface NameChoicesProps {
  kind: ListedName['kind']
  names: readonly ListedName[]
  catalogue: Catalogue
  /**
   * The empty option gives Number('') = 0, which becomes null here, so an id of 0 would count as
   * no choice.
   */
  onChoose: (name: ListedName, id: number | null) => void
  onCreate: (name: ListedName) => void
}

function NameChoices({ kind, names, catalogue, onChoose, onCreate }: NameChoicesProps) {
  const { t } = useTranslation('import')
  const items = useItems(kind, catalogue)
  if (names.length === 0) return null

  const hintOf = ({ chosen, created, proposed }: ListedName) => {
    // Asked first, because proposed is null too when nothing matched, and the last line would then
    // call the empty choice a match.
    if (chosen === null) return undefined
    if (chosen === created) return t(`names.created.${kind}`)
    return chosen === proposed ? t('names.same') : undefined
  }
  return (
    <fieldset className="flex min-w-0 flex-col gap-4">
      <legend className="mb-3 font-semibold">{t(`names.lists.${kind}`)}</legend>
      {names.map((name) => (
        <div key={name.name} className="flex flex-col">
          <SelectField
            data-focus={focusName(name)}
            label={<Bidi className="wrap-anywhere">{name.name}</Bidi>}
            hint={hintOf(name)}
            value={name.chosen ?? ''}
            onChange={({ target }) => onChoose(name, Number(target.value) || null)}
          >
            <option value="">{t('names.choose')}</option>
            {items.map(({ id, label }) => (
              <option key={id} value={id}>
                {label}
              </option>
            ))}
          </SelectField>
          {name.chosen === null && (
            <Button
              type="button"
              variant="link"
              size="sm"
              className="max-w-full self-start px-0"
              onClick={() => onCreate(name)}
            >
              <Plus />
              <span className="flex min-w-0 gap-1">
                <Sentence
                  text={t('names.create')}
                  parts={{ name: <Bidi className="cut">{name.name}</Bidi> }}
                />
              </span>
            </Button>
          )}
        </div>
      ))}
    </fieldset>
  )
}

/** What a name can stand for, in the order of the names shown. */
function useItems(kind: ListedName['kind'], catalogue: Catalogue) {
  // Both hooks run whatever the kind, and the labels are built before sorting since the order
  // follows them. Archived items are left out, as in listedNames.
  const nameOf = useLocalName()
  const labelOf = useGroupLabel(catalogue)
  const items =
    kind === 'offer'
      ? catalogue.offers.filter(inUse).map((offer) => ({ id: offer.id, label: nameOf(offer) }))
      : catalogue.groups.filter(inUse).map((group) => ({ id: group.id, label: labelOf(group) }))
  return useByName()(items, ({ label }) => label)
}
