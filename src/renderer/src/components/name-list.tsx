import { Fragment } from 'react'
import { useTranslation } from 'react-i18next'

import { Bidi } from '../i18n/isolated.tsx'

export function NameList({ names }: { names: readonly string[] }) {
  const { t } = useTranslation()
  return names.map((name, at) => (
    <Fragment key={at}>
      {at > 0 && t('listSeparator')}
      <Bidi>{name}</Bidi>
    </Fragment>
  ))
}
