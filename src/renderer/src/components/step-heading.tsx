import { type ReactNode, useEffect, useRef } from 'react'

export interface StepHeadingProps {
  level?: 2 | 3
  className?: string
  children: ReactNode
}

/**
 * Takes the focus once, when its step opens: a screen reader reads the new step, and the next Tab
 * starts from it.
 */
export function StepHeading({ level = 3, className, children }: StepHeadingProps) {
  const heading = useRef<HTMLHeadingElement>(null)
  useEffect(() => heading.current?.focus(), [])
  const Heading = `h${level}` as const
  return (
    <Heading ref={heading} tabIndex={-1} className={className}>
      {children}
    </Heading>
  )
}
