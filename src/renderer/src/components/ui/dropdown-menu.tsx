/*
 * Wraps the library's menu parts, giving them slot names and attributes to be styled by. The root
 * holds the open state that the trigger and the content share, so both belong inside it. Items,
 * labels and separators go into the content.
 */
import { Menu as Base } from '@base-ui/react/menu'

import { drawn } from './as-child.ts'

export const DropdownMenu = Base.Root

/**
 * `render` is left out of the props because `drawn` fills it when `asChild` is set.
 */
export const DropdownMenuTrigger = ({
  asChild,
  children,
  ...props
}: Omit<Base.Trigger.Props, 'render'> & { asChild?: boolean }) => (
  <Base.Trigger {...props} {...drawn({ asChild, children })} />
)

export interface DropdownMenuContentProps
  extends Base.Popup.Props, Pick<Base.Positioner.Props, 'align' | 'sideOffset'> {}

/**
 * `align` and `sideOffset` go to the positioner, the other props to the popup. The positioner has
 * the same slot name as the popover's, so a style for that slot reaches both.
 */
export const DropdownMenuContent = ({
  align = 'start',
  sideOffset = 4,
  ...props
}: DropdownMenuContentProps) => (
  <Base.Portal>
    <Base.Positioner data-slot="popover-positioner" {...{ align, sideOffset }}>
      <Base.Popup data-slot="menu-content" {...props} />
    </Base.Positioner>
  </Base.Portal>
)

/** Holds a label and the items that it names. */
export const DropdownMenuGroup = Base.Group

export interface DropdownMenuItemProps extends Base.Item.Props {
  variant?: 'default' | 'destructive'
  /** Lines it up with items that have an icon. */
  inset?: boolean
}

export const DropdownMenuItem = ({
  variant = 'default',
  inset = false,
  ...props
}: DropdownMenuItemProps) => (
  <Base.Item data-slot="menu-item" data-variant={variant} data-inset={inset} {...props} />
)

/**
 * Belongs inside a `DropdownMenuGroup`, which it names.
 */
export const DropdownMenuLabel = ({
  inset = false,
  ...props
}: Base.GroupLabel.Props & { inset?: boolean }) => (
  <Base.GroupLabel data-slot="menu-label" data-inset={inset} {...props} />
)

export const DropdownMenuSeparator = (props: Base.Separator.Props) => (
  <Base.Separator data-slot="menu-separator" {...props} />
)
