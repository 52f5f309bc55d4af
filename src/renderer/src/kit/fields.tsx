/*
 * Lays out a specimen of the form fields in their various states: empty, filled, with a hint, in
 * error and disabled. Labels come from useWords, while most sample values are written in place.
 * The fields start from defaultValue or defaultChecked and no state is held here, so they can be
 * typed in without anything being kept or checked.
 */
import { PasswordField } from '../components/password-field.tsx'
import { PasswordRules } from '../components/password-rules.tsx'
import { SelectField } from '../components/select-field.tsx'
import { TextField } from '../components/text-field.tsx'
import { CheckboxField, RadioField } from '../components/tick-fields.tsx'
import { TimeField } from '../components/time-field.tsx'
import { useWords } from './words.ts'

/**
 * Errors are fixed props and do not result from the values: the date 2026-11-12 is a valid one and
 * is still shown as invalid. Fields for figures, phones and numbers get ltr, so that they keep
 * their direction in an Arabic interface.
 */
export function Fields() {
  const words = useWords()
  // The end time receives clockFrom as a function, here returning the same 18:30 as the start
  // field beside it. The three sets of password rules show nothing typed, two equal entries, and a
  // short entry whose confirmation differs. The two radio buttons must share the name "months",
  // since that is what makes the browser untick one when the other is chosen; another group on the
  // same page and outside a form of its own would need a different name.
  return (
    <div className="flex flex-col gap-4">
      <div className="grid grid-cols-[repeat(auto-fill,minmax(220px,1fr))] gap-4">
        <TextField label={words.name} hint={words.nameHint} defaultValue={words.family} />
        <TextField label={words.name} placeholder={words.nameHint} />
        <TextField label={words.amount} ltr inputMode="decimal" defaultValue="350,00" />
        <TextField label={words.phone} ltr type="tel" defaultValue="06 12" error="invalid" />
        <TextField label={words.number} ltr defaultValue="2026-001451" disabled />
        <SelectField label={words.bank}>
          <option value="">{words.choose}</option>
          <option>Banque de l’Atlas (Fès)</option>
        </SelectField>
        <SelectField label={words.bank} error="required" hint={words.choose}>
          <option value="">{words.choose}</option>
        </SelectField>
        <TextField label={words.date} type="date" />
        <TextField label={words.date} type="date" defaultValue="2026-11-12" error="invalid" />
        <TimeField label={words.start} defaultValue="18:30" />
        <TimeField label={words.end} end clockFrom={() => '18:30'} error="required" />
        <TimeField label={words.end} defaultValue="20:00" disabled />
        <PasswordField label={words.password} defaultValue="atlas 1998" />
        <PasswordField label={words.password} error="required" />
      </div>
      <div className="flex flex-wrap gap-4">
        <PasswordRules password="" confirm="" />
        <PasswordRules password="atlas 1998" confirm="atlas 1998" />
        <PasswordRules inline password="atlas" confirm="rif 27" />
      </div>
      <div className="flex flex-wrap items-center gap-5">
        <CheckboxField label={words.allLate} defaultChecked />
        <CheckboxField label={words.paper} />
        <CheckboxField label={words.paper} disabled />
        <CheckboxField label={words.cheques} role="switch" defaultChecked />
        <CheckboxField label={words.cheques} role="switch" />
        <fieldset className="flex flex-wrap gap-3">
          <legend className="sr-only">{words.choose}</legend>
          <RadioField label={words.anchored} name="months" defaultChecked />
          <RadioField label={words.calendar} name="months" />
        </fieldset>
      </div>
    </div>
  )
}
