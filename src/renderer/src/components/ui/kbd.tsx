/*
 * Shows a key left to right, even on a right-to-left page.
 */
import type { ComponentProps } from 'react'

export const Kbd = (props: ComponentProps<'kbd'>) => <kbd data-slot="kbd" dir="ltr" {...props} />
