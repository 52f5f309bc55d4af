/*
 * Draws a small label as a `span`, or as the caller's own element with `asChild`. `drawn` decides
 * whether the child becomes the element or its content, and `useRender` puts the slot and variant
 * attributes on the result.
 */
import { useRender } from '@base-ui/react/use-render'
import type { ComponentProps } from 'react'

import { type AsChild, drawn } from './as-child.ts'

export interface BadgeProps extends ComponentProps<'span'>, AsChild {
  variant?:
    | 'default'
    | 'secondary'
    | 'destructive'
    | 'outline'
    | 'ok'
    | 'warn'
    | 'attn'
    | 'mute'
    | 'ghost'
    | 'link'
}

export function Badge({ variant = 'default', asChild, children, ...props }: BadgeProps) {
  const element = drawn({ asChild, children })
  return useRender({
    defaultTagName: 'span',
    render: element.render,
    props: { 'data-slot': 'badge', 'data-variant': variant, ...props, children: element.children },
  })
}
