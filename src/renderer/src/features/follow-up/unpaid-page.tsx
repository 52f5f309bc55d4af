/*
 * Puts the page header, whose subtitle names the keys for moving through the list, above the list
 * of unpaid families.
 */
import { useTranslation } from 'react-i18next'

import { PageHeader } from '../../components/page-header.tsx'
import { Sentence } from '../../components/sentence.tsx'
import { Kbd } from '../../components/ui/kbd.tsx'
import { UnpaidList } from './unpaid-list.tsx'

export function UnpaidPage() {
  // Keys without a prefix come from shell, the first namespace; those of payments need theirs.
  const { t } = useTranslation(['shell', 'payments'])
  return (
    <>
      <PageHeader
        title={t('nav.unpaid')}
        subtitle={
          <Sentence
            text={t('payments:unpaid.subtitle')}
            parts={{
              up: <Kbd>↑</Kbd>,
              down: <Kbd>↓</Kbd>,
              enter: <Kbd>{t('keys.enter')}</Kbd>,
            }}
          />
        }
      />
      <UnpaidList />
    </>
  )
}
