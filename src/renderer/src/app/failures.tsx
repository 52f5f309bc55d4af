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
          dropReadings(client, { but: ['app.status'] })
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

function Failure({ error, onRetry, children }: FailureProps & { children?: React.ReactNode }) {
  const { t } = useTranslation()
  const textOf = useErrorText()
  return (
    <div className="bg-surface shadow-card flex flex-col items-center gap-3 rounded-xl p-8 text-center">
      <span
        aria-hidden
        className="bg-bad-fill text-bad grid size-11 place-items-center rounded-xl [&>svg]:size-5"
      >
        <TriangleAlert />
      </span>
      {children}
      <p role="alert" className="paragraph text-ink-2 max-w-90 text-balance">
        {textOf(error)}
      </p>
      <Button type="button" className="mt-2" onClick={onRetry}>
        {t('actions.retry')}
      </Button>
    </div>
  )
}
