import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import { LanguageSwitch } from '../i18n/language-switch.tsx'
import { AppMark } from './marks.tsx'

export interface FrontFrameProps {
  /** A line under the program's name. */
  sub?: ReactNode
  /** Stands at the start side, from below the bar down. */
  panel?: ReactNode
  /** Lies behind everything else. */
  backdrop?: ReactNode
  /** Gives the column another width. */
  className?: string
  children: ReactNode
}

/** Every screen that stands before the pages. The language can be changed on all of them. */
export function FrontFrame({
  sub,
  panel,
  backdrop,
  className = 'max-w-140',
  children,
}: FrontFrameProps) {
  const { t } = useTranslation()
  return (
    <div className="relative flex min-h-dvh flex-col">
      {backdrop}
      <header className="relative flex h-17 shrink-0 items-center justify-between gap-4 px-6">
        <div className="flex items-center gap-3">
          <AppMark />
          <div>
            <div className="text-lg">{t('appName')}</div>
            {sub && <div className="text-xs text-ink-2">{sub}</div>}
          </div>
        </div>
        <LanguageSwitch />
      </header>
      <div className="relative flex flex-1">
        {panel && <div className="w-72 shrink-0 px-6 pb-6">{panel}</div>}
        <main className="flex min-w-0 flex-1 flex-col items-center justify-center px-6 pt-2 pb-17">
          <div className={`flex w-full animate-rise flex-col gap-6 ${className}`}>{children}</div>
        </main>
      </div>
    </div>
  )
}

export interface FrontPageProps {
  title?: ReactNode
  wide?: boolean
  children: ReactNode
}

export const FrontPage = ({ title, wide = false, children }: FrontPageProps) => (
  <FrontFrame className={wide ? 'max-w-180' : 'max-w-100'}>
    {title && <h1 className="text-4xl">{title}</h1>}
    {children}
  </FrontFrame>
)
