/*
 * Asks for a reason and takes an expense back with it. The dialog waits for the catalogue, from
 * which the form draws its reasons, and a missing reason can be made on the spot by those who may.
 * The form sends the write and reports success upwards; the dialog notes it and closes, and that
 * note decides where the focus goes.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { X } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { MovementView } from '../../../../shared/answers/cash.ts'
import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { CatalogueDialog, type CatalogueDialogProps } from '../../components/catalogue-dialog.tsx'
import { CatalogueForm } from '../../components/catalogue-form.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { useByName, useLocalName } from '../../i18n/local-name.ts'
import { required } from '../../lib/form-rules.ts'
import { useOnPage } from '../../lib/on-page.ts'
import { toast } from '../../lib/toast.ts'
import { useForm } from '../../lib/use-form.ts'
import { NewOption, spotField, useOnTheSpot } from '../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../catalogue/spot-dialog.tsx'
import { useCashWrite } from './cash-writes.ts'
import { ExpenseText } from './expense-text.tsx'
import { NothingToChoose, WithCatalogue } from './from-catalogue.tsx'

interface CancelDialogProps extends Pick<CatalogueDialogProps, 'open' | 'onOpenChange'> {
  expense: MovementView
  /** Where the focus goes once the expense is cancelled, as its menu goes with it. */
  focusAfter: () => HTMLElement | null
}

/** Takes an expense back: its money returns to the box. */
export function CancelDialog({ expense, focusAfter, ...opening }: CancelDialogProps) {
  const { t } = useTranslation('cash')
  // A ref and not state: it is read only when the dialog gives the focus back, and nothing on the
  // screen depends on it. If it is unset, or focusAfter finds no element, finalFocus falls back to
  // true.
  const cancelled = useRef(false)
  return (
    <CatalogueDialog
      icon={<X />}
      tone="bad"
      title={t('cancel.title')}
      description={<ExpenseText expense={expense} />}
      finalFocus={() => (cancelled.current && focusAfter()) || true}
      {...opening}
    >
      {(close) => (
        <WithCatalogue>
          {(catalogue) => (
            <CancelForm
              {...{ catalogue, expense }}
              onCancelled={() => {
                // Must be set before close, so that finalFocus already finds it when the dialog
                // goes.
                cancelled.current = true
                close()
              }}
            />
          )}
        </WithCatalogue>
      )}
    </CatalogueDialog>
  )
}

/**
 * The value of the select is text, and its first option is the empty one, so sending without a
 * choice is refused here and never becomes reason 0 through Number.
 */
const cancelRule = z.object({ reasonId: required })

interface CancelFormProps {
  catalogue: Catalogue
  expense: MovementView
  onCancelled: () => void
}

function CancelForm({ catalogue, expense, onCancelled }: CancelFormProps) {
  const { t } = useTranslation('cash')
  const nameOf = useLocalName()
  const byName = useByName()
  const onPage = useOnPage()
  // Only reasons for the use 'receipt' that aren't archived can be chosen, in the order of their
  // local names.
  const reasons = byName(
    catalogue.reasons.filter(({ use, archived }) => use === 'receipt' && !archived),
    nameOf,
  )
  const form = useForm({
    resolver: standardSchemaResolver(cancelRule),
    defaultValues: { reasonId: '' },
  })
  const { errors, isSubmitted } = form.formState
  // The readings aren't refreshed here but left to useCashWrite. This callback only tells of the
  // success and closes the dialog.
  const write = useCashWrite(
    'cash.cancelExpense',
    ({ reasonId }: z.output<typeof cancelRule>) => ({
      movementId: expense.id,
      reasonId: Number(reasonId),
    }),
    () => {
      toast('success', t('notice.cancelled'), <ExpenseText expense={expense} />)
      // The answer can arrive after the form has gone. The toast is still shown then, but there is
      // no longer a dialog of this form to close.
      if (onPage.current) onCancelled()
    },
  )
  const newReason = useOnTheSpot(
    { kind: 'reason', use: 'receipt' },
    {
      // Before the first try to send, setting the value checks nothing. After it, the field is
      // checked again at once, so the error about a missing reason goes as soon as the new one is
      // selected.
      select: (id) => form.setValue('reasonId', String(id), { shouldValidate: isSubmitted }),
      focus: () => form.setFocus('reasonId'),
    },
  )
  // An empty list alone doesn't end it: somebody who may add a reason still gets the form, with
  // the option to make the first one.
  if (reasons.length === 0 && !newReason.may) return <NothingToChoose spot={newReason} />
  return (
    <CatalogueForm
      form={form}
      save={write}
      sendLabel={t('cancel.save')}
      sendVariant="destructive"
      closeLabel={t('cancel.keep')}
    >
      <SelectField
        {...spotField(form.register('reasonId'), newReason, () => form.getValues('reasonId'))}
        autoFocus
        label={t('cancel.reason')}
        error={errors.reasonId?.message}
      >
        <option value="">{t('cancel.choose')}</option>
        {reasons.map((reason) => (
          <option key={reason.id} value={reason.id}>
            {nameOf(reason)}
          </option>
        ))}
        <NewOption spot={newReason} />
      </SelectField>
      <SpotDialog spot={newReason} />
    </CatalogueForm>
  )
}
