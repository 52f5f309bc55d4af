/*
 * Shows how a month's net splits over cash, cheque and transfer: a thin bar in proportion, then a
 * table with the sums themselves. Both run over WAYS and take their colours from one map, so the
 * dot in a table row also serves as the key to the bar. When neither cheques nor transfers have
 * moved, nothing is drawn at all.
 */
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
import { hasMoved, WAYS } from './month-sums.ts'
import { PaidCells, PaidHeads } from './paid-sums.tsx'
import { partOf } from './part-of.ts'

const COLOURS = { cash: 'bg-primary', cheque: 'bg-primary/55', transfer: 'bg-primary/25' }

/** A month paid in cash alone has nothing to tell apart. */
export function IncomeByMethod({ report: { byMethod, netC } }: { report: MonthSums }) {
  const { t } = useTranslation(['reports', 'common'])
  // The test looks at paid and cancelled, not at the net: a cheque of 5000 that was also cancelled
  // (-5000) nets 0 but still brings the section up.
  if (!hasMoved(byMethod.cheque) && !hasMoved(byMethod.transfer)) return null
  // If cheques brought 30000 of a net of 120000, their share is 25. partOf answers null for a way
  // with a negative net, or when the month's net is zero or less; taken as 0 here, it stays in the
  // spoken label but gets no strip in the bar.
  const parts = WAYS.map((way) => ({ way, percent: partOf(byMethod[way].netC, netC) ?? 0 }))
  return (
    <Section flush title={t('month.byMethod')}>
      <div
        role="img"
        aria-label={parts
          .map(({ way, percent }) => `${t(`month.ways.${way}`)} ${percent} %`)
          .join(t('common:listSeparator'))}
        className="mx-4 my-3 flex h-2 gap-0.5 overflow-clip rounded-full"
      >
        {/* In proportion: cheques of an earlier month, cancelled, bring the parts above 100 %. */}
        {parts.map(
          ({ way, percent }) =>
            percent > 0 && (
              <span key={way} className={`basis-0 ${COLOURS[way]}`} style={{ flexGrow: percent }} />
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
          {WAYS.map((way) => (
            <TableRow key={way}>
              <TableCell>
                <span className="flex items-center gap-2">
                  <span aria-hidden className={`size-2 rounded-full ${COLOURS[way]}`} />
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
