/*
 * Draws the settings card of one printer role, with selects for the printer, its paper and, for
 * tickets, the mode, above a footer of test prints. The card holds no choices itself: a select
 * sends its part to the parent, and the new values come back as props. One component serves both
 * roles by building field names from `role`, such as `ticketName` or `officePaper`. The tests use
 * what the card shows at that moment, so a printer can be tried before it is saved.
 */
import { FileText, Info, Printer } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { PrinterInfo } from '../../../../../shared/answers/printing.ts'
import { ticketLayout, ticketPrintsAsOffice } from '../../../../../shared/printers.ts'
import {
  type PaperKind,
  paperKind,
  type PaperMode,
  paperMode,
} from '../../../../../shared/types/rules.ts'
import { ActionButton } from '../../../components/action-button.tsx'
import { DoneNote, ErrorNote } from '../../../components/notes.tsx'
import { SelectField } from '../../../components/select-field.tsx'
import { AppError, call } from '../../../lib/call.ts'
import { useAction } from '../../../lib/submission.ts'
import { CHANGED_FIELD, ChangedMark } from '../changed.tsx'
import { SettingsCard } from '../section.tsx'
import { PrinterOption } from './printer-option.tsx'
import { printerChoices, printerOf, type PrinterRole, type PrinterValues } from './printers.ts'

const ICONS = { ticket: <Printer />, office: <FileText /> }

export interface PrinterCardProps {
  role: PrinterRole
  /** As chosen now, and as saved. */
  values: PrinterValues
  /**
   * Tells which selects to colour, and keeps the saved printer in the list when the system no
   * longer has it.
   */
  saved: PrinterValues
  /**
   * Concerns the role's printer as a whole and is worked out by the parent, whereas `look` below
   * compares field by field.
   */
  changed: boolean
  printers: readonly PrinterInfo[]
  onChange: (part: Partial<PrinterValues>) => void
}

export function PrinterCard({
  role,
  values,
  saved,
  changed,
  printers,
  onChange,
}: PrinterCardProps) {
  const { t } = useTranslation('settings')
  const look = (field: keyof PrinterValues) =>
    values[field] === saved[field] ? undefined : CHANGED_FIELD
  const test = usePrinterTest(role, values)
  const change = (part: Partial<PrinterValues>) => {
    // How a test ended says nothing of another choice.
    test.reset()
    onChange(part)
  }
  const { officePaper } = values
  // Only the ticket card can show this note. Ruling out `ticket80` also narrows `officePaper` for
  // the message key below; TypeScript carries that through `asOffice` because both are constants.
  const asOffice =
    role === 'ticket' &&
    officePaper !== 'ticket80' &&
    ticketPrintsAsOffice(printerOf(values, 'ticket'), printerOf(values, 'office'))

  // Computed keys let each select change one field: for the role `office`, the first sends `{
  // officeName: ... }`. The list of printers is built with the saved name and not the current one,
  // so a saved printer that has gone can still be picked again after trying another. The empty
  // option stands for no printer, which `printerOf` turns into null.
  return (
    <SettingsCard
      icon={ICONS[role]}
      title={t(`printers.${role}`)}
      description={t(`printers.${role}Hint`)}
      aside={changed && <ChangedMark />}
      footer={<TestPrints test={test} />}
    >
      <div className="flex flex-col gap-4">
        <SelectField
          label={t('printers.printer')}
          className={look(`${role}Name`)}
          value={values[`${role}Name`]}
          onChange={(event) => change({ [`${role}Name`]: event.target.value })}
        >
          <option value="">{t('printers.none')}</option>
          {printerChoices(printers, saved[`${role}Name`]).map((choice) => (
            <PrinterOption key={choice.name} value={choice.name} choice={choice} />
          ))}
        </SelectField>
        {asOffice && (
          <p className="flex gap-2 text-sm text-ink-2">
            <Info aria-hidden className="mt-px shrink-0" />
            <span className="paragraph">{t(`printers.asOffice.${officePaper}`)}</span>
          </p>
        )}
        <SelectField
          label={t('printers.paper')}
          className={look(`${role}Paper`)}
          value={values[`${role}Paper`]}
          onChange={(event) => change({ [`${role}Paper`]: event.target.value as PaperKind })}
        >
          {paperKind.options.map((paper) => (
            <option key={paper} value={paper}>
              {t(`printers.papers.${paper}`)}
            </option>
          ))}
        </SelectField>
        {role === 'ticket' && (
          <SelectField
            label={t('printers.mode')}
            hint={t('printers.modeHint')}
            className={look('ticketMode')}
            value={values.ticketMode}
            onChange={(event) => change({ ticketMode: event.target.value as PaperMode })}
          >
            {paperMode.options.map((mode) => (
              <option key={mode} value={mode}>
                {t(`printers.modes.${mode}`)}
              </option>
            ))}
          </SelectField>
        )}
      </div>
    </SettingsCard>
  )
}

/**
 * These names are at once the kinds of test, the button keys and the translation keys under
 * `printers.`, so a new one needs all of its texts.
 */
const TESTS = ['calibration', 'sampleShort', 'sampleLong'] as const
/**
 * How many lines each sample receipt asks for. Calibration needs no entry, as it returns before
 * the lookup.
 */
const LINES = { sampleShort: 1, sampleLong: 20 }

/** Tries a printer with what its card shows, saved or not. */
const usePrinterTest = (role: PrinterRole, values: PrinterValues) =>
  useAction(async (kind: (typeof TESTS)[number]) => {
    const own = printerOf(values, role)
    // A ticket's test also depends on the office printer as now chosen, so a change in the other
    // card can alter what is sent from this one.
    const printer = role === 'ticket' ? ticketLayout(own, printerOf(values, 'office')) : own
    // Both roles end up here without a usable printer. Throwing matters: a plain return would end
    // the action as if the test had been sent.
    if (!printer) throw new AppError('printer_not_set')
    if (kind === 'calibration') return call('print.calibration', { printer })
    // Calibration has returned by now, so `kind` is narrowed to the two keys that `LINES` has.
    return call('print.sampleReceipt', { printer, lines: LINES[kind] })
  })

/**
 * The three buttons share one action: while one test is pending they all show it, and the note or
 * error below belongs to the latest run.
 */
function TestPrints({ test }: { test: ReturnType<typeof usePrinterTest> }) {
  const { t } = useTranslation('settings')
  return (
    <div className="flex flex-col gap-2">
      <div className="flex flex-wrap items-center gap-2">
        <span className="me-auto text-sm text-ink-2">{t('printers.tests')}</span>
        {TESTS.map((kind) => (
          <ActionButton
            key={kind}
            size="sm"
            variant="outline"
            pending={test.pending}
            onClick={() => void test.run(kind)}
          >
            {t(`printers.${kind}`)}
          </ActionButton>
        ))}
      </div>
      {test.done && <DoneNote>{t('printers.sent')}</DoneNote>}
      <ErrorNote error={test.error} />
    </div>
  )
}
