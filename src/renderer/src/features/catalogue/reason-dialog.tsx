/*
 * Creates or changes a reason in a dialog, from a row of the list, from a button or from a picker
 * inside another form. The dialog hands its close function to the form, which checks what is typed
 * with reasonRule and sends what reasonRequest makes of it. Once saved, the id goes to the caller
 * if it asked for it, and the dialog closes. The chosen use and the kind of suggestion are watched
 * while typing, because they decide which fields stand in the form.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { MessageSquareText } from 'lucide-react'
import { useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import type { CatalogueReason } from '../../../../shared/answers/catalogue.ts'
import { REASON_USES, type ReasonUse } from '../../../../shared/types/limits.ts'
import {
  AddButton,
  CatalogueDialog,
  type ItemDialogProps,
} from '../../components/catalogue-dialog.tsx'
import { CatalogueForm, FieldSet, FixedValue, Pair } from '../../components/catalogue-form.tsx'
import { SelectField } from '../../components/select-field.tsx'
import { TextField } from '../../components/text-field.tsx'
import { CheckboxField, RadioField } from '../../components/tick-fields.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useLocalName } from '../../i18n/local-name.ts'
import { amountForInput, percentForInput } from '../../lib/typed-values.ts'
import { useForm } from '../../lib/use-form.ts'
import { type SaveSteps, useCatalogueSave } from './catalogue.ts'
import { reasonRequest, reasonRule, type ReasonValues, SUGGESTIONS } from './reason-rule.ts'

export interface ReasonDialogProps extends ItemDialogProps {
  /** The one to change; without it, a new one is created. */
  reason?: CatalogueReason
  /** The use of a new one, for a picker that needs no other. */
  use?: ReasonUse
}

/**
 * Wraps the form in a dialog; whether a reason is given decides between changing and creating, in
 * the title here and in the fields of the form.
 */
export function ReasonDialog({ reason, use, onCreated, ...opening }: ReasonDialogProps) {
  const { t } = useTranslation('catalogue')
  const nameOf = useLocalName()
  // A caller with onCreated goes on with the new reason itself, so the notice of success is left
  // out for it.
  return (
    <CatalogueDialog
      wide
      icon={<MessageSquareText />}
      title={t(reason ? 'reasons.form.editTitle' : 'reasons.form.newTitle')}
      description={reason && <Bidi>{nameOf(reason)}</Bidi>}
      {...opening}
    >
      {(close) => (
        <ReasonForm
          {...{ reason, use }}
          notice={onCreated ? undefined : t('reasons.form.saved')}
          onSaved={(id) => {
            // The caller learns the id before the dialog closes. Without onCreated, saving just
            // closes it.
            onCreated?.(id)
            close()
          }}
        />
      )}
    </CatalogueDialog>
  )
}

/**
 * The inherited steps, such as the notice and what follows a save, are passed on to
 * useCatalogueSave as they are.
 */
interface ReasonFormProps extends SaveSteps {
  reason: CatalogueReason | undefined
  /**
   * Counts only for a new reason; an existing one keeps its own use.
   */
  use: ReasonUse | undefined
}

function ReasonForm({ reason, use, ...steps }: ReasonFormProps) {
  const { t } = useTranslation(['catalogue', 'common'])
  // For a new reason the empty object leaves both undefined, which reads as no suggestion below.
  const { suggestC, suggestBp } = reason ?? {}
  // The kind of suggestion is not stored but derived from the value that is set: a suggestC of
  // 5000 selects 'amount' and fills that field, while the percentage starts empty. Null and zero
  // both select 'none'. The use comes from the reason, then from the caller, and is 'price' when
  // neither names one.
  const form = useForm<ReasonValues>({
    resolver: standardSchemaResolver(reasonRule),
    defaultValues: {
      use: reason?.use ?? use ?? 'price',
      labelFr: reason?.labelFr ?? '',
      labelAr: reason?.labelAr ?? '',
      suggest: suggestC ? 'amount' : suggestBp ? 'percent' : 'none',
      amount: suggestC ? amountForInput(suggestC) : '',
      percent: suggestBp ? percentForInput(suggestBp) : '',
      archived: reason?.archived ?? false,
    },
  })
  // A problem with the suggestion arrives under 'amount' or 'percent', the field that is visible
  // at that moment.
  const { errors } = form.formState
  // The field that is not chosen is taken away but may still have text in its value. That does no
  // harm to the request, because reasonRequest reads only the chosen one.
  const [chosenUse, suggest] = useWatch({ control: form.control, name: ['use', 'suggest'] })
  // The first call ties the request to the reason being changed, or to none; the function it
  // returns turns the typed values into the request.
  const save = useCatalogueSave('catalogue.saveReason', reasonRequest(reason), steps)
  // A use that is given is shown as plain text and is sent from the starting values, without a
  // field of its own. The hint that it cannot change appears only for an existing reason. The box
  // for archiving is also kept for those, so a new reason is sent with archived as false.
  return (
    <CatalogueForm
      {...{ form, save }}
      sendLabel={reason ? t('common:actions.save') : t('reasons.form.create')}
    >
      {reason || use ? (
        <FixedValue label={t('reasons.form.use')} hint={reason && t('reasons.form.useFixed')}>
          {t(`reasons.uses.${chosenUse}`)}
        </FixedValue>
      ) : (
        <SelectField {...form.register('use')} label={t('reasons.form.use')}>
          {REASON_USES.map((offered) => (
            <option key={offered} value={offered}>
              {t(`reasons.uses.${offered}`)}
            </option>
          ))}
        </SelectField>
      )}
      <Pair>
        <TextField
          {...form.register('labelFr')}
          label={t('reasons.form.labelFr')}
          autoComplete="off"
          error={errors.labelFr?.message}
        />
        <TextField
          {...form.register('labelAr')}
          label={t('reasons.form.labelAr')}
          hint={t('optional')}
          autoComplete="off"
          error={errors.labelAr?.message}
        />
      </Pair>
      {chosenUse === 'price' && (
        <FieldSet
          legend={t('reasons.form.suggestion')}
          hint={suggest !== 'none' && t('reasons.form.suggestionHint')}
        >
          <div className="flex flex-wrap gap-2">
            {SUGGESTIONS.map((offered) => (
              <RadioField
                key={offered}
                {...form.register('suggest')}
                value={offered}
                label={t(`reasons.form.suggestions.${offered}`)}
              />
            ))}
          </div>
          <Pair>
            {suggest === 'amount' && (
              <TextField
                {...form.register('amount')}
                label={t('reasons.form.amountField')}
                hint={t('reasons.form.amountHint')}
                ltr
                inputMode="decimal"
                autoComplete="off"
                error={errors.amount?.message}
              />
            )}
            {suggest === 'percent' && (
              <TextField
                {...form.register('percent')}
                label={t('reasons.form.percentField')}
                hint={t('reasons.form.percentHint')}
                ltr
                inputMode="decimal"
                autoComplete="off"
                error={errors.percent?.message}
              />
            )}
          </Pair>
        </FieldSet>
      )}
      {reason && (
        <CheckboxField {...form.register('archived')} label={t('reasons.form.archived')} />
      )}
    </CatalogueForm>
  )
}

/**
 * No use is passed, so the person chooses it from the list, which starts at 'price'. Without
 * onCreated, the dialog confirms the save with its own notice.
 */
export function NewReasonButton() {
  const { t } = useTranslation('catalogue')
  return <ReasonDialog trigger={<AddButton>{t('reasons.new')}</AddButton>} />
}
