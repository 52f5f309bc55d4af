/*
 * Shows, creates and edits categories, kinds of expense and banks, whose items share a French
 * name, an optional Arabic one and an archived flag. A NamedList holds what differs between them:
 * texts, icon and form. The tabs and the buttons lead to NamedDialog, which renders the form of
 * the list it was given. That form prepares the save for its own kind of item and hands it to the
 * shared NamedForm, which holds the fields and their validation.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Folder, Landmark, Wallet } from 'lucide-react'
import type { ComponentType, ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type {
  Catalogue,
  CatalogueCategory,
  CatalogueListItem,
} from '../../../../shared/answers/catalogue.ts'
import {
  AddButton,
  CatalogueDialog,
  type ItemDialogProps,
} from '../../components/catalogue-dialog.tsx'
import { CatalogueForm } from '../../components/catalogue-form.tsx'
import { NameList } from '../../components/name-list.tsx'
import {
  ArchivedPill,
  EditButton,
  Empty,
  MenuCell,
  MenuHead,
  NameLines,
  PartCard,
  rowLook,
} from '../../components/table-parts.tsx'
import { TextField } from '../../components/text-field.tsx'
import { CheckboxField } from '../../components/tick-fields.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { namesOf, useByName, useLocalName } from '../../i18n/local-name.ts'
import { optionalName, orNull, personNameField } from '../../lib/form-rules.ts'
import { useRowDialog } from '../../lib/row-dialog.ts'
import type { Submission } from '../../lib/submission.ts'
import { useForm } from '../../lib/use-form.ts'
import { type SaveSteps, useCatalogueSave } from './catalogue.ts'
import type { TabProps } from './tabs.ts'

// Categories, kinds of expense and banks are lists of names, kept in the same way.

type NamedItem = CatalogueCategory | CatalogueListItem

/**
 * The save steps arrive among the props: each form takes out texts and item and passes the rest to
 * useCatalogueSave.
 */
interface NamedFormProps extends SaveSteps {
  texts: FormTexts
  item: NamedItem | undefined
}

interface NamedList {
  texts: {
    new: string
    none: string
    name: string
    /**
     * The dialog uses the two titles and the saved notice itself; the form needs only the
     * FormTexts part.
     */
    form: Record<'newTitle' | 'editTitle' | 'saved', string> & FormTexts
  }
  icon: ReactNode
  /**
   * A component and not an element, because the dialog has to give it the item and an onSaved that
   * closes the dialog.
   */
  Form: ComponentType<NamedFormProps>
}

type FormTexts = Record<'nameFr' | 'nameAr' | 'archived' | 'create', string>

/**
 * This and the two functions below are hooks, as they read translations, so they must be called
 * unconditionally while a component renders. With returnObjects, t returns the whole branch of
 * texts, which must have the shape that NamedList describes.
 */
function useCategoryList(): NamedList {
  const { t } = useTranslation('catalogue')
  const texts = t('categories', { returnObjects: true })
  return { texts, icon: <Folder />, Form: CategoryForm }
}

/**
 * The texts for kinds of expense come from the cash namespace, not from the catalogue one.
 */
function useKindList(): NamedList {
  const { t } = useTranslation('cash')
  return { texts: t('kinds', { returnObjects: true }), icon: <Wallet />, Form: KindForm }
}

function useBankList(): NamedList {
  const { t } = useTranslation('catalogue')
  return { texts: t('banks', { returnObjects: true }), icon: <Landmark />, Form: BankForm }
}

export function CategoriesTab({ catalogue, rights, showArchived }: TabProps) {
  const { t } = useTranslation('catalogue')
  const byName = useByName()
  const nameOf = useLocalName()
  // Fills the extra column with the offers of a category. Archived offers are left out whatever
  // showArchived says, so a category that has only archived offers reads the same as one without
  // offers.
  const offersOf = (category: NamedItem) => {
    const offers = catalogue.offers.filter(
      ({ categoryId, archived }) => categoryId === category.id && !archived,
    )
    if (offers.length === 0) return <span className="text-ink-3">{t('noneFeminine')}</span>
    // The offers are put in order while they are still records, and only then reduced to their
    // names.
    return <NameList names={byName(offers, nameOf).map(nameOf)} />
  }
  return (
    <NamedTab
      list={useCategoryList()}
      label={t('tabs.categories')}
      items={catalogue.categories}
      mayEdit={rights.catalogue}
      column={{ title: t('categories.offers'), cellOf: offersOf }}
      showArchived={showArchived}
    />
  )
}

