import type { ComponentProps } from 'react'

import { formatAmount } from '../../../shared/formats.ts'
import type { Language } from '../../../shared/types/limits.ts'
import { moneyUnit } from './formats.ts'
import { directionOf } from './i18n.ts'
import { useLanguage } from './use-language.ts'

export interface MoneyProps extends ComponentProps<'bdi'> {
  centimes: number
  /** Another language than the interface's, for a sheet that shows both. */
  language?: Language
  /** Puts "+" before what comes in. */
  signed?: boolean
}

/** An amount with its unit, which follows it in the reading order of the language. */
export function Money({ centimes, language, signed = false, ...props }: MoneyProps) {
  const { language: current } = useLanguage()
  const shown = language ?? current
  return (
    <bdi data-slot="money" dir={directionOf(shown)} lang={language} {...props}>
      <bdi data-slot="amount" dir="ltr">
        {signed && centimes > 0 && '+'}
        {formatAmount(centimes)}
      </bdi>
      {'\u00a0'}
      <span data-slot="unit">{moneyUnit(shown)}</span>
    </bdi>
  )
}
