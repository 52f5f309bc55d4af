import { Globe } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import { LANGUAGES } from '../../../shared/types/limits.ts'
import { useLanguage } from '../i18n/use-language.ts'
import { Button } from './ui/button.tsx'

/** Names the other language in that language, for someone who can't read the current one. */
export function LanguageSwitch() {
  const { t } = useTranslation()
  const { language, setLanguage } = useLanguage()
  const other = LANGUAGES[(LANGUAGES.indexOf(language) + 1) % LANGUAGES.length]!
  return (
    <Button type="button" variant="ghost" size="sm" onClick={() => void setLanguage(other)}>
      <Globe />
      <span lang={other}>{t(`languages.${other}`, { lng: other })}</span>
    </Button>
  )
}
