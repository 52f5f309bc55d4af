/*
 * Shows a newly issued recovery code, offers to print it, and takes the confirmation that it is on
 * paper. Printing and confirming are separate actions: the confirm button waits for the tick
 * alone, so a code written down by hand passes as well. Confirming is followed by a refresh of the
 * app status, not by a change of screen made here. The printer offered is worked out from the
 * printer list, the saved settings and the choice made on this screen.
 */
import { Check, FileText, Printer } from 'lucide-react'
import { Fragment, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { IssuedCode } from '../../../../shared/answers/core.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { CardBand, FrontCard } from '../../components/front-frame.tsx'
import { DoneNote, ErrorNote } from '../../components/notes.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { StepHeading } from '../../components/step-heading.tsx'
import { CheckboxField } from '../../components/tick-fields.tsx'
import { Instant } from '../../components/values.tsx'
import { useStatus } from '../../lib/app-status.ts'
import { AppError, call } from '../../lib/call.ts'
import { useRead, useRefresh } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { KeySign } from './key-sign.tsx'
import { offeredPrinter, settingFor } from './sheet-printer.ts'

/** The code on the screen, its way onto paper, and the admin's word that it is there. */
export function IssuedSheet({ issued }: { issued: IssuedCode }) {
  const { t } = useTranslation('auth')
  const refresh = useRefresh()
  // Lives only in this component, so the tick has to be set again if the sheet is mounted anew.
  // Printing does not set it.
  const [inHand, setInHand] = useState(false)
  // The button below treats done like pending, so it doesn't fall back to its idle look between
  // the end of the call and the status refresh taking effect.
  const confirm = useAction(
    () => call('setup.confirmRecoverySheet', {}),
    () => refresh('app.status'),
  )
  return (
    <>
      <FrontCard
        footer={
          <>
            <CardBand icon={<FileText aria-hidden />}>{t('sheet.paperOnly')}</CardBand>
            <div
              className={`border-t border-line px-6 py-3.5 font-medium transition-colors ${inHand ? 'bg-ok-fill' : ''}`}
            >
              <CheckboxField
                label={t('sheet.inHand')}
                checked={inHand}
                onChange={(event) => setInHand(event.target.checked)}
              />
            </div>
          </>
        }
      >
        <div className="flex items-center gap-3">
          <KeySign />
          <StepHeading level={2} className="me-auto text-xl">
            {t('sheet.code')}
          </StepHeading>
          <span className="text-sm text-ink-2">
            {t('sheet.issuedAt')} <Instant ms={issued.issuedAtMs} />
          </span>
        </div>
        <Code code={issued.code} />
        <p className="text-center text-sm text-ink-2">{t('sheet.groups')}</p>
        <PrintSheet issued={issued} />
      </FrontCard>
      <div className="flex flex-col gap-3">
        <ErrorNote error={confirm.error} />
        <ActionButton
          size="lg"
          className="self-end"
          disabled={!inHand}
          pending={confirm.pending || confirm.done}
          onClick={() => void confirm.run()}
        >
          {!(confirm.pending || confirm.done) && <Check />}
          {t('sheet.confirm')}
        </ActionButton>
      </div>
    </>
  )
}

/**
 * Splits the code at its hyphens and boxes each group: "AB12-CD34" gives two boxes with a dash
 * between them. The position is the key because two groups may hold the same characters. The fixed
 * left-to-right direction keeps the groups in order in a right-to-left language.
 */
const Code = ({ code }: { code: string }) => (
  <p dir="ltr" className="flex flex-wrap items-center justify-center gap-2 font-mono">
    {code.split('-').map((group, at) => (
      <Fragment key={at}>
        {at > 0 && (
          <span aria-hidden className="text-ink-3">
            -
          </span>
        )}
        <span className="rounded-md border border-line-strong bg-sunken px-2.5 py-2 text-2xl">
          {group}
        </span>
      </Fragment>
    ))}
  </p>
)

/**
 * Used until the settings are read, or when they have no print part, so the printer helpers get an
 * object in either case.
 */
const NO_PRINTERS = { ticket: null, office: null }

function PrintSheet({ issued }: { issued: IssuedCode }) {
  const { t } = useTranslation('auth')
  const { user } = useStatus()
  const printers = useRead('print.listPrinters')
  const saved = useRead('settings.get').data?.print ?? NO_PRINTERS
  // Undefined means that nothing was picked yet, which differs from having picked the "no printer"
  // entry.
  const [chosen, setChosen] = useState<string>()
  // Kept apart from the action's own state: once a sheet was printed, the button says "print
  // again" for good, even while a later print runs or after it fails.
  const [hasPrinted, setHasPrinted] = useState(false)

  // The person's own choice wins over the offer. With || in place of ??, picking "no printer"
  // would bring the offered one straight back. Until a choice is made, the offer is worked out on
  // each render and can change as the printer list and settings arrive.
  const printer = chosen ?? offeredPrinter(printers.data ?? [], saved)
  const print = useAction(
    async () => {
      // Stops before the call when no printer is picked or offered; the error then appears in the
      // note below, like one from the printing itself.
      if (!printer) throw new AppError('printer_not_set')
      // The issued code goes along with its time of issue, since the whole object is spread into
      // the request. The chosen name passes through settingFor together with the saved printers,
      // and the admin's name is left blank if the status has no user.
      await call('print.recoverySheet', {
        ...issued,
        printer: settingFor(printer, saved),
        adminName: user?.name ?? '',
      })
    },
    () => setHasPrinted(true),
  )

  return (
    <div className="flex flex-col gap-2">
      <div className="flex items-end gap-3">
        <div className="min-w-0 flex-1">
          <SelectField
            label={t('sheet.printer')}
            value={printer}
            onChange={(event) => setChosen(event.target.value)}
          >
            <option value="">{t('sheet.noPrinter')}</option>
            {printers.data?.map(({ name, displayName, isDefault }) => (
              <option key={name} value={name}>
                {displayName}
                {isDefault && ` (${t('sheet.defaultPrinter')})`}
              </option>
            ))}
          </SelectField>
        </div>
        <ActionButton
          variant="outline"
          className="h-9.5"
          pending={print.pending}
          onClick={() => void print.run()}
        >
          {!print.pending && <Printer />}
          {hasPrinted ? t('sheet.printAgain') : t('sheet.print')}
        </ActionButton>
      </div>
      {print.done && <DoneNote>{t('sheet.printed')}</DoneNote>}
      <ErrorNote error={printers.error} />
      <ErrorNote error={print.error} />
      <p className="text-sm text-ink-2">{t('sheet.byHand')}</p>
    </div>
  )
}
