/*
 * Settles where the numbering of receipts starts for the year: at one, or after the last number of
 * a paper book. Starting at one moves on without a write. The paper way goes through validated
 * fields to a confirmation, and the write is handed to that confirmation, not run on submit. If
 * the year is no longer open, a note replaces the question and the step just goes on.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { ReceiptStart } from '../../../../../shared/answers/receipts.ts'
import { DoneNote } from '../../../components/notes.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { useRead } from '../../../lib/readings.ts'
import { useForm } from '../../../lib/use-form.ts'
import {
  type BookEnd,
  BookEndFields,
  ConfirmBookEnd,
  NextNumber,
} from '../../settings/receipts/book-end.tsx'
import { lastNoOf, receiptStartRule } from '../../settings/receipts/receipt-start.ts'
import { useSettingsWrite } from '../../settings/settings-write.ts'
import { ChoiceGroup } from '../choice-group.tsx'
import { chosen, type StepProps } from '../guide-steps.ts'
import { GuideCard, GuideStepForm, StepLoading } from '../step-form.tsx'

export function ReceiptsStep(step: StepProps) {
  const settings = useRead('settings.get')
  if (!settings.data) return <StepLoading readings={[settings]} onBack={step.onBack} />
  return <ReceiptsForm {...step} {...settings.data.receiptStart} />
}

type Way = 'one' | 'paper'

function ReceiptsForm({ year, open, ...step }: StepProps & ReceiptStart) {
  const { t } = useTranslation(['setup', 'settings'])
  // There is no saved value to read, so 'one' is given as both value and default. The question is
  // thus open on the first visit and shows 'one' once the step was confirmed, whatever was picked.
  const [way, setWay] = useState(() => chosen<Way>('one', 'one', step.confirmed))
  const [missing, setMissing] = useState(false)
  // Its presence switches the screen: while set, the confirmation takes the place of the question,
  // and the step's own Next and Back are withdrawn.
  const [review, setReview] = useState<BookEnd>()
  // Turns true when the user comes back from the confirmation to correct something, and then asks
  // for the focus in the fields.
  const [hasFixed, setFixed] = useState(false)
  // Both values are text while typed. Checks run on submit, also after a first failure, and not on
  // each key.
  const form = useForm({
    resolver: standardSchemaResolver(receiptStartRule),
    defaultValues: { year: String(year), lastNo: '' },
    reValidateMode: 'onSubmit',
  })
  // Moving on is tied to the write here, since submit on the paper way ends at the confirmation.
  const write = useSettingsWrite('settings.setReceiptStart', (end: BookEnd) => end, step.onNext)
  const isOpen = open.includes(year)

  const submit = () => {
    // Has to come first: for a closed year the question isn't shown, so way must not be asked for.
    if (!isOpen || way === 'one') return step.onNext()
    if (!way) return setMissing(true)
    // The callback runs only on input that passed receiptStartRule, and the non-null mark on
    // lastNoOf relies on that. Loosening the rule could let a null through.
    void form.handleSubmit((typed) =>
      setReview({ year: Number(typed.year), lastNo: lastNoOf(typed.lastNo)! }),
    )()
  }
  // Shows the number that follows 0, as the hint beside the choice to start at one.
  const firstNumber = (
    <Sentence
      text={t('guide.receipts.oneHint')}
      parts={{ next: <NextNumber year={year} lastNo={0} /> }}
    />
  )
  return (
    <GuideStepForm
      {...step}
      title={t('guide.steps.receipts')}
      lead={t('guide.receipts.lead', { year })}
      hideNext={review !== undefined}
      onBack={review ? undefined : step.onBack}
      onSubmit={submit}
    >
      {review ? (
        <GuideCard>
          <ConfirmBookEnd
            end={review}
            write={write}
            onFix={() => {
              setFixed(true)
              // Brings the question back with way still on 'paper', so the fields are shown again.
              setReview(undefined)
            }}
          >
            <p className="text-sm paragraph text-ink-2">
              <Sentence
                text={t('settings:receipts.start.seal')}
                parts={{ attention: t('settings:receipts.start.attention') }}
              />
            </p>
          </ConfirmBookEnd>
        </GuideCard>
      ) : isOpen ? (
        <GuideCard>
          <ChoiceGroup
            legend={t('guide.receipts.question')}
            name="receipts-start"
            value={way}
            choices={[
              { value: 'one', label: t('guide.receipts.one'), hint: firstNumber },
              {
                value: 'paper',
                label: t('guide.receipts.paper'),
                hint: t('guide.receipts.paperHint'),
              },
            ]}
            missing={missing && !way}
            onChange={setWay}
          />
          {way === 'paper' && <BookEndFields {...{ form, years: open }} focus={hasFixed} />}
        </GuideCard>
      ) : (
        <DoneNote>{t('guide.receipts.done', { year })}</DoneNote>
      )}
    </GuideStepForm>
  )
}
