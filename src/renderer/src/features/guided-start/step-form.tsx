/*
 * Gives the steps of the guided start their common frame: heading, content, error, and the buttons
 * for back and next. A submit passes one gate, which ignores it while a write is pending or Next
 * is hidden, then calls the step's `onSubmit` and moves the focus to the first field marked as
 * invalid. With `plain` there is no form element, and Next calls the same gate by a click.
 * StepLoading takes the place of a step whose readings are pending or have failed.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { ArrowLeft, Info } from 'lucide-react'
import { type ReactNode, type RefObject, useEffect, useRef } from 'react'
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { FrontHead } from '../../components/front-frame.tsx'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import { submitOnEnter } from '../../lib/submit-on-enter.ts'
import { GUIDE_STEPS } from './guide-steps.ts'

export interface GuideStepFormProps {
  /**
   * Counted from 0; the heading shows it plus 1.
   */
  index: number
  title: ReactNode
  lead?: ReactNode
  /**
   * Called before it is known whether the values hold: checking them and moving on is up to the
   * step.
   */
  onSubmit: () => void
  onBack?: (() => void) | undefined
  pending?: boolean
  error?: unknown
  /**
   * Hides Next and also stops a submit by Enter, which needs no visible button.
   */
  hideNext?: boolean
  /** Buttons in the place of Next. */
  next?: ReactNode
  /** The step holds a form of its own, and is none itself. */
  plain?: boolean
  children: ReactNode
}

/** A step of the guided start: its head, what it asks, the way back and the way on. */
export function GuideStepForm({
  index,
  title,
  lead,
  onSubmit,
  onBack,
  pending = false,
  error,
  hideNext = false,
  next,
  plain = false,
  children,
}: GuideStepFormProps) {
  const { t } = useTranslation('setup')
  // Stays null for a plain step, so the focus moves below do nothing there.
  const form = useRef<HTMLFormElement>(null)
  // A refusal stands above Next, which may be far from the field where Enter was pressed.
  useEffect(() => {
    // A focused button keeps the focus, for instance when Next itself was clicked. From a field,
    // the focus goes to the submit button, which brings the refusal above it into view.
    if (!error || document.activeElement instanceof HTMLButtonElement) return
    form.current?.querySelector<HTMLElement>('[type="submit"]')?.focus()
  }, [error])
  const submit = () => {
    // Without this check, a second Enter during a write would call `onSubmit` again.
    if (pending || hideNext) return
    onSubmit()
    // Runs after each submit that got through. If no field is marked as invalid, or the form is
    // gone by then, nothing is focused.
    focusFirstWrong(form)
  }
  // Buttons given as `next` win over both kinds of Next. They aren't wired here: each has to
  // submit the form or bring its own `onClick`. The row of buttons disappears when it has neither
  // a way back nor a way on.
  const content = (
    <>
      <FrontHead
        eyebrow={<GuideStepOf index={index} />}
        title={<StepHeading level={2}>{title}</StepHeading>}
        lead={lead}
      />
      {children}
      <ErrorNote error={error} />
      <div className="flex flex-wrap items-center gap-3 empty:hidden">
        {onBack && <BackButton disabled={pending} onClick={onBack} />}
        {!hideNext && (
          <div className="ms-auto flex flex-wrap justify-end gap-3">
            {next ??
              (plain ? (
                <ActionButton size="lg" pending={pending} onClick={submit}>
                  {t('guide.next')}
                </ActionButton>
              ) : (
                <ActionButton type="submit" size="lg" aria-keyshortcuts="Enter" pending={pending}>
                  {t('guide.next')}
                  <EnterKey />
                </ActionButton>
              ))}
          </div>
        )}
      </div>
    </>
  )
  const look = 'flex flex-col gap-5'
  if (plain) return <div className={look}>{content}</div>
  return (
    <form
      ref={form}
      noValidate
      className={look}
      onKeyDown={submitOnEnter}
      onSubmit={(event) => {
        // The browser would otherwise send the form itself and load the page anew.
        event.preventDefault()
        submit()
      }}
    >
      {content}
    </form>
  )
}

/** Once the refusals are drawn. */
const focusFirstWrong = (form: RefObject<HTMLFormElement | null>) =>
  requestAnimationFrame(() =>
    form.current?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus(),
  )

/** "Étape 2 sur 9" */
function GuideStepOf({ index }: { index: number }) {
  const { t } = useTranslation('setup')
  return (
    <Sentence
      text={t('guide.of')}
      parts={{ n: <Ltr>{index + 1}</Ltr>, total: <Ltr>{GUIDE_STEPS.length}</Ltr> }}
    />
  )
}

/**
 * `type="button"` matters inside the form, where a plain button would submit the step instead of
 * leaving it.
 */
function BackButton({ disabled = false, onClick }: { disabled?: boolean; onClick: () => void }) {
  const { t } = useTranslation('setup')
  return (
    <Button type="button" variant="ghost" size="lg" disabled={disabled} onClick={onClick}>
      <ArrowLeft className="turns" />
      {t('guide.back')}
    </Button>
  )
}

export interface StepLoadingProps {
  /** What the step can't be drawn without. */
  readings: readonly Pick<UseQueryResult, 'isPending' | 'error' | 'refetch'>[]
  onBack?: (() => void) | undefined
}

/** In place of a step until what it shows has been read. */
export function StepLoading({ readings, onBack }: StepLoadingProps) {
  const { t } = useTranslation()
  // One pending reading is enough to show the loading sign, even if another has failed already.
  if (readings.some(({ isPending }) => isPending)) return <Loading />
  // Only the first error is shown, but a retry fetches every failed reading again. Those that
  // succeeded are left alone: with settings read and the catalogue failed, only the catalogue is
  // fetched.
  const failed = readings.filter(({ error }) => error)
  return (
    <div className="flex flex-col gap-5">
      <ErrorNote error={failed[0]?.error} />
      <div className="flex gap-3">
        {onBack && <BackButton onClick={onBack} />}
        <Button
          type="button"
          variant="outline"
          size="lg"
          autoFocus
          onClick={() => failed.forEach(({ refetch }) => void refetch())}
        >
          {t('actions.retry')}
        </Button>
      </div>
    </div>
  )
}

export const GuideCard = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-col gap-4 rounded-2xl bg-surface p-5 shadow-card">{children}</div>
)

export const InfoLine = ({ children }: { children: ReactNode }) => (
  <p className="flex items-start gap-2 text-sm text-ink-2">
    <Info aria-hidden className="mt-px shrink-0" />
    <span className="paragraph">{children}</span>
  </p>
)
