import type { ComponentProps, CSSProperties, HTMLAttributes, ReactNode, Ref } from 'react'

import type { PrintJob } from '../../../../shared/answers/printing.ts'
import { PAPER_SIZES } from '../../../../shared/paper.ts'
import type { Both } from './texts.ts'

/** A sheet for one paper, the way its printer is set up. */
export type SheetJob = Pick<PrintJob, 'paper' | 'mode'>

/** What each kind of sheet is drawn from. */
export interface SheetProps<Payload> {
  job: SheetJob
  payload: Payload
  /** The box whose height is measured. */
  ref?: Ref<HTMLDivElement> | undefined
}

/**
 * The paper itself. It never turns with the interface: French stands at the left edge, Arabic at
 * the right one, each in its own direction.
 */
export function Sheet({
  job: { paper, mode },
  className = '',
  ...props
}: ComponentProps<'div'> & Pick<SheetProps<never>, 'job' | 'ref'>) {
  const { widthMm, heightMm } = PAPER_SIZES[paper]
  const size = { '--paper-width': `${widthMm}mm`, '--paper-height': `${heightMm}mm` }
  return (
    <div
      lang="fr"
      dir="ltr"
      className={`sheet ${className}`}
      data-paper={paper}
      data-mode={mode}
      style={size as CSSProperties}
      {...props}
    />
  )
}

/** All that a sheet prints stands in it, on every page and column that the sheet runs onto. */
export const Margin = (props: ComponentProps<'div'>) => <div className="margin" {...props} />

interface TextProps extends HTMLAttributes<HTMLElement> {
  as?: 'span' | 'p'
}
export const Fr = ({ as: Tag = 'span', ...props }: TextProps) => (
  <Tag lang="fr" dir="ltr" {...props} />
)
export const Ar = ({ as: Tag = 'span', ...props }: TextProps) => (
  <Tag lang="ar" dir="rtl" {...props} />
)

/** A French paragraph, and its Arabic twin under it. */
export const Paragraphs = ({ text }: { text: Both }) => (
  <>
    <Fr as="p">{text.fr}</Fr>
    <Ar as="p">{text.ar}</Ar>
  </>
)

interface PairProps {
  text: Both
  as?: 'div' | 'h1' | 'h2'
  className?: string
}

/** A text and its twin at the two edges; the twin takes a line of its own when both don't fit. */
export const Pair = ({ text, as: Tag = 'div', className = '' }: PairProps) => (
  <Tag className={`pair ${className}`}>
    <Fr>{text.fr}</Fr>
    <Ar>{text.ar}</Ar>
  </Tag>
)

/** Two things on one line, one at each edge. */
export const Split = ({ className = '', ...props }: ComponentProps<'div'>) => (
  <div className={`split ${className}`} {...props} />
)

interface RowsProps extends ComponentProps<'div'> {
  /** Their values stand digit under digit, as do those of every such block of the sheet. */
  figures?: boolean
}

/** Rows that stand under one another, with their values in one column. */
export const Rows = ({ figures = false, className = '', ...props }: RowsProps) => (
  <div className={`rows ${figures ? 'figures' : ''} ${className}`} {...props} />
)

interface RowProps {
  label: Both
  className?: string
  children?: ReactNode
}

/** A value between its two labels. */
export const Row = ({ label, className = '', children }: RowProps) => (
  <div className={`row ${className}`}>
    <Fr>{label.fr}</Fr>
    <span className="value">{children}</span>
    <Ar>{label.ar}</Ar>
  </div>
)

export const Columns = (props: ComponentProps<'div'>) => <div className="columns" {...props} />

/** Room to sign above a line. */
export const SignatureLine = ({ label }: { label: Both }) => (
  <div className="signature">
    <Pair className="small" text={label} />
    <div />
  </div>
)
