import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import type { FieldValues, UseFormReturn } from 'react-hook-form'

import type { Submission } from '../lib/submission.ts'
import { submitOnEnter } from '../lib/submit-on-enter.ts'
import { ActionButton, type ActionButtonProps } from './action-button.tsx'
import { FormButtons } from './catalogue-dialog.tsx'
import { EnterKey } from './enter-key.tsx'
import { FieldNotes, useFieldIds } from './field.tsx'
import { ErrorNote, type ErrorNoteProps } from './notes.tsx'

export interface CatalogueFormProps<Typed extends FieldValues, Values, Answer> extends Pick<
  ErrorNoteProps,
  'notFound'
> {
  form: UseFormReturn<Typed, unknown, Values>
  save: Submission<Values, Answer>
  sendLabel: ReactNode
  sendVariant?: ActionButtonProps['variant']
  closeLabel?: ReactNode
  /** Stands between the closing button and the one that sends. */
  moreButtons?: ReactNode
  /** Stands above the buttons, after a refusal. */
  note?: ReactNode
  children: ReactNode
}

/** A form in a dialog: its fields, why it was refused, and its buttons. */
export const CatalogueForm = <Typed extends FieldValues, Values, Answer>({
  form,
  save,
  sendLabel,
  sendVariant,
  closeLabel,
  moreButtons,
  note,
  notFound,
  children,
}: CatalogueFormProps<Typed, Values, Answer>) => (
  <form
    noValidate
    onKeyDown={submitOnEnter}
    onSubmit={(event) => void form.handleSubmit((values) => void save.run(values))(event)}
  >
    {children}
    <ErrorNote error={save.error} notFound={notFound} />
    {note}
    <FormButtons closeLabel={closeLabel}>
      {moreButtons}
      <ActionButton
        type="submit"
        variant={sendVariant}
        aria-keyshortcuts="Enter"
        pending={save.pending}
      >
        {sendLabel}
        <EnterKey />
      </ActionButton>
    </FormButtons>
  </form>
)

export interface FieldSetProps {
  legend: ReactNode
  hint?: ReactNode
  error?: string | undefined
  children: ReactNode
}

/** Fields that answer one question together. */
export function FieldSet({ legend, hint, error, children }: FieldSetProps) {
  const { describedBy, ...ids } = useFieldIds(undefined, hint, error)
  return (
    <fieldset aria-describedby={describedBy} className="flex min-w-0 flex-col gap-2">
      <legend className="mb-1 text-sm font-medium">{legend}</legend>
      {children}
      <FieldNotes {...ids} hint={hint} error={error} />
    </fieldset>
  )
}

/** Two fields side by side, where the dialog has room for them. */
export const Pair = ({ children }: { children: ReactNode }) => (
  <div className="grid items-start gap-4 sm:grid-cols-2">{children}</div>
)

export interface FixedValueProps {
  label: ReactNode
  hint?: ReactNode
  children: ReactNode
}

/** Stands in the place of a field whose value can't be changed here. */
export const FixedValue = ({ label, hint, children }: FixedValueProps) => (
  <div className="flex flex-col gap-1">
    <span className="text-sm font-medium">{label}</span>
    <span>{children}</span>
    <FieldNotes hint={hint} />
  </div>
)

/** What sending the form brings about. */
export const Remark = ({ children }: { children: ReactNode }) => (
  <div className="flex gap-2 rounded-lg bg-info-fill px-3 py-2 text-sm text-info">
    <Info aria-hidden className="mt-px shrink-0" />
    <p className="paragraph">{children}</p>
  </div>
)
