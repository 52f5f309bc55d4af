/*
 * Runs a save that the caller supplies and shows its course in one place: pending on the button,
 * then under it an error or a note chosen by the outcome.
 */
import { Download } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { SaveOutcome } from '../../../../shared/answers/printing.ts'
import { ActionButton, type ActionButtonProps } from '../../components/action-button.tsx'
import { DoneNote, ErrorNote } from '../../components/notes.tsx'
import { useAction } from '../../lib/submission.ts'

export interface SaveFileButtonProps extends Pick<ActionButtonProps, 'variant'> {
  /**
   * The `file` value of its outcome completes the key `saved.…`, so each value it can take needs a
   * text in the import translations.
   */
  save: () => Promise<SaveOutcome>
  children: ReactNode
}

/** Saves a file where the admin wants it, and says under the button what became of it. */
export function SaveFileButton({ save, variant = 'outline', children }: SaveFileButtonProps) {
  const { t } = useTranslation('import')
  const saving = useAction(save)
  return (
    <div className="flex flex-col items-start gap-2">
      <ActionButton variant={variant} pending={saving.pending} onClick={() => void saving.run()}>
        {!saving.pending && <Download />}
        {children}
      </ActionButton>
      <ErrorNote error={saving.error} />
      {saving.result && <DoneNote>{t(`saved.${saving.result.file}`)}</DoneNote>}
    </div>
  )
}
