/*
 * Lists a month's income with one row per offer, a row for registration fees if there were any,
 * and a footer with the month's totals. The rows share one shape: a name, the three sums drawn by
 * PaidCells, and the share of the month's net that partOf works out. The head, the rows and the
 * footer must keep the same five columns, which is why the footer ends in an empty cell.
 */
import { Info } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { MonthSums, PaidSums } from '../../../../shared/answers/reports.ts'
import { EmptyState } from '../../components/notes.tsx'
import { Section } from '../../components/section.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableFooter,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { hasMoved } from './month-sums.ts'
import { PaidCells, PaidHeads } from './paid-sums.tsx'
import { partOf } from './part-of.ts'

/** What each offer brought in, then the registration fees. */
export function IncomeByOffer({ report }: { report: MonthSums }) {
  const { t } = useTranslation('reports')
  const nameOf = useLocalName()
  const { byOffer, fees, netC } = report
  // Fees that were paid and then cancelled in full still count as movement, so such a month shows
  // the table and not the empty state.
  const isEmpty = byOffer.length === 0 && !hasMoved(fees)
  return (
    <Section
      flush
      title={t('month.byOffer')}
      actions={!isEmpty && <p className="text-sm text-ink-2">{t('screen.netNote')}</p>}
    >
      {isEmpty ? (
        <EmptyState icon={<Info />} title={t('month.none')} />
      ) : (
        <Table aria-label={t('month.byOffer')} className="[--amount-width:10ch]">
          <TableHeader>
            <TableRow>
              <TableHead>{t('month.offer')}</TableHead>
              <PaidHeads />
              <TableHead className="w-32 text-end">{t('screen.part')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {byOffer.map((offer) => (
              <IncomeRow key={offer.offerId} sums={offer} wholeC={netC}>
                <Bidi>{nameOf(offer)}</Bidi>
              </IncomeRow>
            ))}
            {hasMoved(fees) && (
              <IncomeRow className="bg-sunken" sums={fees} wholeC={netC}>
                {t('month.fees')}
              </IncomeRow>
            )}
          </TableBody>
          <TableFooter>
            <TableRow>
              <TableCell>{t('month.total')}</TableCell>
              <PaidCells sums={report} />
              <TableCell />
            </TableRow>
          </TableFooter>
        </Table>
      )}
    </Section>
  )
}

interface IncomeRowProps {
  className?: string
  /**
   * Its netC alone decides the share; paid and cancelled are just displayed.
   */
  sums: PaidSums
  /** The month's net. */
  wholeC: number
  children: ReactNode
}

/**
 * Every row is measured against the same whole, but each share is rounded by itself, so the column
 * need not add up to 100: three offers with equal nets show 33 % each, 99 in all.
 */
const IncomeRow = ({ className, sums, wholeC, children }: IncomeRowProps) => (
  <TableRow className={className}>
    <TableCell className="whitespace-normal">{children}</TableCell>
    <PaidCells sums={sums} />
    <TableCell>
      <Part percent={partOf(sums.netC, wholeC)} />
    </TableCell>
  </TableRow>
)

/**
 * Null and 0 look different on purpose of meaning: null is a dash, for a share that can't be told,
 * while 0 is a real share with an empty bar. The percentage is used directly as the bar's width,
 * which relies on partOf keeping it between 0 and 100.
 */
const Part = ({ percent }: { percent: number | null }) =>
  percent === null ? (
    <div className="text-end text-ink-3">—</div>
  ) : (
    <div className="flex items-center justify-end gap-2">
      <span aria-hidden className="h-1.5 w-14 overflow-clip rounded-full bg-press">
        <span className="block h-full rounded-full bg-primary" style={{ width: `${percent}%` }} />
      </span>
      <Ltr className="w-11 text-end">{`${percent}\u00a0%`}</Ltr>
    </div>
  )
