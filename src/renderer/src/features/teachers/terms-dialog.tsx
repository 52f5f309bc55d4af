/*
 * Shows the pay terms of one teacher in a dialog and lets a new one be added. The content switches
 * between two views in the same place, the table of terms and the form, by a flag held next to the
 * reading. A saved term reaches the table through the query cache, which the saving hook fills
 * before it calls back. The table sorts the terms and marks each as in force, coming or past,
 * measured against the catalogue's day.
 */
import { HandCoins } from 'lucide-react'
import { type ReactElement, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue, CatalogueTeacher } from '../../../../shared/answers/catalogue.ts'
import type { PayTerm } from '../../../../shared/answers/teachers.ts'
import { AddButton, CatalogueDialog, FormButtons } from '../../components/catalogue-dialog.tsx'
import { DoneNote, ErrorNote, Loading } from '../../components/notes.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Alert } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Day } from '../../components/values.tsx'
import { formatPercent } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useByName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { useGroupLabel } from './group-names.ts'
import { useTerms } from './teacher-readings.ts'
import { TermForm } from './term-form.tsx'

/**
 * Takes what the content needs plus the trigger; the dialog splits the trigger off and passes the
 * rest on unchanged.
 */
export interface TermsDialogProps extends TermsProps {
  /** The button that opens it, when the usual one doesn't do. */
  trigger?: ReactElement
}

interface TermsProps {
  catalogue: Catalogue
  teacher: CatalogueTeacher
}

/** How a teacher is paid, for each group or by the month. */
export function TermsDialog({ trigger, ...terms }: TermsDialogProps) {
  const { t } = useTranslation('teachers')
  return (
    <CatalogueDialog
      wide
      icon={<HandCoins />}
      title={t('terms.title')}
      description={<Bidi>{terms.teacher.name}</Bidi>}
      trigger={
        trigger ?? (
          <Button type="button" variant="outline" size="sm">
            {t('terms.open')} <Bidi className="sr-only">{terms.teacher.name}</Bidi>
          </Button>
        )
      }
    >
      <Terms {...terms} />
    </CatalogueDialog>
  )
}

/** The terms or, in their place, the form of a new one. */
function Terms({ catalogue, teacher }: TermsProps) {
  const { t } = useTranslation(['teachers', 'common'])
  const { data, error } = useTerms(teacher.id)
  // A failed reading hides terms read earlier: the table goes and the button for a new term is
  // disabled, so that nobody starts from a list that may be out of date.
  const terms = error ? undefined : data
  const [adding, setAdding] = useState(false)
  // Lives here and not in the form, because the form is gone by the time the note is to be shown.
  const [saved, setSaved] = useState(false)
  // Checks `data` and not `terms`. If a later reading fails while the form is open, the query
  // still holds the old data, so the form stays and what was typed in it isn't lost.
  if (adding && data) {
    return (
      <TermForm
        {...{ catalogue, teacher }}
        terms={data}
        onBack={() => setAdding(false)}
        onSaved={() => {
          // Both changes land in one render, so the table comes back together with the note. By
          // then the cache already holds the terms that the save answered.
          setSaved(true)
          setAdding(false)
        }}
      />
    )
  }
  // Warns when an archived teacher still has a term in force that pays something. A term with mode
  // `none` doesn't count, nor does one that is still to come. While the terms are unread the
  // result is undefined or false, and no warning shows.
  const stillEarns =
    teacher.archived && terms?.some(({ inForce, mode }) => inForce && mode !== 'none')
  return (
    <div className="flex flex-col gap-4">
      <p className="paragraph text-ink-2">{t('terms.intro')}</p>
      {error ? <ErrorNote error={error} /> : !terms && <Loading />}
      {stillEarns && (
        <Alert role="note" variant="warn">
          {t('terms.archivedInForce')}
        </Alert>
      )}
      {terms && <TermsTable {...{ catalogue, terms }} />}
      {saved && <DoneNote>{t('terms.saved')}</DoneNote>}
      <FormButtons closeLabel={t('common:actions.close')}>
        <AddButton
          autoFocus
          disabled={!terms}
          onClick={() => {
            // Takes the note of the last save away, or going back from the form without saving
            // would show it again.
            setSaved(false)
            setAdding(true)
          }}
        >
          {t('terms.new')}
        </AddButton>
      </FormButtons>
    </div>
  )
}

