/*
 * Shows one teacher's statement for a chosen month, with its state, an advance dialog and the rows
 * themselves. StatementPage checks the address and the role, and only then mounts StatementView,
 * which reads the data. The view owns the chosen month and the notice of the last action, because
 * Statement is mounted afresh for each month and would lose them. Header, trail and month chooser
 * show before the data arrives and fill in once it does.
 */
import { ArrowLeft, ChevronRight } from 'lucide-react'
import { type ReactNode, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useParams } from 'react-router'

import type { TeacherStatement } from '../../../../shared/answers/teachers.ts'
import { Avatar } from '../../components/avatar.tsx'
import { NotFoundPage } from '../../components/not-found-page.tsx'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Day } from '../../components/values.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLanguage } from '../../i18n/use-language.ts'
import { idInAddress } from '../../lib/address-id.ts'
import { useIsAdmin, useStatus } from '../../lib/app-status.ts'
import { AdvanceDialog } from './advance-dialog.tsx'
import { MonthChooser } from './month-chooser.tsx'
import { useChosenMonth } from './pay-months.ts'
import { type PayNotice, Statement } from './statement.tsx'
import { useStatement } from './teacher-readings.ts'

/** One teacher's pay of a month, row by row, and what is done about it. */
export function StatementPage() {
  const { t } = useTranslation('teachers')
  const teacherId = idInAddress(useParams().teacherId)
  const isAdmin = useIsAdmin()
  // An id that can't be read from the address counts as not found, for admins and others alike.
  // Both returns come before StatementView, so its reading doesn't start for someone who isn't an
  // admin.
  if (teacherId === null) return <NotFoundPage />
  if (!isAdmin) return <PageHeader title={t('statement.title')} subtitle={t('pay.adminOnly')} />
  // The key gives each teacher a new view. Without it the notice of one teacher would remain on
  // the next one's page, and the title wouldn't take the focus again.
  return <StatementView key={teacherId} teacherId={teacherId} />
}

function StatementView({ teacherId }: { teacherId: number }) {
  const { t } = useTranslation('teachers')
  const { bizDate: today } = useStatus()
  const { month, choose } = useChosenMonth(today)
  const { data, error } = useStatement(teacherId, month)
  // An error wins over data that is still at hand, so figures never stand beside an error note.
  const statement = error ? undefined : data

  const title = useRef<HTMLHeadingElement>(null)
  // Runs once per mount, so choosing another month leaves the focus on the chooser. The title is
  // there from the first render, with a general text until the name is known.
  useEffect(() => title.current?.focus(), [])

  // It speaks of the month on which it was done, whichever month it counts in.
  const [done, setDone] = useState<{ month: string; notice: PayNotice }>()
  // Stored with the month on screen. An advance given while viewing November that counts in
  // December shows its notice in November, disappears when another month is chosen, and is back on
  // return to November.
  const onDone = (notice: PayNotice) => setDone({ month, notice })

  // The month goes along, so the back button and both links of the trail lead to the same month on
  // the pay page.
  const payPage = `/teacher-pay?month=${month}`
  // Undefined until the statement is read. Until then the general title stands in the heading, the
  // small line above it is left out, and the trail ends at the month.
  const name = statement && <Bidi>{statement.teacherName}</Bidi>
  return (
    <>
      <div className="flex flex-col gap-3 pt-1">
        <Trail {...{ payPage, month }}>{name}</Trail>
        <div className="flex items-start gap-3">
          <Button asChild variant="ghost" size="icon-sm" className="my-2.25">
            <Link to={payPage} aria-label={t('statement.back')} title={t('statement.back')}>
              <ArrowLeft className="turns" />
            </Link>
          </Button>
          {statement && <Avatar name={statement.teacherName} tone="gray" size="lg" />}
          <div className="min-w-0 flex-1">
            <PageHeader
              titleRef={title}
              eyebrow={name && t('statement.title')}
              title={name ?? t('statement.title')}
              badge={statement && <MonthState statement={statement} />}
              actions={
                <>
                  <MonthChooser compact {...{ month, today }} onChoose={choose} />
                  {statement && (
                    <AdvanceDialog
                      statement={statement}
                      onGiven={({ month: into }) => onDone({ kind: 'advance', into })}
                    />
                  )}
                </>
              }
            />
          </div>
        </div>
      </div>
      {error ? <ErrorNote error={error} /> : !statement && <Loading />}
      {statement && (
        <Statement
          key={month}
          statement={statement}
          notice={done?.month === month ? done.notice : undefined}
          onDone={onDone}
        />
      )}
    </>
  )
}

interface TrailProps {
  payPage: string
  month: string
  /** The teacher, once known. */
  children: ReactNode
}

/**
 * The last step is the current page and therefore no link. Without children both it and the arrow
 * before it are left out, so the trail never ends in an arrow.
 */
function Trail({ payPage, month, children }: TrailProps) {
  const { t } = useTranslation('teachers')
  const { language } = useLanguage()
  return (
    <nav aria-label={t('statement.screen.trail')} className="text-sm">
      <ol className="flex flex-wrap items-center gap-x-1.5">
        <li>
          <Link to={payPage} className="text-ink-2 hover:underline">
            {t('pay.title')}
          </Link>
        </li>
        <TrailArrow />
        <li>
          <Link to={payPage} className="text-ink-2 hover:underline">
            {formatMonth(month, language)}
          </Link>
        </li>
        {children && (
          <>
            <TrailArrow />
            <li aria-current="page" className="font-medium">
              {children}
            </li>
          </>
        )}
      </ol>
    </nav>
  )
}

/**
 * Hidden from screen readers, which would otherwise count the arrows as steps of the list.
 */
const TrailArrow = () => (
  <li aria-hidden className="flex">
    <ChevronRight className="size-3.5 turns text-ink-2" />
  </li>
)

/**
 * Being paid comes first, whether or not the month has ended. An unpaid month is a warning once it
 * is over and plain information while it still runs.
 */
function MonthState({ statement: { paid, ended, payout } }: { statement: TeacherStatement }) {
  const { t } = useTranslation('teachers')
  if (!paid) {
    return ended ? (
      <StatusPill tone="warn">{t('statement.screen.notPaid')}</StatusPill>
    ) : (
      <StatusPill tone="info">{t('statement.screen.running')}</StatusPill>
    )
  }
  // A month can count as paid without a payout, and then no date can be told.
  return (
    <StatusPill tone="ok">
      <span>
        {payout ? (
          <Sentence
            text={t('statement.screen.paidOn')}
            parts={{ date: <Day date={payout.onDate} /> }}
          />
        ) : (
          t('statement.screen.paid')
        )}
      </span>
    </StatusPill>
  )
}
