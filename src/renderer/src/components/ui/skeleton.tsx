/*
 * Draws an empty placeholder that screen readers pass over.
 */
import type { ComponentProps } from 'react'

export const Skeleton = (props: ComponentProps<'div'>) => (
  <div data-slot="skeleton" aria-hidden {...props} />
)
