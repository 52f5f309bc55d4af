/*
 * Runs an import from the choice of a file to its result, with the whole progress held in one
 * state. Each step reports upwards, and its handler builds a new progress that keeps only what is
 * still valid, so the steps that depend on the rest disappear. Going forward, the file leads to
 * the mapped columns, these to a checked import, and that to the result. The names and preview
 * steps also need the catalogue, whose loading or error shows once the columns are mapped.
 */
import { useQueryClient } from '@tanstack/react-query'
import { FileSpreadsheet } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { ImportResult } from '../../../../shared/answers/import.ts'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StepBars } from '../../components/step-bars.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useCatalogue } from '../catalogue/catalogue.ts'
import type { CheckedImport } from './checked-import.ts'
import { FileStep } from './file-step.tsx'
import { MappingStep, type NamedColumns } from './mapping-step.tsx'
import { NamesStep } from './names-step.tsx'
import { PreviewStep } from './preview-step.tsx'
import type { ReadFile } from './read-file.ts'
import { ResultStep } from './result-step.tsx'
import { rowsToFixOf } from './rows.ts'

/** What the steps have settled so far. Each needs those before it. */
interface Progress {
  file?: ReadFile
  /** Numbered: the names are matched afresh each time the columns are confirmed. */
  mapped?: NamedColumns & { number: number }
  /**
   * Set by the names step and replaced whenever the preview step checks again.
   */
  checked?: CheckedImport | undefined
  /** Stays chosen while the names are gone through again. */
  priceReasonId: number | null
  /**
   * Set together with a cleared file, mapping and check, so the result stands alone on the page.
   */
  imported?: { result: ImportResult; rowsToFix: string | null }
}

/**
 * Also forgets the price reason: choosing another file starts from no reason at all, while
 * changing columns or names keeps it.
 */
const NOTHING: Progress = { priceReasonId: null }

/**
 * The steps of an import, one under another. What changes in one takes the later ones away until it
 * is confirmed again.
 */
export function ImportFlow() {
  const { t } = useTranslation('import')
  const client = useQueryClient()
  const catalogue = useCatalogue()
  // Confirming the columns twice in a row takes `number` from 1 to 2, and as the key of NamesStep
  // this mounts it afresh. After a change of columns it starts at 1 again, which does no harm
  // because NamesStep was unmounted in between.
  const [progress, setProgress] = useState(NOTHING)
  const [again, setAgain] = useState(false)
  // The furthest field that is set places the step bar: file gives 1, mapped 2, checked 3. The
  // five labels count from 0, so 5 for an import that is done lies past the last one.
  const { file, mapped, checked, priceReasonId, imported } = progress

  // Shared by the names and preview steps. The reason is copied out of the checked input because
  // `checked` is dropped as soon as a name changes, and the reason has to outlive it.
  const check = (next: CheckedImport) =>
    setProgress((before) => ({
      ...before,
      checked: next,
      priceReasonId: next.input.priceReasonId,
    }))

  return (
    <>
      <PageHeader title={t('title')} subtitle={file ? <FileLine file={file} /> : t('intro')} />
      <StepBars
        label={t('steps.label')}
        steps={[
          t('steps.file'),
          t('steps.columns'),
          t('steps.names'),
          t('steps.preview'),
          t('steps.import'),
        ]}
        current={imported ? 5 : checked ? 3 : mapped ? 2 : file ? 1 : 0}
      />
      {imported ? (
        <ResultStep
          {...imported}
          onAgain={() => {
            setProgress(NOTHING)
            // FileStep was replaced by the result, so it is mounted anew here and its button can
            // take the focus. The first visit leaves the focus alone.
            setAgain(true)
          }}
        />
      ) : (
        <FileStep
          takesFocus={again}
          onStart={() => setProgress(NOTHING)}
          onRead={(read) => setProgress({ ...NOTHING, file: read })}
        />
      )}
      {file && (
        <MappingStep
          file={file}
          isDone={mapped !== undefined}
          onChange={() => setProgress({ file, priceReasonId })}
          onMapped={(named) =>
            setProgress({
              file,
              mapped: { ...named, number: (mapped?.number ?? 0) + 1 },
              priceReasonId,
            })
          }
        />
      )}
      {file && mapped && !catalogue.data && (
        <div className="rounded-xl bg-surface p-4 shadow-card">
          {catalogue.error ? <ErrorNote error={catalogue.error} /> : <Loading />}
        </div>
      )}
      {file && mapped && catalogue.data && (
        <NamesStep
          key={mapped.number}
          text={file.text}
          mapped={mapped}
          catalogue={catalogue.data}
          priceReasonId={priceReasonId}
          hasPreview={checked !== undefined}
          onChange={() => setProgress({ file, mapped, priceReasonId })}
          onChecked={check}
        />
      )}
      {checked && catalogue.data && (
        <PreviewStep
          checked={checked}
          catalogue={catalogue.data}
          onChecked={check}
          onImported={(result, text) => {
            // Without a filter this marks every cached query as stale. It is not awaited, so the
            // result appears without waiting for the refetches.
            void client.invalidateQueries()
            // The rows to fix are worked out now, from the text that came with the result, since
            // the file leaves the state in this same update.
            setProgress({ ...NOTHING, imported: { result, rowsToFix: rowsToFixOf(text, result) } })
          }}
        />
      )}
    </>
  )
}

function FileLine({ file: { name, columns } }: { file: ReadFile }) {
  const { t } = useTranslation('import')
  return (
    <span className="flex items-center gap-1.5">
      <FileSpreadsheet aria-hidden className="shrink-0" />
      <span>
        <Sentence
          text={t('fileLine', { count: columns.length })}
          parts={{ name: <Bidi>{name}</Bidi>, count: <Ltr>{columns.length}</Ltr> }}
        />
      </span>
    </span>
  )
}
