import { Ellipsis } from 'lucide-react'
import { Fragment, type ReactNode, type Ref, useImperativeHandle, useRef } from 'react'

import { Button } from './ui/button.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from './ui/dropdown-menu.tsx'

interface RowMenuGroup {
  title?: ReactNode
  items: readonly RowMenuItem[]
}

export interface RowMenuItem {
  label: string
  icon?: ReactNode
  destructive?: boolean
  run: () => void
}

export interface RowMenuProps {
  /** Names the button for screen readers. */
  label: string
  groups: readonly RowMenuGroup[]
  ref?: Ref<HTMLButtonElement>
  /** The name by which the page can put the focus on the button. */
  focusName?: string
}

/**
 * What can be done with a row. The item chosen runs once the menu has closed and its button has the
 * focus again, so that a dialog gives it back to that button.
 */
export function RowMenu({ label, groups, ref, focusName }: RowMenuProps) {
  const button = useRef<HTMLButtonElement>(null)
  useImperativeHandle(ref, () => button.current!)
  const chosen = useRef<RowMenuItem['run']>(undefined)
  const shown = groups.filter(({ items }) => items.length > 0)
  if (shown.length === 0) return null

  const runChosen = () => {
    const run = chosen.current
    if (!run) return true
    chosen.current = undefined
    button.current?.focus()
    run()
    return false
  }
  return (
    <DropdownMenu modal={false}>
      <DropdownMenuTrigger asChild>
        <Button
          ref={button}
          type="button"
          variant="ghost"
          size="icon-sm"
          aria-label={label}
          data-focus={focusName}
        >
          <Ellipsis />
        </Button>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end" finalFocus={runChosen}>
        {shown.map(({ title, items }, at) => (
          <Fragment key={at}>
            {at > 0 && <DropdownMenuSeparator />}
            <DropdownMenuGroup>
              {title && <DropdownMenuLabel>{title}</DropdownMenuLabel>}
              {items.map((item) => (
                <DropdownMenuItem
                  key={item.label}
                  variant={item.destructive ? 'destructive' : 'default'}
                  onClick={() => {
                    chosen.current = item.run
                  }}
                >
                  {item.icon}
                  {item.label}
                </DropdownMenuItem>
              ))}
            </DropdownMenuGroup>
          </Fragment>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
