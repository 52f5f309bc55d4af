/*
 * Shows what a finished import did: its figures, the name of its backup file, and links to the
 * families and to what is unpaid. When `rowsToFix` holds a text, a warning follows with the number
 * of rows kept out and a button that passes that text to `import.saveRowsToFix`. Nothing is
 * computed or changed here; starting again is left to the parent through `onAgain`.
 */
import { TriangleAlert, Upload } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { ImportResult } from '../../../../shared/answers/import.ts'
import { DrawnTick } from '../../components/drawn-tick.tsx'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Alert, AlertTitle } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { call } from '../../lib/call.ts'
import { FileName } from '../backups/file-name.tsx'
import { CountFact, Counts } from './counts.tsx'
import { SaveFileButton } from './save-file-button.tsx'
import { useStepTitle } from './use-step-title.ts'

/**
 * The warning appears because of `rowsToFix`, but its number comes from `result.rowsKeptOut`. Both
 * must therefore come from the same run, or the figure would not match the rows in the saved file.
 */
export interface ResultStepProps {
  result: ImportResult
  /** The rows left out, as a file to correct and import; null when all came in. */
  rowsToFix: string | null
  /**
   * The component holds no step of its own, so the parent has to replace this screen when it is
   * called.
   */
  onAgain: () => void
}

export function ResultStep({ result, rowsToFix, onAgain }: ResultStepProps) {
  const { t } = useTranslation('import')
  // The ref has to reach a heading inside a `section` element: on mount the hook focuses the
  // heading and scrolls its closest section into view, and it would throw if either were missing.
  const title = useStepTitle()
  return (
    <Section
      title={t('result.title')}
      titleRef={title}
      description={t('result.intro')}
      bodyClassName="flex flex-col gap-4"
      footer={
        <div className="flex flex-wrap items-center gap-3">
          <Button asChild>
            <Link to="/families">{t('result.families')}</Link>
          </Button>
          <Button asChild variant="outline">
            <Link to="/unpaid">{t('result.unpaid')}</Link>
          </Button>
          <Button type="button" variant="ghost" className="ms-auto" onClick={onAgain}>
            <Upload />
            {t('result.again')}
          </Button>
        </div>
      }
    >
      <div className="flex items-center gap-6">
        <span
          aria-hidden
          className="grid size-14 shrink-0 place-items-center rounded-full bg-ok-fill text-ok max-sm:hidden [&>svg]:size-7"
        >
          <DrawnTick />
        </span>
        <div className="min-w-0 flex-1">
          <Counts
            label={t('result.counts')}
            of={result}
            figures={[
              'rows',
              'newFamilies',
              'matchedFamilies',
              'newStudents',
              'matchedStudents',
              'newEnrolments',
            ]}
          >
            <CountFact label={t('result.backup')}>
              <FileName>{result.backupFile}</FileName>
            </CountFact>
          </Counts>
        </div>
      </div>
      {rowsToFix !== null && (
        <Alert variant="warn" role="note">
          <TriangleAlert />
          <AlertTitle>
            <Sentence
              text={t('result.keptOut', { count: result.rowsKeptOut })}
              parts={{ count: <Ltr>{result.rowsKeptOut}</Ltr> }}
            />
          </AlertTitle>
          <p className="mb-2 paragraph">{t('result.fixHow')}</p>
          <SaveFileButton
            variant="default"
            save={() => call('import.saveRowsToFix', { text: rowsToFix })}
          >
            {t('rowsToFix.save')}
          </SaveFileButton>
        </Alert>
      )}
    </Section>
  )
}
