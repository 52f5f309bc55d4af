/*
 * Shows a failure at the size of what broke: the whole window, the page area, or one line on a
 * print page. The first two share `Failure`, which draws the message and the retry button, while
 * the caller decides what a retry does. The route boundaries show one fixed error in place of what
 * was thrown. Their retry drops cached readings before it navigates, so the new drawing doesn't
 * start from the data that was there when it failed.
 */
import { useQueryClient } from '@tanstack/react-query'
import { TriangleAlert } from 'lucide-react'
import { useTranslation } from 'react-i18next'
import { useLocation, useNavigate } from 'react-router'

import { FrontFrame } from '../components/front-frame.tsx'
import { PageHeader } from '../components/page-header.tsx'
import { Button } from '../components/ui/button.tsx'
import { AppError } from '../lib/call.ts'
import { dropReadings } from '../lib/readings.ts'
import { useErrorText } from '../lib/use-error-text.ts'

/**
 * One shared value is enough, as it holds nothing about the particular failure.
 */
const UNDRAWABLE = new AppError('internal')

export interface FailureProps {
  error: unknown
  onRetry: () => void
}

/** Takes the whole window while the program can't go on. */
export function FailureScreen({ error, onRetry }: FailureProps) {
  const { t } = useTranslation()
  return (
    <FrontFrame className="max-w-110">
      <Failure error={error} onRetry={onRetry}>
        <h1 className="text-xl">{t('states.error')}</h1>
      </Failure>
    </FrontFrame>
  )
}

/** Takes the place of a page that can't be drawn; the shell around it stays. */
export function PageFailure() {
  const { t } = useTranslation()
  const client = useQueryClient()
  const navigate = useNavigate()
  const address = useLocation()
  return (
    <>
      <PageHeader title={t('states.error')} />
      <Failure
        error={UNDRAWABLE}
        onRetry={() => {
          // `app.status` is kept because `Root` replaces the shell with the starting screen while
          // that reading is pending.
          dropReadings(client, { but: ['app.status'] })
          // Going to the same address still gives the router a new location, which clears the
          // boundary; `replace` keeps a second entry out of the history.
          void navigate(address, { replace: true })
        }}
      />
    </>
  )
}

/** For the gate or the shell itself. */
export function WindowFailure() {
  const client = useQueryClient()
  const navigate = useNavigate()
  return (
    <FailureScreen
      error={UNDRAWABLE}
      onRetry={() => {
        // Here the status goes too, and the way leads to the start page, since what failed may be
        // the gate that depends on that reading.
        dropReadings(client)
        void navigate('/', { replace: true })
      }}
    />
  )
}

/** Nobody sees a print page: the host gives its job up by itself. */
export function PrintFailure() {
  const textOf = useErrorText()
  return <p role="alert">{textOf(UNDRAWABLE)}</p>
}

/**
 * `children` is the place for a heading; `PageFailure` passes none because its `PageHeader`
 * already has the title. The button takes the focus, so Enter retries at once.
 */
function Failure({ error, onRetry, children }: FailureProps & { children?: React.ReactNode }) {
  const { t } = useTranslation()
  const textOf = useErrorText()
  return (
    <div className="flex flex-col items-center gap-3 rounded-xl bg-surface p-8 text-center shadow-card">
      <span
        aria-hidden
        className="grid size-11 place-items-center rounded-xl bg-bad-fill text-bad [&>svg]:size-5"
      >
        <TriangleAlert />
      </span>
      {children}
      <p role="alert" className="max-w-90 paragraph text-balance text-ink-2">
        {textOf(error)}
      </p>
      <Button type="button" className="mt-2" autoFocus onClick={onRetry}>
        {t('actions.retry')}
      </Button>
    </div>
  )
}
