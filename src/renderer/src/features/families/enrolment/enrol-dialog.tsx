import { useTranslation } from 'react-i18next'

import type { Family, StudentRow } from '../../../../../shared/answers/people.ts'
import { ErrorNote, Loading } from '../../../components/notes.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { Dialog, DialogClose, DialogContent, DialogFooter } from '../../../components/ui/dialog.tsx'
import { useCatalogueIndex } from '../../catalogue/catalogue-index.ts'
import { useCatalogue } from '../../catalogue/catalogue.ts'
import { EnrolHead } from './enrol-head.tsx'
import { EnrolSteps } from './enrol-steps.tsx'

export interface EnrolDialogProps {
  open: boolean
  student: StudentRow
  onDone: (family: Family) => void
  onClose: () => void
  /** Closes it and goes on to the payment. */
  onPay: () => void
  finalFocus: () => HTMLElement | boolean
}

/** Enrols a student in an offer: chosen, then checked, then written. */
export function EnrolDialog({
  open,
  student,
  onDone,
  onClose,
  onPay,
  finalFocus,
}: EnrolDialogProps) {
  const index = useCatalogueIndex()
  return (
    <Dialog
      open={open}
      disablePointerDismissal
      onOpenChange={(next, { event, cancel }) => {
        // An open list closes first, and what is unfolded keeps its own Escape.
        const { activeElement } = document
        if (event.defaultPrevented || activeElement?.ariaExpanded === 'true') cancel()
        else if (!next) onClose()
      }}
    >
      <DialogContent
        showCloseButton={false}
        className="min-h-130 sm:max-w-200"
        finalFocus={finalFocus}
      >
        {index ? (
          <EnrolSteps {...{ student, index, onDone, onClose, onPay }} />
        ) : (
          <WithoutCatalogue student={student} />
        )}
      </DialogContent>
    </Dialog>
  )
}

/** Reads it once more, as the page's own reading may have failed. */
function WithoutCatalogue({ student }: { student: StudentRow }) {
  const { t } = useTranslation()
  const { error } = useCatalogue()
  return (
    <>
      <EnrolHead student={student} />
      <div className="flex-1">{error ? <ErrorNote error={error} /> : <Loading />}</div>
      <DialogFooter>
        <DialogClose asChild>
          <Button type="button" variant="outline">
            {t('actions.close')}
          </Button>
        </DialogClose>
      </DialogFooter>
    </>
  )
}
