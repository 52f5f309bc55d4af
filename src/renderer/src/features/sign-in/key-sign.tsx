import { KeyRound } from 'lucide-react'

/** Stands beside everything about the recovery code. */
export const KeySign = () => (
  <span
    aria-hidden
    className="grid size-11 shrink-0 place-items-center rounded-xl bg-info-fill text-info [&>svg]:size-5"
  >
    <KeyRound />
  </span>
)
