/*
 * Draws the form in which each import field is given a column of the file, then asks for a preview
 * to learn which offer and group names stand in those columns. The mapping starts from a guess
 * made from the columns, and a later choice drops the request under way and tells the parent
 * through onChange. Submitting first looks for fields that lack a column; only a complete mapping
 * is sent, and the names that come back go up through onMapped together with that mapping.
 */
import { ArrowRight } from 'lucide-react'
import { type SubmitEvent, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { ImportPreview } from '../../../../shared/answers/import.ts'
import { IMPORT_FIELDS, type ImportField } from '../../../../shared/types/limits.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { ErrorNote } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { bidiText } from '../../i18n/isolate.ts'
import { call } from '../../lib/call.ts'
import { formError } from '../../lib/form-errors.ts'
import { usePendingFocus } from '../../lib/pending-focus.ts'
import { submitOnEnter } from '../../lib/submit-on-enter.ts'
import {
  columnLetter,
  DATE_FIELDS,
  fieldsLacking,
  guessMapping,
  type ImportMapping,
  REQUIRED_FIELDS,
} from './columns.ts'
import { useLatest } from './latest.ts'
import type { ReadFile } from './read-file.ts'
import { useStepTitle } from './use-step-title.ts'

/** The columns, and the names that stand in them. */
export interface NamedColumns extends Pick<
  ImportPreview,
  'offerNames' | 'groupNames' | 'groupStarts'
> {
  mapping: ImportMapping
}

export interface MappingStepProps {
  file: ReadFile
  /** A later step is open, and has the main button. */
  isDone: boolean
  onChange: () => void
  onMapped: (named: NamedColumns) => void
}

/** Says which column of the file holds what, starting from its titles. */
export function MappingStep({ file, isDone, onChange, onMapped }: MappingStepProps) {
  const { t } = useTranslation('import')
  const title = useStepTitle()
  const focusLater = usePendingFocus()
  // Worked out once, at mounting, and kept beside the mapping so that hintOf can still tell a
  // guessed column after others were changed. Another file given to the same mounted component
  // would not bring a new guess.
  const [guess] = useState(() => guessMapping(file.columns))
  const [mapping, setMapping] = useState(guess)
  // Fields the user has touched. Repeats do no harm, as only membership is asked; a field set back
  // to its guessed column stays here and no longer shows the hint of a guess.
  const [changed, setChanged] = useState<readonly ImportField[]>([])
  const [tried, setTried] = useState(false)
  // Offers, groups and reason are left empty because at this stage just the names in the mapped
  // columns are taken from the preview.
  const naming = useLatest((chosen: ImportMapping) =>
    call('import.preview', {
      text: file.text,
      mapping: chosen,
      offers: {},
      groups: {},
      priceReasonId: null,
    }),
  )
  const lacking = fieldsLacking(mapping)

  // The first column has index 0, which is not the same as null: the select turns '' into null and
  // '0' into 0, and shows it again through ??, where || would lose it.
  const choose = (field: ImportField, column: number | null) => {
    setMapping({ ...mapping, [field]: column })
    setChanged([...changed, field])
    naming.drop()
    onChange()
  }
  const goOn = async (event: SubmitEvent) => {
    event.preventDefault()
    setTried(true)
    // The first lacking field gets the focus, by the name in the data-focus of its select. Since
    // tried stays true, its error goes as soon as a column is chosen, without another submit.
    if (lacking[0]) return focusLater(lacking[0])
    if (naming.pending) return
    const preview = await naming.run(mapping)
    if (!preview) return
    const { offerNames, groupNames, groupStarts } = preview
    onMapped({ mapping, offerNames, groupNames, groupStarts })
  }
  const hintOf = (field: ImportField) =>
    [
      guess[field] !== null && !changed.includes(field) && t('mapping.guessed'),
      DATE_FIELDS.includes(field) && t('mapping.oneDate'),
    ]
      .filter(Boolean)
      .join(' ')

  return (
    <form noValidate onKeyDown={submitOnEnter} onSubmit={(event) => void goOn(event)}>
      <Section
        title={t('mapping.title')}
        titleRef={title}
        description={t('mapping.intro')}
        footer={
          <div className="flex flex-wrap items-center justify-between gap-3">
            <p className="text-sm text-ink-2">{t('mapping.footer')}</p>
            <ActionButton
              type="submit"
              variant={isDone ? 'outline' : 'default'}
              pending={naming.pending}
            >
              {t('mapping.next')}
              <ArrowRight className="turns" />
            </ActionButton>
          </div>
        }
      >
        <div className="grid items-start gap-4 sm:grid-cols-2 md:grid-cols-3">
          {IMPORT_FIELDS.map((field) => (
            <SelectField
              key={field}
              data-focus={field}
              label={<FieldLabel field={field} />}
              hint={hintOf(field)}
              error={tried && lacking.includes(field) ? formError('required') : undefined}
              value={mapping[field] ?? ''}
              onChange={({ target: { value } }) =>
                choose(field, value === '' ? null : Number(value))
              }
            >
              <option value="">{t('mapping.noColumn')}</option>
              {file.columns.map((name, column) => (
                <option key={column} value={column}>
                  {t('mapping.column', {
                    // Plain, so that typing it finds the column.
                    letter: columnLetter(column),
                    name: bidiText(name || t('mapping.untitled')),
                  })}
                </option>
              ))}
            </SelectField>
          ))}
        </div>
        <ErrorNote error={naming.error} />
      </Section>
    </form>
  )
}

function FieldLabel({ field }: { field: ImportField }) {
  const { t } = useTranslation('import')
  const label = t(`fields.${field}`)
  // The wording for a required field comes from the translation, which decides where the label
  // stands in it.
  if (!REQUIRED_FIELDS.includes(field)) return label
  return <Sentence text={t('mapping.required')} parts={{ field: label }} />
}
