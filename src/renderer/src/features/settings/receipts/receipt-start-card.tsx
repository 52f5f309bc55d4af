/*
 * Lets the admin set where a year's receipts go on from, by typing the last paper number and then
 * confirming it before it is sent. The form hands its year and text to the card, which keeps the
 * text for coming back and the number for the confirmation; whether `toConfirm` is set decides
 * which step is seen. A successful write passes the number up to the section, which holds it so
 * that the note about it can stay on screen.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { BookOpen, ShieldCheck } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { ReceiptStart } from '../../../../../shared/answers/receipts.ts'
import { EnterKey } from '../../../components/enter-key.tsx'
import { DoneNote } from '../../../components/notes.tsx'
import { Sentence } from '../../../components/sentence.tsx'
import { StatusPill } from '../../../components/status.tsx'
import { Button } from '../../../components/ui/button.tsx'
import { Ltr } from '../../../i18n/isolated.tsx'
import { useRead } from '../../../lib/readings.ts'
import { useForm } from '../../../lib/use-form.ts'
import { SettingsCard } from '../section.tsx'
import { useSettingsWrite } from '../settings-write.ts'
import { type BookEnd, BookEndFields, ConfirmBookEnd, NextNumber } from './book-end.tsx'
import { lastNoOf, receiptStartRule } from './receipt-start.ts'

/** Offered while this year has no receipt, then for as long as its note is to be read. */
export function ReceiptStartSection() {
  const state = useRead('settings.get').data?.receiptStart
  const [saved, setSaved] = useState<BookEnd>()
  // `saved` lives here because it decides whether the card is drawn at all. If the year is 2025
  // and `open` goes from [2025] to [] after the write, `saved` alone keeps the card and its note
  // in place.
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
  /**
   * Kept as typed, so that coming back from the confirmation shows the same text.
   */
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
      // The text is emptied so that the number just written isn't offered again, and the year is
      // taken from the answer, which may have moved on.
      setTyped({ year: receiptStart.year, lastNo: '', again: false })
      setToConfirm(undefined)
    },
  )
  // The form's key holds the year and `again`, so a change in either mounts a new form with new
  // starting values. A typed year that is no longer open gives way to this year: with 2024 typed
  // and only 2025 open, the form starts at 2025.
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
              // Stored before the form goes away, since its own state is lost with it. `again`
              // puts the keyboard in the number field on the way back.
              setTyped({ year, lastNo, again: true })
              // The `!` relies on `receiptStartRule` accepting only text that `lastNoOf` can read;
              // the two must be kept in step.
              setToConfirm({ year, lastNo: lastNoOf(lastNo)! })
            }}
          />
        )}
        {isOpen && toConfirm && (
          <ConfirmBookEnd
            end={toConfirm}
            write={write}
            variant="outline"
            onFix={() => setToConfirm(undefined)}
          />
        )}
      </div>
    </SettingsCard>
  )
}

interface NumberFormProps {
  /** Those that can still take a starting number. */
  years: readonly number[]
  /**
   * Has to be one of `years`, or the select would have no matching option; the card sees to that.
   */
  year: number
  initial: string
  focus: boolean
  onNext: (year: number, lastNo: string) => void
}

function NumberForm({ years, year, initial, focus, onNext }: NumberFormProps) {
  const { t } = useTranslation('settings')
  // Default values count only when the form is mounted, which is why the card changes the key to
  // start afresh. The year becomes text because that is what a select holds; submitting turns it
  // back into a number.
  const form = useForm({
    resolver: standardSchemaResolver(receiptStartRule),
    defaultValues: { year: String(year), lastNo: initial },
  })
  return (
    <form
      noValidate
      className="flex flex-col gap-4"
      onSubmit={(event) =>
        void form.handleSubmit((values) => onNext(Number(values.year), values.lastNo))(event)
      }
    >
      <BookEndFields {...{ form, years, focus }} />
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

/**
 * The card keys this note by year and number, so another save mounts a new one and the effect runs
 * again. The effect takes the focus only when nothing else has it, and `tabIndex={-1}` lets the
 * block receive it without becoming a stop for the Tab key.
 */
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
