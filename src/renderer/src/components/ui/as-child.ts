import type { ReactElement, ReactNode } from 'react'

/** With `asChild`, a part draws no element of its own: its only child takes its props and its look. */
export interface AsChild {
  asChild?: boolean
  children?: ReactNode
}

export const drawn = ({
  asChild,
  children,
}: AsChild): { render?: ReactElement; children?: ReactNode } =>
  asChild ? { render: children as ReactElement } : { children }
