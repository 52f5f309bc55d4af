import { Info, Pencil } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import { Bidi } from '../i18n/isolated.tsx'
import { type Named, namesOf, useLocalName } from '../i18n/local-name.ts'
import { Pieces } from './pieces.tsx'
import { StatusPill } from './status.tsx'
import { Button } from './ui/button.tsx'
import { TableCell, TableHead, TableRow } from './ui/table.tsx'

export interface PartCardProps {
  /** Names the card for screen readers, as the tab above it does for the eye. */
  label: string
  footer?: ReactNode
  children: ReactNode
}

/** It takes the focus when a save has removed the row that had it. */
export const PartCard = ({ label, footer, children }: PartCardProps) => (
  <section
    aria-label={label}
    tabIndex={-1}
    className="overflow-clip rounded-xl bg-surface shadow-card"
  >
    {children}
    {footer && (
      <div className="flex gap-2 border-t border-line bg-sunken px-4 py-2.5 text-sm text-ink-2">
        <Info aria-hidden className="mt-px shrink-0" />
        <p className="paragraph">{footer}</p>
      </div>
    )}
  </section>
)

/** In place of a table that would be empty. */
export const Empty = ({ children }: { children: ReactNode }) => (
  <p className="px-4 py-8 text-center text-ink-2">{children}</p>
)

export interface GroupHeadRowProps {
  /** Names the group of rows: give it in their `aria-labelledby`. */
  id: string
  columns: number
  title: ReactNode
  archived: boolean
  /** What is told beside the title. */
  children: ReactNode
}

/** Opens a group of rows. */
export const GroupHeadRow = ({ id, columns, title, archived, children }: GroupHeadRowProps) => (
  <tr className="border-y border-line bg-sunken">
    <th scope="rowgroup" colSpan={columns} className="px-4 py-1.5 text-start font-normal">
      <div className="flex items-center gap-2">
        <h2 id={id} className="font-semibold">
          {title}
        </h2>
        <ArchivedPill archived={archived} />
        <span aria-hidden>·</span>
        <Pieces>{children}</Pieces>
      </div>
    </th>
  </tr>
)

export const EmptyRow = ({ columns, children }: { columns: number; children: ReactNode }) => (
  <TableRow>
    <TableCell colSpan={columns} className="text-ink-3">
      {children}
    </TableCell>
  </TableRow>
)

/** The name shown first, then what follows it on its line; the other name under it. */
export function NameLines({ item, children }: { item: Named; children?: ReactNode }) {
  const nameOf = useLocalName()
  const shown = nameOf(item)
  const other = namesOf(item).find((name) => name && name !== shown)
  return (
    <div className="flex flex-col items-start">
      <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
        <Bidi className="font-semibold">{shown}</Bidi>
        {children}
      </span>
      {other && <Bidi className="text-sm text-ink-3">{other}</Bidi>}
    </div>
  )
}

export function ArchivedPill({ archived }: { archived: boolean }) {
  const { t } = useTranslation('catalogue')
  return archived && <StatusPill tone="mute">{t('archived')}</StatusPill>
}

/** The head of the column that holds each row's buttons. */
export function MenuHead() {
  const { t } = useTranslation('catalogue')
  return (
    <TableHead className="w-0">
      <span className="sr-only">{t('actions')}</span>
    </TableHead>
  )
}

export const MenuCell = ({ children }: { children: ReactNode }) => (
  <TableCell>
    <div className="flex items-center justify-end gap-2">{children}</div>
  </TableCell>
)

/** A row's only button. */
export function EditButton({ name, onClick }: { name: string; onClick: () => void }) {
  const { t } = useTranslation('catalogue')
  return (
    <Button type="button" variant="ghost" size="sm" onClick={onClick}>
      <Pencil />
      {t('edit')} <Bidi className="sr-only">{name}</Bidi>
    </Button>
  )
}

/** Draws an archived row back. */
export const rowLook = (archived: boolean) => (archived ? 'text-ink-3' : undefined)
