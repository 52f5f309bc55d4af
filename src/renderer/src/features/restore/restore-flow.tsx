/*
 * Leads through the three steps of a restore and holds the state they share: the step, the chosen
 * copy, the summary and the tick. Submitting the first step asks for a preview, and its answer
 * moves the flow to the summary. The token in that answer is what the confirm step sends to make
 * the switch, so a switch can't be asked for without a preview. A success returns the flow to its
 * first step, while a refusal leaves it on the last one and is remembered outside the component.
 */
import { Undo2 } from 'lucide-react'
import { type ReactNode, useId, useState } from 'react'
import { useTranslation } from 'react-i18next'

import type { Sent } from '../../../../shared/types/channels.ts'
import { ActionButton } from '../../components/action-button.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { StepBars } from '../../components/step-bars.tsx'
import { Button } from '../../components/ui/button.tsx'
import { DialogFooter } from '../../components/ui/dialog.tsx'
import { call } from '../../lib/call.ts'
import { useRead, useRefresh } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { useForm } from '../../lib/use-form.ts'
import { useWrite } from '../../lib/write.ts'
import { ChooseCopy, ELSEWHERE_CHOICE, NOTHING_TYPED } from './choose-copy.tsx'
import { ConfirmRestore } from './confirm-restore.tsx'
import { forgetRefusedRestore, rememberRefusedRestore } from './refused-restore.ts'
import { RestoreSummary, type RestoreSummaryProps } from './restore-summary.tsx'
import { elsewhereId } from './typed-copy.ts'

export interface RestoreFlowProps {
  /** Given when the flow stands in a dialog. */
  onClose?: () => void
  /** Told true while a switch is on its way. */
  onBusy?: (busy: boolean) => void
}

