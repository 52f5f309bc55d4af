/*
 * Leads an enrolment through its three screens: the form, the summary to confirm and the note that
 * it is written. Which one shows follows from two states, the request and the written preview. The
 * typed entries are kept here, above the form, so going back from the summary finds them as they
 * were.
 */
import { useState } from 'react'

import type { EnrolmentPreview } from '../../../../../shared/answers/enrolment.ts'
import type { Family, StudentRow } from '../../../../../shared/answers/people.ts'
import { useIsAdmin, useStatus } from '../../../lib/app-status.ts'
import { useRead } from '../../../lib/readings.ts'
import type { CatalogueIndex } from '../../catalogue/catalogue-index.ts'
import { EnrolForm } from './enrol-form.tsx'
import { EnrolSummary } from './enrol-summary.tsx'
import { EnrolWritten } from './enrol-written.tsx'
import { blankForm } from './enrolment-form.ts'
import type { EnrolmentRequest } from './rules.ts'

export interface EnrolStepsProps {
  student: StudentRow
  index: CatalogueIndex
  /**
   * Called as soon as the enrolment is written, while the last screen is still to come.
   */
  onDone: (family: Family) => void
  onClose: () => void
  onPay: () => void
}

/** The form keeps what was typed while the enrolment that it asks for is checked. */
export function EnrolSteps({ student, index, onDone, onClose, onPay }: EnrolStepsProps) {
  const isAdmin = useIsAdmin()
  const { bizDate: today } = useStatus()
  // False until the settings have been read, and the form is redrawn when they arrive.
  const byCalendar = Boolean(useRead('settings.get').data?.billing.calendarMonths)
  // Filled in once, from the date at the first draw; a later change of date leaves the entries
  // alone.
  const [typed, setTyped] = useState(() => blankForm(today))
  const [request, setRequest] = useState<EnrolmentRequest | null>(null)
  const [written, setWritten] = useState<EnrolmentPreview | null>(null)

  // Tested before the request, which stays set after the write and would otherwise bring the
  // summary back.
  if (written) {
    return <EnrolWritten student={student} preview={written} onPay={onPay} onClose={onClose} />
  }
  if (request) {
    return (
      <EnrolSummary
        student={student}
        index={index}
        request={request}
        onBack={() => setRequest(null)}
        onWritten={(family, preview) => {
          onDone(family)
          setWritten(preview)
        }}
      />
    )
  }
  return (
    <EnrolForm
      student={student}
      typed={typed}
      onChange={setTyped}
      surroundings={{ index, isAdmin, today, byCalendar }}
      onNext={setRequest}
    />
  )
}
