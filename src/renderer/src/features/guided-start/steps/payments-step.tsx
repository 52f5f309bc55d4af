/*
 * Asks which ways of paying are taken besides cash, which banks to offer for cheques, and what the
 * expense limit is. It needs both the settings and the catalogue before the form is mounted.
 * Submitting checks all answers in one pass and marks what is wrong; a valid form then goes to the
 * save, which sends the methods, the banks and the limit in that order. Methods and limit are
 * compared with the saved settings first, so unchanged ones are not sent.
 */
import { Banknote } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../../shared/answers/catalogue.ts'
import type { Settings } from '../../../../../shared/answers/core.ts'
import { AmountField } from '../../../components/amount-field.tsx'
import { formError } from '../../../lib/form-errors.ts'
import { useRead } from '../../../lib/readings.ts'
import { useAction } from '../../../lib/submission.ts'
import { useCatalogue } from '../../catalogue/catalogue.ts'
import { expenseLimitRule, limitForInput } from '../../settings/months/expense-limit.ts'
import { useSettingsSend } from '../../settings/settings-write.ts'
import { ChoiceGroup } from '../choice-group.tsx'
import { chosen, type StepProps } from '../guide-steps.ts'
import { useListWrites } from '../starters/list-writes.ts'
import { StarterList } from '../starters/starter-list.tsx'
import { existingOf, itemsOf, type StarterItem } from '../starters/starters.ts'
import { GuideCard, GuideStepForm, StepLoading } from '../step-form.tsx'

/**
 * The form reads its first answers from the settings just once, when it mounts, which is why it is
 * not shown with half of the data.
 */
export function PaymentsStep(step: StepProps) {
  const settings = useRead('settings.get')
  const catalogue = useCatalogue()
  if (!settings.data || !catalogue.data) {
    return <StepLoading readings={[settings, catalogue]} onBack={step.onBack} />
  }
  return <PaymentsForm {...step} settings={settings.data} catalogue={catalogue.data} />
}

interface PaymentsFormProps extends StepProps {
  settings: Settings
  catalogue: Catalogue
}

/**
 * The answers after the checks: no undefined is left, and the limit is parsed instead of typed
 * text.
 */
interface Wanted {
  cheque: boolean
  transfer: boolean
  amountC: number | null
}

function PaymentsForm({ settings, catalogue, ...step }: PaymentsFormProps) {
  const { t } = useTranslation('setup')
  const send = useSettingsSend()
  const create = useListWrites()
  const { methods } = settings.billing
  // A saved false counts as unanswered until this step was confirmed, so the user is asked instead
  // of shown a default.
  const [cheque, setCheque] = useState(() => chosen(methods.cheque, false, step.confirmed))
  const [transfer, setTransfer] = useState(() => chosen(methods.transfer, false, step.confirmed))
  // Holds the text as typed. It becomes an amount in submit, so unfinished input does no harm
  // while typing.
  const [limit, setLimit] = useState(() => limitForInput(settings.expenseLimitC))
  // Kept in the form and not in the card of banks, so the ticks survive when cheques are switched
  // to no and back to yes.
  const [onScreen, setOnScreen] = useState<StarterItem[]>()
  /** What Next found wrong, until it is changed. */
  const [wrong, setWrong] = useState({ answers: false, banks: false, limit: false })

  const existing = existingOf(catalogue, 'banks')
  const banks = itemsOf('banks', existing, onScreen)
  const ticked = banks.filter((bank) => bank.ticked)

  // The calls wait for each other, and a rejected one stops those after it. Taking amountC out
  // leaves ways with just cheque and transfer, the shape that is sent.
  const save = useAction(async ({ amountC, ...ways }: Wanted) => {
    // Both methods travel together, even if one of them changed.
    if (ways.cheque !== methods.cheque || ways.transfer !== methods.transfer) {
      await send('settings.setPaymentMethods', ways)
    }
    // Banks ticked before cheques were turned down are left out. With existing banks and no new
    // ticks, create is called with an empty list.
    if (ways.cheque) await create('banks', ticked)
    if (amountC !== settings.expenseLimitC) await send('settings.setExpenseLimit', { amountC })
  }, step.onNext)

  // Collects every problem before it stops, so a missing bank and a bad limit are marked together.
  const submit = () => {
    const typed = expenseLimitRule.safeParse(limit)
    // Cheques need at least one bank, existing or ticked: 0 + 0 blocks the step, 2 + 0 passes.
    // With cheques off the banks don't matter.
    const noBank = cheque === true && existing.length + ticked.length === 0
    // answers is set on each submit, valid or not, since its marks show only beside a choice that
    // is still undefined.
    setWrong({ answers: true, banks: noBank, limit: !typed.success })
    // Besides stopping, these tests narrow the types, so the answers are booleans and typed.data
    // exists below.
    if (cheque === undefined || transfer === undefined || noBank || !typed.success) return
    void save.run({ cheque, transfer, amountC: typed.data })
  }
  const choices = [
    { value: true, label: t('guide.payments.yes') },
    { value: false, label: t('guide.payments.no') },
  ]
  return (
    <GuideStepForm
      {...step}
      title={t('guide.steps.payments')}
      lead={t('guide.payments.lead')}
      pending={save.pending}
      error={save.error}
      onSubmit={submit}
    >
      <GuideCard>
        <p className="flex items-center gap-2">
          <Banknote aria-hidden className="shrink-0 text-ink-2" />
          {t('guide.payments.cash')}
        </p>
        <div className="grid gap-4 sm:grid-cols-2">
          <ChoiceGroup
            legend={t('guide.payments.cheque')}
            name="cheques"
            value={cheque}
            choices={choices}
            missing={wrong.answers && cheque === undefined}
            onChange={setCheque}
          />
          <ChoiceGroup
            legend={t('guide.payments.transfer')}
            name="transfers"
            value={transfer}
            choices={choices}
            missing={wrong.answers && transfer === undefined}
            onChange={setTransfer}
          />
        </div>
      </GuideCard>
      {cheque && (
        <GuideCard>
          <StarterList
            legend={t('guide.payments.banks')}
            hint={t('guide.payments.banksHint')}
            existing={existing}
            items={banks}
            missing={wrong.banks}
            onChange={(changed) => {
              setOnScreen(changed)
              // Takes back just the mark for banks; the one for the limit stays until that field
              // changes.
              setWrong({ ...wrong, banks: false })
            }}
          />
        </GuideCard>
      )}
      <GuideCard>
        <AmountField
          label={t('guide.payments.limit')}
          hint={t('guide.payments.limitHint')}
          placeholder=""
          error={wrong.limit ? formError('invalid') : undefined}
          value={limit}
          onChange={(event) => {
            setLimit(event.target.value)
            setWrong({ ...wrong, limit: false })
          }}
        />
      </GuideCard>
    </GuideStepForm>
  )
}
