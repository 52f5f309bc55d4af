import { Check } from 'lucide-react'
import {
  createContext,
  type KeyboardEvent,
  type ReactNode,
  type Ref,
  type RefObject,
  use,
  useCallback,
  useId,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { useTranslation } from 'react-i18next'

import { ActionButton } from '../../components/action-button.tsx'
import { StatusDot } from '../../components/status.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Kbd } from '../../components/ui/kbd.tsx'
import { usePageShortcut } from '../../lib/shortcut.ts'
import type { GroupId, SectionId } from './address.ts'

/** What the page tells its groups, and hears from them. */
interface Groups {
  current: GroupId
  /** The section that the address names. */
  target: SectionId | undefined
  /** Tells how many changes of a group are not saved. */
  report: (id: GroupId, changes: number) => void
}

export const GroupsContext = createContext<Groups | null>(null)

/** What a section tells its group, for as long as it has something to save. */
export interface SaveReport {
  /** How many of its values differ from the saved ones. */
  changes: number
  pending: boolean
  /** A short note, once a save went through. */
  saved: string | undefined
  /** It holds a value that may not be saved at all. */
  blocked: boolean
  buttons: RefObject<SaveButtons | undefined>
}

/** What the group's buttons do in a section. */
export interface SaveButtons {
  onSave: () => void
  onCancel: () => void
}

interface Group {
  /** Its sections show titles of their own. */
  titled: boolean
  target: SectionId | undefined
  report: (id: SectionId, report: SaveReport | undefined) => void
}

export const GroupContext = createContext<Group | null>(null)

export interface SettingsGroupProps {
  id: GroupId
  title: string
  subtitle: string
  titled?: boolean
  children: ReactNode
}

/** Sections with one line of state and one Save for all of them. */
export function SettingsGroup({
  id,
  title,
  subtitle,
  titled = false,
  children,
}: SettingsGroupProps) {
  const groups = use(GroupsContext)
  if (!groups) throw new Error('A group stands in the settings page')
  const { current, target, report: tellPage } = groups
  const isShown = id === current
  const titleId = useId()
  const element = useRef<HTMLElement>(null)
  const saveButton = useRef<HTMLButtonElement>(null)

  // A section keeps its place from its first report on.
  const [reports, setReports] = useState<ReadonlyMap<SectionId, SaveReport>>(new Map())
  const report = useCallback((section: SectionId, latest: SaveReport | undefined) => {
    setReports((known) => {
      const next = new Map(known)
      if (latest) next.set(section, latest)
      else next.delete(section)
      return next
    })
  }, [])
  const group = useMemo(() => ({ titled, target, report }), [titled, target, report])

  const sections = [...reports.values()]
  const canSave = sections.length > 0
  const changes = sections.reduce((sum, section) => sum + section.changes, 0)
  const pending = sections.some((section) => section.pending)
  const off = changes === 0 || sections.some((section) => section.blocked)
  useLayoutEffect(() => {
    tellPage(id, changes)
    return () => tellPage(id, 0)
  }, [tellPage, id, changes])

  const save = () => {
    if (off || pending) return
    for (const section of sections) if (section.changes > 0) section.buttons.current?.onSave()
    requestAnimationFrame(() => {
      const wrong = element.current?.querySelector<HTMLElement>(WRONG_FIELD)
      wrong?.focus()
      // It may have had the focus already, and then nothing has scrolled.
      wrong?.scrollIntoView({ block: 'nearest' })
    })
  }
  const cancel = () => {
    for (const section of sections) section.buttons.current?.onCancel()
    saveButton.current?.focus()
  }
  usePageShortcut('s', save, isShown && canSave)
  const saveOnEnter = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.defaultPrevented || !canSave) return
    if (!isTyped(event.target)) return
    event.preventDefault()
    save()
  }

  return (
    <section
      ref={element}
      aria-labelledby={titleId}
      hidden={!isShown}
      className="flex flex-col gap-4"
      onKeyDown={saveOnEnter}
    >
      {/* In a narrow window the title has a line of its own, and that line alone scrolls away. */}
      <header className="sticky -top-13 z-1 -mx-1 flex flex-wrap items-center justify-between gap-x-6 gap-y-2 bg-canvas px-1 py-2 lg:top-0">
        <div className="flex flex-1 basis-full flex-col lg:basis-50">
          <h2 id={titleId} tabIndex={-1} className="text-xl">
            {title}
          </h2>
          <p className="text-sm paragraph text-ink-2">{subtitle}</p>
        </div>
        {canSave && (
          <div className="ms-auto flex items-center gap-3">
            <SaveState changes={changes} saved={sections.flatMap(({ saved }) => saved ?? [])} />
            {changes > 0 && <CancelButton pending={pending} onClick={cancel} />}
            <SaveButton ref={saveButton} {...{ off, pending }} onClick={save} />
          </div>
        )}
      </header>
      <div className={`flex flex-col **:scroll-mt-20 ${titled ? 'gap-8' : 'gap-4'}`}>
        <GroupContext value={group}>{children}</GroupContext>
      </div>
    </section>
  )
}

// A card with a form of its own, and a button for it, takes no part in what the group does.

const WRONG_FIELD = '[aria-invalid="true"]:not(form *)'

/** One-line fields. */
const isTyped = (target: EventTarget) =>
  target instanceof HTMLInputElement && TYPED.has(target.type) && !target.form

const TYPED = new Set(['text', 'tel', 'number', 'search', 'password', 'email', 'url'])

function SaveState({ changes, saved }: { changes: number; saved: readonly string[] }) {
  const { t } = useTranslation('settings')
  return (
    <p role="status" className="flex items-center gap-2 text-sm">
      {changes > 0 ? <StatusDot tone="warn" /> : <Check aria-hidden className="text-ok" />}
      {changes > 0 ? t('save.changes', { count: changes }) : saved.join(' ') || t('save.clean')}
    </p>
  )
}

interface SaveActionProps {
  pending: boolean
  onClick: () => void
}

function CancelButton({ pending, onClick }: SaveActionProps) {
  const { t } = useTranslation('settings')
  return (
    <Button type="button" variant="ghost" disabled={pending} onClick={onClick}>
      {t('save.cancel')}
    </Button>
  )
}

interface SaveButtonProps extends SaveActionProps {
  ref: Ref<HTMLButtonElement>
  off: boolean
}

/** It keeps the focus, and so the person's place, while there is nothing to save. */
function SaveButton({ ref, off, pending, onClick }: SaveButtonProps) {
  const { t } = useTranslation('settings')
  return (
    <ActionButton
      ref={ref}
      aria-keyshortcuts="Control+S"
      aria-disabled={off}
      className={off ? 'pointer-events-auto cursor-not-allowed' : undefined}
      pending={pending}
      onClick={onClick}
    >
      {t('save.save')}
      <Kbd aria-hidden>Ctrl S</Kbd>
    </ActionButton>
  )
}
