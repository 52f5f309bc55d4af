import { Children, type ReactNode } from 'react'

export interface PiecesProps {
  className?: string
  children: ReactNode
}

/** The facts of one line, parted by dots. Where it wraps, no dot starts or ends a line. */
export const Pieces = ({ className, children }: PiecesProps) => (
  <span data-slot="pieces" className={className}>
    <span>
      {Children.toArray(children).map((piece, at) => (
        <span key={at}>{piece} </span>
      ))}
    </span>
  </span>
)
