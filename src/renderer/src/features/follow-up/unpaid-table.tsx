/*
 * Draws the families that owe money as a table in which a click on a row, or on the name button in
 * it, opens the family's follow-up. It is built to stay quick with long lists: a first batch of
 * rows is drawn before the rest, rows are memoised, and the browser may skip those out of view.
 * The arrow keys move focus from one name button to the next. The parent owns which family is open
 * and gets the payer's id through onOpen.
 */
import { type KeyboardEvent, memo, type MouseEvent, useDeferredValue } from 'react'
import { useTranslation } from 'react-i18next'

import type { UnpaidPayer } from '../../../../shared/answers/dues.ts'
import { Avatar } from '../../components/avatar.tsx'
import { NameList } from '../../components/name-list.tsx'
import { StatusPill } from '../../components/status.tsx'
import type { Tone } from '../../components/tone.ts'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Day } from '../../components/values.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'
import { ContactSummary } from './contact-text.tsx'
import { CopyReminder } from './copy-reminder.tsx'
import type { UnpaidView } from './unpaid-view.ts'

export interface UnpaidTableProps {
  view: UnpaidView
  families: readonly UnpaidPayer[]
  /**
   * Compared as text with promisedOn, so both must be written in the same form.
   */
  today: string
  /** The family whose follow-up is open, and the id of its pane. */
  openId: number | undefined
  paneId: string
  onOpen: (payerId: number) => void
}

/** The name by which a family's row takes the focus. */
export const rowFocus = (payerId: number) => `unpaid-${payerId}`

/** Where there is little room, the open family's pane alone tells these. */
const ASIDE = '@max-2xl:hidden'

/**
 * Each row lays out its own columns. In a table's layout they all depend on each other, and the
 * browser could not leave out the hundreds that are out of view.
 */
const ROW = 'flex items-center'
/**
 * Header and rows are laid out apart from each other, so they line up only because both take their
 * widths from here. Change a width here, not in a single cell.
 */
const COLUMN = {
  family: 'min-w-0 flex-1',
  since: `w-31 @4xl:w-33 ${ASIDE}`,
  months: `w-18 ps-0 text-end @4xl:w-29 ${ASIDE}`,
  total: 'w-30 text-end',
  contact: `w-49 ps-6 @4xl:min-w-0 @4xl:flex-[1.3] ${ASIDE}`,
  actions: 'w-13',
}

/** More than the tallest screen shows: they are drawn at once, and the others right after. */
const FIRST_ROWS = 25

export function UnpaidTable({ view, families, openId, ...row }: UnpaidTableProps) {
  const { t } = useTranslation('payments')
  // The deferred value is false in the first render and true in the one that follows. With 300
  // families, 25 rows are drawn first and then all 300; with 20, the slice already holds them all.
  // This starts anew whenever the table is mounted.
  const shown = useDeferredValue(true, false) ? families : families.slice(0, FIRST_ROWS)
  return (
    <Table className="block [--amount-width:8ch]">
      <TableHeader className="block">
        <TableRow className={`${ROW} *:content-center`}>
          <TableHead className={COLUMN.family}>{t('unpaid.family')}</TableHead>
          <TableHead className={COLUMN.since}>{t(`unpaid.${view}.since`)}</TableHead>
          <TableHead className={COLUMN.months}>{t('unpaid.months')}</TableHead>
          <TableHead className={COLUMN.total}>{t('unpaid.total')}</TableHead>
          <TableHead className={COLUMN.contact}>{t('unpaid.contact')}</TableHead>
          <TableHead className={COLUMN.actions}>
            <span className="sr-only">{t('unpaid.actions')}</span>
          </TableHead>
        </TableRow>
      </TableHeader>
      <TableBody className="block">
        {shown.map((family) => (
          <FamilyRow
            key={family.payer.id}
            family={family}
            isOpen={family.payer.id === openId}
            sinceTone={view === 'soon' ? 'mute' : family.months > 1 ? 'bad' : 'warn'}
            {...row}
          />
        ))}
      </TableBody>
    </Table>
  )
}

interface FamilyRowProps extends Pick<UnpaidTableProps, 'today' | 'paneId' | 'onOpen'> {
  family: UnpaidPayer
  isOpen: boolean
  /**
   * Worked out by the table: mute in the soon view, otherwise bad for more than one month and warn
   * for the rest. So 3 months late gives bad, 1 month warn.
   */
  sinceTone: Tone
}

/**
 * Memoised so that opening a family redraws just the rows whose isOpen changes, as long as the
 * other props keep their identity. An inline function or a fresh object passed to a row would undo
 * this.
 */
