import { Fragment } from 'react'
import { useTranslation } from 'react-i18next'

import { Bidi } from '../i18n/isolated.tsx'

/** A line breaks between two names, and inside one only when it is longer than the line. */
export function NameList({ names }: { names: readonly string[] }) {
  const { t } = useTranslation()
  return names.map((name, at) => (
    <Fragment key={at}>
      {at > 0 && ' '}
      <span className="inline-block in-[.cut]:inline">
        <Bidi>{name}</Bidi>
        {at < names.length - 1 && t('listSeparator').trim()}
      </span>
    </Fragment>
  ))
}
