import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { ChannelName } from '../../../../shared/types/channels.ts'
import { keyOf, reading, useRead, useRefresh } from '../../lib/readings.ts'
import { type Content, useWrite } from '../../lib/write.ts'
import { useNotice } from './notice.ts'

type CatalogueWrite = Exclude<Extract<ChannelName, `catalogue.${string}`>, 'catalogue.get'>

/** These change what families owe. */
const CHARGES: ReadonlySet<ChannelName> = new Set<CatalogueWrite>([
  'catalogue.setOfferFee',
  'catalogue.setGroupEnd',
])

/** The one reading from which every screen shows the catalogue. */
export const useCatalogue = () => useRead('catalogue.get')

/** For a piece of a form: the catalogue that the window holds, read only when it holds none. */
export const useCatalogueRead = () =>
  useQuery({ ...reading('catalogue.get', {}), refetchOnMount: false }).data

export interface CatalogueSteps<Values> {
  /** What the catalogue's page says of it. */
  notice?: string | undefined
  /** What follows for the form: nothing does once its dialog was closed before the answer came. */
  onSaved?: ((after: Catalogue, values: Values, before: Catalogue | undefined) => void) | undefined
}

/** Every write answers the whole catalogue, which takes the place of the one that screens show. */
export function useCatalogueWrite<Name extends CatalogueWrite, Values>(
  channel: Name,
  request: (values: Values) => Content<Name>,
  { notice, onSaved }: CatalogueSteps<Values> = {},
) {
  const client = useQueryClient()
  const refresh = useRefresh()
  const say = useNotice()
  const onPage = useRef(false)
  useEffect(() => {
    onPage.current = true
    return () => {
      onPage.current = false
    }
  }, [])

  return useWrite(channel, request, (answer, values: Values) => {
    const before = client.getQueryData<Catalogue>(keyOf('catalogue.get'))
    const after: Catalogue = answer
    client.setQueryData(keyOf('catalogue.get'), after)
    if (CHARGES.has(channel)) refresh('dues.', 'reports.', 'attention.')
    if (notice) say(notice)
    if (onPage.current) onSaved?.(after, values, before)
  })
}

/**
 * The item that a creation added: the one that is new or, when a second try was answered after the
 * item had been read, the only one that is what was sent.
 */
export function addedId<Item extends { id: number }>(
  before: readonly Item[],
  after: readonly Item[],
  isWhatWasSent: (item: Item) => boolean,
): number | null {
  const known = new Set(before.map(({ id }) => id))
  const added = after.filter(({ id }) => !known.has(id))
  const [found, ...others] = added.length === 1 ? added : after.filter(isWhatWasSent)
  return found && others.length === 0 ? found.id : null
}
