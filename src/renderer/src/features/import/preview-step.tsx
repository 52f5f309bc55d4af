/*
 * Shows what the checked import would do, lets the user settle missing prices and a price reason
 * on the spot, and starts the import. The parent holds the checked import; recheck asks for a new
 * preview and passes it up with the input that gave it, so the two stay a pair. The parts that can
 * ask share one request, which notes who asked so that a refusal shows in the right place. The
 * figures are drawn at once, the rows from a deferred copy of the preview.
 */
import { Info, TriangleAlert } from 'lucide-react'
import { useDeferredValue, useLayoutEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { ImportPreview, ImportResult } from '../../../../shared/answers/import.ts'
import type { Sent } from '../../../../shared/types/channels.ts'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { call } from '../../lib/call.ts'
import type { CheckedImport } from './checked-import.ts'
import { Counts } from './counts.tsx'
import { ImportRows } from './import-rows.tsx'
import { useLatest } from './latest.ts'
import { MissingPrices } from './missing-prices.tsx'
import { missingPricesOf } from './needed-prices.ts'
import { PriceReason } from './price-reason.tsx'
import { rowsToFixOf } from './rows.ts'
import { RunImport } from './run-import.tsx'
import { SaveFileButton } from './save-file-button.tsx'
import { useStepTitle } from './use-step-title.ts'

export interface PreviewStepProps {
  checked: CheckedImport
  catalogue: Catalogue
  onChecked: (checked: CheckedImport) => void
  /** Given the text that was imported, too. */
  onImported: (result: ImportResult, text: string) => void
}

/**
 * The part of the step that asked for a new preview, and in which its error is shown.
 */
type Asker = 'prices' | 'reason' | 'run'

/** What the import would do, row by row; what can be settled here; and the import itself. */
export function PreviewStep({ checked, catalogue, onChecked, onImported }: PreviewStepProps) {
  const { t } = useTranslation('import')
  const title = useStepTitle()
  const { input, preview } = checked
  // The figures come first: hundreds of rows take a moment to draw.
  const drawn = useDeferredValue<ImportPreview | null>(preview, null)
  // Worked out from the current preview, not the deferred one, so the alerts agree with the
  // figures above them. Saving a price does not shorten this list until a new preview has come.
  const missing = missingPricesOf(preview, catalogue)
  const isBelowList = preview.rows.some(({ notices }) => notices.includes('below_list'))

  // The checked import now on the page, written after the commit, so that a recheck begun in an
  // earlier render can see whether it was replaced.
  const shown = useRef(checked)
  useLayoutEffect(() => {
    shown.current = checked
  }, [checked])
  const rechecking = useLatest(({ input: next }: { by: Asker; input: Sent<'import.preview'> }) =>
    call('import.preview', next),
  )
  // While a request runs, its input counts rather than that of the shown preview, so the select
  // shows a new reason at once. If the request fails, this falls back to the input of the shown
  // preview.
  const wanted = rechecking.pending ? rechecking.asked!.input : input
  const refusalOf = (asker: Asker) =>
    rechecking.asked?.by === asker ? rechecking.error : undefined

  /** What was chosen last counts, also while its own preview is still on its way. */
  const recheck = async (by: Asker, change?: Pick<typeof input, 'priceReasonId'>) => {
    // Built on wanted, not on input: if reason 4 was just chosen and a price is saved before the
    // answer, the second request still carries priceReasonId 4 instead of the old null.
    const next = { ...wanted, ...change }
    const answer = await rechecking.run({ by, input: next })
    // The names step may have brought another preview meanwhile.
    if (answer && shown.current === checked) onChecked({ input: next, preview: answer })
  }

  return (
    <Section
      title={t('preview.title')}
      titleRef={title}
      description={t('preview.intro')}
      flush
      bodyClassName="divide-y divide-line"
    >
      <div className="grid items-start gap-4 p-4 lg:grid-cols-[minmax(0,1fr)_300px]">
        <Counts
          label={t('preview.counts')}
          of={preview}
          columns={4}
          firstLarge
          figures={[
            'rows',
            'newFamilies',
            'matchedFamilies',
            'newStudents',
            'matchedStudents',
            'newEnrolments',
            'rowsWithProblems',
          ]}
        />
        <RunImport
          checked={checked}
          isRechecking={rechecking.pending}
          recheckError={refusalOf('run')}
          onProblems={() => void recheck('run')}
          onImported={onImported}
          focusAfter={() => title.current!}
        />
      </div>
      <div className="flex flex-col gap-3 p-4 empty:hidden">
        {preview.rowsKeptOut > 0 && <KeptOut checked={checked} />}
        {missing.length > 0 && (
          <MissingPrices
            missing={missing}
            catalogue={catalogue}
            error={refusalOf('prices')}
            onSaved={() => void recheck('prices')}
            focusAfter={() => title.current?.focus()}
          />
        )}
        {isBelowList && (
          <PriceReason
            catalogue={catalogue}
            chosen={wanted.priceReasonId}
            error={refusalOf('reason')}
            onChoose={(priceReasonId) => void recheck('reason', { priceReasonId })}
          />
        )}
        {preview.calendarMonths && (
          <Alert role="note">
            <Info />
            <p>{t('preview.calendarMonths')}</p>
          </Alert>
        )}
      </div>
      {drawn && <ImportRows preview={drawn} catalogue={catalogue} />}
    </Section>
  )
}

/**
 * Drawn just when rowsKeptOut is above 0, on which the ! after rowsToFixOf relies. The rows are
 * taken from the very text that was checked, so input and preview must belong together.
 */
function KeptOut({ checked: { input, preview } }: { checked: CheckedImport }) {
  const { t } = useTranslation('import')
  const count = preview.rowsKeptOut
  return (
    <Alert variant="destructive" role="note">
      <TriangleAlert />
      <p className="mb-2 paragraph">
        <Sentence text={t('preview.keptOut', { count })} parts={{ count: <Ltr>{count}</Ltr> }} />
      </p>
      <SaveFileButton
        save={() => call('import.saveRowsToFix', { text: rowsToFixOf(input.text, preview)! })}
      >
        {t('rowsToFix.save')}
      </SaveFileButton>
    </Alert>
  )
}
