/*
 * Draws a button whose look hangs on its `data-variant` and `data-size` attributes. With
 * `asChild`, `drawn` hands the only child to `useRender` as the element to draw, so a link can
 * look like a button. The caller's props come after the attributes and can replace them.
 */
import { useRender } from '@base-ui/react/use-render'
import type { ComponentProps } from 'react'

import { type AsChild, drawn } from './as-child.ts'

export interface ButtonProps extends ComponentProps<'button'>, AsChild {
  variant?: 'default' | 'outline' | 'secondary' | 'ghost' | 'destructive' | 'link'
  size?: 'default' | 'xs' | 'sm' | 'lg' | 'icon' | 'icon-xs' | 'icon-sm' | 'icon-lg'
}

/** It sends a form only with `type="submit"`. */
export function Button({
  variant = 'default',
  size = 'default',
  asChild,
  children,
  ...props
}: ButtonProps) {
  const element = drawn({ asChild, children })
  return useRender({
    defaultTagName: 'button',
    render: element.render,
    props: {
      'data-slot': 'button',
      'data-variant': variant,
      'data-size': size,
      ...props,
      children: element.children,
    },
  })
}