const FamilyRow = memo(function FamilyRow(props: FamilyRowProps) {
  const { family, isOpen, sinceTone, today, paneId, onOpen } = props
  const { t } = useTranslation('payments')
  const { payer, studentNames, lateSince, months, fees, totalC } = family
  const open = () => onOpen(payer.id)
  const openFromRow = ({ target }: MouseEvent) => {
    // Buttons and links in the row act for themselves. Without this test, a click on the name
    // would bubble up and call onOpen twice, and one on the reminder's button would open the pane
    // too.
    if (!(target as Element).closest('button, a')) open()
  }
  // A row out of view is not rendered; until it has been, the browser counts it as 54 pixels high,
  // and afterwards by its last known height. The name button points to the pane with aria-controls
  // only while the row is open, since the pane does not exist otherwise.
  return (
    <TableRow
      data-state={isOpen ? 'selected' : undefined}
      className={`${ROW} cursor-pointer [contain-intrinsic-block-size:auto_54px] [content-visibility:auto]`}
      onClick={openFromRow}
    >
      <TableCell className={`${COLUMN.family} wrap-anywhere whitespace-normal`}>
        <button
          type="button"
          data-focus={rowFocus(payer.id)}
          aria-expanded={isOpen}
          aria-controls={isOpen ? paneId : undefined}
          className="flex cursor-pointer items-center gap-3 rounded-sm text-start"
          onClick={open}
          onKeyDown={moveBetweenRows}
        >
          <span className="flex @max-3xl:hidden">
            <Avatar name={payer.name} tone={payer.kind === 'self' ? 'warm' : 'gray'} />
          </span>
          <span className="flex flex-col items-start">
            <Bidi className="font-semibold">{payer.name}</Bidi>
            <span className="text-sm text-ink-2">
              <NameList names={studentNames} />
            </span>
          </span>
        </button>
      </TableCell>
      <TableCell className={COLUMN.since}>
        <StatusPill tone={sinceTone}>
          <Day date={lateSince} />
        </StatusPill>
      </TableCell>
      <TableCell className={COLUMN.months}>
        <Ltr>{months}</Ltr>
        {fees > 0 && (
          <div className="text-sm whitespace-normal text-ink-2">
            {t('unpaid.fees')} <Ltr>{fees}</Ltr>
          </div>
        )}
      </TableCell>
      <TableCell className={COLUMN.total}>
        <Money centimes={totalC} className="font-semibold" />
      </TableCell>
      <TableCell className={COLUMN.contact}>
        <LastContact family={family} today={today} />
      </TableCell>
      <TableCell className={COLUMN.actions}>
        <CopyReminder payer={payer} />
      </TableCell>
    </TableRow>
  )
})

function moveBetweenRows(event: KeyboardEvent<HTMLButtonElement>) {
  if (event.key !== 'ArrowDown' && event.key !== 'ArrowUp') return
  // Keeps the arrow keys from scrolling the page as well.
  event.preventDefault()
  const row = event.currentTarget.closest('tr')
  // On the first or last row there is no sibling, and focus stays where it is.
  const next = event.key === 'ArrowDown' ? row?.nextElementSibling : row?.previousElementSibling
  // The first button in a row is the one with the name; a button placed before it would take the
  // focus instead.
  next?.querySelector('button')?.focus()
}

interface LastContactProps {
  family: UnpaidPayer
  today: string
}

/**
 * The last contact and the promise are shown independently: a promise appears even beside the dash
 * that stands for no contact.
 */
function LastContact({ family, today }: LastContactProps) {
  const { t } = useTranslation('payments')
  const { lastContact, promisedOn, promiseBroken } = family
  return (
    <div className="flex flex-wrap items-center gap-x-5 gap-y-1">
      {lastContact ? (
        <ContactSummary contact={lastContact} />
      ) : (
        <div>
          <div aria-hidden>—</div>
          <div className="text-sm text-ink-2">{t('unpaid.noContact')}</div>
        </div>
      )}
      {promisedOn && (
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-sm">
          {promiseBroken && (
            <StatusPill plain tone="bad">
              {t('unpaid.broken')}
            </StatusPill>
          )}
          <span className={promiseLook(promisedOn === today, promiseBroken)}>
            {t('unpaid.promised')} <Day date={promisedOn} />
          </span>
        </div>
      )}
    </div>
  )
}

/**
 * Broken is tested first, because the pill beside the day already raises the alarm and the day
 * itself can stay quiet. An unbroken promise stands out on its very day and is plain medium weight
 * on others.
 */
function promiseLook(isToday: boolean, isBroken: boolean) {
  if (isBroken) return 'text-ink-2'
  return isToday ? 'font-semibold text-attn' : 'font-medium'
}
