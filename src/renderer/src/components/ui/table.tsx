/*
 * Thin wrappers that give each native table element a slot name for styling and pass on the
 * caller's props, which win over that name.
 */
import type { ComponentProps } from 'react'

/**
 * The props go to the `table`, not to the container around it, so a `className` given here cannot
 * style the container.
 */
export const Table = (props: ComponentProps<'table'>) => (
  <div data-slot="table-container">
    <table data-slot="table" {...props} />
  </div>
)

export const TableHeader = (props: ComponentProps<'thead'>) => (
  <thead data-slot="table-header" {...props} />
)
export const TableBody = (props: ComponentProps<'tbody'>) => (
  <tbody data-slot="table-body" {...props} />
)
export const TableFooter = (props: ComponentProps<'tfoot'>) => (
  <tfoot data-slot="table-footer" {...props} />
)
/** `data-state="selected"` marks the open row. */
export const TableRow = (props: ComponentProps<'tr'>) => <tr data-slot="table-row" {...props} />
export const TableHead = (props: ComponentProps<'th'>) => <th data-slot="table-head" {...props} />
export const TableCell = (props: ComponentProps<'td'>) => <td data-slot="table-cell" {...props} />
export const TableCaption = (props: ComponentProps<'caption'>) => (
  <caption data-slot="table-caption" {...props} />
)
