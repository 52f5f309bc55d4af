/*
 * Searches for plugged-in drives and registers them for backups one at a time, inside a dialog.
 * Candidates runs the search when it appears and again from its button, and keeps what it found as
 * a list of its own, since a registered drive has to leave it without another search. For each
 * drive left, a CandidateForm checks the label, sends it with the drive's root, moves the focus
 * and then reports back. Candidates answers by taking the drive off the list, adding its label to
 * the names done and refreshing the backup status.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Search, Usb } from 'lucide-react'
import { type RefObject, useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { DriveCandidate } from '../../../../shared/answers/backup.ts'
import { DRIVE_LABEL_MAX } from '../../../../shared/types/limits.ts'
import { ActionButton } from '../../components/action-button.tsx'
import {
  CatalogueDialog,
  type CatalogueDialogProps,
  FormButtons,
} from '../../components/catalogue-dialog.tsx'
import { NameList } from '../../components/name-list.tsx'
import { DoneNote, ErrorNote, Loading } from '../../components/notes.tsx'
import { TextField } from '../../components/text-field.tsx'
import { call } from '../../lib/call.ts'
import { formError } from '../../lib/form-errors.ts'
import { atMost } from '../../lib/form-rules.ts'
import { useRefresh } from '../../lib/readings.ts'
import { useAction } from '../../lib/submission.ts'
import { useForm } from '../../lib/use-form.ts'
import { FileName } from './file-name.tsx'
import { passFocus } from './pass-focus.ts'

export function AddDriveDialog(opening: Pick<CatalogueDialogProps, 'open' | 'onOpenChange'>) {
  const { t } = useTranslation(['backups', 'common'])
  return (
    <CatalogueDialog
      icon={<Usb />}
      title={t('usb.addTitle')}
      description={t('usb.addIntro')}
      {...opening}
    >
      <Candidates />
      <FormButtons closeLabel={t('common:actions.close')} />
    </CatalogueDialog>
  )
}

/** The drives plugged in now, each with a form that registers it. */
function Candidates() {
  const { t } = useTranslation('backups')
  const refresh = useRefresh()
  const again = useRef<HTMLButtonElement>(null)
  // Filled from the search result, then shrinks as drives are registered. The message for no
  // candidates looks at the result instead, so it doesn't appear when two drives were found and
  // both are now registered.
  const [left, setLeft] = useState<readonly DriveCandidate[]>([])
  const [added, setAdded] = useState<readonly string[]>([])
  const search = useAction(() => call('backup.listDriveCandidates', {}), setLeft)
  const { run, pending, error, result } = search
  // run is a dependency, so the search starts again if its identity changes, not on each render.
  // void drops the promise, as an effect may return nothing but a cleanup function.
  useEffect(() => void run(), [run])
  return (
    <>
      {pending && <Loading />}
      <ErrorNote error={error} />
      {added.length > 0 && (
        <DoneNote>
          {t('usb.added')} <NameList names={added} />
        </DoneNote>
      )}
      {result?.length === 0 && <p className="paragraph">{t('usb.noCandidate')}</p>}
      {left.map((candidate, at) => (
        <CandidateForm
          key={candidate.root}
          candidate={candidate}
          autoFocus={at === 0}
          next={again}
          onRegistered={(label) => {
            // Updater functions work on the latest lists, so two drives registered close together
            // are both taken off and both named.
            setLeft((before) => before.filter(({ root }) => root !== candidate.root))
            setAdded((before) => [...before, label])
            refresh('backup.status')
          }}
        />
      ))}
      <ActionButton
        ref={again}
        variant="outline"
        className="self-start"
        pending={pending}
        onClick={() => void run()}
      >
        {!pending && <Search />}
        {t('usb.find')}
      </ActionButton>
    </>
  )
}

/**
 * Trimming comes before the length checks: three spaces count as empty and are refused as
 * required, and ' Red ' is registered as 'Red'.
 */
const candidateRule = z.object({
  label: z.string().trim().min(1, formError('required')).check(atMost(DRIVE_LABEL_MAX)),
})

interface CandidateFormProps {
  candidate: DriveCandidate
  autoFocus: boolean
  /** Where the keyboard goes once the drive is registered. */
  next: RefObject<HTMLElement | null>
  onRegistered: (label: string) => void
}

function CandidateForm({ candidate, autoFocus, next, onRegistered }: CandidateFormProps) {
  const { t } = useTranslation('backups')
  const { root } = candidate
  const element = useRef<HTMLFormElement>(null)
  const { register, handleSubmit, formState } = useForm({
    resolver: standardSchemaResolver(candidateRule),
    defaultValues: { label: candidate.label },
  })
  const save = useAction(
    (label: string) => call('backup.registerUsbDrive', { root, label }),
    (_, label) => {
      // Focus moves while the form is still mounted. onRegistered takes it off the list, and React
      // then unmounts it and empties the element ref.
      passFocus(element, next)
      onRegistered(label)
    },
  )
  return (
    <form
      ref={element}
      noValidate
      className="rounded-lg border border-line-strong p-3"
      onSubmit={(event) => void handleSubmit(({ label }) => void save.run(label))(event)}
    >
      <p className="flex items-start gap-2">
        <Usb aria-hidden className="mt-0.5 shrink-0 text-ink-2" />
        <span>
          {t('usb.candidate')} <FileName className="font-bold">{root}</FileName>
        </span>
      </p>
      <div className="flex items-start gap-2">
        <TextField
          {...register('label')}
          autoFocus={autoFocus}
          autoComplete="off"
          label={t('usb.candidateLabel')}
          error={formState.errors.label?.message}
        />
        <ActionButton type="submit" variant="outline" className="mt-5.75" pending={save.pending}>
          {t('usb.register')}
        </ActionButton>
      </div>
      <ErrorNote error={save.error} notFound={t('notFound.drive')} />
    </form>
  )
}
