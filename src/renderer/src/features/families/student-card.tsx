/*
 * Shows one student with their enrolments, and offers two ways to change them: an edit form within
 * the card and a dialog for enrolling. The card keeps no copy of the student; it draws what its
 * props hold, and passes the dialog's result to keepFamily. Each way has its own flag. The focus
 * returns to the row menu after editing and to the enrol button after the dialog, unless the
 * dialog leads on to a payment.
 */
import { Pencil, Plus } from 'lucide-react'
import { useId, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { EnrolledStudent, PayerRow } from '../../../../shared/answers/people.ts'
import { Avatar } from '../../components/avatar.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { RowMenu } from '../../components/row-menu.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Phone } from '../../components/values.tsx'
import { bidiText } from '../../i18n/isolate.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { sendWrite } from '../../lib/write.ts'
import { useOpenPayment } from '../payments/open-pay.ts'
import { EditPerson } from './edit-person.tsx'
import { EnrolmentItem } from './enrolment-item.tsx'
import { EnrolDialog } from './enrolment/enrol-dialog.tsx'
import { editStudentFocus, enrolFocus } from './focus-names.ts'
import { useKeepFamily } from './keep-family.ts'
import { fieldsOfStudent, studentOf } from './person.ts'

export interface StudentCardProps {
  student: EnrolledStudent
  /**
   * Its id goes along when the student is saved, to each enrolment item, and to the payment that
   * is opened.
   */
  payer: PayerRow
  /**
   * Takes a name and not an element, as the part that is to get the focus may not be drawn yet.
   */
  focusLater: (name: string) => void
}

export function StudentCard({ student, payer, focusLater }: StudentCardProps) {
  const { t } = useTranslation('people')
  const titleId = useId()
  const keepFamily = useKeepFamily()
  const openPayment = useOpenPayment()
  const [editing, setEditing] = useState(false)
  const [enrolling, setEnrolling] = useState(false)
  const enrolButton = useRef<HTMLButtonElement>(null)
  // True while the dialog closes in favour of a payment. It is a ref so that finalFocus reads the
  // value of the moment, even if the dialog still holds the function from an earlier render, in
  // which state would have its old value.
  const goesToPay = useRef(false)
  const { id, name, nameAlt, phone, enrolments } = student

  // The edit form is opened from a menu item, which is gone by now, so the focus goes to the menu
  // itself. RowMenu gets the same name as its focusName, and the two must stay equal.
  const closeEdit = () => {
    setEditing(false)
    focusLater(editStudentFocus(id))
  }
  return (
    <article aria-labelledby={titleId} className="rounded-xl bg-surface shadow-card">
      <header className="flex min-h-15 items-center gap-3 py-2.5 ps-4 pe-2">
        <Avatar name={name} tone="gray" />
        <div className="min-w-0 flex-1">
          <h3 id={titleId} className="flex text-lg">
            <Bidi className="cut" title={name}>
              {name}
            </Bidi>
          </h3>
          {(nameAlt || phone) && (
            <Pieces className="text-sm text-ink-2">
              {nameAlt && <Bidi>{nameAlt}</Bidi>}
              {phone && <Phone phone={phone} />}
            </Pieces>
          )}
        </div>
        <Button
          ref={enrolButton}
          type="button"
          variant="outline"
          size="sm"
          data-focus={enrolFocus(id)}
          aria-describedby={titleId}
          onClick={() => {
            // Clears what an earlier payment left behind. Without this, closing the dialog by
            // cancelling would find the old true, and the enrol button wouldn't get the focus
            // back.
            goesToPay.current = false
            setEnrolling(true)
          }}
        >
          <Plus />
          {t('student.enrol')}
        </Button>
        <RowMenu
          label={t('student.more', { name: bidiText(name) })}
          focusName={editStudentFocus(id)}
          groups={[
            {
              items: [{ label: t('student.edit'), icon: <Pencil />, run: () => setEditing(true) }],
            },
          ]}
        />
      </header>
      {editing && (
        <div className="border-t border-line p-4">
          <EditPerson
            kind="student"
            values={fieldsOfStudent(student)}
            submitLabel={t('student.save')}
            send={(person) =>
              sendWrite('people.saveStudent', { id, payerId: payer.id, ...studentOf(person) })
            }
            onClose={closeEdit}
          />
        </div>
      )}
      {enrolments.length === 0 ? (
        <p className="border-t border-line px-4 py-3 text-ink-2">{t('student.noEnrolments')}</p>
      ) : (
        <ul
          aria-label={t('student.enrolments')}
          className="divide-y divide-line border-t border-line"
        >
          {enrolments.map((enrolment) => (
            <li key={enrolment.id}>
              <EnrolmentItem enrolment={enrolment} payerId={payer.id} />
            </li>
          ))}
        </ul>
      )}
      <EnrolDialog
        open={enrolling}
        student={student}
        onDone={keepFamily}
        onClose={() => setEnrolling(false)}
        onPay={() => {
          // Set before the dialog closes, so that finalFocus answers false and the enrol button
          // doesn't take the focus away from the payment opened next. On a plain close it is still
          // false, and finalFocus gives the button.
          goesToPay.current = true
          setEnrolling(false)
          openPayment(payer.id)
        }}
        finalFocus={() => !goesToPay.current && enrolButton.current!}
      />
    </article>
  )
}
