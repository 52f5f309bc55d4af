/*
 * Creates a payer from a form filled with what was searched, then opens the new payer's page. The
 * kind picks the texts, the icon and the target given to NewPerson. Once that has saved, openPage
 * navigates and sends the name of the element to focus along in the navigation state.
 */
import { UserPlus, Users } from 'lucide-react'
import type { RefObject } from 'react'
import { useTranslation } from 'react-i18next'
import { useNavigate } from 'react-router'

import type { Family } from '../../../../shared/answers/people.ts'
import { westernDigits, withoutPhoneMarks } from '../../../../shared/text.ts'
import { NAME_MAX } from '../../../../shared/types/limits.ts'
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogIcon,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { ADD_STUDENT, enrolFocus } from './focus-names.ts'
import { NewPerson } from './new-person.tsx'
import { NO_FIELDS, type PersonFields } from './person.ts'
import { isPhoneLike } from './search.ts'

export type PayerKind = 'family' | 'adult'

export interface NewPayerDialogProps {
  open: boolean
  kind: PayerKind
  /** What was searched in vain. */
  typed: string
  /**
   * Called on cancel and when the dialog asks to close, but not after a save, which leaves by
   * navigating.
   */
  onClose: () => void
  finalFocus: RefObject<HTMLElement | null>
}

/** A new family or adult, whose page then opens at the next step. */
export function NewPayerDialog({ open, kind, typed, onClose, finalFocus }: NewPayerDialogProps) {
  const { t } = useTranslation('people')
  const navigate = useNavigate()
  const texts = kind === 'family' ? 'newFamily' : 'newAdult'
  const openPage = ({ payer, students }: Family) => {
    // For an adult the last student listed is the one to enrol: student 12 gives the focus
    // enrol-12. A family, or an adult answered without a student, goes to adding a student.
    const studentId = students.at(-1)?.id
    const focus = kind === 'adult' && studentId ? enrolFocus(studentId) : ADD_STUDENT
    void navigate(`/families/${payer.id}`, { state: { focus } })
  }
  // NewPerson is keyed by kind, so a form begun for a family is not carried over to an adult. A
  // press outside does not dismiss the dialog, which protects what is half typed.
  return (
    <Dialog open={open} onOpenChange={(next) => !next && onClose()} disablePointerDismissal>
      <DialogContent showCloseButton={false} className="sm:max-w-160" finalFocus={finalFocus}>
        <div className="flex gap-3">
          <DialogIcon>{kind === 'family' ? <Users /> : <UserPlus />}</DialogIcon>
          <DialogHeader>
            <DialogTitle>{t(`${texts}.title`)}</DialogTitle>
            <DialogDescription>{t(`${texts}.intro`)}</DialogDescription>
          </DialogHeader>
        </div>
        <NewPerson
          key={kind}
          inDialog
          target={{ kind }}
          values={fieldsFromSearch(typed)}
          submitLabel={t(`${texts}.save`)}
          onSaved={openPage}
          onCancel={onClose}
        />
      </DialogContent>
    </Dialog>
  )
}

/** What was searched is the name or the phone of who is missing. */
function fieldsFromSearch(typed: string): PersonFields {
  if (isPhoneLike(typed)) {
    return { ...NO_FIELDS, phone1: westernDigits(withoutPhoneMarks(typed)).trim() }
  }
  // Trimmed before it is cut, so that spaces at the start do not use up the length allowed.
  return { ...NO_FIELDS, name: westernDigits(typed).trim().slice(0, NAME_MAX) }
}
