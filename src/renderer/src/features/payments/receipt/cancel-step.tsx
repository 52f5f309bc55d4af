/*
 * Draws the step of a receipt's dialog that asks for a reason before the receipt is cancelled. The
 * reasons come from the catalogue, and the chosen id is held here until the form is sent, when it
 * goes to `cancel.run`. The caller owns that write, so its pending state and its error come in
 * through `cancel`, while a missing choice is handled here and never reaches it. A reason added on
 * the spot goes through the same `choose` as a click on a radio. The list of consequences is
 * worked out from the receipt alone.
 */
import { Banknote, CalendarClock, Eye, ReceiptText } from 'lucide-react'
import { type FormEvent, type ReactNode, useId, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { ReceiptView } from '../../../../../shared/answers/receipts.ts'
import { ActionButton } from '../../../components/action-button.tsx'
import { NameList } from '../../../components/name-list.tsx'
import { ErrorNote, Loading, Refusal } from '../../../components/notes.tsx'
import { Pieces } from '../../../components/pieces.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { RadioField } from '../../../components/tick-fields.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { DialogFooter, DialogHeader, DialogTitle } from '../../../components/ui/dialog.tsx'
import { Kbd } from '../../../components/ui/kbd.tsx'
import { Day } from '../../../components/values.tsx'
import { Bidi, Ltr } from '../../../i18n/isolated.tsx'
import { useLocalName } from '../../../i18n/local-name.ts'
import { Money } from '../../../i18n/money.tsx'
import { usePendingFocus } from '../../../lib/pending-focus.ts'
import { submitOnEnter } from '../../../lib/submit-on-enter.ts'
import { useCatalogue } from '../../catalogue/catalogue.ts'
import { NewEntry, useOnTheSpot, WhoAdds } from '../../catalogue/on-the-spot.tsx'
import { SpotDialog } from '../../catalogue/spot-dialog.tsx'
import type { Cancel } from './cancel.ts'

/**
 * The receipt must be fully read before this step is drawn, since the consequences need its lines,
 * method and total. `onBack` leaves the step without cancelling.
 */
export interface CancelStepProps {
  receipt: ReceiptView
  cancel: Cancel
  onBack: () => void
}

/** Says what cancelling a receipt does, and asks why. */
export function CancelStep({ receipt, cancel, onBack }: CancelStepProps) {
  const { t } = useTranslation(['payments', 'shell'])
  const catalogue = useCatalogue()
  const nameOf = useLocalName()
  const alertId = useId()
  // Null until a reason is picked: no radio is ticked in advance, so the choice is a deliberate
  // one.
  const [reasonId, setReasonId] = useState<number | null>(null)
  // True after a try to send without a reason. It shows the refusal and ties it to the group of
  // radios through `alertId`.
  const [unchosen, setUnchosen] = useState(false)
  // Clears the refusal at once, so that it does not stay beside a choice that has answered it.
  const choose = (id: number) => {
    setReasonId(id)
    setUnchosen(false)
  }
  // The radio of a reason just added exists only once the catalogue holds it, so its focus is
  // asked for by key. That key, such as `reason 12`, has the same form as the radio's
  // `data-focus`: change both together.
  const focusLater = usePendingFocus()
  const spot = useOnTheSpot(
    { kind: 'reason', use: 'receipt' },
    { select: choose, focus: (id) => focusLater(`reason ${id}`) },
  )
  // Empty while the catalogue is being read as well as when it holds no fitting reason. The form
  // tells the two apart by `catalogue.data`, and in both cases leaves out the button that sends.
  const reasons = (catalogue.data?.reasons ?? []).filter(
    ({ use, archived }) => use === 'receipt' && !archived,
  )
  // Without `preventDefault` the browser would submit the form itself and load a page. The button
  // and the Enter key both end up here, so the check for a reason stands here and not on the
  // button.
  const send = (event: FormEvent) => {
    event.preventDefault()
    setUnchosen(reasonId === null)
    if (reasonId !== null) void cancel.run(reasonId)
  }

  return (
    <form noValidate onSubmit={send} onKeyDown={submitOnEnter}>
      <DialogHeader>
        <DialogTitle className="p-0">
          <Sentence
            text={t('receipt.cancel.title')}
            parts={{ number: <Ltr>{receipt.number}</Ltr> }}
          />
        </DialogTitle>
        <Pieces className="text-ink-2">
          <Bidi>{receipt.payer.name}</Bidi>
          <Money centimes={receipt.totalC} />
          <Day date={receipt.paidOn} />
        </Pieces>
      </DialogHeader>
      <Consequences receipt={receipt} />
      {catalogue.isPending && <Loading />}
      <ErrorNote error={catalogue.error} />
      {reasons.length > 0 && (
        <fieldset aria-describedby={unchosen ? alertId : undefined} className="min-w-0">
          <legend className="mb-1.5 text-sm font-medium">
            {t('receipt.cancel.reason')}{' '}
            <span className="font-normal text-ink-2">· {t('receipt.cancel.reasonFrom')}</span>
          </legend>
          <div className="grid gap-2 sm:grid-cols-2">
            {reasons.map((reason, at) => (
              <RadioField
                key={reason.id}
                name="reason"
                data-focus={`reason ${reason.id}`}
                autoFocus={at === 0}
                label={<Bidi>{nameOf(reason)}</Bidi>}
                checked={reason.id === reasonId}
                onChange={() => choose(reason.id)}
              />
            ))}
            <NewEntry spot={spot} />
          </div>
        </fieldset>
      )}
      {catalogue.data && reasons.length === 0 && (
        <>
          <NewEntry spot={spot} />
          <WhoAdds spot={spot} />
        </>
      )}
      {unchosen && <Refusal id={alertId}>{t('receipt.cancel.reasonChoose')}</Refusal>}
      <p className="text-sm paragraph text-ink-2">{t('receipt.cancel.who')}</p>
      <ErrorNote error={cancel.error} />
      <DialogFooter>
        <Button type="button" variant="outline" disabled={cancel.pending} onClick={onBack}>
          {t('receipt.cancel.back')}
          <Kbd aria-hidden>{t('shell:keys.escape')}</Kbd>
        </Button>
        {reasons.length > 0 && (
          <ActionButton type="submit" variant="destructive" pending={cancel.pending}>
            {t('receipt.cancel.yes')}
          </ActionButton>
        )}
      </DialogFooter>
      <SpotDialog spot={spot} />
    </form>
  )
}

/**
 * A student may have several lines on one receipt, one for each due, so names are reduced to one
 * each: lines for A, A and B give A and B, in the order they first appear. The amount is named
 * only for a cash payment; the other methods get a sentence without one.
 */
function Consequences({ receipt: { lines, method, totalC } }: { receipt: ReceiptView }) {
  const { t } = useTranslation('payments')
  const students = [...new Set(lines.map(({ studentName }) => studentName))]
  return (
    <ul className="flex flex-col gap-2">
      <Consequence icon={<ReceiptText />}>{t('receipt.cancel.kept')}</Consequence>
      <Consequence icon={<CalendarClock />}>
        <Sentence
          text={t('receipt.cancel.owed')}
          parts={{ students: <NameList names={students} /> }}
        />
      </Consequence>
      <Consequence icon={<Banknote />}>
        {method.kind === 'cash' ? (
          <Sentence
            text={t('receipt.cancel.cash')}
            parts={{ amount: <Money centimes={totalC} className="font-semibold" /> }}
          />
        ) : (
          t('receipt.cancel.nonCash')
        )}
      </Consequence>
      <Consequence icon={<Eye />}>{t('receipt.cancel.listed')}</Consequence>
    </ul>
  )
}

/**
 * The icon is hidden from screen readers, as the sentence beside it says everything.
 */
const Consequence = ({ icon, children }: { icon: ReactNode; children: ReactNode }) => (
  <li className="flex items-start gap-2.5">
    <span aria-hidden className="mt-0.5 text-ink-2">
      {icon}
    </span>
    <span className="paragraph">{children}</span>
  </li>
)
