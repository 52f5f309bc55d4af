import {
  notifyManager,
  type Query,
  QueryClient,
  queryOptions,
  useQuery,
  useQueryClient,
} from '@tanstack/react-query'
import { useCallback, useEffect } from 'react'

import type { AppEvent } from '../../../shared/messages.ts'
import type { Answer, ChannelName, Sent } from '../../../shared/types/channels.ts'
import { onAppEvent } from './bridge.ts'
import { call } from './call.ts'

/** The channels that are asked without input. */
type PlainChannel = { [Name in ChannelName]: {} extends Sent<Name> ? Name : never }[ChannelName]

/** Every channel of a subject: "dues.", "reports.". */
type Subject = ChannelName extends `${infer Name}.${string}` ? `${Name}.` : never

/** No event tells when a backup reaches the protected folder, some minutes after it was made. */
export const BACKUP_STATUS_EVERY_MS = 30_000

// Screens show a new answer before anything that follows it: a list has the item that is chosen.
notifyManager.setScheduler(queueMicrotask)

/**
 * The one cache of the window. A kept answer is shown at once and read again behind; a failure
 * stays until something asks again. It never waits for a network that the program doesn't use.
 */
export const createQueryClient = () =>
  new QueryClient({
    defaultOptions: {
      queries: {
        networkMode: 'always',
        retry: false,
        refetchOnWindowFocus: false,
        refetchOnReconnect: false,
      },
    },
  })

export const keyOf = (channel: ChannelName) => [channel] as const

/**
 * A reading as the cache takes it, under the channel's name and then the input's values in the
 * order given: marking the channel as changed reaches them all.
 */
export const reading = <Name extends ChannelName>(channel: Name, input: Sent<Name>) =>
  queryOptions({
    queryKey: [channel, ...Object.values(input)],
    queryFn: () => call(channel, input),
  })

export interface ReadOptions<Data> {
  /** False holds the reading back. */
  enabled?: boolean
  /** Reads again after that many milliseconds, for as long as it gives a number. */
  every?: (last: Data | undefined) => number | undefined
}

export const useRead = <Name extends PlainChannel>(
  channel: Name,
  { enabled = true, every }: ReadOptions<Answer<Name>> = {},
) =>
  useQuery({
    ...reading(channel, {} as Sent<Name>),
    enabled,
    refetchInterval: ({ state }) => every?.(state.data) ?? false,
  })

/** Gives the function that marks readings as changed, by the names of their channels or subjects. */
export function useRefresh() {
  const client = useQueryClient()
  return useCallback((...changed: (ChannelName | Subject)[]) => refresh(client, changed), [client])
}

const refresh = (client: QueryClient, changed: readonly (ChannelName | Subject)[]) => {
  void client.invalidateQueries({
    predicate: ({ queryKey: [channel] }) =>
      changed.some((name) => (channel as ChannelName).startsWith(name)),
  })
}

const CHANGED_BY: Record<AppEvent['type'], readonly ChannelName[]> = {
  status_changed: ['app.status'],
  backup_changed: ['backup.status', 'restore.list'],
}

/** Follows what the host tells of itself. Mounted once, by the phase gate. */
export function useAppEvents() {
  const client = useQueryClient()
  useEffect(() => onAppEvent(({ type }) => refresh(client, CHANGED_BY[type] ?? [])), [client])
}

/**
 * Forgets the readings, all but those of the channels named. One that a screen shows can't simply
 * be taken away from it: it is emptied and read afresh, unless it is being read for the first time.
 */
export function dropReadings(
  client: QueryClient,
  { but = [] }: { but?: readonly ChannelName[] } = {},
) {
  const dropped = (query: Query) => !but.includes(query.queryKey[0] as ChannelName)
  client.removeQueries({ type: 'inactive', predicate: dropped })
  void client.resetQueries({
    type: 'active',
    predicate: (query) => dropped(query) && query.state.status !== 'pending',
  })
}
