import type { ComponentProps } from 'react'

/** A person's name or any free text: its own letters decide its direction. */
export const Bidi = (props: ComponentProps<'bdi'>) => <bdi dir="auto" {...props} />

/** Phones, bare amounts, times, dates, receipt numbers, counts, file names. */
export const Ltr = ({ className = '', ...props }: ComponentProps<'bdi'>) => (
  <bdi dir="ltr" className={`whitespace-nowrap ${className}`} {...props} />
)
