import { type ComponentType, lazy } from 'react'

/** A screen whose code is fetched when it is first shown. */
export const loaded = <Props = {}>(load: () => Promise<ComponentType<Props>>) =>
  lazy(async () => ({ default: await load() }))
