import { type ComponentType, lazy } from 'react'

/** A screen whose code is fetched when it is first shown. */
export const loaded = (load: () => Promise<ComponentType>) =>
  lazy(async () => ({ default: await load() }))
