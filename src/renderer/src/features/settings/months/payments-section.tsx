/*
 * Lets the admin switch cheques and transfers on or off and set a limit for expenses; cash is
 * shown as a method without a switch. The form holds the two switches and the limit as typed, and
 * the limit is parsed on each render, giving either an amount in centimes, null for none, or an
 * error. Saving builds one write for the methods and one for the limit, each only if its part
 * changed. The section's report counts those two parts, so it shows at most two changes.
 */
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import { AmountField } from '../../../components/amount-field.tsx'
import { StatusPill } from '../../../components/status.tsx'
import { sendWrite } from '../../../lib/write.ts'
import { CHANGED_FIELD, ChangedMark } from '../changed.tsx'
import { type SectionWrite, useSectionForm } from '../section-form.ts'
import { ReadSection, SettingsCard, type SettingsFormProps, SettingsSection } from '../section.tsx'
import { SwitchField } from '../switch-field.tsx'
import { expenseLimitRule, limitForInput } from './expense-limit.ts'

export function PaymentMethodsSection() {
  const { t } = useTranslation('settings')
  return (
    <ReadSection
      id="payments"
      title={t('payments.title')}
      subtitle={t('payments.intro')}
      form={PaymentsSettingsForm}
    />
  )
}

/**
 * The limit stays as typed, so that an unfinished or wrong amount can stand in the field while it
 * is edited.
 */
interface PaymentsValues {
  cheque: boolean
  transfer: boolean
  limit: string
}

function PaymentsSettingsForm({ settings, heading }: SettingsFormProps) {
  const { t } = useTranslation('settings')
  // The footer of the methods card reads these saved methods, not the switches: the link to the
  // banks appears only once cheques are saved as on.
  const { methods } = settings.billing
  // No limit becomes an empty text here, the same text that the rule reads back as null.
  const saved: PaymentsValues = { ...methods, limit: limitForInput(settings.expenseLimitC) }
  const form = useSectionForm(saved)
  const { values, change } = form
  const { cheque, transfer } = values
  // Both switches are one setting, so flipping the two of them still counts as one change.
  const waysChanged = cheque !== saved.cheque || transfer !== saved.transfer
  // Compared as text, not as an amount: a single space typed where no limit is saved counts as a
  // change, though it is parsed to null as well.
  const limitChanged = values.limit !== saved.limit
  // A wrong amount does not throw but gives success false, so drawing goes on. Its message is
  // shown only after a save was tried.
  const limit = expenseLimitRule.safeParse(values.limit)

  const save = () => {
    const writes: SectionWrite<PaymentsValues>[] = []
    if (waysChanged) {
      writes.push({
        fields: ['cheque', 'transfer'],
        // Both switches are sent, including one that was left alone.
        send: () => sendWrite('settings.setPaymentMethods', { cheque, transfer }),
      })
    }
    // A limit that fails the rule has no data to send, so its write is left out here.
    if (limitChanged && limit.success) {
      // Null is a valid result and is sent as such: it takes the limit away.
      const amountC = limit.data
      writes.push({
        fields: ['limit'],
        send: () => sendWrite('settings.setExpenseLimit', { amountC }),
      })
    }
    // A change of methods can be in the list while the limit is wrong, so the form is also told
    // whether the limit passed.
    form.save(writes, limit.success)
  }

  return (
    <SettingsSection
      {...heading}
      save={{
        ...form.report(Number(waysChanged) + Number(limitChanged), t('payments.saved')),
        onSave: save,
      }}
      error={form.error}
    >
      <div className="grid gap-4 lg:grid-cols-2">
        <SettingsCard
          title={t('methods.title')}
          description={t('methods.intro')}
          aside={waysChanged && <ChangedMark />}
          footer={
            <p className="text-sm paragraph text-ink-2">
              {methods.cheque ? (
                <>
                  {t('methods.banksHint')}{' '}
                  <Link to="/catalogue?tab=banks" className="text-link underline">
                    {t('methods.banks')}
                  </Link>
                </>
              ) : (
                t('methods.banksWhenOn')
              )}
            </p>
          }
        >
          <div className="flex flex-col gap-3">
            <div className="flex items-center justify-between gap-2 border-b border-row-line pb-3">
              {t('methods.cash')}
              <StatusPill tone="ok">{t('methods.always')}</StatusPill>
            </div>
            <SwitchField
              label={t('methods.cheque')}
              hint={t('methods.chequeHint')}
              on={cheque}
              onChange={(on) => change({ cheque: on })}
            />
            <SwitchField
              label={t('methods.transfer')}
              hint={t('methods.transferHint')}
              on={transfer}
              onChange={(on) => change({ transfer: on })}
            />
          </div>
        </SettingsCard>
        <SettingsCard title={t('expense.title')} aside={limitChanged && <ChangedMark />}>
          <AmountField
            label={t('expense.amount')}
            hint={t('expense.hint')}
            placeholder=""
            className={limitChanged ? CHANGED_FIELD : undefined}
            error={form.tried && !limit.success ? limit.error.issues[0]!.message : undefined}
            value={values.limit}
            onChange={(event) => change({ limit: event.target.value })}
          />
        </SettingsCard>
      </div>
    </SettingsSection>
  )
}
