import { createHmac, hash, randomBytes } from 'node:crypto'

import { canonicalJson } from './canonical-json.ts'
import type { Service } from './service.ts'

export const sha256 = (content: string | Uint8Array) => hash('sha256', content)

/** Tells a retry of a request from another request that uses the same id. */
export const requestHash = (kind: string, request: unknown) =>
  sha256(canonicalJson([kind, request]))

/**
 * A copy of the request in which names and phones are replaced by fingerprints under a secret key,
 * so that nobody who reads the chain can try out names against it.
 */
export function withPersonalFieldsKeyed<Request extends object>(
  ctx: Service,
  request: Request,
  fields: readonly (keyof Request)[],
): Record<keyof Request, unknown> {
  const key = fingerprintKey(ctx)
  const keyed: Record<keyof Request, unknown> = { ...request }
  for (const field of fields) {
    const value = request[field]
    if (value !== null) {
      keyed[field] = createHmac('sha256', key).update(String(value)).digest('hex')
    }
  }
  return keyed
}

const KEY_SETTING = 'fingerprint.key'

function fingerprintKey(ctx: Service): Buffer {
  const stored = ctx.getSetting<unknown>(KEY_SETTING, null)
  if (typeof stored === 'string' && /^[0-9a-f]{64}$/.test(stored)) return Buffer.from(stored, 'hex')
  const key = randomBytes(32)
  ctx.setSetting(KEY_SETTING, key.toString('hex'))
  return key
}
