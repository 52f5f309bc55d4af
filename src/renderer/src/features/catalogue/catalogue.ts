import { useQuery, useQueryClient } from '@tanstack/react-query'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { ChannelName } from '../../../../shared/types/channels.ts'
import { useOnPage } from '../../lib/on-page.ts'
import { keyOf, reading, useRead, useRefresh } from '../../lib/readings.ts'
import { type Content, useWrite } from '../../lib/write.ts'
import { useNotice } from './notice.ts'

type CatalogueWrite = Exclude<Extract<ChannelName, `catalogue.${string}`>, 'catalogue.get'>

/** These change what families owe. */
const CHARGES: ReadonlySet<ChannelName> = new Set<CatalogueWrite>([
  'catalogue.setOfferFee',
  'catalogue.setGroupEnd',
])

/** What is archived can't be chosen any more. */
export const inUse = ({ archived }: { archived: boolean }) => !archived

/** The one reading from which every screen shows the catalogue. */
export const useCatalogue = () => useRead('catalogue.get')

/** For a piece of a form: the catalogue that the window holds, read only when it holds none. */
export const useCatalogueRead = () =>
  useQuery({ ...reading('catalogue.get', {}), refetchOnMount: false }).data

export interface CatalogueSteps<Values> {
  /** What the catalogue's page says of it. */
  notice?: string | ((values: Values) => string) | undefined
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
  const onPage = useOnPage()

  return useWrite(channel, request, (answer, values: Values) => {
    const before = client.getQueryData<Catalogue>(keyOf('catalogue.get'))
    const after: Catalogue = answer
    client.setQueryData(keyOf('catalogue.get'), after)
    if (CHARGES.has(channel)) refresh('dues.', 'reports.', 'attention.')
    if (notice) say(typeof notice === 'string' ? notice : notice(values))
    if (onPage.current) onSaved?.(after, values, before)
  })
}

type SaveChannel = Extract<CatalogueWrite, `catalogue.save${string}`>

type List = {
  [Name in keyof Catalogue]: Catalogue[Name] extends Item[] ? Name : never
}[keyof Catalogue]
interface Item {
  id: number
}

/** For each save: its list, and by what an item is known when it was read before its answer came. */
const SAVED: Record<SaveChannel, { list: List; knownBy: readonly string[] }> = {
  'catalogue.saveCategory': { list: 'categories', knownBy: ['nameFr'] },
  'catalogue.saveOffer': { list: 'offers', knownBy: ['nameFr', 'kind', 'categoryId'] },
  'catalogue.saveGroup': { list: 'groups', knownBy: ['name', 'offerId'] },
  'catalogue.saveTeacher': { list: 'teachers', knownBy: ['name'] },
  'catalogue.saveReason': { list: 'reasons', knownBy: ['use', 'labelFr'] },
  'catalogue.saveExpenseKind': { list: 'expenseKinds', knownBy: ['labelFr'] },
  'catalogue.saveBank': { list: 'banks', knownBy: ['labelFr'] },
}

export interface SaveSteps {
  notice?: string | undefined
  /** Given the item's id, or null when a creation can't tell which item it added. */
  onSaved: (id: number | null) => void
}

/** Creates an item, or changes it when the request names one. */
export function useCatalogueSave<Name extends SaveChannel, Values>(
  channel: Name,
  request: (values: Values) => Content<Name>,
  { notice, onSaved }: SaveSteps,
) {
  return useCatalogueWrite(channel, request, {
    notice,
    onSaved: (after, values, before) => {
      const sent = request(values)
      const added = idsAdded(channel, sent, before, after)
      onSaved(sent.id ?? (added.length === 1 ? added[0]! : null))
    },
  })
}

/**
 * The item that a creation has added or, when a second try was answered after the item had been
 * read, all that are what was sent.
 */
export function idsAdded<Name extends SaveChannel>(
  channel: Name,
  sent: Content<Name>,
  before: Catalogue | undefined,
  after: Catalogue,
): number[] {
  const { list, knownBy } = SAVED[channel]
  const known = new Set(before?.[list].map(({ id }) => id))
  const added = after[list].filter(({ id }) => !known.has(id))
  const isSent = (item: Item) =>
    knownBy.every((field) => Reflect.get(item, field) === Reflect.get(sent, field))
  return (added.length === 1 ? added : after[list].filter(isSent)).map(({ id }) => id)
}
