/*
 * Offers to create a login for the secretary now or to leave it for later. If the status already
 * lists a secretary, a note with the name takes the place of the question. Submitting then has
 * three ways: go on without a write, validate the fields and create the login, or mark the
 * question as unanswered. After a login is created the status is refreshed, and the guide moves
 * on.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import { NewLoginFields } from '../../../components/new-login-fields.tsx'
import { DoneNote } from '../../../components/notes.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { Bidi } from '../../../i18n/isolated.tsx'
import { useStatus } from '../../../lib/app-status.ts'
import { type NewLogin, newLogin } from '../../../lib/form-rules.ts'
import { useRefresh } from '../../../lib/readings.ts'
import { useForm } from '../../../lib/use-form.ts'
import { useWrite } from '../../../lib/write.ts'
import { ChoiceGroup } from '../choice-group.tsx'
import { chosen, type StepProps } from '../guide-steps.ts'
import { GuideCard, GuideStepForm, InfoLine } from '../step-form.tsx'

type When = 'now' | 'later'

export function SecretaryStep(step: StepProps) {
  const { t } = useTranslation(['setup', 'settings'])
  // Undefined when no user has the role, and that decides both what is shown and what submit does.
  const secretary = useStatus().users.find(({ role }) => role === 'secretary')
  const refresh = useRefresh()
  // The saved data can't tell a decision to wait from no decision. So 'later' is picked beforehand
  // only if the step was confirmed, and otherwise the user has to choose.
  const [when, setWhen] = useState(() => chosen<When>('later', 'later', step.confirmed))
  const [tried, setTried] = useState(false)
  // Held here and not beside the fields, because submit needs it and the fields are mounted only
  // for 'now'.
  const form = useForm({
    resolver: standardSchemaResolver(newLogin),
    defaultValues: { name: '', password: '', confirm: '' },
  })
  // The second function picks what is sent: confirm serves the check in the form and is left out
  // of the call.
  const create = useWrite(
    'auth.createSecretary',
    ({ name, password }: NewLogin) => ({ name, password }),
    () => {
      // The status still lists the users from before the write. Without this, a return to the step
      // would ask the question again instead of naming the new secretary.
      refresh('app.status')
      step.onNext()
    },
  )
  return (
    <GuideStepForm
      {...step}
      title={t('guide.steps.secretary')}
      lead={t('guide.secretary.lead')}
      pending={create.pending}
      error={create.error}
      onSubmit={() => {
        // Set on each submit; the mark also needs when to be empty, so it disappears with an
        // answer.
        setTried(true)
        // An existing secretary goes before the answer, so no second login is created from this
        // step. With no answer neither branch runs and only the mark appears. For 'now',
        // create.run is reached only when the fields pass their rule.
        if (secretary || when === 'later') step.onNext()
        else if (when === 'now') void form.handleSubmit(create.run)()
      }}
    >
      {secretary ? (
        <DoneNote>
          <Sentence
            text={t('guide.secretary.exists')}
            parts={{ name: <Bidi className="font-semibold">{secretary.name}</Bidi> }}
          />
        </DoneNote>
      ) : (
        <GuideCard>
          <ChoiceGroup
            legend={t('guide.secretary.question')}
            name="secretary-when"
            value={when}
            choices={[
              { value: 'now', label: t('guide.secretary.now') },
              {
                value: 'later',
                label: t('guide.secretary.later'),
                hint: t('guide.secretary.laterHint'),
              },
            ]}
            missing={tried && !when}
            onChange={setWhen}
          />
          {when === 'now' && (
            <div className="flex flex-col gap-4 border-t border-line pt-4">
              <InfoLine>{t('guide.secretary.ownPassword')}</InfoLine>
              <NewLoginFields
                form={form}
                labels={{
                  name: t('settings:secretary.name'),
                  password: t('settings:secretary.password'),
                  confirm: t('settings:password.confirm'),
                }}
              />
            </div>
          )}
        </GuideCard>
      )}
    </GuideStepForm>
  )
}
