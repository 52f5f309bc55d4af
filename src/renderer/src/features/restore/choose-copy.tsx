/*
 * Draws the step in which a person chooses the backup copy to restore: a radio button for each
 * listed copy and a last one for an encrypted file kept elsewhere. The choice itself lives with
 * the caller, while the typed file and passphrases live in the form passed in. Choice shows its
 * extra fields only while it is checked, which decides what the form validates on submit. Errors
 * of reading the list appear above the choices, a refusal of the chosen copy below them.
 */
import { Lock, ShieldQuestion } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import type { UseFormReturn } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import type { RestoreCandidate } from '../../../../shared/answers/backup.ts'
import { EmptyState, ErrorNote, Loading } from '../../components/notes.tsx'
import { StatusPill } from '../../components/status.tsx'
import { TextField } from '../../components/text-field.tsx'
import { Instant } from '../../components/values.tsx'
import { Ltr } from '../../i18n/isolated.tsx'
import type { useRead } from '../../lib/readings.ts'
import { ENCRYPTED_ENDING, fileError, passphraseError } from './typed-copy.ts'

/** The choice of an encrypted copy that the list doesn't show. */
export const ELSEWHERE_CHOICE = 'elsewhere'

/** One passphrase serves every encrypted copy of the list. */
export const NOTHING_TYPED = { passphrase: '', file: '', elsewherePassphrase: '' }

export interface ChooseCopyProps extends FormProps {
  /**
   * Goes on the form element. No submit button is drawn here, so a button outside the form can
   * name this id in its form attribute.
   */
  id: string
  /**
   * The whole query result and not just the copies, because loading, failure and an empty list are
   * each drawn differently.
   */
  list: ReturnType<typeof useRead<'restore.list'>>
  /**
   * The id of a listed copy, ELSEWHERE_CHOICE, or undefined while nothing is chosen.
   */
  choice: string | undefined
  onChoose: (id: string) => void
  onSubmit: (event: React.SubmitEvent) => Promise<void>
  /**
   * Why the last attempt was turned down. If something wasn't found, the wording depends on the
   * current choice: the file for a copy from elsewhere, the copy for one of the list.
   */
  refusal: unknown
  /** The person comes back from the summary. */
  isBack: boolean
}

export function ChooseCopy({
  id,
  list,
  choice,
  onChoose,
  form,
  onSubmit,
  refusal,
  isBack,
}: ChooseCopyProps) {
  const { t } = useTranslation('backups')
  // Builds the radio props that listed copies and the choice from elsewhere have in common, so
  // both are compared with choice in the same way. On a first visit no radio asks for the focus;
  // on the way back the one chosen before does.
  const choiceOf = (value: string) => ({
    value,
    checked: choice === value,
    autoFocus: isBack && choice === value,
    onChange: () => onChoose(value),
  })
  // The browser's own validation is switched off, so that the messages of the validators in the
  // fields are the ones shown. The choices wait only for the list to stop pending: when it fails
  // or is empty, a copy from elsewhere can still be chosen.
  return (
    <form
      id={id}
      noValidate
      className="flex flex-col gap-4"
      onSubmit={(event) => void onSubmit(event)}
    >
      <p>{t('restore.choose')}</p>
      <ErrorNote error={list.error} />
      {list.isPending && <Loading />}
      {list.data?.length === 0 && (
        <div className="rounded-lg border border-line">
          <EmptyState compact icon={<ShieldQuestion />} title={t('restore.empty.title')}>
            {t('restore.empty.hint')}
          </EmptyState>
        </div>
      )}
      {!list.isPending && (
        <fieldset className="flex flex-col gap-2">
          <legend className="sr-only">{t('restore.list')}</legend>
          {list.data?.map((candidate) => (
            <Choice
              key={candidate.id}
              {...choiceOf(candidate.id)}
              title={<Instant ms={candidate.manifest.createdAtMs} />}
              badge={
                candidate.source === 'encrypted' && (
                  <StatusPill tone="info" plain>
                    <Lock aria-hidden className="size-3" />
                    {t('restore.encrypted')}
                  </StatusPill>
                )
              }
              details={<Origin candidate={candidate} />}
            >
              {candidate.source === 'encrypted' && (
                <PassphraseField form={form} name="passphrase" autoFocus />
              )}
            </Choice>
          ))}
          <Choice
            {...choiceOf(ELSEWHERE_CHOICE)}
            title={t('restore.elsewhere.title')}
            details={t('restore.elsewhere.intro')}
          >
            <FileField form={form} />
            <PassphraseField form={form} name="elsewherePassphrase" />
          </Choice>
        </fieldset>
      )}
      <ErrorNote
        error={refusal}
        notFound={t(choice === ELSEWHERE_CHOICE ? 'notFound.file' : 'notFound.copy')}
      />
    </form>
  )
}

