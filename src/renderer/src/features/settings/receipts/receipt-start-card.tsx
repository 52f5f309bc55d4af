import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { BookOpen, ShieldCheck } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useForm, useWatch } from 'react-hook-form'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { ReceiptStart } from '../../../../../shared/answers/receipts.ts'
import { receiptNumber } from '../../../../../shared/formats.ts'
import { ActionButton } from '../../../components/action-button.tsx'
import { EnterKey } from '../../../components/enter-key.tsx'
import { DoneNote, ErrorNote } from '../../../components/notes.tsx'
import { SelectField } from '../../../components/select-field.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { StatusPill } from '../../../components/status.tsx'
import { StepHeading } from '../../../components/step-heading.tsx'
import { TextField } from '../../../components/text-field.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { Ltr } from '../../../i18n/isolated.tsx'
import { useRead } from '../../../lib/readings.ts'
import { SettingsCard } from '../section.tsx'
import { useSettingsWrite } from '../settings-write.ts'
import { lastNoOf, receiptStartRule } from './receipt-start.ts'

/** The last number of the paper book that a year's receipts go on from. */
interface BookEnd {
  year: number
  lastNo: number
}

/** Offered while this year has no receipt, then for as long as its note is to be read. */
export function ReceiptStartSection() {
  const state = useRead('settings.get').data?.receiptStart
  const [saved, setSaved] = useState<BookEnd>()
  if (!state || !(state.open.includes(state.year) || saved)) return null
  return (
    <div className="grid items-start gap-4 lg:grid-cols-2">
      <ReceiptStartCard {...{ state, saved }} onSaved={setSaved} />
    </div>
  )
}

interface ReceiptStartCardProps {
  state: ReceiptStart
  saved: BookEnd | undefined
  onSaved: (saved: BookEnd) => void
}

interface Typed {
  year: number
  lastNo: string
  /** The admin came back to put the number right. */
  again: boolean
}

function ReceiptStartCard({ state, saved, onSaved }: ReceiptStartCardProps) {
  const { t } = useTranslation('settings')
  const { year: thisYear, open } = state
  const isOpen = open.includes(thisYear)
  const [typed, setTyped] = useState<Typed>({ year: thisYear, lastNo: '', again: false })
  const [toConfirm, setToConfirm] = useState<BookEnd>()
  const write = useSettingsWrite(
    'settings.setReceiptStart',
    (end: BookEnd) => end,
    ({ receiptStart }, end) => {
      onSaved(end)
      setTyped({ year: receiptStart.year, lastNo: '', again: false })
      setToConfirm(undefined)
    },
  )
  return (
    <SettingsCard
      icon={<BookOpen />}
      title={t('receipts.start.title')}
      description={isOpen && t('receipts.start.intro')}
      aside={
        isOpen &&
        open.length === 1 && (
          <StatusPill plain tone="info">
            <Ltr>{thisYear}</Ltr>
          </StatusPill>
        )
      }
    >
      <div className="flex flex-col gap-4">
        {saved && <SavedNote key={`${saved.year} ${saved.lastNo}`} {...saved} />}
        {isOpen && !toConfirm && (
          <NumberForm
            key={`${typed.year} ${typed.again}`}
            years={open}
            year={open.includes(typed.year) ? typed.year : thisYear}
            initial={typed.lastNo}
            focus={typed.again}
            onNext={(year, lastNo) => {
              setTyped({ year, lastNo, again: true })
              setToConfirm({ year, lastNo: lastNoOf(lastNo)! })
            }}
          />
        )}
        {isOpen && toConfirm && (
          <>
            <StepHeading className="font-semibold">{t('receipts.start.confirmTitle')}</StepHeading>
            <p className="paragraph">
              <Sentence
                text={t('receipts.start.confirmBody', { year: toConfirm.year })}
                parts={{ next: <NextNumber {...toConfirm} className="font-semibold" /> }}
              />
            </p>
            <ErrorNote error={write.error} />
            <div className="flex flex-wrap gap-2">
              <Button
                type="button"
                variant="ghost"
                disabled={write.pending}
                onClick={() => {
                  write.reset()
                  setToConfirm(undefined)
                }}
              >
                {t('receipts.start.fix')}
              </Button>
              <ActionButton
                variant="outline"
                pending={write.pending}
                onClick={() => void write.run(toConfirm)}
              >
                {t('receipts.start.confirm')}
              </ActionButton>
            </div>
          </>
        )}
      </div>
    </SettingsCard>
  )
}

interface NumberFormProps {
  /** Those that can still take a starting number. */
  years: readonly number[]
  year: number
  initial: string
  focus: boolean
  onNext: (year: number, lastNo: string) => void
}

function NumberForm({ years, year, initial, focus, onNext }: NumberFormProps) {
  const { t } = useTranslation('settings')
  const { register, handleSubmit, control, formState } = useForm({
    resolver: standardSchemaResolver(receiptStartRule),
    defaultValues: { year: String(year), lastNo: initial },
  })
  const typed = useWatch({ control, compute: (values) => values })
  const lastNo = lastNoOf(typed.lastNo)
  const chosen = { year: typed.year }
  return (
    <form
      noValidate
      className="flex flex-col gap-4"
      onSubmit={(event) =>
        void handleSubmit((values) => onNext(Number(values.year), values.lastNo))(event)
      }
    >
      {years.length > 1 && (
        <SelectField {...register('year')} label={t('receipts.start.year')}>
          {years.map((each) => (
            <option key={each}>{each}</option>
          ))}
        </SelectField>
      )}
      <TextField
        {...register('lastNo')}
        ltr
        inputMode="numeric"
        autoComplete="off"
        autoFocus={focus}
        className="font-semibold tabular-nums"
        label={t('receipts.start.lastNo')}
        hint={t('receipts.start.lastNoHint', chosen)}
        error={formState.errors.lastNo?.message}
      />
      <p role="status" className="paragraph text-ink-2">
        {lastNo === null ? (
          t('receipts.start.nextUnknown', chosen)
        ) : (
          <Sentence
            text={t('receipts.start.next')}
            parts={{
              next: (
                <NextNumber
                  year={Number(typed.year)}
                  lastNo={lastNo}
                  className="text-xl text-ink"
                />
              ),
            }}
          />
        )}
      </p>
      <p className="flex gap-2 text-sm text-ink-2">
        <ShieldCheck aria-hidden className="mt-px shrink-0" />
        <span className="paragraph">
          <Sentence
            text={t('receipts.start.seal')}
            parts={{
              attention: (
                <Link to="/attention" className="text-link underline">
                  {t('receipts.start.attention')}
                </Link>
              ),
            }}
          />
        </span>
      </p>
      <div>
        <Button type="submit" variant="outline" aria-keyshortcuts="Enter">
          {t('receipts.start.nextStep')}
          <EnterKey />
        </Button>
      </div>
    </form>
  )
}

const NextNumber = ({ year, lastNo, className }: BookEnd & { className?: string }) => (
  <Ltr className={`tabular-nums ${className}`}>{receiptNumber(year, lastNo + 1)}</Ltr>
)

function SavedNote(end: BookEnd) {
  const { t } = useTranslation('settings')
  const note = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // The step whose button was pressed has gone, and with it the place of the keyboard.
    if (document.activeElement === document.body) note.current?.focus()
  }, [])
  return (
    <div ref={note} tabIndex={-1}>
      <DoneNote>
        <Sentence
          text={t('receipts.start.saved', { year: end.year })}
          parts={{ next: <NextNumber {...end} className="font-semibold" /> }}
        />
      </DoneNote>
    </div>
  )
}
