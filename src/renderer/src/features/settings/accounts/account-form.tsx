import type { ReactNode } from 'react'
import type { FieldValues, UseFormReturn } from 'react-hook-form'

import { ActionButton } from '../../../components/action-button.tsx'
import { EnterKey } from '../../../components/enter-key.tsx'
import { DoneNote, ErrorNote } from '../../../components/notes.tsx'
import type { Submission } from '../../../lib/submission.ts'

export interface AccountFormProps<Typed extends FieldValues, Values> {
  form: UseFormReturn<Typed, unknown, Values>
  write: Submission<Values, unknown>
  sendLabel: ReactNode
  /** Without one, another form takes this one's place. */
  doneNote?: ReactNode
  children: ReactNode
}

/** A card's own form, sent apart from what its group saves. */
export const AccountForm = <Typed extends FieldValues, Values>({
  form,
  write,
  sendLabel,
  doneNote,
  children,
}: AccountFormProps<Typed, Values>) => (
  <form
    noValidate
    className="flex flex-col gap-4"
    onSubmit={(event) => {
      // How the last try ended says nothing of this one, which may stop at a wrong field.
      write.reset()
      void form.handleSubmit((values) => void write.run(values))(event)
    }}
  >
    {children}
    <ErrorNote error={write.error} />
    <div className="flex flex-wrap items-center gap-3">
      <ActionButton
        type="submit"
        variant="outline"
        aria-keyshortcuts="Enter"
        pending={write.pending || (write.done && !doneNote)}
      >
        {sendLabel}
        <EnterKey />
      </ActionButton>
      {write.done && doneNote && <DoneNote>{doneNote}</DoneNote>}
    </div>
  </form>
)
