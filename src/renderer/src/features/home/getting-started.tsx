/*
 * Shows a checklist of set-up steps with a link for each, and a count of those done. Four readings
 * feed it: catalogue, unpaid families, backups and the groups without terms, the last of which is
 * worked out from the catalogue. startLines turns them into lines, and the component renders
 * nothing while a reading is pending or once no line is left to do.
 */
import { Check } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { useRead } from '../../lib/readings.ts'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { useUnpaid } from '../payments/money-readings.ts'
import { useGroupsWithoutTerms } from '../teachers/missing-terms.ts'
import { type StartLine, startLines } from './start-lines.ts'

/** What a new centre still needs. It goes once everything is done. */
export function GettingStarted() {
  const { t } = useTranslation('shell')
  const catalogue = useCatalogue()
  const unpaid = useUnpaid()
  const backups = useRead('backup.status')
  const terms = useGroupsWithoutTerms(catalogue.data)
  // A failed reading is no longer pending, so it does not hide the list for good. The terms are
  // waited for only once there is a catalogue, until they give either groups or an error.
  const isReading =
    [catalogue, unpaid, backups].some(({ isPending }) => isPending) ||
    (catalogue.data && !terms.groups && !terms.error)
  if (isReading) return null

  // What could not be read goes in as undefined, and startLines must cope with that.
  const lines = startLines({
    catalogue: catalogue.data,
    terms,
    unpaid: unpaid.data,
    backups: backups.data,
  })
  const done = lines.filter((line) => line.done).length
  // Compares with the length and not a fixed number, so startLines may add or drop lines freely: 4
  // done of 4 hides the section, 3 of 4 keeps it.
  if (done === lines.length) return null
  return (
    <Section
      title={
        <>
          {t('home.start.title')}{' '}
          <span className="text-sm font-normal text-ink-2">
            <Sentence
              text={t('home.start.count')}
              parts={{ done: <Ltr>{done}</Ltr>, all: <Ltr>{lines.length}</Ltr> }}
            />
          </span>
        </>
      }
    >
      <ul className="grid gap-x-6 gap-y-3 sm:grid-cols-2 lg:grid-cols-3">
        {lines.map((line) => (
          <Line key={line.id} line={line} />
        ))}
      </ul>
    </Section>
  )
}

/**
 * The state is also said in hidden words inside the link. Only the families line offers a second
 * way, by hand, and only while it is still to do.
 */
function Line({ line: { id, to, done } }: { line: StartLine }) {
  const { t } = useTranslation('shell')
  return (
    <li className="flex items-start gap-2.5">
      <StateMark done={done} />
      <div>
        <Link to={to} className={`hover:underline ${done ? 'text-ink-2' : 'font-semibold'}`}>
          {t(`home.start.${id}`)}
          <span className="sr-only"> ({t(done ? 'home.start.done' : 'home.start.todo')})</span>
        </Link>
        {id === 'families' && !done && (
          <Link to="/families" className="block text-sm text-link hover:underline">
            {t('home.start.byHand')}
          </Link>
        )}
      </div>
    </li>
  )
}

/**
 * Hidden from screen readers, since the link beside it already says whether the step is done.
 */
const StateMark = ({ done }: { done: boolean }) => (
  <span
    aria-hidden
    className={`mt-px grid size-4.5 shrink-0 place-items-center rounded-full border ${done ? 'border-ok-dot bg-ok-dot text-white' : 'border-field'}`}
  >
    {done && <Check className="size-3 stroke-3" />}
  </span>
)
