/*
 * Lets the admin choose a CSV file, reads it and shows either what was read or why it could not
 * be. A choice clears the old outcome, tells the parent through onStart, and then waits for
 * readFile. Only a file that was read goes up through onRead; a problem stays in this step. The
 * advice and the template to save stand beside the chooser and take no part in that path.
 */
import { CalendarCheck, FileSpreadsheet, ShieldCheck, Upload } from 'lucide-react'
import { type ReactNode, useId, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

import { DoneNote, ErrorNote, Refusal } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { call } from '../../lib/call.ts'
import { useLatest } from './latest.ts'
import { type FileProblem, MILLIONS_MAX, type ReadFile, readFile } from './read-file.ts'
import { SaveFileButton } from './save-file-button.tsx'

export interface FileStepProps {
  /** The admin has just asked for another import. */
  takesFocus: boolean
  /** A file was chosen and is about to be read. */
  onStart: () => void
  /**
   * Called after onStart, and only for the latest choice; after a problem or an error it is not
   * called, so the parent stays as onStart left it.
   */
  onRead: (file: ReadFile) => void
}

export function FileStep({ takesFocus, onStart, onRead }: FileStepProps) {
  const { t } = useTranslation('import')
  // One state for both outcomes, told apart by type: a string is a problem and also the end of its
  // translation key, an object is the file that was read.
  const [outcome, setOutcome] = useState<ReadFile | FileProblem>()
  // If a second file is chosen while the first is still being read, the first answer comes back as
  // undefined and cannot overwrite the second.
  const reading = useLatest(readFile)
  const problem = typeof outcome === 'string' ? outcome : undefined
  const read = typeof outcome === 'object' ? outcome : undefined

  const choose = async (file: File) => {
    setOutcome(undefined)
    // Told before the reading begins, so that later steps built on the previous file are gone
    // while the new one is read, and stay gone if it fails.
    onStart()
    const next = await reading.run(file)
    // Undefined means that reading threw, which ErrorNote shows from reading.error, or that a
    // newer choice has taken over and will set the outcome itself.
    if (next === undefined) return
    setOutcome(next)
    if (typeof next === 'object') onRead(next)
  }

  return (
    <Section title={t('file.title')} bodyClassName="flex flex-col gap-4">
      <div className="grid gap-x-8 gap-y-4 md:grid-cols-[minmax(0,1fr)_320px]">
        <Preparation />
        <FileChooser
          takesFocus={takesFocus}
          variant={read ? 'outline' : 'default'}
          onChoose={(file) => void choose(file)}
        />
      </div>
      {reading.pending && (
        <p role="status" className="text-ink-2">
          {t('file.reading')}
        </p>
      )}
      {problem && <Refusal>{t(`file.${problem}`, { max: MILLIONS_MAX })}</Refusal>}
      <ErrorNote error={reading.error} />
      {read && (
        <DoneNote>
          <Sentence
            text={t('file.read', { count: read.columns.length })}
            parts={{
              name: <Bidi className="font-semibold">{read.name}</Bidi>,
              count: <Ltr>{read.columns.length}</Ltr>,
            }}
          />
        </DoneNote>
      )}
    </Section>
  )
}

/** What the list must look like, and a file to fill in. */
function Preparation() {
  const { t } = useTranslation('import')
  return (
    <div className="flex flex-col gap-4">
      <ul className="flex flex-col gap-2">
        <Advice mark={<Ltr>1</Ltr>}>{t('file.save')}</Advice>
        <Advice mark={<Ltr>2</Ltr>}>{t('file.rows')}</Advice>
        <Advice mark={<Ltr>3</Ltr>}>{t('file.header')}</Advice>
        <Advice mark={<CalendarCheck />}>{t('file.ticks')}</Advice>
        <Advice mark={<ShieldCheck />}>{t('file.kept')}</Advice>
      </ul>
      <div className="flex flex-col gap-1">
        <SaveFileButton save={() => call('import.saveTemplate', {})}>
          {t('file.template')}
        </SaveFileButton>
        <p className="text-sm text-ink-2">{t('file.templateHint')}</p>
      </div>
    </div>
  )
}

const Advice = ({ mark, children }: { mark: ReactNode; children: ReactNode }) => (
  <li className="flex items-start gap-2.5">
    <span className="grid size-5 shrink-0 place-items-center rounded-full bg-press text-xs font-semibold text-ink-2 [&>svg]:size-3">
      {mark}
    </span>
    <span className="paragraph">{children}</span>
  </li>
)

interface FileChooserProps {
  /**
   * Acts when the button is mounted, as autoFocus does in React; turning it on later moves no
   * focus.
   */
  takesFocus: boolean
  variant: 'default' | 'outline'
  onChoose: (file: File) => void
}

function FileChooser({ takesFocus, variant, onChoose }: FileChooserProps) {
  const { t } = useTranslation('import')
  // The input itself is hidden, so the button opens the file dialog by clicking it through this
  // ref.
  const chooser = useRef<HTMLInputElement>(null)
  const hintId = useId()
  return (
    <div className="flex flex-col items-center justify-center gap-3 rounded-lg border border-dashed border-field p-6 text-center">
      <Upload aria-hidden className="size-6 text-ink-3" />
      <input
        ref={chooser}
        hidden
        type="file"
        accept=".csv,text/csv"
        onChange={({ target }) => {
          // Must be taken before the value is emptied, because that also empties the input's list
          // of files.
          const file = target.files?.[0]
          // The same file can then be chosen again.
          target.value = ''
          // Without a file nothing is reported, so the outcome on screen and the parent's later
          // steps stay as they are.
          if (file) onChoose(file)
        }}
      />
      <Button
        type="button"
        variant={variant}
        autoFocus={takesFocus}
        aria-describedby={hintId}
        onClick={() => chooser.current?.click()}
      >
        <FileSpreadsheet />
        {t('file.label')}
      </Button>
      <p id={hintId} className="text-sm text-ink-2">
        {t('file.hint', { max: MILLIONS_MAX })}
      </p>
    </div>
  )
}
