/*
 * Lays out a specimen of the buttons so that their looks can be compared side by side. The lists
 * of variants and sizes drive the loops, and useWords supplies most of the labels. Nothing is
 * wired to a click and no state is kept: busy, unavailable and invalid are fixed by props.
 */
import { Copy, Ellipsis, Printer } from 'lucide-react'

import { ActionButton } from '../components/action-button.tsx'
import { Button, type ButtonProps } from '../components/ui/button.tsx'
import { Kbd } from '../components/ui/kbd.tsx'
import { useWords } from './words.ts'

/**
 * One row is drawn for each entry, in this order. The literal types kept by "as const" let the
 * entries be passed as the variant prop, where plain strings would be refused.
 */
const VARIANTS = ['default', 'outline', 'secondary', 'ghost', 'destructive', 'link'] as const
const SIZES = ['xs', 'sm', 'default', 'lg'] as const
/**
 * Kept apart from SIZES because these buttons hold just an icon and need an aria-label to have a
 * name.
 */
const ICON_SIZES = ['icon-xs', 'icon-sm', 'icon', 'icon-lg'] as const

/** Each variant at rest, busy, unavailable and invalid, then each size. */
export function Buttons() {
  const words = useWords()
  // The destructive variant gets the wording of a cancellation, so that its colour is seen with a
  // fitting label.
  const labelOf = (variant: ButtonProps['variant']) =>
    variant === 'destructive' ? words.cancelIt : words.pay
  // The outer grid has four columns and each row borrows them through subgrid, which lines up the
  // states across variants although the labels differ in width. A fifth state would need repeat(5,
  // auto), or it would wrap onto a second line of its row.
  return (
    <div className="flex flex-wrap items-start gap-x-12 gap-y-4">
      <div className="grid grid-cols-[repeat(4,auto)] gap-3">
        {VARIANTS.map((variant) => (
          <div key={variant} className="col-span-full grid grid-cols-subgrid justify-items-start">
            <Button type="button" variant={variant}>
              {labelOf(variant)}
            </Button>
            <ActionButton variant={variant} pending>
              {labelOf(variant)}
            </ActionButton>
            <Button type="button" variant={variant} disabled>
              {labelOf(variant)}
            </Button>
            <Button type="button" variant={variant} aria-invalid>
              {labelOf(variant)}
            </Button>
          </div>
        ))}
      </div>
      <div className="flex flex-col gap-3">
        <div className="flex flex-wrap items-center gap-3">
          {SIZES.map((size) => (
            <Button key={size} type="button" size={size}>
              <Copy />
              {words.reminder}
            </Button>
          ))}
        </div>
        <div className="flex flex-wrap items-center gap-3">
          {ICON_SIZES.map((size) => (
            <Button
              key={size}
              type="button"
              size={size}
              variant="outline"
              aria-label={words.reminder}
            >
              <Ellipsis />
            </Button>
          ))}
        </div>
        <div className="flex flex-wrap items-center gap-3">
          <Button type="button">
            {words.pay} <Kbd>Ctrl P</Kbd>
          </Button>
          <Button asChild variant="outline">
            <a href="#link">
              <Printer />
              {words.open}
            </a>
          </Button>
          <Kbd>Ctrl K</Kbd>
          <Kbd>↑</Kbd>
          <Kbd>Esc</Kbd>
        </div>
      </div>
    </div>
  )
}