/** Makes a backup the live database: choose a copy, read what it holds, confirm. */
export function RestoreFlow({ onClose, onBusy }: RestoreFlowProps) {
  const { t } = useTranslation(['backups', 'common'])
  const refresh = useRefresh()
  const formId = useId()
  const list = useRead('restore.list')
  const [step, setStep] = useState(0)
  const [picked, setPicked] = useState<string>()
  const [summary, setSummary] = useState<RestoreSummaryProps>()
  const [noted, setNoted] = useState(false)
  const form = useForm({ defaultValues: NOTHING_TYPED })

  // Only a list that was read and is empty falls back to ELSEWHERE_CHOICE. While the list is
  // loading its length is undefined, not 0, so nothing is chosen yet.
  const choice = picked ?? (list.data?.length === 0 ? ELSEWHERE_CHOICE : undefined)
  // A picked id may be gone after the list is read again. Then there is no candidate, and
  // hasChoice turns false although picked is still set.
  const candidate = list.data?.find(({ id }) => id === choice)
  const hasChoice = choice === ELSEWHERE_CHOICE || candidate !== undefined

  // The answer comes with the request that led to it, so the source is looked up by the id that
  // was sent, not by the current choice. An id that isn't in the list counts as encrypted, as
  // those made by elsewhereId do.
  const preview = useAction(
    (request: Sent<'restore.preview'>) => call('restore.preview', request),
    (answer, { candidateId }) => {
      // Another copy may have been chosen, or the list read again, while this one was checked.
      const source = list.data?.find(({ id }) => id === candidateId)?.source ?? 'encrypted'
      setSummary({ preview: answer, source })
      setStep(1)
    },
  )
  // Sends only the token of the preview. A refusal is also handed to rememberRefusedRestore, whose
  // variable outlives this component, so a screen mounted later can still tell it.
  const restore = useWrite(
    'restore.switch',
    (token: string) => ({ token }),
    () => {
      forgetRefusedRestore()
      refresh('app.status', 'restore.list', 'backup.status')
      // A copy without an admin leads back to the screen that shows this flow.
      setStep(0)
      // The summary goes with its token, so the next restore has to start from a new preview.
      setPicked(undefined)
      setSummary(undefined)
      form.reset()
    },
    rememberRefusedRestore,
  )

  // With no choice, neither branch runs and nothing is sent.
  const toSummary = form.handleSubmit(async ({ passphrase, file, elsewherePassphrase }) => {
    if (choice === ELSEWHERE_CHOICE) {
      await preview.run({ candidateId: elsewhereId(file), passphrase: elsewherePassphrase })
    } else if (candidate) {
      const { id: candidateId, source } = candidate
      // Spreading false adds no key, so a copy that isn't encrypted is sent as its candidateId
      // alone, even if a passphrase was typed for another one.
      await preview.run({ candidateId, ...(source === 'encrypted' && { passphrase }) })
    }
  })
  // Clears the last refusal and the tick with each move, so coming back to the confirm step asks
  // for a new tick. The summary stays, which lets the first step know through isBack that it was
  // returned to.
  const goTo = (next: number) => {
    restore.reset()
    setNoted(false)
    setStep(next)
  }
  // goTo clears only the error held by restore. The remembered one must go too, or a later screen
  // would tell of a refusal already left behind.
  const goBack = () => {
    forgetRefusedRestore()
    goTo(step - 1)
  }
  // Busy spans the whole call, which is what keeps the dialog open. Outside a dialog onBusy is
  // undefined and both reports do nothing.
  const confirm = async (token: string) => {
    onBusy?.(true)
    await restore.run(token)
    onBusy?.(false)
  }

  // Shared by the second and third steps. It is disabled during a switch, as going back would
  // reset the action that is still running.
  const back = (
    <Button type="button" variant="ghost" disabled={restore.pending} onClick={goBack}>
      {t('restore.back')}
    </Button>
  )
  // The first step also stands in whenever the summary is missing, so the later branches can read
  // it without a check.
  return (
    <>
      <StepBars
        label={t('restore.steps.label')}
        steps={[t('restore.steps.choose'), t('restore.steps.summary'), t('restore.steps.confirm')]}
        current={step}
      />
      {step === 0 || !summary ? (
        <>
          <ChooseCopy
            id={formId}
            list={list}
            choice={choice}
            onChoose={(id) => {
              // The field errors and the refused preview belong to the copy chosen before, so they
              // are cleared along with the change.
              setPicked(id)
              form.clearErrors()
              preview.reset()
            }}
            form={form}
            onSubmit={toSummary}
            refusal={preview.error}
            isBack={summary !== undefined}
          />
          <Foot
            onClose={onClose}
            start={
              onClose && (
                <Button type="button" variant="ghost" onClick={onClose}>
                  {t('common:actions.cancel')}
                </Button>
              )
            }
          >
            <ActionButton
              type="submit"
              form={formId}
              aria-keyshortcuts="Enter"
              aria-disabled={!hasChoice}
              pending={preview.pending}
            >
              {t('restore.next')}
              <EnterKey />
            </ActionButton>
          </Foot>
        </>
      ) : step === 1 ? (
        <>
          <RestoreSummary {...summary} />
          <Foot onClose={onClose} start={back}>
            <Button type="button" onClick={() => goTo(2)}>
              {t('restore.next')}
            </Button>
          </Foot>
        </>
      ) : (
        <>
          <ConfirmRestore
            lost={summary.preview.liveWritesAfterBackup}
            noted={noted}
            onNoted={setNoted}
            disabled={restore.pending}
            refusal={restore.error}
          />
          <Foot onClose={onClose} start={back}>
            <ActionButton
              variant="destructive"
              disabled={!noted}
              pending={restore.pending}
              onClick={() => void confirm(summary.preview.token)}
            >
              {!restore.pending && <Undo2 className="turns" />}
              {t('restore.confirm.yes')}
            </ActionButton>
          </Foot>
        </>
      )}
    </>
  )
}

interface FootProps extends Pick<RestoreFlowProps, 'onClose'> {
  start: ReactNode
  children: ReactNode
}

/**
 * Whether onClose is given tells where the flow stands: with it the buttons go into the dialog's
 * footer, without it into a plain row with a line above.
 */
function Foot({ onClose, start, children }: FootProps) {
  const buttons = (
    <>
      <div className="me-auto">{start}</div>
      {children}
    </>
  )
  if (onClose) return <DialogFooter>{buttons}</DialogFooter>
  return <div className="flex items-center gap-2 border-t border-line pt-4">{buttons}</div>
}