function TermsTable({ catalogue, terms }: { catalogue: Catalogue; terms: readonly PayTerm[] }) {
  const { t } = useTranslation('teachers')
  const byName = useByName()
  const labelOf = useGroupLabel(catalogue)
  // Serves both as the text of the cell and as the name to sort by, so the order always fits what
  // is read. A group that the catalogue doesn't hold gives an empty text.
  const targetOf = ({ groupId }: PayTerm) => {
    if (groupId === null) return t('terms.monthly')
    const group = catalogue.groups.find(({ id }) => id === groupId)
    return group ? labelOf(group) : ''
  }
  if (terms.length === 0) return <p>{t('terms.none')}</p>
  // Days are ISO strings, so comparing them as text puts them in order of time. Two terms from the
  // same day are ranked by id, the higher one first: with ids 4 and 9 both from 2026-11-03, 9
  // stands above 4. `toSorted` makes a copy, which matters as the list belongs to the query cache.
  const latestFirst = terms.toSorted(
    (a, b) => b.validFrom.localeCompare(a.validFrom) || b.id - a.id,
  )
  const isMonthly = ({ groupId }: PayTerm) => groupId === null
  // Groups come first by name, the monthly terms after them. Within a group the latest term stands
  // on top as long as `byName` keeps entries of the same name in the order they came, so the sort
  // by day has to run before it.
  const shown = [
    ...byName(
      latestFirst.filter((term) => !isMonthly(term)),
      targetOf,
    ),
    ...latestFirst.filter(isMonthly),
  ]
  return (
    <div className="-mx-5 border-y border-line [--edge:20px]">
      <Table>
        <TableHeader>
          <TableRow>
            <TableHead>{t('terms.for')}</TableHead>
            <TableHead>{t('terms.mode')}</TableHead>
            <TableHead className="text-end">{t('terms.value')}</TableHead>
            <TableHead>{t('terms.from')}</TableHead>
            <TableHead>{t('terms.state')}</TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {shown.map((term) => {
            // Uses the day that came with the catalogue rather than the clock of the machine.
            const state = termStateOf(term, catalogue.today)
            return (
              <TableRow key={term.id} className={state === 'past' ? 'text-ink-3' : undefined}>
                <TableCell className="whitespace-normal">
                  <Bidi>{targetOf(term)}</Bidi>
                </TableCell>
                <TableCell>{t(`modes.${term.mode}`)}</TableCell>
                <TableCell className="text-end">
                  <TermValue {...term} />
                </TableCell>
                <TableCell>
                  <Day date={term.validFrom} />
                </TableCell>
                <TableCell>
                  <StatusPill tone={TERM_STATE_TONES[state]}>
                    {t(`terms.states.${state}`)}
                  </StatusPill>
                </TableCell>
              </TableRow>
            )
          })}
        </TableBody>
      </Table>
    </div>
  )
}

/**
 * Its keys are also the list of states: the type of `termStateOf` is taken from them, and each
 * needs a text under `terms.states`.
 */
const TERM_STATE_TONES = { inForce: 'ok', coming: 'info', past: 'mute' } as const

/**
 * Whether a term is in force is read from the term and not worked out here; the day merely splits
 * the others. With today 2026-11-03, one from 2026-12-01 is coming and one from 2026-09-01, since
 * replaced, is past. A term that starts today but isn't in force counts as past.
 */
function termStateOf(
  { inForce, validFrom }: PayTerm,
  today: string,
): keyof typeof TERM_STATE_TONES {
  if (inForce) return 'inForce'
  return validFrom > today ? 'coming' : 'past'
}

/**
 * Compares with null and not for truth, so a figure of 0 would still be shown as a figure. A rate
 * of 1250 stands for 12.5 percent. With neither figure, as for the mode `none`, a dash fills the
 * cell.
 */
function TermValue({ rateBp, amountC }: PayTerm) {
  if (rateBp !== null) return <Ltr>{formatPercent(rateBp)}</Ltr>
  if (amountC !== null) return <Money centimes={amountC} />
  return <span className="text-ink-3">–</span>
}