/**
 * Typed after NOTHING_TYPED, so a field added there becomes a name the form accepts.
 */
interface FormProps {
  form: UseFormReturn<typeof NOTHING_TYPED>
}

// Each field is known to the form, and checked by it, only while it is on the screen.

function FileField({ form: { register, formState } }: FormProps) {
  // The input is kept left to right, with spelling checks and autocompletion off, as befits a file
  // name. The accepted ending is shown in the label, so the person knows it before typing.
  const { t } = useTranslation('backups')
  return (
    <TextField
      {...register('file', { validate: fileError })}
      ltr
      autoComplete="off"
      spellCheck={false}
      label={
        <>
          {t('restore.elsewhere.file')} (<Ltr>{ENCRYPTED_ENDING}</Ltr>)
        </>
      }
      error={formState.errors.file?.message}
    />
  )
}

/**
 * Shared by two separate values: the passphrase for listed copies and the one for a file from
 * elsewhere. Switching between the two kinds of choice therefore never puts one into the other's
 * field.
 */
interface PassphraseFieldProps extends FormProps {
  /**
   * Several encrypted copies bind the name passphrase, but since only the checked choice draws its
   * field, no two inputs are registered under it at once.
   */
  name: 'passphrase' | 'elsewherePassphrase'
  /**
   * Set for listed copies, where the passphrase is the one thing left to type. For a copy from
   * elsewhere it is left out, since the file field comes first.
   */
  autoFocus?: boolean
}

function PassphraseField({ form: { register, formState }, name, autoFocus }: PassphraseFieldProps) {
  const { t } = useTranslation('backups')
  return (
    <TextField
      {...register(name, { validate: passphraseError })}
      type="password"
      ltr
      autoFocus={autoFocus}
      autoComplete="off"
      label={t('restore.passphrase')}
      error={formState.errors[name]?.message}
    />
  )
}

/** "Dossier protégé · Après la clôture de la caisse", then the file. */
function Origin({ candidate: { source, manifest } }: { candidate: RestoreCandidate }) {
  // The source and the trigger become part of the translation keys, so a new value of either needs
  // its text in the backups namespace. The file name is isolated and set left to right, which
  // keeps its order intact within Arabic text.
  const { t } = useTranslation('backups')
  return (
    <>
      {t(`restore.sources.${source}`)} · {t(`manifest.triggers.${manifest.trigger}`)}
      <span className="block font-mono text-xs wrap-anywhere text-ink-3">
        <bdi dir="ltr">{manifest.file}</bdi>
      </span>
    </>
  )
}

/**
 * Takes the props of an input, since whatever isn't named here is passed on to the radio button.
 * The input's own title is left out because it may only be a string, while this one may be any
 * node. From the same props, checked also decides whether the children are drawn; a copy without
 * encryption passes false as children and opens nothing.
 */
interface ChoiceProps extends Omit<ComponentProps<'input'>, 'title'> {
  title: ReactNode
  badge?: ReactNode
  /**
   * Sits inside the label along with the title, so a click on it chooses the copy too; the
   * children stay outside, so clicks in their fields don't act on the radio button.
   */
  details: ReactNode
}

/** A copy to choose; what it needs opens under it. */
const Choice = ({ title, badge, details, children, ...props }: ChoiceProps) => (
  <div className="rounded-lg border border-line-strong transition-colors has-[>label>:checked]:border-primary has-[>label>:checked]:bg-chosen">
    <label className="flex cursor-pointer items-start gap-3 px-4 py-3">
      <input {...props} data-slot="tick" type="radio" name="copy" className="mt-px" />
      <span className="min-w-0 flex-1">
        <span className="flex items-center justify-between gap-3">
          <span className="font-medium">{title}</span>
          {badge}
        </span>
        <span className="block text-sm text-ink-2">{details}</span>
      </span>
    </label>
    {props.checked && children && (
      <div className="flex flex-col gap-3 ps-11 pe-4 pb-4 empty:hidden">{children}</div>
    )}
  </div>
)
