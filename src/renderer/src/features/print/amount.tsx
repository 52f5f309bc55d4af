import { formatAmount } from '../../../../shared/formats.ts'
import { Ltr } from '../../i18n/isolated.tsx'

interface AmountProps {
  centimes: number
  /** Puts "+" before what is above zero. */
  signed?: boolean
}

/** Without its unit, on a sheet that says once that its amounts are in dirhams. */
export const Amount = ({ centimes, signed = false }: AmountProps) => (
  <Ltr>
    {signed && centimes > 0 && '+'}
    {formatAmount(centimes)}
  </Ltr>
)

/** A number of things among amounts: its digits stand under the whole dirhams. */
export const Count = ({ value }: { value: number }) => (
  <Ltr>
    {value}
    <span className="no-centimes">,00</span>
  </Ltr>
)
