/*
 * Gives the cards of the health page one shared look: a titled section with an icon, an optional
 * status pill, a body and an optional footer. Facts go into the body as a description list, each a
 * label with its value, and technical strings get a monospaced line. Nothing here keeps state, so
 * what appears follows from the props.
 */
import type { ReactNode } from 'react'

import { KindMark } from '../../components/kind-mark.tsx'
import { Section } from '../../components/section.tsx'
import { StatusPill } from '../../components/status.tsx'
import type { Tone } from '../../components/tone.ts'

export interface HealthCardProps {
  title: string
  icon: ReactNode
  /** Of the icon. */
  tone?: Tone
  pill?: { tone: Tone; text: ReactNode } | undefined
  /** A line of text, then an action. */
  foot?: ReactNode
  children: ReactNode
}

/**
 * The tone colours the icon only; the pill brings its own, so a muted icon can stand beside a bad
 * pill. In the footer the first child takes the free width, which is why the text must come before
 * the button.
 */
export const HealthCard = ({
  title,
  icon,
  tone = 'mute',
  pill,
  foot,
  children,
}: HealthCardProps) => (
  <Section
    heading="h3"
    title={
      <span className="flex items-center gap-2.5">
        <KindMark tone={tone}>{icon}</KindMark>
        {title}
      </span>
    }
    actions={pill && <StatusPill tone={pill.tone}>{pill.text}</StatusPill>}
    footer={
      foot && (
        <div className="flex flex-wrap items-center justify-end gap-x-3 gap-y-2 py-0.5 text-sm text-ink-2 *:first:flex-1 *:first:basis-50">
          {foot}
        </div>
      )
    }
    bodyClassName="flex flex-col gap-3"
  >
    {children}
  </Section>
)

export const HealthFacts = ({ children }: { children: ReactNode }) => (
  <dl className="flex flex-col gap-3">{children}</dl>
)

export const HealthFact = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <div className="min-w-0">
    <dt className="text-sm text-ink-2">{label}</dt>
    <dd>{children}</dd>
  </div>
)

export interface TechProps {
  /** Its own text decides its direction. */
  mixed?: boolean
  /**
   * A class given here replaces the default text colour instead of adding to it.
   */
  className?: string
  children: ReactNode
}

/** A path, a hash, an identifier: on a line of its own. */
export const Tech = ({ mixed = false, className = 'text-ink-3', children }: TechProps) => (
  <span className={`block font-mono text-xs wrap-anywhere ${className}`}>
    <bdi dir={mixed ? 'auto' : 'ltr'}>{children}</bdi>
  </span>
)
