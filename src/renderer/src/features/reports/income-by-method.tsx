import { useTranslation } from 'react-i18next'

import type { MonthSums } from '../../../../shared/answers/reports.ts'
import { Section } from '../../components/section.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { hasMoved, PaidCells, PaidHeads } from './paid-sums.tsx'
import { partOf } from './part-of.ts'

const WAYS = [
  { way: 'cash', colour: 'bg-primary' },
  { way: 'cheque', colour: 'bg-primary/55' },
  { way: 'transfer', colour: 'bg-primary/25' },
] as const

/** A month paid in cash alone has nothing to tell apart. */
export function IncomeByMethod({ report: { byMethod, netC } }: { report: MonthSums }) {
  const { t } = useTranslation('reports')
  if (!hasMoved(byMethod.cheque) && !hasMoved(byMethod.transfer)) return null
  const parts = WAYS.map(({ way, colour }) => ({
    way,
    colour,
    percent: partOf(byMethod[way].netC, netC) ?? 0,
  }))
  return (
    <Section flush title={t('month.byMethod')}>
      <div
        role="img"
        aria-label={parts
          .map(({ way, percent }) => `${t(`month.ways.${way}`)} ${percent} %`)
          .join(t('screen.listSeparator'))}
        className="flex gap-0.5 px-4 py-3"
      >
        {/* Cancelled cheques of an earlier month can bring the parts above the whole. */}
        {parts.map(
          ({ way, colour, percent }) =>
            percent > 0 && (
              <span
                key={way}
                className={`h-2 basis-0 rounded-full ${colour}`}
                style={{ flexGrow: percent }}
              />
            ),
        )}
      </div>
      <Table
        aria-label={t('month.byMethod')}
        className="border-t border-line [--amount-width:10ch]"
      >
        <TableHeader>
          <TableRow>
            <TableHead>{t('month.method')}</TableHead>
            <PaidHeads />
          </TableRow>
        </TableHeader>
        <TableBody>
          {WAYS.map(({ way, colour }) => (
            <TableRow key={way}>
              <TableCell>
                <span className="flex items-center gap-2">
                  <span aria-hidden className={`size-2 rounded-full ${colour}`} />
                  {t(`month.ways.${way}`)}
                </span>
              </TableCell>
              <PaidCells sums={byMethod[way]} />
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </Section>
  )
}
