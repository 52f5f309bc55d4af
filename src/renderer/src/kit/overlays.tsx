/*
 * Shows what opens above the page: a dialog, a menu, a popover and toasts. The menu, popover and
 * toasts are plain samples, while the dialog holds a form that makes a real `useWrite` request.
 * That write drives the dialog: its pending flag and its error go into the form, and its callback
 * closes the dialog and raises a counter that stays on the page.
 */
import { ArrowLeftRight, CalendarX2, Ellipsis, X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../components/action-button.tsx'
import { ErrorNote } from '../components/notes.tsx'
import { TextField } from '../components/text-field.tsx'
import { CheckboxField } from '../components/tick-fields.tsx'
import { Button } from '../components/ui/button.tsx'
import {
  Dialog,
  DialogClose,
  DialogContent,
  DialogDescription,
  DialogFooter,
  DialogHeader,
  DialogTitle,
  DialogTrigger,
} from '../components/ui/dialog.tsx'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuGroup,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '../components/ui/dropdown-menu.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '../components/ui/popover.tsx'
import { submitOnEnter } from '../lib/submit-on-enter.ts'
import { toast } from '../lib/toast.ts'
import { useWrite } from '../lib/write.ts'
import { useWords } from './words.ts'

/**
 * The menu shows its items in several looks: with an icon, inset without one, disabled, and
 * destructive after a separator. Its trigger holds nothing but an icon, so `aria-label` is what
 * gives it a name.
 */
export function Overlays() {
  const words = useWords()
  return (
    <div className="flex flex-wrap items-center gap-3">
      <ExpenseDialog />
      <DropdownMenu>
        <DropdownMenuTrigger asChild>
          <Button type="button" variant="outline" size="icon" aria-label={words.menu}>
            <Ellipsis />
          </Button>
        </DropdownMenuTrigger>
        <DropdownMenuContent>
          <DropdownMenuGroup>
            <DropdownMenuLabel>{words.subject}</DropdownMenuLabel>
            <DropdownMenuItem>
              <ArrowLeftRight />
              {words.changeGroup}
            </DropdownMenuItem>
            <DropdownMenuItem inset>{words.reminder}</DropdownMenuItem>
            <DropdownMenuItem disabled>
              <CalendarX2 />
              {words.endEnrolment}
            </DropdownMenuItem>
          </DropdownMenuGroup>
          <DropdownMenuSeparator />
          <DropdownMenuItem variant="destructive">
            <X />
            {words.cancelEnrolment}
          </DropdownMenuItem>
        </DropdownMenuContent>
      </DropdownMenu>
      <Popover>
        <PopoverTrigger asChild>
          <Button type="button" variant="secondary">
            {words.since}
          </Button>
        </PopoverTrigger>
        <PopoverContent aria-label={words.since}>{words.emptyBody}</PopoverContent>
      </Popover>
      <Button
        type="button"
        variant="ghost"
        onClick={() => {
          // One click raises a success and an error together, so both kinds can be seen side by
          // side, each with a title and a second text.
          toast('success', words.copied, words.family)
          toast('error', words.nothingCopied, words.owesNothing)
        }}
      >
        {words.reminder}
      </Button>
    </div>
  )
}

/** A write from a form in a dialog, as every screen makes them. */
function ExpenseDialog() {
  // The close, cancel and save labels come from the app's own translations; the other texts come
  // from the kit's `words`.
  const { t } = useTranslation()
  const words = useWords()
  const [open, setOpen] = useState(false)
  const [count, setCount] = useState(0)
  // The second argument turns what `run` is given into the request's input: `run(35_000)` asks
  // `cash.expense` with `{ expenseKindId: 1, amountC: 35_000 }`.
  const expense = useWrite(
    'cash.expense',
    (amountC: number) => ({ expenseKindId: 1, amountC }),
    () => {
      setCount(count + 1)
      // The save button is not a `DialogClose`, so a finished write has to shut the dialog through
      // the state that controls it.
      setOpen(false)
    },
  )
  // The pending flag goes both to `keepOpen` and to the save button, so dialog and button follow
  // the same request. The counter stands outside the dialog and can still be read, and announced
  // as a status, once the dialog has closed.
  return (
    <>
      <Dialog open={open} onOpenChange={setOpen} keepOpen={expense.pending}>
        <DialogTrigger asChild>
          <Button type="button">{words.expense}</Button>
        </DialogTrigger>
        <DialogContent closeLabel={t('actions.close')}>
          <DialogHeader>
            <DialogTitle>{words.expense}</DialogTitle>
            <DialogDescription>{words.expenseBody}</DialogDescription>
          </DialogHeader>
          <form
            onKeyDown={submitOnEnter}
            onSubmit={(event) => {
              // Without this the browser would submit the form itself and reload the page, losing
              // the counter and the request's state.
              event.preventDefault()
              // The amount is fixed: 35 000 centimes are the 350,00 that the field starts with,
              // and typing another amount does not change what is sent. The promise is not
              // awaited, because the outcome is read from `expense` and its callback.
              void expense.run(35_000)
            }}
          >
            <TextField label={words.amount} ltr defaultValue="350,00" />
            <CheckboxField label={words.paper} />
            <ErrorNote error={expense.error} />
            <DialogFooter>
              <DialogClose asChild>
                <Button type="button" variant="outline">
                  {t('actions.cancel')}
                </Button>
              </DialogClose>
              <ActionButton type="submit" pending={expense.pending}>
                {t('actions.save')}
              </ActionButton>
            </DialogFooter>
          </form>
        </DialogContent>
      </Dialog>
      <span role="status">
        {words.sent} {count}
      </span>
    </>
  )
}
