/*
 * Writes a way of payment as a line of text: cash as a word, a transfer with its reference, a
 * cheque with its number and the bank's name in the current language.
 */
import { useTranslation } from 'react-i18next'

import type { MethodView } from '../../../../shared/answers/receipts.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { localName } from '../../i18n/local-name.ts'
import { useLanguage } from '../../i18n/use-language.ts'

/** "Chèque n° 0012345 – Banque de l’Atlas" */
export function MethodText({ method }: { method: MethodView }) {
  const { t } = useTranslation('payments')
  const { language } = useLanguage()
  if (method.kind === 'cash') return t('method.cash')
  if (method.kind === 'transfer') {
    return (
      <>
        {t('method.transferRef')} <Ltr>{method.reference}</Ltr>
      </>
    )
  }
  // Cash and transfer have returned above, so only a cheque, with its bank and number, is left.
  const { bank, number } = method
  return (
    <>
      {t('method.chequeNo')} <Ltr>{number}</Ltr> –{' '}
      <Bidi>{localName(bank.labelFr, bank.labelAr, language)}</Bidi>
    </>
  )
}
