/*
 * Wraps the library's popover: the root shares its open state with the trigger and the content,
 * which is drawn in a portal, outside the element that holds it.
 */
import { Popover as Base } from '@base-ui/react/popover'

import { drawn } from './as-child.ts'

export const Popover = Base.Root

export const PopoverTrigger = ({
  asChild,
  children,
  ...props
}: Omit<Base.Trigger.Props, 'render'> & { asChild?: boolean }) => (
  <Base.Trigger {...props} {...drawn({ asChild, children })} />
)

/**
 * These five props place the popup and go to the positioner; the rest, such as `className`, reach
 * the popup itself.
 */
export interface PopoverContentProps
  extends
    Base.Popup.Props,
    Pick<Base.Positioner.Props, 'align' | 'side' | 'sideOffset' | 'collisionPadding' | 'anchor'> {}

/** Stands at its trigger, or at the `anchor` when one is given. */
export const PopoverContent = ({
  align = 'start',
  side,
  sideOffset = 6,
  collisionPadding = 8,
  anchor,
  ...props
}: PopoverContentProps) => (
  <Base.Portal>
    <Base.Positioner
      data-slot="popover-positioner"
      {...{ align, side, sideOffset, collisionPadding, anchor }}
    >
      <Base.Popup data-slot="popover-content" {...props} />
    </Base.Positioner>
  </Base.Portal>
)
