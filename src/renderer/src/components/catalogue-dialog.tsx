import { Plus } from 'lucide-react'
import { Fragment, type ReactElement, type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Tone } from './tone.ts'
import { Button, type ButtonProps } from './ui/button.tsx'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogIcon,
  DialogTitle,
  DialogTrigger,
} from './ui/dialog.tsx'
import { Kbd } from './ui/kbd.tsx'

export interface CatalogueDialogProps {
  title: ReactNode
  description?: ReactNode
  icon?: ReactNode
  /** Of the icon. */
  tone?: Tone
  /** The button that opens it. */
  trigger?: ReactElement
  /** For a caller that opens and closes it by itself. */
  open?: boolean
  onOpenChange?: (open: boolean) => void
  /** Called once it has gone from the page. */
  onClosed?: () => void
  wide?: boolean
  /** Where the focus goes on closing; with true, or without it, back to what opened the dialog. */
  finalFocus?: () => HTMLElement | boolean
  /** Made anew at each opening: nothing typed survives a close. */
  children: ReactNode | ((close: () => void) => ReactNode)
}

/** What the dialog of one kind of item leaves to whoever opens it. */
export interface ItemDialogProps extends Omit<CatalogueDialogProps, 'title' | 'children'> {
  /** For a picker, which then speaks for itself: told which item was created, or null. */
  onCreated?: (id: number | null) => void
}

export function CatalogueDialog({
  title,
  description,
  icon,
  tone = 'info',
  trigger,
  open: given,
  onOpenChange,
  onClosed,
  wide = false,
  finalFocus,
  children,
}: CatalogueDialogProps) {
  const { t } = useTranslation()
  const [own, setOwn] = useState(false)
  const open = given ?? own
  const opening = useOpening(open)
  const change = (next: boolean) => {
    setOwn(next)
    onOpenChange?.(next)
  }
  return (
    <Dialog
      open={open}
      onOpenChange={change}
      onOpenChangeComplete={(isOpen) => !isOpen && onClosed?.()}
    >
      {trigger && <DialogTrigger asChild>{trigger}</DialogTrigger>}
      <DialogContent
        closeLabel={t('actions.close')}
        className={wide ? 'sm:max-w-160' : undefined}
        finalFocus={() => {
          const place = finalFocus?.() ?? true
          return place === true ? opening.wayBack() : place
        }}
      >
        <div className="flex gap-3">
          {icon && <DialogIcon tone={tone}>{icon}</DialogIcon>}
          <DialogHeader className="min-w-0 flex-1">
            <DialogTitle>{title}</DialogTitle>
            {description && <DialogDescription>{description}</DialogDescription>}
          </DialogHeader>
        </div>
        <Fragment key={opening.number}>
          {typeof children === 'function' ? children(() => change(false)) : children}
        </Fragment>
      </DialogContent>
    </Dialog>
  )
}

/** Tells the openings apart, as a dialog may be opened again while it still fades away. */
function useOpening(open: boolean) {
  const [opening, setOpening] = useState({ open: false, number: 0, wayBack: (): WayBack => true })
  if (open !== opening.open) {
    setOpening(
      open
        ? { open, number: opening.number + 1, wayBack: wayBackFromHere() }
        : { ...opening, open },
    )
  }
  return opening
}

type WayBack = HTMLElement | boolean

/** Back to what has the focus now or, when a save has taken it off the page, to what it stood in. */
function wayBackFromHere(): () => WayBack {
  const opener = document.activeElement
  const around = opener?.parentElement?.closest<HTMLElement>('[tabindex="-1"]')
  return () => {
    if (!(opener instanceof HTMLElement) || opener === document.body) return true
    if (opener.isConnected) return opener
    around?.focus()
    return false
  }
}

/** Opens the dialog of a new item. */
export const AddButton = ({ children, ...props }: ButtonProps) => (
  <Button type="button" {...props}>
    <Plus />
    {children}
  </Button>
)

export interface FormButtonsProps {
  /** At the other end of the foot. */
  note?: ReactNode
  closeLabel?: ReactNode
  /** The button that sends, and any other before it. */
  children?: ReactNode
}

/** The foot of a form in a dialog. */
export function FormButtons({ note, closeLabel, children }: FormButtonsProps) {
  const { t } = useTranslation(['common', 'shell'])
  return (
    <DialogFooter>
      {note && <p className="me-auto text-sm text-ink-2">{note}</p>}
      <DialogClose asChild>
        <Button type="button" variant="ghost">
          {closeLabel ?? t('actions.cancel')}
          <Kbd aria-hidden>{t('shell:keys.escape')}</Kbd>
        </Button>
      </DialogClose>
      {children}
    </DialogFooter>
  )
}
