/*
 * Lists the families that owe money, late or due soon, and opens one family's follow-up in a pane
 * beside the table. The view comes from the address, while the open family is local state looked
 * up again in the current list at each render. Opening and closing both go through keepRowInPlace,
 * so the row does not jump, and then ask for focus: on the pane's heading, or back on the row. A
 * shared ref lets the capture handlers swallow the second half of a double click that caused such
 * a move.
 */
import { Check, Clock } from 'lucide-react'
import { type KeyboardEvent, type MouseEvent, useCallback, useId, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useTranslation } from 'react-i18next'
import { Link, useSearchParams } from 'react-router'

import { DUE_AHEAD_DAYS } from '../../../../shared/types/limits.ts'
import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { Pieces } from '../../components/pieces.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { SegmentedNav } from '../../components/view-links.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { useIsAdmin } from '../../lib/app-status.ts'
import { usePendingFocus } from '../../lib/pending-focus.ts'
import { useUnpaid } from '../payments/money-readings.ts'
import { sectionPath } from '../settings/address.ts'
import { FollowUpPane, PANE_HEADING } from './follow-up-pane.tsx'
import { rowFocus, UnpaidTable } from './unpaid-table.tsx'
import { familiesOf, type UnpaidView } from './unpaid-view.ts'

/** The families late today, or those whose dues fall due soon. */
const VIEWS = {
  late: { to: '/unpaid', badge: 'bg-bad-fill text-bad' },
  soon: { to: '/unpaid?view=soon', badge: 'text-ink-2' },
}

/** Who owes money, and the follow-up of the family that is open beside the list. */
export function UnpaidList() {
  const { t } = useTranslation('payments')
  const { data: unpaid, error } = useUnpaid()
  // Any value other than soon, or none at all, means late.
  const view: UnpaidView = useSearchParams()[0].get('view') === 'soon' ? 'soon' : 'late'
  const paneId = useId()
  const focusLater = usePendingFocus()
  const [openId, setOpenId] = useState<number | null>(null)
  // Undefined until the data is there, which differs from an empty list: the first shows loading
  // or the error, the second the empty state.
  const families = unpaid && familiesOf(unpaid, view)
  // A family that is not in the current list has no pane, even though openId still names it. If it
  // is listed again before another is opened or the pane closed, its pane comes back.
  const opened = families?.find(({ payer }) => payer.id === openId)

  // True from the moment the pane opens or closes until the next single press. A ref, since
  // changing it need not draw anything.
  const movedByClick = useRef(false)

  // Kept stable for the table's memoised rows; a new function at each render would redraw all of
  // them.
  const open = useCallback(
    (payerId: number) => {
      movedByClick.current = true
      // The pane must be in the page before focus is asked for its heading; keepRowInPlace commits
      // the change before it returns.
      keepRowInPlace(payerId, () => setOpenId(payerId))
      focusLater(PANE_HEADING)
    },
    [focusLater],
  )
  const close = () => {
    if (!opened) return
    movedByClick.current = true
    keepRowInPlace(opened.payer.id, () => setOpenId(null))
    focusLater(rowFocus(opened.payer.id))
  }
  // Once the pane has come or gone, the second half of a double click falls on something else.
  const dropSecondClick = (event: MouseEvent) => {
    // The event's detail counts the clicks in a row. The first press has 1 and clears the flag,
    // then its click opens the pane and sets it. The second press and click have 2, find the flag
    // set and are stopped in the capture phase, before a button now under the pointer sees them. A
    // click made by keyboard has 0 and passes.
    if (event.detail <= 1) movedByClick.current = false
    if (!movedByClick.current) return
    event.preventDefault()
    event.stopPropagation()
  }
  const closeOnEscape = (event: KeyboardEvent) => {
    // An Escape that something inside has already handled, shown by defaultPrevented, must not
    // close the pane as well.
    if (event.key !== 'Escape' || event.defaultPrevented || !opened) return
    event.preventDefault()
    close()
  }

  return (
    <>
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <SegmentedNav
          label={t('unpaid.views')}
          links={(['late', 'soon'] as const).map((each) => ({
            to: VIEWS[each].to,
            replace: true,
            current: each === view,
            label: (
              <>
                {t(`unpaid.${each}.title`)}
                {unpaid && (
                  <Ltr
                    className={`rounded-full px-1.5 text-xs font-semibold tabular-nums ${VIEWS[each].badge}`}
                  >
                    {familiesOf(unpaid, each).length}
                  </Ltr>
                )}
              </>
            ),
          }))}
        />
        {unpaid && <GraceDays days={unpaid.graceDays} />}
        {families && (
          <p className="ms-auto flex items-baseline gap-3">
            <span className="text-ink-2">{t(`unpaid.${view}.sum`)}</span>
            <Money
              centimes={families.reduce((sumC, { totalC }) => sumC + totalC, 0)}
              className="text-2xl"
            />
          </p>
        )}
      </div>
      <div
        className={`grid grid-cols-[minmax(0,1fr)] items-start gap-4 ${opened ? 'md:grid-cols-[minmax(0,1fr)_360px]' : ''}`}
        onKeyDown={closeOnEscape}
        onMouseDownCapture={dropSecondClick}
        onClickCapture={dropSecondClick}
      >
        <section
          aria-label={t(`unpaid.${view}.title`)}
          className="@container overflow-clip rounded-xl bg-surface shadow-card"
        >
          {error && (
            <div className="p-4">
              <ErrorNote error={error} />
            </div>
          )}
          {!families && !error && (
            <div className="p-4">
              <Loading />
            </div>
          )}
          {families?.length === 0 && (
            <EmptyState icon={<Check />} title={t(`unpaid.${view}.none`)}>
              {view === 'soon' && t('unpaid.soon.intro', { count: DUE_AHEAD_DAYS })}
            </EmptyState>
          )}
          {unpaid && families && families.length > 0 && (
            <UnpaidTable
              key={view}
              {...{ view, families, paneId }}
              today={unpaid.today}
              openId={opened?.payer.id}
              onOpen={open}
            />
          )}
        </section>
        {opened && (
          <FollowUpPane
            key={opened.payer.id}
            id={paneId}
            family={opened}
            view={view}
            onClose={close}
          />
        )}
      </div>
    </>
  )
}

/** The pane changes the list's width, and with it the height of the rows above the family's. */
function keepRowInPlace(payerId: number, change: () => void) {
  // Finds the table row by the focus name on its button, for example unpaid-7 for payer 7.
  const row = document.querySelector(`tr:has([data-focus="${rowFocus(payerId)}"])`)
  const top = () => row?.getBoundingClientRect().top ?? 0
  const before = top()
  // Applies the state change at once; otherwise the second measurement would still see the old
  // layout.
  flushSync(change)
  // Scrolls by as much as the row moved: from 400 to 460 pixels below the window's top gives 60,
  // which puts it back at 400. With no row found, both measures are 0 and nothing scrolls.
  window.scrollBy(0, top() - before)
}

/**
 * The days of grace, with a link to the settings for admins only.
 */
function GraceDays({ days }: { days: number }) {
  const { t } = useTranslation('payments')
  const isAdmin = useIsAdmin()
  return (
    <div className="flex items-center gap-1.5 text-sm text-ink-2">
      <Clock aria-hidden className="size-3.5 shrink-0" />
      <Pieces>
        <Sentence text={t('unpaid.grace', { count: days })} parts={{ days: <Ltr>{days}</Ltr> }} />
        {isAdmin && (
          <Link to={sectionPath('reminders')} className="text-link hover:underline">
            {t('unpaid.settings')}
          </Link>
        )}
      </Pieces>
    </div>
  )
}
