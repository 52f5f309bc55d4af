/*
 * Shows a note that lists groups without pay terms, each with its teacher and a button that opens
 * the terms dialog. The list is kept in state and only grows: what useGroupsWithoutTerms newly
 * finds is added to it, and a listed group that is no longer found there counts as done. Once all
 * are done, the note changes its tone and text but stays until the component is unmounted.
 */
import { CircleCheck, TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from 'react-i18next'

import { Pieces } from '../../components/pieces.tsx'
import { StatusPill } from '../../components/status.tsx'
import { Alert, AlertDescription, AlertTitle } from '../../components/ui/alert.tsx'
import { Button } from '../../components/ui/button.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import { useByName } from '../../i18n/local-name.ts'
import { useCatalogue } from '../catalogue/catalogue.ts'
import { useGroupLabel } from './group-names.ts'
import { type GroupWithoutTerms, useGroupsWithoutTerms } from './missing-terms.ts'
import { TermsDialog } from './terms-dialog.tsx'

/** The groups whose pay still has to be agreed. Those done meanwhile stay, marked as done. */
export function MissingTerms() {
  const { t } = useTranslation('teachers')
  const { data: catalogue } = useCatalogue()
  const { groups: missing } = useGroupsWithoutTerms(catalogue)
  const labelOf = useGroupLabel(catalogue)
  const byName = useByName()
  const [listed, setListed] = useState<readonly GroupWithoutTerms[]>([])
  // While the terms are still being read, missing is undefined and nothing is added.
  const added = missing?.filter((one) => !isAmong(listed, one)) ?? []
  // Setting state while rendering makes React render again at once. The condition ends this, as
  // the groups just added are then among those listed.
  if (added.length > 0) setListed([...listed, ...added])
  if (!catalogue || listed.length === 0) return null

  // A group isn't done merely because the terms are being read again or failed to load: without a
  // fresh list there is nothing to judge by.
  const isDone = (one: GroupWithoutTerms) => missing !== undefined && !isAmong(missing, one)
  const allDone = listed.every(isDone)
  return (
    <Alert role="note" variant={allDone ? 'ok' : 'warn'}>
      {allDone ? <CircleCheck /> : <TriangleAlert />}
      <AlertTitle>{t('pay.missingTerms.title')}</AlertTitle>
      <AlertDescription className="paragraph">
        {t(allDone ? 'pay.missingTerms.allDone' : 'pay.missingTerms.hint')}
      </AlertDescription>
      <ul className="mt-2 flex flex-col gap-1.5">
        {byName(listed, ({ group }) => labelOf(group)).map((one) => {
          const done = isDone(one)
          const label = <Bidi>{labelOf(one.group)}</Bidi>
          return (
            <li key={one.group.id} className="flex flex-wrap items-center gap-x-3 gap-y-1">
              <div>
                <Pieces>
                  <span className="font-semibold">{label}</span>
                  <Bidi>{one.teacher.name}</Bidi>
                </Pieces>
              </div>
              {done && <StatusPill tone="ok">{t('pay.missingTerms.done')}</StatusPill>}
              <TermsDialog
                catalogue={catalogue}
                teacher={one.teacher}
                trigger={
                  <Button type="button" variant="outline" size="xs">
                    {t(done ? 'terms.open' : 'pay.missingTerms.fix')}{' '}
                    <span className="sr-only">{label}</span>
                  </Button>
                }
              />
            </li>
          )
        })}
      </ul>
    </Alert>
  )
}

/**
 * Compares ids, as a catalogue that is read again may bring new objects for the same groups.
 */
const isAmong = (list: readonly GroupWithoutTerms[], { group }: GroupWithoutTerms) =>
  list.some((one) => one.group.id === group.id)
