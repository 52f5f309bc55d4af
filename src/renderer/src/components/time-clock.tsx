/*
 * Lets a person pick a time of day on a drawn clock face in two steps. `step` decides whether the
 * hours or the five-minute marks are shown, and the values derived from it let one list, one key
 * handler and one `choose` serve both. Choosing an hour moves on to the minutes; choosing a minute
 * hands the finished time to `onChoose`. The arrow keys change the value without ending the step.
 */
import { type KeyboardEvent, useId, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'

/**
 * In pixels, as are the two radii. It must agree with `size-54` on the face, or the hand, drawn in
 * the svg's units, would miss the buttons, which are moved by pixels.
 */
const SIZE = 216
const OUTER = 86
const INNER = 56
const HOURS = Array.from({ length: 24 }, (_, hour) => hour)
const MINUTES = Array.from({ length: 12 }, (_, at) => at * 5)

export interface TimeClockProps {
  /** Minutes since midnight. */
  from: number
  onChoose: (time: string) => void
}

/** A clock face: the hour, then the minutes. It runs left to right in every language. */
export function TimeClock({ from, onChoose }: TimeClockProps) {
  const { t } = useTranslation()
  const captionId = useId()
  const [step, setStep] = useState<'hour' | 'minutes'>('hour')
  // `from` counts only when the clock is mounted; a later one isn't taken up. 870 gives hour 14
  // and minute 30.
  const [hour, setHour] = useState(Math.floor(from / 60) % 24)
  const [minute, setMinute] = useState(from % 60)

  const onHours = step === 'hour'
  const options = onHours ? HOURS : MINUTES
  const chosen = onHours ? hour : minute
  // The option that holds the tab stop and from which the arrow keys count. A minute between two
  // marks borrows the nearest: 52 gives 50, and 58 rounds to 60, which wraps to 0. `chosen` keeps
  // the exact minute, so no mark is shown as selected then.
  const active = onHours ? hour : (Math.round(minute / 5) * 5) % 60
  const setValue = onHours ? setHour : setMinute

  // The focus follows a key or a choice; opening the clock and going back a step leave it alone.
  const activeOption = useRef<HTMLButtonElement>(null)
  const focusMoves = useRef(false)
  // Has no dependency list, so it runs after every render, when the ref already points at the
  // newly active button. Clearing the flag keeps a later render from taking the focus again.
  useLayoutEffect(() => {
    if (focusMoves.current) activeOption.current?.focus()
    focusMoves.current = false
  })

  const choose = (value: number) => {
    setValue(value)
    // The minute comes from `value`, because the state just set is seen only in the next render;
    // the hour was settled in the step before.
    if (!onHours) return onChoose(`${twoDigits(hour)}:${twoDigits(value)}`)
    focusMoves.current = true
    setStep('minutes')
  }

  const onKeyDown = (event: KeyboardEvent) => {
    const at = options.indexOf(active)
    // Positions in `options`, which may run one past either end. From the last hour, 24 % 24 wraps
    // to 0; from the first, -1 stays -1, which `at` counts from the end. Other keys give undefined
    // and keep their usual effect.
    const next = {
      ArrowRight: at + 1,
      ArrowDown: at + 1,
      ArrowLeft: at - 1,
      ArrowUp: at - 1,
      Home: 0,
      End: -1,
    }[event.key]
    if (next === undefined) return
    event.preventDefault()
    focusMoves.current = true
    setValue(options.at(next % options.length)!)
  }

  // Follows the exact minute, not the nearest mark: 52 is 10.4 twelfths, so the hand points
  // between 50 and 55.
  const hand = onHours ? placeOf(hour, ringOf(hour)) : placeOf(minute / 5, OUTER)
  return (
    <div dir="ltr" className="flex flex-col items-center gap-2">
      <div className="flex items-center gap-0.5 text-4xl tabular-nums">
        <StepButton
          label={t('timeField.hour')}
          value={hour}
          pressed={onHours}
          onClick={() => setStep('hour')}
        />
        :
        <StepButton
          label={t('timeField.minutes')}
          value={minute}
          pressed={!onHours}
          onClick={() => setStep('minutes')}
        />
      </div>
      <p id={captionId} className="text-sm text-ink-2">
        {t(`timeField.${step}`)}
      </p>
      <div
        role="listbox"
        tabIndex={-1}
        aria-labelledby={captionId}
        className="relative size-54 rounded-full bg-canvas"
        onKeyDown={onKeyDown}
      >
        <svg
          aria-hidden
          viewBox={`${-SIZE / 2} ${-SIZE / 2} ${SIZE} ${SIZE}`}
          className="absolute inset-0 text-primary"
        >
          <line x2={hand.x} y2={hand.y} stroke="currentColor" strokeWidth="2" />
          <circle r="3" fill="currentColor" />
        </svg>
        {options.map((value) => {
          const { x, y } = onHours ? placeOf(value, ringOf(value)) : placeOf(value / 5, OUTER)
          const inner = onHours && ringOf(value) === INNER
          return (
            <button
              key={`${step} ${value}`}
              ref={value === active ? activeOption : undefined}
              type="button"
              role="option"
              aria-selected={value === chosen}
              tabIndex={value === active ? 0 : -1}
              className={`absolute inset-0 m-auto rounded-full tabular-nums hover:bg-press aria-selected:bg-primary aria-selected:font-semibold aria-selected:text-white ${inner ? 'size-7 text-xs text-ink-2' : 'size-8'}`}
              style={{ translate: `${Math.round(x)}px ${Math.round(y)}px` }}
              onClick={() => choose(value)}
            >
              {onHours && value > 0 ? value : twoDigits(value)}
            </button>
          )
        })}
      </div>
    </div>
  )
}

interface StepButtonProps {
  label: string
  value: number
  pressed: boolean
  onClick: () => void
}

const StepButton = ({ label, value, pressed, onClick }: StepButtonProps) => (
  <button
    type="button"
    aria-label={`${label} ${twoDigits(value)}`}
    aria-pressed={pressed}
    className="rounded-md px-1.5 text-ink-3 hover:bg-canvas aria-pressed:bg-chosen aria-pressed:text-link"
    onClick={onClick}
  >
    {twoDigits(value)}
  </button>
)

/** 1 to 12 stand outside, 13 to 23 and 00 inside. */
const ringOf = (hour: number) => (hour >= 1 && hour <= 12 ? OUTER : INNER)

/** So many twelfths of a turn from the top, from the centre of the face. */
const placeOf = (twelfths: number, radius: number) => {
  // The y is negated below because it grows downwards on the screen. 3 is a quarter turn, straight
  // to the right; 15 is a whole turn more, so it lies in line with 3 on the smaller ring.
  const angle = (twelfths * Math.PI) / 6
  return { x: radius * Math.sin(angle), y: -radius * Math.cos(angle) }
}

const twoDigits = (value: number) => String(value).padStart(2, '0')