export function ExpenseKindsTab({ catalogue, showArchived }: TabProps) {
  const { t } = useTranslation('cash')
  return (
    <NamedTab
      list={useKindList()}
      label={t('kinds.tab')}
      items={catalogue.expenseKinds}
      hint={t('kinds.hint')}
      mayEdit
      showArchived={showArchived}
    />
  )
}

export function BanksTab({ catalogue, showArchived }: TabProps) {
  const { t } = useTranslation('catalogue')
  return (
    <NamedTab
      list={useBankList()}
      label={t('tabs.banks')}
      items={catalogue.banks}
      hint={t('banks.hint')}
      mayEdit
      showArchived={showArchived}
    />
  )
}

interface NamedTabProps {
  list: NamedList
  label: string
  items: readonly NamedItem[]
  /**
   * Governs the menu cell in the header and in the rows alike, so that the columns stay aligned.
   */
  mayEdit: boolean
  showArchived: boolean
  /**
   * An optional column between the name and the menu; title heads it and cellOf draws the cell of
   * an item.
   */
  column?: { title: string; cellOf: (item: NamedItem) => ReactNode }
  hint?: string
}

function NamedTab({ list, label, items, mayEdit, showArchived, column, hint }: NamedTabProps) {
  const byName = useByName()
  const nameOf = useLocalName()
  // Holds the id of the item being edited, so one dialog serves the whole table.
  const dialog = useRowDialog<number>()
  const shown = byName(
    items.filter(({ archived }) => showArchived || !archived),
    nameOf,
  )
  // Searches all items and not just those shown: an item archived in its dialog can leave the
  // table while the dialog is still open. Nothing matches while no item is chosen, and no dialog
  // is rendered.
  const changed = items.find(({ id }) => id === dialog.what)
  return (
    <PartCard label={label} footer={hint}>
      {shown.length === 0 ? (
        <Empty>{list.texts.none}</Empty>
      ) : (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead className="w-1/4">{list.texts.name}</TableHead>
              {column && <TableHead>{column.title}</TableHead>}
              {mayEdit && <MenuHead />}
            </TableRow>
          </TableHeader>
          <TableBody>
            {shown.map((item) => (
              <TableRow key={item.id} className={rowLook(item.archived)}>
                <TableCell className="whitespace-normal">
                  <NameLines item={item}>
                    <ArchivedPill archived={item.archived} />
                  </NameLines>
                </TableCell>
                {column && (
                  <TableCell className="whitespace-normal">{column.cellOf(item)}</TableCell>
                )}
                {mayEdit && (
                  <MenuCell>
                    <EditButton name={nameOf(item)} onClick={() => dialog.show(item.id)} />
                  </MenuCell>
                )}
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
      {changed && <NamedDialog list={list} item={changed} {...dialog.opening} />}
    </PartCard>
  )
}

/**
 * This dialog and the two below pass no item of their own, which makes NamedDialog create one.
 * Each is a component so that the hook of its list runs during its render.
 */
export const CategoryDialog = (props: ItemDialogProps) => (
  <NamedDialog list={useCategoryList()} {...props} />
)
export const KindDialog = (props: ItemDialogProps) => (
  <NamedDialog list={useKindList()} {...props} />
)
export const BankDialog = (props: ItemDialogProps) => (
  <NamedDialog list={useBankList()} {...props} />
)

interface NamedDialogProps extends ItemDialogProps {
  list: NamedList
  item?: NamedItem
}

/**
 * Edits the given item, or creates one without it. onCreated is taken out of the props here
 * because the form's onSaved calls it; the remaining ones go to CatalogueDialog.
 */
function NamedDialog({ list, item, onCreated, ...opening }: NamedDialogProps) {
  const nameOf = useLocalName()
  // These are the texts of the form, not a react-hook-form object as the same name means in
  // NamedForm.
  const { form } = list.texts
  return (
    <CatalogueDialog
      icon={list.icon}
      title={item ? form.editTitle : form.newTitle}
      description={item && <Bidi>{nameOf(item)}</Bidi>}
      {...opening}
    >
      {(close) => (
        <list.Form
          texts={form}
          item={item}
          notice={onCreated ? undefined : form.saved}
          onSaved={(id) => {
            // The caller learns the id before the dialog closes. When onCreated is given, the
            // saved notice is left out above, and the caller is the one to react to the new item.
            onCreated?.(id)
            close()
          }}
        />
      )}
    </CatalogueDialog>
  )
}

/**
 * One rule serves the three lists. The fields are called nameFr and nameAr in the form even where
 * the saved record calls them labelFr and labelAr.
 */
const namedRule = z.object({
  nameFr: personNameField,
  nameAr: optionalName,
  archived: z.boolean(),
})
type NamedValues = z.output<typeof namedRule>

/**
 * Builds its values here and doesn't use labelled, since a category is sent with nameFr and
 * nameAr. A null id stands for a new one.
 */
function CategoryForm({ texts, item, ...steps }: NamedFormProps) {
  const save = useCatalogueSave(
    'catalogue.saveCategory',
    (values: NamedValues) => ({
      id: item?.id ?? null,
      nameFr: values.nameFr,
      nameAr: orNull(values.nameAr),
      archived: values.archived,
    }),
    steps,
  )
  return <NamedForm {...{ texts, item, save }} />
}

/**
 * Differs from BankForm only in the action it calls; both send the shape that labelled builds.
 */
function KindForm({ texts, item, ...steps }: NamedFormProps) {
  const save = useCatalogueSave('catalogue.saveExpenseKind', labelled(item), steps)
  return <NamedForm {...{ texts, item, save }} />
}

function BankForm({ texts, item, ...steps }: NamedFormProps) {
  const save = useCatalogueSave('catalogue.saveBank', labelled(item), steps)
  return <NamedForm {...{ texts, item, save }} />
}

/**
 * Called in two steps: the first fixes the item during render, the second receives the values at
 * the time of saving. For a new item with nameFr 'Transport' it gives a null id and labelFr
 * 'Transport'. Being a const, it is defined only once the module has run this far, which is soon
 * enough because the forms above call it when they render.
 */
const labelled = (item: NamedItem | undefined) => (values: NamedValues) => ({
  id: item?.id ?? null,
  labelFr: values.nameFr,
  labelAr: orNull(values.nameAr),
  archived: values.archived,
})

interface NamedFieldsProps {
  texts: FormTexts
  item: NamedItem | undefined
  /**
   * Typed by the form's values and not by what is sent, so NamedForm needn't know which of the
   * three lists it serves.
   */
  save: Submission<NamedValues, Catalogue>
}

function NamedForm({ texts, item, save }: NamedFieldsProps) {
  const { t } = useTranslation(['catalogue', 'common'])
  // namesOf reads the pair of names from either type of item. The Arabic name may be null, which
  // the default values turn into empty text because a text input holds a string.
  const [french, arabic] = item ? namesOf(item) : ['', null]
  const form = useForm({
    resolver: standardSchemaResolver(namedRule),
    defaultValues: { nameFr: french, nameAr: arabic ?? '', archived: item?.archived ?? false },
  })
  const { errors } = form.formState
  // The archived box appears only for an existing item; a new one is sent with the false set in
  // the default values.
  return (
    <CatalogueForm {...{ form, save }} sendLabel={item ? t('common:actions.save') : texts.create}>
      <TextField
        {...form.register('nameFr')}
        label={texts.nameFr}
        autoComplete="off"
        error={errors.nameFr?.message}
      />
      <TextField
        {...form.register('nameAr')}
        label={texts.nameAr}
        hint={t('optional')}
        autoComplete="off"
        error={errors.nameAr?.message}
      />
      {item && <CheckboxField {...form.register('archived')} label={texts.archived} />}
    </CatalogueForm>
  )
}

/**
 * Each button calls the hook of its own list, so a page can place one without knowing about
 * NamedList.
 */
export const NewCategoryButton = () => <NewNamedButton list={useCategoryList()} />
export const NewKindButton = () => <NewNamedButton list={useKindList()} />
export const NewBankButton = () => <NewNamedButton list={useBankList()} />

/**
 * Gives the dialog its trigger but neither an item nor onCreated, so it opens as a creation and
 * the form announces the save with its notice.
 */
const NewNamedButton = ({ list }: { list: NamedList }) => (
  <NamedDialog list={list} trigger={<AddButton>{list.texts.new}</AddButton>} />
)
