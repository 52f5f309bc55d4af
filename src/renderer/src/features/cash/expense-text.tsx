/*
 * Names expenses by looking up their kind in the catalogue, for the notices and the rows of
 * movements. The name may be missing at any time, and ExpenseText then shows the amount alone.
 */
import type { MovementView } from '../../../../shared/answers/cash.ts'
import { Pieces } from '../../components/pieces.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { Money } from '../../i18n/money.tsx'
import { useCatalogueRead } from '../catalogue/catalogue.ts'

/** Gives the name of an expense's kind, or null while the catalogue is not there. */
export function useKindName() {
  const catalogue = useCatalogueRead()
  const nameOf = useLocalName()
  // Gives a function, so a component calls the hook once and can then name several movements. An
  // id that matches no kind gives null as well.
  return ({ expenseKindId }: MovementView) => {
    const kind = catalogue?.expenseKinds.find(({ id }) => id === expenseKindId)
    return kind ? nameOf(kind) : null
  }
}

/** "Fournitures · 85,00 DH" */
export function ExpenseText({ expense }: { expense: MovementView }) {
  // The amount below is shown without its sign: -8500 reads as 85,00.
  const kind = useKindName()(expense)
  return (
    <Pieces>
      {kind && <Bidi>{kind}</Bidi>}
      <Money centimes={Math.abs(expense.amountC)} />
    </Pieces>
  )
}
