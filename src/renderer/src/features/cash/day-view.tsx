/*
 * Lays out the cash page for one status: the head with its actions, then the start card or the
 * figures, movements and side cards, with the past closes below for an admin. The status says
 * whether a day is open and whether it must be closed first, but the content of that day comes
 * from a separate read, so a day can be open while its movements are still missing. One dialog
 * state held here drives the expense, collection and cancel dialogs, and mayWrite decides whether
 * their buttons are offered.
 */
import { Banknote, ChartColumn, Hand, Lock, Minus, ReceiptText, TriangleAlert } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link, useLocation } from 'react-router'

import type { CashStatus, MovementView } from '../../../../shared/answers/cash.ts'
import { formatDate } from '../../../../shared/formats.ts'
import { EmptyState } from '../../components/notes.tsx'
import { PageHeader } from '../../components/page-header.tsx'
import { Section } from '../../components/section.tsx'
import { StatusDot } from '../../components/status.tsx'
import { Alert, AlertDescription, AlertTitle } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { ltrText } from '../../i18n/isolate.ts'
import { useIsAdmin } from '../../lib/app-status.ts'
import { useRowDialog } from '../../lib/row-dialog.ts'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { FindPayerButton } from '../payments/find-payer.tsx'
import { paperDayAccepted } from '../payments/paper.ts'
import { CancelDialog } from './cancel-dialog.tsx'
import { CollectDialog } from './collect-dialog.tsx'
import { DayStats } from './day-stats.tsx'
import { DayTotals } from './day-totals.tsx'
import { ExpenseDialog } from './expense-dialog.tsx'
import { LastClose } from './last-close.tsx'
import { Movements } from './movements.tsx'
import { NonCashSection } from './non-cash.tsx'
import { countsOf, useOpenDay } from './open-day.ts'
import { PastCloses } from './past-closes.tsx'
import { StartCash } from './start-cash.tsx'
import { DayName } from './when.tsx'

/**
 * At most one dialog is shown at a time, so each variant carries just what its own dialog needs.
 * The cancel one brings along the expense of the row that asked for it.
 */
type Shown =
  | { kind: 'expense' }
  // Opened from the head of the page while no day is open, its button goes with the first movement.
  | { kind: 'collect'; opensDay: boolean }
  | { kind: 'cancel'; expense: MovementView }

export function DayView({ status }: { status: CashStatus }) {
  const { t } = useTranslation('cash')
  // Chooses the actions and notes for the admin. The totals card doesn't go by it: it looks for
  // expectedC in the day itself, so it appears only when the answer carries the totals.
  const isAdmin = useIsAdmin()
  // open is null when no day is open. The badge then names today with a muted dot, instead of the
  // date of the open day with a green one, or a red one when that day must be closed first.
  const { started, open, today, mustCloseFirst, lastClose } = status
  // day is undefined not only while no day is open, but also during the read, after a failed one,
  // and when the kept answer belongs to another day. What uses it below must therefore check day
  // as well as open.
  const { day, error } = useOpenDay(status)
  // The lists of the dialogs are there when one opens.
  useCatalogue()
  const title = useTitleFocus(started)
  // Takes the focus after a cancel. The row menu that led to the dialog is no longer drawn once
  // its expense is cancelled, so the focus can't go back there.
  const movementsTitle = useRef<HTMLHeadingElement>(null)
  // Held by the page: a refusal must stay to be read when the button of its dialog has gone.
  const dialog = useRowDialog<Shown>()
  // An outflow compares its answer with this list to tell a new movement from one the person has
  // already seen, so it should be what the page shows. Until the day is read it is empty.
  const movements = day?.movements ?? []
  // No open day is asked for: once the cash is started, an expense can be noted while open is
  // null. When an older day waits for its close this turns false, and the buttons for expenses,
  // collections and cancels all go together.
  const mayWrite = started && !mustCloseFirst
  // opensDay is fixed at the press. When the dialog closes, this very collection may have opened
  // the day, and open could no longer tell that the button in the head has gone and that the title
  // must take the focus.
  const collect = () => dialog.show({ kind: 'collect', opensDay: !open })
  const { what } = dialog

  return (
    <>
      <PageHeader
        title={t('title')}
        titleRef={title}
        badge={
          started && (
            <span className="flex items-center gap-2 text-ink-2">
              <StatusDot tone={mustCloseFirst ? 'bad' : open ? 'ok' : 'mute'} />
              <span>
                <DayName date={open?.bizDate ?? today} year={false} />
              </span>
            </span>
          )
        }
        subtitle={
          started &&
          !isAdmin && (
            <span className="flex items-center gap-1.5 text-sm">
              <Lock aria-hidden className="size-3.5" />
              {t('blind')}
            </span>
          )
        }
        actions={
          <>
            <Button asChild variant="ghost">
              <Link to="/reports">
                <ChartColumn />
                {t('report')}
              </Link>
            </Button>
            {mayWrite && (
              <Button variant="outline" onClick={() => dialog.show({ kind: 'expense' })}>
                <Minus />
                {t('expense.new')}
              </Button>
            )}
            {mayWrite && isAdmin && !open && (
              <Button variant="outline" onClick={collect}>
                <Hand />
                {t('collect.new')}
              </Button>
            )}
            {open && (
              <Button asChild>
                <Link to="/cash?view=close">
                  <Lock />
                  {t('close.start')}
                </Link>
              </Button>
            )}
          </>
        }
      />
      {!started && <StartCash />}
      {open && mustCloseFirst && <CloseFirst {...{ open, today }} />}
      {open && <DayStats {...{ open, mustCloseFirst }} counts={day && countsOf(day)} />}
      {started && (
        <div className="flex flex-col gap-4 lg:flex-row-reverse lg:items-start">
          <div className="flex flex-wrap items-start gap-4 *:min-w-0 *:grow *:basis-72 empty:hidden lg:w-83">
            {day && 'expectedC' in day && (
              <DayTotals day={day} onCollect={mayWrite ? collect : undefined} />
            )}
            {open && day && day.nonCash.lines.length > 0 && (
              <NonCashSection nonCash={day.nonCash} bizDate={open.bizDate} />
            )}
            {lastClose && <LastClose key={lastClose.id} close={lastClose} />}
          </div>
          <div className="min-w-0 flex-1">
            {open ? (
              <Movements
                movements={day?.movements}
                error={error}
                bizDate={open.bizDate}
                onCancel={
                  mayWrite ? (expense) => dialog.show({ kind: 'cancel', expense }) : undefined
                }
                titleRef={movementsTitle}
              />
            ) : (
              <Section title={t('day.title')}>
                <EmptyState icon={<Banknote />} title={t('day.none')}>
                  {t('day.noneBody')}
                </EmptyState>
              </Section>
            )}
          </div>
        </div>
      )}
      {started && isAdmin && <PastCloses />}

      {what?.kind === 'expense' && <ExpenseDialog movements={movements} {...dialog.opening} />}
      {what?.kind === 'collect' && (
        <CollectDialog
          movements={movements}
          focusAfter={() => (what.opensDay ? title.current : null)}
          {...dialog.opening}
        />
      )}
      {what?.kind === 'cancel' && (
        <CancelDialog
          key={what.expense.id}
          expense={what.expense}
          focusAfter={() => movementsTitle.current}
          {...dialog.opening}
        />
      )}
    </>
  )
}

