import type { ReactNode } from 'react'
import { Link } from 'react-router'

import { Loading } from '../../components/notes.tsx'
import { Section, type SectionProps } from '../../components/section.tsx'
import { Button } from '../../components/ui/button.tsx'
import { useErrorText } from '../../lib/use-error-text.ts'

export interface HomeCardProps extends Pick<SectionProps, 'title' | 'description'> {
  /** The page that the card sums up. */
  to: string
  link: string
  /** Names the link where its own word is not enough. */
  linkLabel?: string
  /** Stands before the link. */
  state?: ReactNode
  /** The page says a failure aloud; here it is only mentioned. */
  error?: unknown
  /** Missing while it is being read. */
  children: ReactNode
}

export function HomeCard({ to, link, linkLabel, state, error, children, ...head }: HomeCardProps) {
  const textOf = useErrorText()
  return (
    <Section
      flush
      {...head}
      actions={
        <>
          {state}
          <Button asChild variant="link" size="sm" className="-me-2.5">
            <Link to={to} aria-label={linkLabel}>
              {link}
            </Link>
          </Button>
        </>
      }
    >
      {error ? <p className="px-4 py-3 text-xs text-ink-3">{textOf(error)}</p> : null}
      {children ||
        (!error && (
          <div className="p-4">
            <Loading />
          </div>
        ))}
    </Section>
  )
}
