import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import { FormButtons } from '../../components/catalogue-dialog.tsx'
import { ErrorNote, Loading } from '../../components/notes.tsx'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { type SpotHandle, WhoAdds } from '../catalogue/on-the-spot.tsx'

/** Holds a form back until the lists in it are there. */
export function WithCatalogue({ children }: { children: (catalogue: Catalogue) => ReactNode }) {
  const { data, error } = useCatalogue()
  if (data) return children(data)
  return error ? <ErrorNote error={error} /> : <Loading />
}

/** In place of a form whose list is empty, for somebody who can't add to it. */
export function NothingToChoose({ spot }: { spot: SpotHandle }) {
  const { t } = useTranslation()
  return (
    <>
      <WhoAdds spot={spot} />
      <FormButtons closeLabel={t('actions.close')} />
    </>
  )
}
