/*
 * Sums up the guide's answers as a list with one row per step. Nothing is kept or changed here:
 * the facts come from the settings and the catalogue passed in, and from the app status and the
 * printer list read on the spot. Facts that don't apply are passed to a row as false, null or
 * undefined, and the row drops them before it puts dots between the rest.
 */
import { Check } from 'lucide-react'
import { Children, Fragment, type ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import type { Settings } from '../../../../../shared/answers/core.ts'
import { formatPhone } from '../../../../../shared/formats.ts'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { useStatus } from '../../../lib/app-status.ts'
import { useRead } from '../../../lib/readings.ts'
import type { PrinterRole } from '../../settings/receipts/printers.ts'
import type { GuideStep } from '../guide-steps.ts'
import { GuideCard } from '../step-form.tsx'

/**
 * Both must be loaded by the caller; there is no waiting state here for either.
 */
export interface SummaryProps {
  settings: Settings
  catalogue: Catalogue
}

/** What the steps before the end have set. */
export function Summary({ settings, catalogue }: SummaryProps) {
  const { t } = useTranslation('setup')
  // Taken from the app status because the settings carry no users. Undefined leads to the text for
  // later.
  const secretary = useStatus().users.find(({ role }) => role === 'secretary')
  // An empty list stands in while the read is pending or has failed, so the summary doesn't wait
  // for the system's printers.
  const printers = useRead('print.listPrinters').data ?? []
  // The year counts as started at one for as long as receiptStart.open still includes it; once it
  // is gone, the row shows the other text.
  const { centre, print, receiptStart, billing } = settings

  // The role also picks the text for a missing printer, so each role needs its own None key in the
  // translations.
  const printerIn = (role: PrinterRole) => {
    const name = print[role]?.name
    // Reached when print[role] is null, which is how the settings store that there is no printer.
    if (name === undefined) return t(`guide.printers.${role}None`)
    // Prefers the name the system displays. A saved printer that isn't in the list, because it was
    // removed or the list isn't there, still shows under its saved name.
    return <Bidi>{printers.find((printer) => printer.name === name)?.displayName ?? name}</Bidi>
  }
  // Counts what is in use: of three entries with one archived, count is 2. The result is an object
  // because it is passed to the translation as its values.
  const current = (items: readonly { archived: boolean }[]) => ({
    count: items.filter(({ archived }) => !archived).length,
  })
  return (
    <GuideCard>
      <h3 className="text-lg">{t('guide.end.summary')}</h3>
      <dl className="flex flex-col">
        <SummaryRow step="centre">
          {centre && <Bidi>{centre.name}</Bidi>}
          {centre?.phone && <Ltr>{formatPhone(centre.phone)}</Ltr>}
        </SummaryRow>
        <SummaryRow step="printers">
          {printerIn('office')}
          {printerIn('ticket')}
        </SummaryRow>
        <SummaryRow step="receipts">
          {receiptStart.open.includes(receiptStart.year)
            ? t('guide.end.receiptsOne')
            : t('guide.end.receiptsKept')}
        </SummaryRow>
        <SummaryRow step="months">
          {billing.calendarMonths ? t('guide.months.calendar') : t('guide.months.anchored')}
          {billing.registrationFee ? t('guide.months.feeYes') : t('guide.months.feeNo')}
        </SummaryRow>
        <SummaryRow step="payments">
          {t('guide.end.cash')}
          {billing.methods.cheque && t('guide.end.cheque')}
          {billing.methods.transfer && t('guide.end.transfer')}
        </SummaryRow>
        <SummaryRow step="lists">
          {t('guide.end.reasons', current(catalogue.reasons))}
          {t('guide.end.kinds', current(catalogue.expenseKinds))}
          {t('guide.end.categories', current(catalogue.categories))}
        </SummaryRow>
        <SummaryRow step="secretary">
          {secretary ? <Bidi>{secretary.name}</Bidi> : t('guide.end.secretaryLater')}
        </SummaryRow>
        <SummaryRow step="cash">{t('guide.end.cashOpen')}</SummaryRow>
      </dl>
    </GuideCard>
  )
}

/** One line, its facts parted by dots. */
function SummaryRow({ step, children }: { step: GuideStep; children: ReactNode }) {
  // Children.toArray leaves out null, undefined and booleans, so a dot stands only between facts
  // that are there. With cheques off and transfers on, the payments row has two facts, cash and
  // transfer, and one dot. The index can serve as key because the facts hold no state of their
  // own.
  const { t } = useTranslation('setup')
  return (
    <div className="flex items-center gap-2.5 border-b border-row-line py-1.5 last:border-none last:pb-0">
      <Check aria-hidden className="shrink-0 text-ok" />
      <dt className="w-44 shrink-0 text-ink-2">{t(`guide.steps.${step}`)}</dt>
      <dd className="cut min-w-0 flex-1 font-medium">
        {Children.toArray(children).map((fact, at) => (
          <Fragment key={at}>
            {at > 0 && ' · '}
            {fact}
          </Fragment>
        ))}
      </dd>
    </div>
  )
}
