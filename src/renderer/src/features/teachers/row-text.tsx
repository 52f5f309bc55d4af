/*
 * Turns a row of a teacher's account into a translated sentence with formatted pieces set into it.
 * The row's kind picks the wording, and fields that are null pick a shorter one that leaves those
 * figures out. A row that reverses another gets the same sentence as a plain row, wrapped in a
 * reversal sentence. Language, money format and group names all come in through the tools, so
 * nothing here reads React state.
 */
import type { TFunction } from 'i18next'
import type { ReactNode } from 'react'

import type { LedgerRowView } from '../../../../shared/answers/teachers.ts'
import type { Language } from '../../../../shared/types/limits.ts'
import { Sentence } from '../../components/sentence.tsx'
import { Day } from '../../components/values.tsx'
import { formatMonth, formatPercent } from '../../i18n/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { localName } from '../../i18n/local-name.ts'
import { durationText } from './duration.ts'

/** What a sentence is written with, all in one language. */
export interface RowTools {
  t: TFunction<'teachers'>
  language: Language
  /** An amount with its unit. */
  money: (centimes: number) => ReactNode
  /** Nothing for a group that the caller doesn't know. */
  groupLabel: (groupId: number | null) => ReactNode
}

/** A row of a teacher's account as a sentence, on the screen and on the payout slip alike. */
export function rowText(row: LedgerRowView, tools: RowTools): ReactNode {
  // The figures are built first because a reversal nests them whole: an advance with reversesId 7
  // gives "Annulation : Avance".
  const figures = rowFigures(row, tools)
  if (row.reversesId === null) return figures
  return <Sentence text={tools.t('statement.kinds.reversal')} parts={{ row: figures }} />
}

/** Figures carry no sign: the column of amounts shows it. */
function rowFigures(row: LedgerRowView, tools: RowTools): ReactNode {
  const { t, language, money } = tools
  const { baseC, rateBp, parts, minutes, forMonth } = row
  // A reversal's negative amount loses its sign here: -8000 centimes reads 80,00 DH.
  const amount = money(Math.abs(row.amountC))
  switch (row.kind) {
    case 'share': {
      const payment = paymentParts(row, tools)
      // The calculation is told only if base, parts and rate are all known. With one of them null
      // the sentence stops at offer, student, period and receipt.
      if (baseC === null || parts === null || rateBp === null) {
        return <Sentence text={t('statement.kinds.shareShort')} parts={payment} />
      }
      const computed = {
        base: money(baseC),
        parts: <Ltr>{parts}</Ltr>,
        rate: <Ltr>{formatPercent(rateBp)}</Ltr>,
        amount,
      }
      // A payment in one part was not divided.
      const text = t(parts === 1 ? 'statement.kinds.shareWhole' : 'statement.kinds.share')
      // The two sets of parts share no key, so neither overwrites the other.
      return <Sentence text={text} parts={{ ...payment, ...computed }} />
    }
    case 'per_student': {
      const payment = paymentParts(row, tools)
      return <Sentence text={t('statement.kinds.perStudent')} parts={{ ...payment, amount }} />
    }
    case 'session': {
      // A row without a day of its own for the session falls back to the day of the row: heldOn
      // null and onDate 2026-11-05 give 05/11/2026.
      const session = {
        date: <Day date={row.heldOn ?? row.onDate} />,
        group: <Bidi>{tools.groupLabel(row.groupId)}</Bidi>,
        amount,
      }
      // Three wordings, from least to most known: the amount alone without minutes, the duration
      // without a rate, then both. Minutes 65 with baseC 12000 read "1 h 05 à 120,00 DH l’heure".
      if (minutes === null) return <Sentence text={t('statement.kinds.session')} parts={session} />
      const duration = <Bidi>{durationText(t, minutes)}</Bidi>
      if (baseC === null) {
        const text = t('statement.kinds.sessionHourShort')
        return <Sentence text={text} parts={{ ...session, duration }} />
      }
      const text = t('statement.kinds.sessionHour')
      return <Sentence text={text} parts={{ ...session, duration, rate: money(baseC) }} />
    }
    case 'monthly': {
      // The month is named only where it differs from the row's own: forMonth 2026-10 on a row of
      // 2026-11 reads "octobre 2026".
      if (forMonth === null || forMonth === row.month) {
        return <Sentence text={t('statement.kinds.monthly')} parts={{ amount }} />
      }
      const month = formatMonth(forMonth, language)
      return <Sentence text={t('statement.kinds.monthlyFor')} parts={{ month, amount }} />
    }
    default:
      // The remaining kinds need no figures, so their text is looked up by the kind itself. A new
      // kind without a case above lands here and needs a text under that key.
      return t(`statement.kinds.${row.kind}`)
  }
}

/** The line of the receipt from which the row was earned. */
const paymentParts = (row: LedgerRowView, { t, language }: RowTools) => ({
  offer: <Bidi>{localName(row.offerNameFr ?? '', row.offerNameAr, language)}</Bidi>,
  student: <Bidi>{row.studentName}</Bidi>,
  month: row.paysFor && monthPaid(row.paysFor, t),
  receipt: <Ltr>{row.receipt?.number}</Ltr>,
})

/**
 * Without an end date the payment covers the whole course and no dates are told. A row with
 * paysFor null never gets here, because the caller checks it first.
 */
function monthPaid(
  { startDate, endDate }: NonNullable<LedgerRowView['paysFor']>,
  t: RowTools['t'],
): ReactNode {
  if (endDate === null) return t('statement.course')
  const parts = { start: <Day date={startDate} />, end: <Day date={endDate} /> }
  return <Sentence text={t('statement.paysFor')} parts={parts} />
}
