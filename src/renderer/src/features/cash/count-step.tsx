/*
 * Takes the counted amount, either typed directly or added up by the helper, beside a list of
 * things to check first. Both ways end in the one amount field, whose rule must pass before onNext
 * gets the text and its centimes. Nothing is written here; the page only moves on to the
 * confirmation. The list is drawn from counts of the day's movements, so it can remind of receipts
 * or expenses without giving away a sum.
 */
import { standardSchemaResolver } from '@hookform/resolvers/standard-schema'
import { Banknote, Check, FileText, Hand, ReceiptText } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import * as z from 'zod'

import type { CashStatus } from '../../../../shared/answers/cash.ts'
import { formatAmount } from '../../../../shared/formats.ts'
import { AmountField } from '../../components/amount-field.tsx'
import { Remark } from '../../components/catalogue-form.tsx'
import { EnterKey } from '../../components/enter-key.tsx'
import { KindMark } from '../../components/kind-mark.tsx'
import type { Tone } from '../../components/tone.ts'
import { Button } from '../../components/ui/button.tsx'
import { centimesOf } from '../../lib/form-rules.ts'
import { useForm } from '../../lib/use-form.ts'
import { countedAmount } from './amount-rules.ts'
import { CountHelper } from './count-helper.tsx'
import { countsOf, type DayCounts, useOpenDay } from './open-day.ts'

const countRule = z.object({ amount: countedAmount })

interface CountStepProps {
  /**
   * Used to read the open day, from which only counts and the presence of payments other than cash
   * are shown.
   */
  status: CashStatus
  /** What the field holds at first. */
  initial: string
  /**
   * Gets the text along with the centimes, so that the page can hand it back as initial when the
   * count is to be corrected.
   */
  onNext: (typed: string, countedC: number) => void
}

/** The blind count: how much happened in the day stands beside it, and never for how much. */
export function CountStep({ status, initial, onNext }: CountStepProps) {
  const { t } = useTranslation('cash')
  // The day may be missing while it is read. The remark and the reminders then stay away, but the
  // count can already be typed and submitted.
  const { day } = useOpenDay(status)
  // The default is taken when the form is first mounted. That is enough, because the page mounts
  // this step afresh each time it comes back from the confirmation.
  const { register, handleSubmit, setValue, formState } = useForm({
    resolver: standardSchemaResolver(countRule),
    defaultValues: { amount: initial },
  })
  // Whether a submit was tried decides if a total from the helper is validated at once.
  const { errors, isSubmitted } = formState
  return (
    <form
      noValidate
      className="mx-auto grid w-full max-w-240 items-start gap-4 md:grid-cols-[minmax(0,1fr)_19rem]"
      onSubmit={(event) =>
        void handleSubmit(({ amount }) => onNext(amount, centimesOf(amount)))(event)
      }
    >
      <div className="flex flex-col gap-4 rounded-xl bg-surface p-5 shadow-card">
        <div>
          <h2 className="text-xl">{t('close.countTitle')}</h2>
          <p className="paragraph text-ink-2">{t('close.countBody')}</p>
        </div>
        <AmountField
          {...register('amount')}
          large
          autoFocus
          label={t('close.count')}
          hint={t('close.countHint')}
          error={errors.amount?.message}
        />
        {day && day.nonCash.lines.length > 0 && <Remark>{t('nonCash.countNote')}</Remark>}
        <CountHelper
          onTotal={(totalC) => {
            // No-break spaces become plain ones, so that the field holds a text like one typed by
            // hand and can be edited and checked as such.
            const typed = formatAmount(totalC).replaceAll('\u00a0', ' ')
            // Before the first submit the total is filled in without a check, so a half-entered
            // count raises no error. After a submit it is checked each time, which clears the
            // error as soon as the total is valid.
            setValue('amount', typed, { shouldValidate: isSubmitted })
          }}
        />
      </div>
      <div className="flex flex-col gap-4 rounded-xl bg-surface p-5 shadow-card">
        <h2 className="text-lg">{t('close.before')}</h2>
        <ul className="flex flex-col gap-3">
          <DayCheck
            tone="ok"
            icon={<Check />}
            title={t('close.checkPaper')}
            body={t('close.checkPaperBody')}
          />
          {day && <DayChecks counts={countsOf(day)} />}
        </ul>
        <div className="flex flex-col gap-1.5 text-center">
          <Button type="submit" size="lg" aria-keyshortcuts="Enter">
            {t('close.next')}
            <EnterKey />
          </Button>
          <p className="text-sm text-ink-2">{t('close.nothingYet')}</p>
        </div>
      </div>
    </form>
  )
}

function DayChecks({ counts }: { counts: DayCounts }) {
  const { t } = useTranslation('cash')
  // The line on cash receipts is shown even when there are none, and its body changes once there
  // are reversals. The other lines appear only above zero: with 4 receipts, 1 expense and no
  // collection, just the first two are listed.
  const { cashReceipts, reversals, expenses, collections, nonCashReceipts } = counts
  return (
    <>
      <DayCheck
        icon={<ReceiptText />}
        title={t('close.checkReceipts', { count: cashReceipts })}
        body={t(reversals > 0 ? 'close.checkReversalsBody' : 'close.checkReceiptsBody')}
      />
      {expenses > 0 && (
        <DayCheck
          icon={<Banknote />}
          title={t('close.checkExpenses', { count: expenses })}
          body={t('close.checkExpensesBody')}
        />
      )}
      {collections > 0 && (
        <DayCheck
          icon={<Hand />}
          title={t('close.checkCollections', { count: collections })}
          body={t('close.checkCollectionsBody')}
        />
      )}
      {nonCashReceipts > 0 && (
        <DayCheck
          icon={<FileText />}
          title={t('close.checkNonCash', { count: nonCashReceipts })}
          body={t('close.checkNonCashBody')}
        />
      )}
    </>
  )
}

interface DayCheckProps {
  icon: ReactNode
  /**
   * Left out for a plain reminder, which then gets the mute tone; the paper check is the one that
   * sets it.
   */
  tone?: Tone
  title: string
  body: string
}

const DayCheck = ({ icon, tone = 'mute', title, body }: DayCheckProps) => (
  <li className="flex gap-3">
    <KindMark tone={tone}>{icon}</KindMark>
    <div>
      <div className="font-medium">{title}</div>
      <div className="text-sm paragraph text-ink-2">{body}</div>
    </div>
  </li>
)
