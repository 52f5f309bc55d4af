import { type ReactNode, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { MovementView } from '../../../../shared/answers/cash.ts'
import { Alert } from '../../components/ui/alert.tsx'
import { instantParts } from '../../i18n/formats.ts'
import { ltrText } from '../../i18n/isolate.ts'
import { useOnPage } from '../../lib/on-page.ts'
import type { Submission } from '../../lib/submission.ts'
import { toast } from '../../lib/toast.ts'
import type { Content } from '../../lib/write.ts'
import { useCashWrite } from './cash-writes.ts'

export interface OutflowSteps {
  /** What the page shows of the open day. */
  movements: readonly MovementView[]
  /** What the notice says of it. */
  tell: (movement: MovementView) => ReactNode
  onNoted: () => void
}

interface Outflow<Value> {
  write: Submission<Value, MovementView>
  /** Says that what was sent had been noted before. */
  note: ReactNode
}

/** What the last notice told of. */
let lastTold: MovementView | undefined

/**
 * Money that leaves the box by hand. After a lost answer, the same amount is taken for a second try
 * of the first, and also while the first is still on its way from a form closed meanwhile. If the
 * person has seen that one, they may mean another: nothing was noted then, and the next press notes
 * it.
 */
export function useOutflow<Name extends 'expense' | 'collect', Value>(
  name: Name,
  request: (value: Value) => Content<`cash.${Name}`>,
  { movements, tell, onNoted }: OutflowSteps,
): Outflow<Value> {
  const { t } = useTranslation('cash')
  const onPage = useOnPage()
  const [known, setKnown] = useState<MovementView>()
  const words: 'expense' | 'collect' = name
  const textOf = ({ atMs }: MovementView) =>
    t(`${words}.known`, { time: ltrText(instantParts(atMs).time) })

  const write = useCashWrite(
    `cash.${name}`,
    ({ value }: Pressed<Value>) => request(value),
    (movement: MovementView, { shown }) => {
      const seen = lastTold ? [...shown, lastTold] : shown
      if (!seen.some(({ id, atMs }) => id === movement.id && atMs === movement.atMs)) {
        lastTold = movement
        toast('success', t(`notice.${words}`), tell(movement))
        if (onPage.current) onNoted()
      } else if (onPage.current) {
        setKnown(movement)
      } else {
        toast('info', textOf(movement))
      }
    },
  )
  return {
    write: { ...write, run: (value) => write.run({ value, shown: movements }) },
    note: known && known === write.result && <Alert variant="warn">{textOf(known)}</Alert>,
  }
}

interface Pressed<Value> {
  value: Value
  /** On the page at the press. */
  shown: readonly MovementView[]
}
