/*
 * Lets the user choose the office printer during setup, or go on without one. The printers are
 * read from print.listPrinters, and the selected one is worked out in each render from that list
 * and the name picked. The continue button and Enter on a choice both run goOn, which saves the
 * printer; its display name then goes to onDone. Skipping gives onDone null and saves nothing. A
 * tile at the foot leads to restoring instead.
 */
import { History, Info, Printer } from 'lucide-react'
import { useId, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { PrinterInfo } from '../../../../shared/answers/printing.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { FrontHead } from '../../components/front-frame.tsx'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { Badge } from '../../components/ui/badge.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { call } from '../../lib/call.ts'
import { useRead } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { StepOf } from './wizard-panel.tsx'

export interface PrinterStepProps {
  /** Given the saved printer's name, or null when the step was skipped. */
  onDone: (printer: string | null) => void
  /**
   * Called by the restore tile. A printer picked before that isn't saved.
   */
  onRestore: () => void
}

/** Chooses the printer of the office, which prints the recovery sheet two steps later. */
export function PrinterStep({ onDone, onRestore }: PrinterStepProps) {
  const { t } = useTranslation('setup')
  const printers = useRead('print.listPrinters')
  // Undefined until the user picks. Only the name is kept, so that a list read anew still yields
  // its own current entry.
  const [picked, setPicked] = useState<string>()

  // Empty while the list is loading or couldn't be read, which leaves skipping as the way on. The
  // text about having no printers tests printers.data itself, so it waits for a real answer.
  const listed = printers.data ?? []
  // The default printer is selected until another is picked. With A and B listed and B the
  // default, B is selected at first, and A after a click on A. If there is no default yet, or the
  // picked name has left the list, selected is undefined and the continue button is disabled.
  const selected = listed.find(({ name, isDefault }) => (picked ? name === picked : isDefault))
  // The printer is saved under name, its key in the list, while onDone gets the displayName that
  // people see. It is taken from the input of this very save, so a pick made meanwhile can't put
  // another name in its place.
  const save = useAction(
    ({ name }: PrinterInfo) =>
      call('settings.setPrint', {
        ticket: null,
        office: { name, paper: 'a5', mode: 'printer_default' },
      }),
    (_, { displayName }) => onDone(displayName),
  )
  // Enter on a choice comes here without passing the disabled button, so a missing selection has
  // to be caught here too.
  const goOn = () => {
    if (selected) void save.run(selected)
  }
  // Sends no write, so the print settings stay as they are.
  const skip = () => onDone(null)

  // Skipping is the main button while nothing is listed, and a quieter one beside the continue
  // button once there is a choice.
  return (
    <>
      <FrontHead
        eyebrow={<StepOf step="printer" />}
        title={<h2>{t('printer.title')}</h2>}
        lead={t('printer.intro')}
      />
      <div className="flex flex-col gap-4">
        {printers.isPending && <Loading />}
        <ErrorNote error={printers.error} />
        {printers.data?.length === 0 && <p>{t('printer.none')}</p>}
        {listed.length > 0 && (
          <fieldset className="flex flex-col gap-2">
            <legend className="pb-2 text-sm font-medium">{t('printer.choose')}</legend>
            {listed.map((printer) => (
              <PrinterChoice
                key={printer.name}
                printer={printer}
                checked={printer === selected}
                onChange={() => setPicked(printer.name)}
                onEnter={goOn}
              />
            ))}
          </fieldset>
        )}
        <p className="flex items-start gap-2 text-sm text-ink-2">
          <Info aria-hidden className="mt-px shrink-0" />
          {t('printer.skipHint')}
        </p>
        <ErrorNote error={save.error} />
        <div className="flex justify-end gap-3">
          {listed.length === 0 ? (
            <Button type="button" size="lg" onClick={skip}>
              {t('printer.skip')}
            </Button>
          ) : (
            <>
              <Button type="button" variant="ghost" size="lg" onClick={skip}>
                {t('printer.skip')}
              </Button>
              <ActionButton
                size="lg"
                aria-keyshortcuts="Enter"
                disabled={!selected}
                pending={save.pending}
                onClick={goOn}
              >
                {t('printer.continue')}
                <EnterKey />
              </ActionButton>
            </>
          )}
        </div>
      </div>
      <div className="flex flex-col gap-3 border-t border-line pt-5">
        <h3 className="font-semibold">{t('other.title')}</h3>
        <OtherWay
          icon={<History />}
          title={t('restore.open')}
          description={t('other.restore')}
          onClick={onRestore}
        />
      </div>
    </>
  )
}

interface PrinterChoiceProps {
  printer: PrinterInfo
  /**
   * True for one choice at most. It also gives that radio the focus when it mounts, so that Enter
   * accepts the default printer without a click.
   */
  checked: boolean
  onChange: () => void
  onEnter: () => void
}

/**
 * The radio's ::after layer covers the whole label, so a click anywhere on the tile picks the
 * printer. The common name makes the radios one group, in which the arrow keys move the choice.
 */
function PrinterChoice({ printer, checked, onChange, onEnter }: PrinterChoiceProps) {
  const { t } = useTranslation('setup')
  return (
    <label className="relative flex items-center gap-3 rounded-lg border border-line-strong bg-surface px-4 py-3 transition-colors has-checked:border-primary has-checked:bg-chosen has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-primary">
      <Printer aria-hidden className="shrink-0 text-ink-2" />
      <Bidi className="cut min-w-0 font-medium">{printer.displayName}</Bidi>
      {printer.isDefault && <Badge variant="secondary">{t('printer.default')}</Badge>}
      <input
        data-slot="tick"
        type="radio"
        name="office-printer"
        className="ms-auto outline-none after:absolute after:inset-0"
        autoFocus={checked}
        value={printer.name}
        checked={checked}
        onChange={onChange}
        onKeyDown={(event) => {
          // This step draws no form around the radios, so Enter is handed on by hand. Other keys
          // stay with the browser.
          if (event.key !== 'Enter') return
          event.preventDefault()
          onEnter()
        }}
      />
    </label>
  )
}

interface OtherWayProps {
  icon: React.ReactNode
  title: string
  description: string
  onClick: () => void
}

/** Another way to start a centre; the button covers the whole tile. */
function OtherWay({ icon, title, description, onClick }: OtherWayProps) {
  // Links the description to the button for screen readers, since the button's own text is just
  // the title.
  const descriptionId = useId()
  return (
    <div className="relative flex items-center gap-3 rounded-lg border border-line-strong bg-surface px-4 py-3 transition-colors hover:bg-canvas has-focus-visible:outline-2 has-focus-visible:outline-offset-2 has-focus-visible:outline-primary [&>svg]:shrink-0 [&>svg]:text-ink-2">
      {icon}
      <div>
        <button
          type="button"
          aria-describedby={descriptionId}
          className="cursor-pointer font-medium outline-none after:absolute after:inset-0"
          onClick={onClick}
        >
          {title}
        </button>
        <p id={descriptionId} className="text-sm text-ink-2">
          {description}
        </p>
      </div>
    </div>
  )
}
