import { Ltr } from '../../i18n/isolated.tsx'

/** How many of them there are, beside their heading. */
export const Count = ({ value }: { value: number }) => (
  <Ltr className="rounded-full bg-press px-1.5 text-xs font-semibold text-ink-2 tabular-nums">
    {value}
  </Ltr>
)
