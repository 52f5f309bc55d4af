/*
 * Renders a table of teachers whose balance shows a debt, with the amount and whether they are
 * archived. It holds no state and sorts nothing: the rows come out in the order of the array, so
 * the caller has to hand them over already ordered. Teacher ids are the row keys and must be
 * unique in the list.
 */
import { useTranslation } from 'react-i18next'

import type { OverpaidTeacherView } from '../../../../shared/answers/teachers.ts'
import { Section } from '../../components/section.tsx'
import {
  Table,
  TableBody,
  TableCell,
  TableHead,
  TableHeader,
  TableRow,
} from '../../components/ui/table.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { Money } from '../../i18n/money.tsx'

/** The teachers who were paid more than they earned, the largest debt first. */
export function OverpaidTeachers({ teachers }: { teachers: readonly OverpaidTeacherView[] }) {
  const { t } = useTranslation('attention')
  if (teachers.length === 0) return null
  // Math.abs takes the sign off the balance, so -1250 centimes is shown as 1250 and a balance of
  // either sign would read the same.
  return (
    <Section flush title={t('overpaid.title')} description={t('overpaid.intro')}>
      <Table className="[--amount-width:9ch]">
        <TableHeader>
          <TableRow>
            <TableHead>{t('overpaid.name')}</TableHead>
            <TableHead className="text-end">{t('overpaid.amount')}</TableHead>
            <TableHead className="ps-6">{t('overpaid.status')}</TableHead>
          </TableRow>
        </TableHeader>
        <TableBody>
          {teachers.map(({ teacherId, name, balanceC, archived }) => (
            <TableRow key={teacherId}>
              <th scope="row" data-slot="table-cell" className="text-start font-semibold">
                <Bidi>{name}</Bidi>
              </th>
              <TableCell className="text-end">
                <Money centimes={Math.abs(balanceC)} />
              </TableCell>
              <TableCell className="ps-6">
                {t(archived ? 'overpaid.archived' : 'overpaid.active')}
              </TableCell>
            </TableRow>
          ))}
        </TableBody>
      </Table>
    </Section>
  )
}
