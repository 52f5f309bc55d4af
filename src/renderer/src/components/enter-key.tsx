import { useTranslation } from 'react-i18next'

import { Kbd } from './ui/kbd.tsx'

/** Ends the label of the button that Enter sends; `aria-keyshortcuts` on the button says the same. */
export function EnterKey() {
  const { t } = useTranslation('shell')
  return <Kbd aria-hidden>{t('keys.enter')}</Kbd>
}
