/*
 * Asks for the kind and the amount of an expense and sends them as a cash write. The dialog holds
 * the form back until the catalogue is there, because the kinds to choose from come out of it.
 * useOutflow then builds the request, tells of the result and closes the dialog through onNoted.
 * Somebody who may add a kind can do so without leaving the form, and the new kind is chosen at
 * once.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Banknote } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { MovementView } from '../../../../shared/answers/cash.ts'
import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { AmountField } from '../../components/amount-field.tsx'
import { CatalogueDialog, type CatalogueDialogProps } from '../../components/catalogue-dialog.tsx'
import { CatalogueForm } from '../../components/catalogue-form.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { centimesOf, required } from '../../lib/form-rules.ts'
import { useForm } from '../../lib/use-form.ts'
import { NewOption, spotField, useOnTheSpot } from '../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../catalogue/spot-dialog.tsx'
import { positiveAmount } from './amount-rules.ts'
import { ExpenseText } from './expense-text.tsx'
import { NothingToChoose, WithCatalogue } from './from-catalogue.tsx'
import { useOutflow } from './outflow.tsx'

interface ExpenseDialogProps extends Pick<CatalogueDialogProps, 'open' | 'onOpenChange'> {
  /** What the page shows of the open day. */
  movements: readonly MovementView[]
}

/** Money that the box pays for something. */
export function ExpenseDialog({ movements, ...opening }: ExpenseDialogProps) {
  const { t } = useTranslation('cash')
  return (
    <CatalogueDialog
      icon={<Banknote />}
      tone="warn"
      title={t('expense.new')}
      description={t('expense.description')}
      {...opening}
    >
      {(close) => (
        <WithCatalogue>
          {(catalogue) => <ExpenseForm {...{ catalogue, movements }} onNoted={close} />}
        </WithCatalogue>
      )}
    </CatalogueDialog>
  )
}

/**
 * What passes this rule is not yet what is sent: the id and the centimes are made from it in the
 * request below.
 */
const expenseRule = z.object({ kindId: required, amount: positiveAmount })

interface ExpenseFormProps {
  catalogue: Catalogue
  movements: readonly MovementView[]
  /**
   * Called when a new expense is noted while the form is still on the page. If the answer is a
   * movement already seen, it isn't called, and the form stays open with its note.
   */
  onNoted: () => void
}

function ExpenseForm({ catalogue, movements, onNoted }: ExpenseFormProps) {
  const { t } = useTranslation('cash')
  const nameOf = useLocalName()
  const byName = useByName()
  // Archived kinds can't be chosen for a new expense, but older movements keep their names, since
  // useKindName searches the unfiltered list.
  const kinds = byName(
    catalogue.expenseKinds.filter(({ archived }) => !archived),
    nameOf,
  )
  const form = useForm({
    resolver: standardSchemaResolver(expenseRule),
    defaultValues: { kindId: '', amount: '' },
  })
  const { errors, isSubmitted } = form.formState
  // The name picks both the channel, cash.expense, and the words of the notices. A select gives
  // its id as text, so "7" becomes 7 before it is sent.
  const { write, note } = useOutflow(
    'expense',
    ({ kindId, amount }: z.output<typeof expenseRule>) => ({
      expenseKindId: Number(kindId),
      amountC: centimesOf(amount),
    }),
    { movements, tell: (expense) => <ExpenseText expense={expense} />, onNoted },
  )
  const newKind = useOnTheSpot(
    { kind: 'expenseKind' },
    {
      // The id goes back to text to match the value of its option. Once the form has been
      // submitted the field is checked again, so that an error about a missing kind goes away;
      // before that, no check is forced.
      select: (id) => form.setValue('kindId', String(id), { shouldValidate: isSubmitted }),
      focus: () => form.setFocus('kindId'),
    },
  )
  // Stands after all the hooks, which React needs in the same order on each render. An empty list
  // alone doesn't stop the form: somebody who may add a kind still gets it, with the option to add
  // one.
  if (kinds.length === 0 && !newKind.may) return <NothingToChoose spot={newKind} />
  return (
    <CatalogueForm {...{ form, note }} save={write} sendLabel={t('expense.save')}>
      <SelectField
        {...spotField(form.register('kindId'), newKind, () => form.getValues('kindId'))}
        autoFocus
        label={t('expense.kind')}
        hint={t('expense.kindHint')}
        error={errors.kindId?.message}
      >
        <option value="">{t('expense.choose')}</option>
        {kinds.map((kind) => (
          <option key={kind.id} value={kind.id}>
            {nameOf(kind)}
          </option>
        ))}
        <NewOption spot={newKind} />
      </SelectField>
      <SpotDialog spot={newKind} />
      <AmountField
        {...form.register('amount')}
        label={t('expense.amount')}
        hint={t('expense.amountHint')}
        error={errors.amount?.message}
      />
    </CatalogueForm>
  )
}
