/*
 * Turns a checked import into a written one: a button that depends on the preview opens a dialog,
 * which repeats what would be added and sends `import.run`. `runState` sorts the preview into one
 * state, and that value decides the button's label, the text and tone under it, the warning, and
 * whether `keepOut` is sent. After a success the parent receives the result with the text that was
 * sent. A refusal is shown in the dialog.
 */
import { ShieldCheck, TriangleAlert, Upload } from 'lucide-react'
import { useId, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { ImportPreview, ImportResult } from '../../../../shared/answers/import.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { FormButtons } from '../../components/catalogue-dialog.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import type { Tone } from '../../components/tone.ts'
import { Alert } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import {
  Dialog,
  DialogContent,
  DialogHeader,
  DialogIcon,
  DialogTitle,
} from '../../components/ui/dialog.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { codeOf } from '../../lib/call.ts'
import { useWrite } from '../../lib/write.ts'
import type { CheckedImport } from './checked-import.ts'
import { Counts } from './counts.tsx'

export interface RunImportProps {
  /**
   * The input is sent again as it stands; the preview only decides what is offered and shown. The
   * two must belong together, or the admin would confirm figures of another file.
   */
  checked: CheckedImport
  /** The preview shown is about to be replaced: nobody has read what would be imported. */
  isRechecking: boolean
  /**
   * Shown in the dialog next to the run's own error, because the preview can be checked again
   * while the dialog is open.
   */
  recheckError: unknown
  /** The run found problems that the preview doesn't show. */
  onProblems: () => void
  /**
   * The text is taken from the request that was answered, not from the input held at that moment,
   * so it is the one the result speaks of.
   */
  onImported: (result: ImportResult, text: string) => void
  /** Where the focus goes when the import button is no longer available. */
  focusAfter: () => HTMLElement
}

/** The button that imports, after a confirmation. */
export function RunImport({
  checked: { input, preview },
  isRechecking,
  recheckError,
  onProblems,
  onImported,
  focusAfter,
}: RunImportProps) {
  const { t } = useTranslation('import')
  // Ties the state text to the button, so that a disabled button is still announced with its
  // reason.
  const stateId = useId()
  // Takes the focus back on closing while `canImport` holds. Otherwise the button is disabled and
  // could not take it, so `focusAfter` names another element.
  const opener = useRef<HTMLButtonElement>(null)
  const [open, setOpen] = useState(false)
  const state = runState(preview)
  // Without one of these two states the opening button is disabled. If a new check changes the
  // state while the dialog is open, the confirm button goes away too.
  const canImport = state === 'ready' || state === 'partial'
  // `keepOut` is added only in the partial state. A preview without problems is sent without it,
  // so problems found only by the run can come back as a refusal.
  const run = useWrite(
    'import.run',
    (request: typeof input & { keepOut?: true }) => request,
    (result, { text }) => onImported(result, text),
    (refusal) => {
      // Only this code concerns the preview. Other refusals are just shown through `run.error`.
      if (codeOf(refusal) === 'import_has_problems') onProblems()
    },
  )
  // Serves each change that the dialog reports, since opening goes through the button alone. The
  // reset drops the last refusal, which would otherwise still be there at the next opening.
  const close = () => {
    setOpen(false)
    run.reset()
  }

  return (
    <div className="flex flex-col gap-2">
      <Button
        ref={opener}
        type="button"
        size="lg"
        aria-describedby={stateId}
        disabled={!canImport || isRechecking}
        onClick={() => setOpen(true)}
      >
        <Upload />
        {t(state === 'partial' ? 'run.openPartial' : 'run.open')}
      </Button>
      <p className="flex items-start gap-1.5 text-sm text-ink-2">
        <ShieldCheck aria-hidden className="mt-px size-4 shrink-0" />
        {t('run.backupFirst')}
      </p>
      <p
        id={stateId}
        data-tone={STATE_TONES[state]}
        className="text-sm font-medium paragraph text-(--tone)"
      >
        {t(`run.states.${state}`)}
      </p>
      <Dialog open={open} keepOpen={run.pending} onOpenChange={close}>
        <DialogContent
          showCloseButton={false}
          className="sm:max-w-120"
          finalFocus={() => (canImport ? opener.current : focusAfter())}
        >
          <div className="flex items-center gap-3">
            <DialogIcon>
              <Upload />
            </DialogIcon>
            <DialogHeader>
              <DialogTitle>{t('run.title')}</DialogTitle>
            </DialogHeader>
          </div>
          <Alert role="note">
            <ShieldCheck />
            <p className="paragraph">{t('run.backup')}</p>
          </Alert>
          <Counts
            label={t('run.adds')}
            of={preview}
            figures={['newFamilies', 'newStudents', 'newEnrolments']}
          />
          <p className="paragraph text-ink-2">{t('run.kept')}</p>
          {state === 'partial' && (
            <Alert variant="warn" role="note">
              <TriangleAlert />
              <p className="paragraph">
                <Sentence
                  text={t('run.keptOut', { count: preview.rowsKeptOut })}
                  parts={{ count: <Ltr>{preview.rowsKeptOut}</Ltr> }}
                />
              </p>
            </Alert>
          )}
          <ErrorNote error={run.error} />
          <ErrorNote error={recheckError} />
          <FormButtons closeLabel={t('run.back')}>
            {canImport && (
              <ActionButton
                autoFocus
                aria-keyshortcuts="Enter"
                pending={run.pending || isRechecking}
                onClick={() =>
                  void run.run({ ...input, ...(state === 'partial' && { keepOut: true }) })
                }
              >
                {t('run.confirm')}
                <EnterKey />
              </ActionButton>
            )}
          </FormButtons>
        </DialogContent>
      </Dialog>
    </div>
  )
}

type RunState = 'blocked' | 'partial' | 'ready' | 'nothingNew'

/**
 * Keyed by the whole union, so a state added to `RunState` does not compile until it has a tone.
 */
const STATE_TONES: Record<RunState, Tone> = {
  blocked: 'bad',
  partial: 'warn',
  ready: 'ok',
  nothingNew: 'mute',
}

/**
 * Problems alone do not block an import. With 3 problem rows and 2 new students the state is
 * 'partial'; with the same 3 rows and nothing new it is 'blocked'. Without problems, the figures
 * 0, 0, 0 give 'nothingNew'.
 */
function runState(preview: ImportPreview): RunState {
  const { newFamilies, newStudents, newEnrolments, rowsWithProblems } = preview
  // One new enrolment is enough, even when its family and student were both matched.
  const bringsNew = newFamilies + newStudents + newEnrolments > 0
  if (rowsWithProblems > 0) return bringsNew ? 'partial' : 'blocked'
  return bringsNew ? 'ready' : 'nothingNew'
}
