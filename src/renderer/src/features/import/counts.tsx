/*
 * Shows the figures of an import preview as a table laid out as a grid. Counts looks up the chosen
 * figures in the preview, in the order given, and colours the count of problem rows. Further rows,
 * such as CountFact, can follow as children and share the grid.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { ImportPreview } from '../../../../shared/answers/import.ts'
import { Ltr } from '../../i18n/isolated.tsx'

/**
 * Apart from rows, these are names of numbers in ImportPreview and are read by name; each also
 * needs a text under preview.count.
 */
type Figure =
  | 'rows'
  | 'newFamilies'
  | 'matchedFamilies'
  | 'newStudents'
  | 'matchedStudents'
  | 'newEnrolments'
  | 'rowsWithProblems'

export interface CountsProps {
  /** Names the table for screen readers. */
  label: string
  of: ImportPreview
  /**
   * Drawn in this order. The name is the React key too, so none may stand twice.
   */
  figures: readonly Figure[]
  columns?: 3 | 4
  /** Draws the first figure over two lines. */
  firstLarge?: boolean
  /** What follows the figures, over the whole width. */
  children?: ReactNode
}

/** An import in figures. */
export function Counts({
  label,
  of,
  figures,
  columns = 3,
  firstLarge = false,
  children,
}: CountsProps) {
  const { t } = useTranslation('import')
  return (
    <table aria-label={label} className="block overflow-clip rounded-lg border border-line">
      <tbody
        className={`grid gap-px bg-line ${columns === 3 ? 'grid-cols-3' : 'grid-cols-2 sm:grid-cols-4'}`}
      >
        {figures.map((figure, at) => {
          // The preview holds the rows themselves, so they are counted here.
          const value = figure === 'rows' ? of.rows.length : of[figure]
          const isLarge = firstLarge && at === 0
          return (
            <tr
              key={figure}
              className={`flex flex-col justify-center px-4 py-2.5 ${isLarge ? 'bg-sunken max-sm:col-span-2 sm:row-span-2' : 'bg-surface'}`}
            >
              <th scope="row" className="text-start text-sm font-normal text-ink-2">
                {t(`preview.count.${figure}`)}
              </th>
              <td
                className={`tabular-nums ${isLarge ? 'text-4xl' : 'text-xl'} ${toneOf(figure, value)}`}
              >
                <Ltr>{value}</Ltr>
              </td>
            </tr>
          )
        })}
        {children}
      </tbody>
    </table>
  )
}

/**
 * Only problems are judged: 0 is good and 1 already bad. Other figures keep the plain text colour.
 */
function toneOf(figure: Figure, value: number): string {
  if (figure !== 'rowsWithProblems') return ''
  return value > 0 ? 'text-bad' : 'text-ok'
}

/**
 * Is a table row because it goes inside the tbody of Counts, and spans all columns there, whether
 * 2, 3 or 4.
 */
export const CountFact = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <tr className="col-span-full flex flex-col bg-sunken px-4 py-2.5">
    <th scope="row" className="text-start text-sm font-normal text-ink-2">
      {label}
    </th>
    <td>{children}</td>
  </tr>
)
