import type { ComponentProps } from 'react'

/** Of a backup, or the path of a folder: long, and read letter by letter. */
export const FileName = ({ className = '', ...props }: ComponentProps<'bdi'>) => (
  <bdi dir="ltr" className={`font-mono text-xs wrap-anywhere ${className}`} {...props} />
)
