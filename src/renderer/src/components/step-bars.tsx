/**
 * Draws a row of equally wide bars, one for each step, with the step's name beneath.
 */
export interface StepBarsProps {
  /** Names the list for screen readers. */
  label: string
  /**
   * The names are the React keys too, so no two may be the same.
   */
  steps: readonly string[]
  /** From 0; the number of steps when all are done. */
  current: number
  className?: string
}

/**
 * With three steps and `current` at 1, the first two bars are filled and the second is marked as
 * current; at 3, all are filled and none is marked.
 */
export const StepBars = ({ label, steps, current, className = '' }: StepBarsProps) => (
  <ol aria-label={label} className={`flex gap-2 ${className}`}>
    {steps.map((step, at) => (
      <li
        key={step}
        aria-current={at === current ? 'step' : undefined}
        className="flex min-w-0 flex-1 basis-0 flex-col gap-1.5 text-sm text-ink-2 aria-[current=step]:font-semibold aria-[current=step]:text-ink"
      >
        <span className="h-1 rounded-full bg-press">
          {at <= current && (
            <span
              className={`block size-full rounded-full bg-primary ${at === current ? 'animate-grow' : ''}`}
            />
          )}
        </span>
        <span className="cut">{step}</span>
      </li>
    ))}
  </ol>
)
