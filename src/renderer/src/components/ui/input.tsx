import type { ComponentProps } from 'react'

export const Input = (props: ComponentProps<'input'>) => <input data-slot="input" {...props} />

/** Give it the control's id in `htmlFor`. */
export const Label = (props: ComponentProps<'label'>) => <label data-slot="label" {...props} />
