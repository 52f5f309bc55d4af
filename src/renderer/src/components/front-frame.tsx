import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import { LanguageSwitch } from './language-switch.tsx'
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
      <div className="relative flex flex-1 max-md:flex-col">
        {panel && (
          <div className="sticky top-6 mb-6 flex min-h-[calc(100dvh-92px)] w-74 shrink-0 self-start ps-6 max-md:static max-md:min-h-0 max-md:w-full max-md:pe-6">
            {panel}
          </div>
        )}
        <main
          tabIndex={-1}
          className="flex min-w-0 flex-1 flex-col items-center justify-center px-6 pt-2 pb-17"
        >
          <div
            className={`flex w-full flex-col gap-6 *:animate-rise *:nth-2:[animation-delay:40ms] *:nth-3:[animation-delay:80ms] *:nth-[n+4]:[animation-delay:120ms] ${className}`}
          >
            {children}
          </div>
        </main>
      </div>
    </div>
  )
}

export interface FrontHeadProps {
  /** A line above the title. */
  eyebrow?: ReactNode
  /** A heading, at the level that the screen needs. */
  title: ReactNode
  lead?: ReactNode
}

export const FrontHead = ({ eyebrow, title, lead }: FrontHeadProps) => (
  <div className="flex flex-col gap-1">
    {eyebrow && <div className="text-sm text-ink-2">{eyebrow}</div>}
    <div className="text-4xl">{title}</div>
    {lead && <p className="paragraph text-ink-2">{lead}</p>}
  </div>
)

export interface FrontCardProps {
  /** Bands that end the card. */
  footer?: ReactNode
  className?: string
  children: ReactNode
}

export const FrontCard = ({ footer, className = '', children }: FrontCardProps) => (
  <div className="overflow-clip rounded-2xl bg-surface shadow-pop">
    <div className={`flex flex-col gap-4 p-6 ${className}`}>{children}</div>
    {footer}
  </div>
)

export interface CardBandProps {
  icon: ReactNode
  className?: string
  children: ReactNode
}

/** A line of the card's foot, with its icon first. */
export const CardBand = ({ icon, className = 'bg-sunken', children }: CardBandProps) => (
  <div
    className={`flex items-start gap-2.5 border-t border-line px-6 py-3 text-sm text-ink-2 [&>svg]:mt-px [&>svg]:shrink-0 ${className}`}
  >
    {icon}
    <div className="paragraph">{children}</div>
  </div>
)
