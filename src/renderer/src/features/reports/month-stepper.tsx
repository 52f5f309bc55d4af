/*
 * Lets the user pick a month from a select or step to its neighbour with the arrows on either
 * side. The component holds no state: both ways end in onChange, and the caller hands the new
 * month back as value. The list is put in order here, so the caller may pass months unsorted or
 * with repeats.
 */
import { ChevronDown, ChevronLeft, ChevronRight } from 'lucide-react'
import type { ReactNode } from 'react'

import { Button } from '../../components/ui/button.tsx'
import { formatMonth } from '../../i18n/formats.ts'
import { useLanguage } from '../../i18n/use-language.ts'

export interface MonthStepperProps {
  /** Names the list for screen readers. */
  label: string
  previousLabel: string
  nextLabel: string
  /**
   * Expected as year and month, such as 2027-03, since they are sorted as plain text.
   */
  months: readonly string[]
  value: string
  onChange: (month: string) => void
  /** Drawn as a field; otherwise it is the page's large title. */
  compact?: boolean
}

/** A month out of a list, or the one before or after it. */
export function MonthStepper({
  label,
  previousLabel,
  nextLabel,
  months,
  value,
  onChange,
  compact = false,
}: MonthStepperProps) {
  const { language } = useLanguage()
  // Without repeats and newest first: 2026-12, 2027-02, 2027-01, 2027-02 becomes 2027-02, 2027-01,
  // 2026-12. An earlier month therefore has a higher index.
  const offered = [...new Set(months)].toSorted().toReversed()
  // For 2027-01 in that list the index is 1, so the previous month is at 2 and the next at 0. A
  // value outside the list gives -1, and at + 1 would then wrongly point to the newest month;
  // hence the check on the previous button. The next button needs none, as a negative index reads
  // undefined.
  const at = offered.indexOf(value)
  const step = { onChange, size: compact ? ('icon' as const) : ('icon-sm' as const) }
  return (
    <div className="flex items-center gap-1">
      <Step {...step} label={previousLabel} to={at < 0 ? undefined : offered[at + 1]}>
        <ChevronLeft className="turns" />
      </Step>
      <div className="relative">
        <select
          data-slot={compact ? 'input' : undefined}
          aria-label={label}
          className={`capitalize ${compact ? '' : 'cursor-pointer appearance-none rounded-md ps-1 pe-7 text-3xl'}`}
          value={value}
          onChange={(event) => onChange(event.target.value)}
        >
          {offered.map((month) => (
            <option key={month} value={month}>
              {formatMonth(month, language)}
            </option>
          ))}
        </select>
        <ChevronDown
          aria-hidden
          className={`pointer-events-none absolute inset-y-0 my-auto text-ink-2 ${compact ? 'end-3' : 'end-1.5'}`}
        />
      </div>
      <Step {...step} label={nextLabel} to={offered[at - 1]}>
        <ChevronRight className="turns" />
      </Step>
    </div>
  )
}

interface StepProps {
  label: string
  size: 'icon' | 'icon-sm'
  /** Missing at the end of the list, where the button keeps the focus all the same. */
  to: string | undefined
  onChange: (month: string) => void
  children: ReactNode
}

/**
 * The button is marked with aria-disabled and not disabled, so it still receives clicks; the check
 * in onClick is what makes them do nothing at the end of the list.
 */
const Step = ({ label, size, to, onChange, children }: StepProps) => (
  <Button
    type="button"
    variant="ghost"
    size={size}
    aria-label={label}
    title={label}
    aria-disabled={!to}
    onClick={() => to && onChange(to)}
  >
    {children}
  </Button>
)
