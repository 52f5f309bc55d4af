/*
 * Lets money be taken out of the box in a dialog. The form gives useOutflow the kind of movement
 * and the way to build its request, and spreads what comes back into AmountSteps, which asks for
 * the amount and then for a confirmation. Once the movement is noted, the dialog closes and places
 * the focus.
 */
import { Hand } from 'lucide-react'
import { useRef } from 'react'
import { useTranslation } from 'react-i18next'

import type { MovementView } from '../../../../shared/answers/cash.ts'
import { CatalogueDialog, type CatalogueDialogProps } from '../../components/catalogue-dialog.tsx'
import { Money } from '../../i18n/money.tsx'
import { collectedAmount } from './amount-rules.ts'
import { AmountSteps } from './amount-steps.tsx'
import { useOutflow } from './outflow.tsx'

interface CollectDialogProps extends Pick<CatalogueDialogProps, 'open' | 'onOpenChange'> {
  /** What the page shows of the open day. */
  movements: readonly MovementView[]
  /** Where the focus goes once money was taken, if the button that opened the dialog goes then. */
  focusAfter: () => HTMLElement | null
}

/** The owner takes money out of the box. */
export function CollectDialog({ movements, focusAfter, ...opening }: CollectDialogProps) {
  const { t } = useTranslation('cash')
  // A ref, as nothing drawn depends on it: finalFocus reads it when the dialog closes. If nothing
  // was taken, or focusAfter finds no element, the expression falls back to true.
  const collected = useRef(false)
  return (
    <CatalogueDialog
      icon={<Hand />}
      tone="mute"
      title={t('collect.title')}
      description={t('collect.description')}
      finalFocus={() => (collected.current && focusAfter()) || true}
      {...opening}
    >
      {(close) => (
        <CollectForm
          movements={movements}
          onNoted={() => {
            // Has to be set before close, or finalFocus could still read false.
            collected.current = true
            close()
          }}
        />
      )}
    </CatalogueDialog>
  )
}

function CollectForm({
  movements,
  onNoted,
}: Pick<CollectDialogProps, 'movements'> & { onNoted: () => void }) {
  const { t } = useTranslation('cash')
  const outflow = useOutflow('collect', (amountC: number) => ({ amountC }), {
    movements,
    // Money leaves the box, so the amount is told with a minus: 500_00 typed is shown as -500_00
    // centimes.
    tell: ({ amountC }) => <Money centimes={-amountC} />,
    onNoted,
  })
  return (
    <AmountSteps
      {...outflow}
      inDialog
      rule={collectedAmount}
      label={t('collect.amount')}
      hint={t('expense.amountHint')}
      nextLabel={t('collect.next')}
      title={t('collect.confirmTitle')}
      body={t('collect.confirmBody')}
      fixLabel={t('collect.fix')}
      confirmLabel={t('collect.save')}
    />
  )
}
