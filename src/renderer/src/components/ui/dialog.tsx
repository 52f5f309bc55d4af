import { Dialog as Base } from '@base-ui/react/dialog'
import { X } from 'lucide-react'
import { type ComponentProps, type ReactNode, type SyntheticEvent, useRef } from 'react'

import { DialogOpen } from '../../lib/on-page.ts'
import type { Tone } from '../tone.ts'
import { drawn } from './as-child.ts'
import { Button } from './button.tsx'

export interface DialogProps extends Base.Root.Props {
  /** Nothing the person does closes it for now: a write is on its way. */
  keepOpen?: boolean
}

export const Dialog = ({ keepOpen = false, onOpenChange, ...props }: DialogProps) => (
  <DialogOpen value={props.open ?? true}>
    <Base.Root
      {...props}
      onOpenChange={(open, details) => {
        if (keepOpen && !open) details.cancel()
        else onOpenChange?.(open, details)
      }}
    />
  </DialogOpen>
)

export const DialogTrigger = ({ asChild, children, ...props }: PartProps<Base.Trigger.Props>) => (
  <Base.Trigger {...props} {...drawn({ asChild, children })} />
)

export const DialogClose = ({ asChild, children, ...props }: PartProps<Base.Close.Props>) => (
  <Base.Close {...props} {...drawn({ asChild, children })} />
)

export interface DialogContentProps extends Base.Popup.Props {
  showCloseButton?: boolean
  /** Names the close button for screen readers. */
  closeLabel?: string
}

/**
 * While it closes, the content is still on the page with its form filled and its buttons live.
 * Whatever reaches it then goes no further, so that a double click or a held Enter sends nothing
 * twice. A form sent inside never reaches the form that opened the dialog.
 */
export const DialogContent = ({
  showCloseButton = true,
  closeLabel,
  children,
  onClickCapture,
  onKeyDownCapture,
  onSubmitCapture,
  onSubmit,
  ...props
}: DialogContentProps) => {
  const popup = useRef<HTMLDivElement>(null)
  return (
    <Base.Portal>
      <Base.Backdrop data-slot="dialog-overlay" forceRender />
      <Base.Popup
        ref={popup}
        data-slot="dialog-content"
        initialFocus={() => takeFocusAtOnce(popup.current)}
        {...props}
        onClickCapture={(event) => {
          refuseWhileClosing(event)
          onClickCapture?.(event)
        }}
        onKeyDownCapture={(event) => {
          refuseWhileClosing(event)
          onKeyDownCapture?.(event)
        }}
        onSubmitCapture={(event) => {
          refuseWhileClosing(event)
          onSubmitCapture?.(event)
        }}
        onSubmit={(event) => {
          event.stopPropagation()
          onSubmit?.(event)
        }}
      >
        {children}
        {showCloseButton && (
          <Base.Close
            data-slot="dialog-close"
            aria-label={closeLabel}
            render={<Button type="button" variant="ghost" size="icon-sm" />}
          >
            <X />
          </Base.Close>
        )}
      </Base.Popup>
    </Base.Portal>
  )
}

/** The library would wait for the next frame: on a slow PC the first keys go to the page behind. */
function takeFocusAtOnce(popup: HTMLElement | null): false {
  const hasFocus = () => popup?.contains(document.activeElement)
  for (const part of popup?.querySelectorAll<HTMLElement>('*') ?? []) {
    if (hasFocus()) break
    if (part.tabIndex >= 0 && !part.matches(BESIDE_THE_CHOSEN_ONE)) part.focus()
  }
  if (!hasFocus()) popup?.focus({ preventScroll: true })
  return false
}

const BESIDE_THE_CHOSEN_ONE = '[type="radio"]:not(:checked, :indeterminate)'

function refuseWhileClosing(event: SyntheticEvent<HTMLElement>) {
  if (!event.currentTarget.hasAttribute('data-closed')) return
  event.preventDefault()
  event.stopPropagation()
}

/** Whether a dialog stands over the page; one that is closing no longer does. */
export const isDialogOpen = () =>
  document.querySelector('[data-slot="dialog-content"][data-open]') !== null

/** Beside the header, it says at a glance what the dialog is about. */
export const DialogIcon = ({ tone = 'info', children }: { tone?: Tone; children: ReactNode }) => (
  <span data-slot="dialog-icon" data-tone={tone} aria-hidden>
    {children}
  </span>
)

export const DialogHeader = (props: ComponentProps<'div'>) => (
  <div data-slot="dialog-header" {...props} />
)

export const DialogTitle = (props: Base.Title.Props) => (
  <Base.Title data-slot="dialog-title" {...props} />
)

export const DialogDescription = (props: Base.Description.Props) => (
  <Base.Description data-slot="dialog-description" {...props} />
)

export interface DialogFooterProps extends ComponentProps<'div'> {
  showCloseButton?: boolean
  closeLabel?: string
}

export const DialogFooter = ({
  showCloseButton = false,
  closeLabel,
  children,
  ...props
}: DialogFooterProps) => (
  <div data-slot="dialog-footer" {...props}>
    {children}
    {showCloseButton && (
      <Base.Close render={<Button type="button" variant="outline" />}>{closeLabel}</Base.Close>
    )}
  </div>
)

type PartProps<Props> = Omit<Props, 'render'> & { asChild?: boolean }
