import { type ReactNode, useState } from 'react'

import type { Family, SimilarPeople } from '../../../../shared/answers/people.ts'
import { call } from '../../lib/call.ts'
import { useOnPage } from '../../lib/on-page.ts'
import { useAction, useSubmission } from '../../lib/submission.ts'
import { sendWrite } from '../../lib/write.ts'
import { useKeepFamily } from './keep-family.ts'
import { PersonForm } from './person-form.tsx'
import { type Person, type PersonFields, studentOf } from './person.ts'
import { SimilarWarning } from './similar-warning.tsx'

/** Who is added: a family by its parent, an adult who pays for themself, or a child of a family. */
type NewPersonTarget = { kind: 'family' | 'adult' } | { kind: 'child'; payerId: number }

export interface NewPersonProps {
  target: NewPersonTarget
  /** What the fields hold at first. */
  values: PersonFields
  submitLabel: ReactNode
  inDialog?: boolean
  /** What follows, unless the form was closed before the answer came. */
  onSaved: (family: Family) => void
  onCancel: () => void
}

/** Saves a new person, unless somebody has that name or phone already: then it shows them first. */
export function NewPerson({
  target,
  values,
  submitLabel,
  inDialog,
  onSaved,
  onCancel,
}: NewPersonProps) {
  const [warning, setWarning] = useState<{ person: Person; similar: SimilarPeople } | null>(null)
  const payerId = target.kind === 'child' ? target.payerId : null
  const keepFamily = useKeepFamily()
  const onPage = useOnPage()
  const save = useSubmission(
    (person: Person) => saveNew(target, person),
    (family) => {
      keepFamily(family)
      if (onPage.current) onSaved(family)
    },
  )
  const check = useAction(
    ({ name, nameAlt, phone1, phone2 }: Person) =>
      call('people.findSimilar', { name, nameAlt, phone: phone1 ?? phone2 }),
    ({ payers, students }, person) => {
      // Whoever has closed the form meanwhile wants nobody saved.
      if (!onPage.current) return
      const others = payers.filter(({ id }) => id !== payerId)
      if (others.length + students.length === 0) return void save.run(person)
      setWarning({ person, similar: { payers: others, students } })
    },
  )
  return (
    <PersonForm
      kind={target.kind === 'family' ? 'family' : 'student'}
      values={values}
      submitLabel={submitLabel}
      // Once saved, the form stays busy until the page has moved on.
      pending={check.pending || save.pending || save.done}
      error={check.error ?? (warning ? undefined : save.error)}
      onSend={(person) => {
        setWarning(null)
        void check.run(person)
      }}
      onCancel={onCancel}
      onEdit={() => setWarning(null)}
      inDialog={inDialog}
    >
      {warning && (
        <SimilarWarning
          {...warning}
          hereId={payerId}
          pending={save.pending || save.done}
          error={save.error}
          onSaveAnyway={() => void save.run(warning.person)}
        />
      )}
    </PersonForm>
  )
}

function saveNew(target: NewPersonTarget, person: Person): Promise<Family> {
  if (target.kind === 'family') return sendWrite('people.saveFamily', { id: null, ...person })
  const payerId = target.kind === 'child' ? target.payerId : null
  return sendWrite('people.saveStudent', { id: null, payerId, ...studentOf(person) })
}
