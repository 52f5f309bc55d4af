/*
 * Small pieces of text shared by the views that show sessions: a span of times, a whole session in
 * words, and a group's short name as a tag. Each isolates its text direction, so that times and
 * names keep their order inside an Arabic sentence.
 */
import { useTranslation } from 'react-i18next'

import type { SessionView } from '../../../../shared/answers/teachers.ts'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { timeForInput } from '../../lib/typed-values.ts'

/** "18:30–20:00", of a session or of a slot */
export const Times = ({ startMin, endMin }: { startMin: number; endMin: number }) => (
  <Ltr className="tabular-nums">
    {timeForInput(startMin)}–{timeForInput(endMin)}
  </Ltr>
)

/** "Groupe A – Maths, le 03/11/2026, 18:30–20:00" */
export function SessionText({ session, label }: { session: SessionView; label: string }) {
  const { t } = useTranslation('teachers')
  // The keys must match the placeholders of the translated sentence, which decides their order in
  // each language.
  const parts = {
    group: <Bidi>{label}</Bidi>,
    date: <Day date={session.heldOn} />,
    time: <Times {...session} />,
  }
  return <Sentence text={t('sessions.what')} parts={parts} />
}

/** A group's own name, which is short: "A", "Groupe 2". */
export const GroupCode = ({ name }: { name: string }) => (
  <Bidi className="rounded-sm border border-line-strong bg-surface px-1.5 py-px text-xs font-semibold">
    {name}
  </Bidi>
)
