import { FileDown, Printer } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { SendOutcome } from '../../../shared/answers/printing.ts'
import { type Submission, useAction } from '../lib/submission.ts'
import { ActionButton } from './action-button.tsx'
import { DoneNote, ErrorNote } from './notes.tsx'
import type { ButtonProps } from './ui/button.tsx'

export type Destination = 'printer' | 'pdf'

export interface PrintActionsProps {
  /** The caller's request; it answers as a print channel does. */
  send: (destination: Destination) => Promise<SendOutcome>
  printLabel: ReactNode
  /** What is said once the printer has the document. */
  printed?: ReactNode
  size?: ButtonProps['size']
  printVariant?: ButtonProps['variant']
}

/** Prints a document or saves it as a PDF file, one at a time, and says how it went. */
export function PrintActions({ send, printLabel, printed, size, printVariant }: PrintActionsProps) {
  const { t } = useTranslation()
  const print = useAction(send)
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap gap-2">
        <ActionButton
          size={size}
          variant={printVariant}
          pending={print.pending}
          onClick={() => void print.run('printer')}
        >
          <Printer />
          {printLabel}
        </ActionButton>
        <ActionButton
          size={size}
          variant="outline"
          pending={print.pending}
          onClick={() => void print.run('pdf')}
        >
          <FileDown />
          {t('print.pdf')}
        </ActionButton>
      </div>
      <PrintNote action={print} printed={printed} />
    </div>
  )
}

/** For a caller that draws its own buttons around one `useAction`. */
export function PrintNote({
  action,
  printed,
}: {
  action: Pick<Submission<never, SendOutcome>, 'error' | 'result'>
  printed?: ReactNode
}) {
  const { t } = useTranslation()
  if (action.error) return <ErrorNote error={action.error} />
  if (!action.result) return null
  const { pdf } = action.result
  return <DoneNote>{pdf ? t(`print.${pdf}`) : (printed ?? t('print.sent'))}</DoneNote>
}
