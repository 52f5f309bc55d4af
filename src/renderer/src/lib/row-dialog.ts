import { useState } from 'react'

/**
 * The dialog that a row has opened, and for which item. It is held above the rows, because archiving
 * an item may take its row away.
 */
export function useRowDialog<What>() {
  const [what, setWhat] = useState<What | null>(null)
  const [open, setOpen] = useState(false)
  return {
    what,
    show: (next: What) => {
      setWhat(next)
      setOpen(true)
    },
    opening: { open, onOpenChange: setOpen },
  }
}
