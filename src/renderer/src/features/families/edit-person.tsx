/*
 * Sends the changed name and phones of a known person through the caller's `send` and keeps the
 * family that comes back. The form collects the values, while its pending and error states come
 * from the submission.
 */
import type { ReactNode } from 'react'

import type { Family } from '../../../../shared/answers/people.ts'
import { useOnPage } from '../../lib/on-page.ts'
import { useSubmission } from '../../lib/submission.ts'
import { useKeepFamily } from './keep-family.ts'
import { PersonForm } from './person-form.tsx'
import type { Person, PersonFields } from './person.ts'

export interface EditPersonProps {
  kind: 'family' | 'student'
  values: PersonFields
  submitLabel: ReactNode
  send: (person: Person) => Promise<Family>
  onClose: () => void
}

/** Changes the name and phones of somebody who is known. */
export function EditPerson({ kind, values, submitLabel, send, onClose }: EditPersonProps) {
  const keepFamily = useKeepFamily()
  const onPage = useOnPage()
  const save = useSubmission(send, (family) => {
    keepFamily(family)
    // The answer can arrive after the form has left the page: the family is kept all the same, but
    // nothing is closed.
    if (onPage.current) onClose()
  })
  return (
    <PersonForm
      kind={kind}
      values={values}
      submitLabel={submitLabel}
      pending={save.pending}
      error={save.error}
      onSend={(person) => void save.run(person)}
      onCancel={onClose}
    />
  )
}
