/*
 * Supplies the heads and cells for paid, cancelled and net that the income tables share. Neither
 * part draws a row, so both belong inside a TableRow.
 */
import { useTranslation } from 'react-i18next'

import type { PaidSums } from '../../../../shared/answers/reports.ts'
import { TableCell, TableHead } from '../../components/ui/table.tsx'
import { Money } from '../../i18n/money.tsx'

export function PaidHeads() {
  const { t } = useTranslation('reports')
  return (['paid', 'cancelled', 'net'] as const).map((sum) => (
    <TableHead key={sum} className="text-end">
      {t(`month.${sum}`)}
    </TableHead>
  ))
}

/**
 * The order must stay that of PaidHeads. A cancelled sum is negative when there is one, and then
 * red; zero is muted.
 */
export const PaidCells = ({ sums: { paidC, cancelledC, netC } }: { sums: PaidSums }) => (
  <>
    <TableCell className="text-end">
      <Money centimes={paidC} />
    </TableCell>
    <TableCell className="text-end">
      <Money centimes={cancelledC} className={cancelledC < 0 ? 'text-bad' : 'text-ink-3'} />
    </TableCell>
    <TableCell className="text-end">
      <Money centimes={netC} className="font-semibold" />
    </TableCell>
  </>
)
