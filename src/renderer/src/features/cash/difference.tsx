/*
 * Puts the difference of a close into words, as a coloured pill or as a phrase with the amount.
 * Both go through wordOf, so the sign is read in one place: 0 is even, above 0 a surplus, below 0
 * a shortage.
 */
import { useTranslation } from 'react-i18next'

import type { CloseView } from '../../../../shared/answers/cash.ts'
import { StatusPill } from '../../components/status.tsx'
import { Money } from '../../i18n/money.tsx'

type Difference = Pick<CloseView, 'differenceC'>

/**
 * The keys are also the last part of the translation keys, so renaming one means renaming its text
 * too.
 */
const TONES = { even: 'ok', surplus: 'warn', shortage: 'bad' } as const

function wordOf({ differenceC }: Difference): keyof typeof TONES {
  if (differenceC === 0) return 'even'
  return differenceC > 0 ? 'surplus' : 'shortage'
}

export function DifferencePill({ close }: { close: Difference }) {
  const { t } = useTranslation('cash')
  const word = wordOf(close)
  return <StatusPill tone={TONES[word]}>{t(`difference.${word}`)}</StatusPill>
}

/** "Il manque 50,00 DH" */
export function DifferenceText({ close }: { close: Difference }) {
  const { t } = useTranslation('cash')
  const word = wordOf(close)
  if (word === 'even') return t('difference.even')
  // The word already tells the direction, so the amount loses its sign: -5000 reads as a shortage
  // of 50,00.
  return (
    <span className={word === 'shortage' ? 'text-bad' : undefined}>
      {t(`difference.${word}`)} <Money centimes={Math.abs(close.differenceC)} />
    </span>
  )
}