/** The title takes the focus when the cash has just been started, and on the way back from a close. */
function useTitleFocus(started: boolean) {
  const title = useRef<HTMLHeadingElement>(null)
  // The location state is null on an ordinary visit and has no useful type of its own, hence the
  // cast here and the optional access below.
  const { state } = useLocation() as { state: { fromClose?: boolean } | null }
  // The state keeps its first value, so this remembers whether the cash was started when the page
  // mounted, whatever the argument becomes later.
  const [startedBefore] = useState(started)
  // Mounted with started false and later given true, this turns true and the title is focused.
  // Mounted with started already true, it stays false unless the navigation says fromClose, so an
  // ordinary visit leaves the focus alone.
  const isAsked = state?.fromClose === true || (started && !startedBefore)
  // Depends on the flag alone. Without that list the effect would run after each render and pull
  // the focus back to the title while the person works elsewhere on the page.
  useEffect(() => {
    if (isAsked) title.current?.focus()
  }, [isAsked])
  // Has no effect until the caller attaches it to a heading that can take the focus. DayView also
  // reads it when a collection dialog opened from the head closes.
  return title
}

/** A day of another date is still open: no money moves before it is counted. */
function CloseFirst({ open, today }: { open: NonNullable<CashStatus['open']>; today: string }) {
  const { t } = useTranslation('cash')
  const isAdmin = useIsAdmin()
  const { bizDate } = open
  // The dates are compared as strings, which follows time only while they are written year first,
  // as in 2026-03-09 before 2026-03-10. The first test leaves out an open day that isn't in the
  // past, the second asks the rule of the payments. The result governs both the extra sentence and
  // the button, so the text doesn't offer what the button can't do.
  const takesPaper = bizDate < today && paperDayAccepted(bizDate, { today, isAdmin })
  return (
    <Alert variant="destructive" className="grid-cols-[18px_1fr_auto] gap-x-4">
      <TriangleAlert />
      <AlertTitle>{t('mustCloseFirst.title', { date: ltrText(formatDate(bizDate)) })}</AlertTitle>
      <AlertDescription className="paragraph">
        {t('mustCloseFirst.body')} {takesPaper && t('mustCloseFirst.paperBody')}
      </AlertDescription>
      <div className="col-start-3 row-span-2 row-start-1 flex flex-wrap items-center justify-end gap-2">
        {takesPaper && (
          <FindPayerButton
            label={t('mustCloseFirst.paper')}
            paperDate={bizDate}
            icon={<ReceiptText />}
            variant="outline"
            size="sm"
          />
        )}
        <Button asChild variant="outline" size="sm">
          <Link to="/cash?view=close">{t('mustCloseFirst.close')}</Link>
        </Button>
      </div>
    </Alert>
  )
}
