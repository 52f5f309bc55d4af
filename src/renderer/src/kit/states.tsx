/*
 * Shows the small marks of state: pills, dots, badges, avatars, brand marks, step bars and the two
 * kinds of view links. One map gives the pills and dots both their tones and their texts. The view
 * links hold no state of their own: the query in the address says which one is current, so both
 * navigations move together.
 */
import { Check } from 'lucide-react'
import { useLocation } from 'react-router'

import { Avatar } from '../components/avatar.tsx'
import { AppMark, BrandMark } from '../components/marks.tsx'
import { StatusDot, StatusPill } from '../components/status.tsx'
import { StepBars } from '../components/step-bars.tsx'
import { Badge } from '../components/ui/badge.tsx'
import { SegmentedNav, TabsNav } from '../components/view-links.tsx'
import { useWords } from './words.ts'

/**
 * `as const` keeps each entry a literal, so that it can be passed as a badge's `variant`; a plain
 * `string[]` would lose that. The `ok` badge alone also gets an icon.
 */
const BADGES = [
  'default',
  'secondary',
  'destructive',
  'outline',
  'ok',
  'warn',
  'attn',
  'mute',
  'ghost',
  'link',
] as const

export function States() {
  const words = useWords()
  // Under the hash router this is the query inside the hash: `#/?by=cheque` gives `?by=cheque`,
  // and `#/` gives the empty string, which marks the first link of both navigations as current.
  const view = useLocation().search
  const pills = {
    ok: words.paid,
    warn: words.soon,
    bad: words.late,
    mute: words.closed,
    info: words.running,
    attn: words.fresh,
  }
  // `Object.keys` is typed as `string[]`, hence the cast. The keys come in the order written
  // above, so pills and dots line up in the same sequence.
  const tones = Object.keys(pills) as (keyof typeof pills)[]
  const steps = [words.pick, words.check, words.receipt]
  // The samples cover edge cases: step bars with three steps and with a long fourth one, links
  // with and without `replace`, and tabs that count 18, count 0 or have no count, so that zero can
  // be told from absent.
  return (
    <div className="grid items-start gap-x-12 gap-y-4 *:min-w-0 lg:grid-cols-2">
      <div className="flex flex-wrap items-center gap-2">
        {tones.map((tone) => (
          <StatusPill key={tone} tone={tone}>
            {pills[tone]}
          </StatusPill>
        ))}
        <StatusPill tone="ok" plain>
          {words.paid}
        </StatusPill>
      </div>
      <div className="flex flex-wrap items-center gap-4">
        {tones.map((tone) => (
          <span key={tone} className="flex items-center gap-2">
            <StatusDot tone={tone} />
            {pills[tone]}
          </span>
        ))}
      </div>
      <div className="flex flex-wrap items-center gap-2">
        {BADGES.map((variant) => (
          <Badge key={variant} variant={variant}>
            {variant === 'ok' && <Check />}
            {words.calendar}
          </Badge>
        ))}
        <Badge asChild>
          <a href="#badge">{words.open}</a>
        </Badge>
      </div>
      <div className="flex flex-wrap items-center gap-3">
        <Avatar name={words.family} size="sm" />
        <Avatar name={words.family} tone="warm" />
        <Avatar name={words.otherName} tone="gray" size="lg" />
        <AppMark />
        <AppMark className="size-13" />
        <BrandMark name="Centre Amandier" />
        <BrandMark name="CentreAmandier" />
      </div>
      <StepBars label={words.steps} steps={steps} current={1} />
      <StepBars label={words.steps} steps={[...steps, words.long]} current={4} />
      <div>
        <SegmentedNav
          label={words.cash}
          links={[
            { to: '/', label: words.cash, current: view === '', replace: true },
            {
              to: '/?by=cheque',
              label: words.cheque,
              current: view === '?by=cheque',
              replace: true,
            },
            { to: '/?by=transfer', label: words.transfer, current: view === '?by=transfer' },
          ]}
        />
      </div>
      <TabsNav
        label={words.offers}
        links={[
          { to: '/', label: words.offers, current: view === '', count: 18 },
          { to: '/?by=cheque', label: words.groups, current: view === '?by=cheque', count: 0 },
          { to: '/?by=transfer', label: words.receipt, current: view === '?by=transfer' },
        ]}
      />
    </div>
  )
}
