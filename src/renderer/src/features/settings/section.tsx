/*
 * Builds the shell that a form stands in within a settings group: the labelled section with its
 * error note, and the cards with the right heading level. Save state flows upwards from here: the
 * count of changes and its companions go to the group through its context, while the button
 * handlers travel in a ref. A section that needs the settings first shows a shell without save
 * state, and the form takes its place once they are read.
 */
import {
  type ComponentType,
  type ReactNode,
  use,
  useEffect,
  useId,
  useLayoutEffect,
  useRef,
} from 'react'

import type { Settings } from '../../../../shared/answers/core.ts'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { Section, type SectionProps } from '../../components/section.tsx'
import { useRead } from '../../lib/readings.ts'
import type { SectionId } from './address.ts'
import { GroupContext, type SaveButtons, type SaveReport } from './group.tsx'

export interface SectionHeading {
  id: SectionId
  title: string
  subtitle: string
}

export interface SettingsSectionProps extends SectionHeading {
  /** Nothing while there is nothing to save: its values are still being read. */
  save?: Omit<SaveReport, 'buttons'> & SaveButtons
  error?: unknown
  children: ReactNode
}

function useGroup() {
  const group = use(GroupContext)
  if (!group) throw new Error('A section stands in a group of the settings')
  return group
}

/** One form of a group, with writes of its own. */
export function SettingsSection({
  id,
  title,
  subtitle,
  save,
  error,
  children,
}: SettingsSectionProps) {
  const { titled, target } = useGroup()
  const element = useRef<HTMLElement>(null)
  const titleId = useId()
  useSaveReport(id, save)

  // Without a save the values are still being read, and scrolling then would aim at the loading
  // shell. As a plain boolean it fires the effect when it turns true, so later renders don't pull
  // the page back.
  const isAskedFor = target === id && save !== undefined
  useEffect(() => {
    if (isAskedFor) element.current?.scrollIntoView()
  }, [isAskedFor])

  return (
    <section
      ref={element}
      aria-labelledby={titled ? titleId : undefined}
      className="flex flex-col gap-4"
    >
      {titled && (
        <div>
          <h3 id={titleId} tabIndex={-1} className="text-lg">
            {title}
          </h3>
          <p className="text-sm paragraph text-ink-2">{subtitle}</p>
        </div>
      )}
      <ErrorNote error={error} />
      {children}
    </section>
  )
}

function useSaveReport(id: SectionId, save: SettingsSectionProps['save']) {
  const { report } = useGroup()
  const buttons = useRef<SaveButtons>(undefined)
  // Runs after every render, so the ref holds the newest handlers without a new report. It has to
  // stand before the reporting effect: effects run in order, and the ref must be filled when the
  // group first receives it.
  useLayoutEffect(() => {
    buttons.current = save
  })
  // Taken apart so that the effect below compares single values; a save object built anew on each
  // render then causes no new report.
  const { changes = 0, pending = false, saved, blocked = false } = save ?? {}
  const canSave = save !== undefined
  useLayoutEffect(() => {
    if (canSave) report(id, { changes, pending, saved, blocked, buttons })
  }, [report, id, canSave, changes, pending, saved, blocked])
  // Withdraws the report when the section goes away or has no save any more. Were this the cleanup
  // of the effect above, every changed count would withdraw the section first.
  useLayoutEffect(() => (canSave ? () => report(id, undefined) : undefined), [report, id, canSave])
}

export interface SettingsFormProps {
  settings: Settings
  heading: SectionHeading
}

/** A section whose form needs the settings: until they are read, it says how that goes. */
export function ReadSection({
  form: Form,
  ...heading
}: SectionHeading & { form: ComponentType<SettingsFormProps> }) {
  const { data: settings, error } = useRead('settings.get')
  if (settings) return <Form {...{ settings, heading }} />
  return (
    <SettingsSection {...heading} error={error}>
      {!error && <Loading />}
    </SettingsSection>
  )
}

export interface SettingsCardProps extends Pick<
  SectionProps,
  'title' | 'description' | 'footer' | 'children'
> {
  icon?: ReactNode
  /** At the end of the head: a mark or a pill. */
  aside?: ReactNode
}

export function SettingsCard({ icon, title, aside, ...props }: SettingsCardProps) {
  // Where sections show their own h3 title, a card goes one level down to h4; otherwise it takes
  // the h3 itself.
  const { titled } = useGroup()
  return (
    <Section {...props} heading={titled ? 'h4' : 'h3'} icon={icon} title={title} actions={aside} />
  )
}
