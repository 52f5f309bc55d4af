/*
 * Lists the pay of a month with one row per teacher and a footer of totals, or an empty state when
 * there are no teachers. PayTable sorts the teachers by name and hands each summary to TeacherRow,
 * which asks payStateOf for the state and leaves the amounts to Amount and Rest. The totals come
 * ready with the answer and aren't added up from the rows. All amounts are in centimes.
 */
import { GraduationCap } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { TeacherPayMonth, TeacherPaySummary } from '../../../../shared/answers/teachers.ts'
import { Avatar } from '../../components/avatar.tsx'
import { EmptyState } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StatusPill } from '../../components/status.tsx'
import { ArchivedPill } from '../../components/table-parts.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableFooter,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useByName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { payStateOf, STATE_TONES } from './pay-state.ts'

interface PayTableProps {
  /**
   * Passed down to payStateOf: in a month that hasn't ended, an unpaid teacher shows as running,
   * even with a rest below zero.
   */
  ended: boolean
  pay: TeacherPayMonth
}

/** The month of every teacher, each leading to its statement. */
export function PayTable({ ended, pay: { month, teachers, totals } }: PayTableProps) {
  const { t } = useTranslation('teachers')
  const byName = useByName()
  // The table sets the amount width as a CSS variable, which its cells inherit. The small lines
  // beneath an amount set it back to auto. In the footer, what was overpaid gets such a line of
  // its own, shown only above zero, so it stays apart from the sum still to be handed over.
  return (
    <Section
      flush
      title={t('pay.screen.teachers', { count: teachers.length })}
      description={teachers.length > 0 && t('pay.screen.nameOpens')}
    >
      {teachers.length === 0 ? (
        <EmptyState icon={<GraduationCap />} title={t('pay.none')} />
      ) : (
        <Table aria-label={t('pay.table')} className="[--amount-width:9ch]">
          <TableHeader>
            <TableRow>
              <TableHead>{t('pay.teacher')}</TableHead>
              <TableHead className="text-end">{t('pay.monthEarned')}</TableHead>
              <TableHead className="text-end">{t('pay.settled')}</TableHead>
              <TableHead className="text-end">{t('pay.screen.leftToPay')}</TableHead>
              <TableHead className="w-40 ps-6">{t('pay.state')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {byName(teachers, ({ teacherName }) => teacherName).map((teacher) => (
              <TeacherRow key={teacher.teacherId} {...{ month, ended, teacher }} />
            ))}
          </TableBody>
          <TableFooter>
            <TableRow>
              <TableCell>{t('pay.screen.total')}</TableCell>
              <TableCell className="text-end">
                <Money centimes={totals.monthEarnedC} />
              </TableCell>
              <TableCell className="text-end">
                <Money centimes={totals.settledC} />
              </TableCell>
              <TableCell className="text-end">
                <Sentence
                  text={t('pay.screen.toHandOver')}
                  parts={{ amount: <Money centimes={totals.toPayC} /> }}
                />
                {totals.overpaidC > 0 && (
                  <div className="text-xs font-normal text-bad [--amount-width:auto]">
                    <Sentence
                      text={t('pay.screen.overpaidTotal')}
                      parts={{ amount: <Money centimes={totals.overpaidC} /> }}
                    />
                  </div>
                )}
              </TableCell>
              <TableCell />
            </TableRow>
          </TableFooter>
        </Table>
      )}
    </Section>
  )
}

interface TeacherRowProps {
  /**
   * Goes into the link of the row, so that the statement is asked for the same month as the table.
   */
  month: string
  ended: boolean
  teacher: TeacherPaySummary
}

function TeacherRow({ month, ended, teacher }: TeacherRowProps) {
  const { t } = useTranslation('teachers')
  const { teacherId, teacherName, archived, monthEarnedC, settledC } = teacher
  // The same key picks the tone of the pill and its text: a rest of -50 in an ended month gives
  // overpaid, thus the bad tone and the text under pay.states.overpaid. A new state therefore
  // needs both a tone and a translation.
  const state = payStateOf(teacher, ended)
  return (
    <TableRow>
      <TableCell className="whitespace-normal">
        <span className="flex items-center gap-3">
          <Avatar name={teacherName} tone="gray" size="sm" />
          <Link
            to={`/teacher-pay/${teacherId}?month=${month}`}
            className="font-semibold text-link hover:underline"
          >
            <Bidi>{teacherName}</Bidi>
          </Link>
          <ArchivedPill archived={archived} />
        </span>
      </TableCell>
      <TableCell className="text-end">
        <Amount centimes={monthEarnedC} />
      </TableCell>
      <TableCell className="text-end">
        <Amount centimes={settledC} />
      </TableCell>
      <TableCell className="text-end">
        <Rest teacher={teacher} />
      </TableCell>
      <TableCell className="ps-6">
        <StatusPill tone={STATE_TONES[state]}>{t(`pay.states.${state}`)}</StatusPill>
      </TableCell>
    </TableRow>
  )
}

/**
 * Greys out a zero, so that the amounts that matter stand out in the column.
 */
const Amount = ({ centimes }: { centimes: number }) => (
  <Money centimes={centimes} className={centimes === 0 ? 'text-ink-3' : undefined} />
)

/**
 * Shows the rest and, beneath it, the part that comes from before this month. That line appears
 * for a negative amount too, and is left out only at zero.
 */
function Rest({ teacher: { restC, fromBeforeC } }: { teacher: TeacherPaySummary }) {
  const { t } = useTranslation('teachers')
  // Below zero the rest takes the colour of the overpaid state, at zero it is greyed like other
  // empty amounts, and above zero it keeps the usual colour. So -50 gets text-bad, 0 gets
  // text-ink-3 and 100 gets no extra class.
  const look = restC < 0 ? 'text-bad' : restC === 0 ? 'text-ink-3' : ''
  return (
    <>
      <Money centimes={restC} className={`font-semibold ${look}`} />
      {fromBeforeC !== 0 && (
        <div className="text-xs text-ink-2 [--amount-width:auto]">
          <Sentence
            text={t('pay.screen.fromBefore')}
            parts={{ amount: <Money centimes={fromBeforeC} /> }}
          />
        </div>
      )}
    </>
  )
}
