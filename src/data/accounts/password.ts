import { randomBytes, scrypt, type ScryptOptions, timingSafeEqual } from 'node:crypto'

import { AppFailure } from '../../shared/errors.ts'
import { PASSWORD_MIN } from '../../shared/types/limits.ts'
import type { Service } from '../service.ts'

/** Makes every password that somebody tries cost half a second and 128 MB. */
const DEFAULT_COST = 2 ** 17
const BLOCK_SIZE = 8
const PARALLELISM = 1
const SALT_BYTES = 16
const KEY_BYTES = 32
const MAX_MEMORY = 256 * 1024 * 1024

/** The text that is stored in place of a password or a recovery code. */
export async function hashSecret(ctx: Service, secret: string): Promise<string> {
  const cost = costOf(ctx)
  const salt = randomBytes(SALT_BYTES)
  const key = await derive(secret, salt, { N: cost, r: BLOCK_SIZE, p: PARALLELISM })
  const settings = `N=${cost},r=${BLOCK_SIZE},p=${PARALLELISM}`
  return ['scrypt', 'v1', settings, salt.toString('base64'), key.toString('base64')].join('$')
}

/** `stale`: the secret is right, but its hash was made with other settings than today's. */
export async function verifySecret(
  ctx: Service,
  secret: string,
  stored: string,
): Promise<{ ok: boolean; stale: boolean }> {
  const hash = parse(stored)
  if (!hash) return { ok: false, stale: false }
  const { N, r, p, salt, key } = hash
  const ok = timingSafeEqual(await derive(secret, salt, { N, r, p }), key)
  return { ok, stale: ok && (N !== costOf(ctx) || r !== BLOCK_SIZE || p !== PARALLELISM) }
}

/** The same letters compare equal whatever keyboard they come from, accents and Arabic included. */
export const normalise = (secret: string) => secret.normalize('NFKC')

export function requireLongEnough(password: string): void {
  if (Array.from(normalise(password)).length < PASSWORD_MIN) {
    throw new AppFailure('weak_password', { min: PASSWORD_MIN })
  }
}

/** The tests of the accounts keep a lighter cost here; the program has no way to. */
const costOf = (ctx: Service) => ctx.state('auth.hashCost', () => DEFAULT_COST)

interface Settings {
  N: number
  r: number
  p: number
}

function parse(stored: string): (Settings & { salt: Buffer; key: Buffer }) | undefined {
  const [scheme, version, settings = '', saltText = '', keyText = '', ...rest] = stored.split('$')
  if (scheme !== 'scrypt' || version !== 'v1' || rest.length > 0) return undefined

  const numbers = /^N=(\d{1,7}),r=(\d{1,2}),p=(\d{1,2})$/.exec(settings)?.slice(1).map(Number)
  if (!numbers) return undefined
  const [N, r, p] = numbers as [number, number, number]
  const isPowerOfTwo = N > 1 && (N & (N - 1)) === 0
  if (!isPowerOfTwo || r < 1 || p < 1 || 128 * r * (N + p + 1) > MAX_MEMORY) return undefined

  const salt = Buffer.from(saltText, 'base64')
  const key = Buffer.from(keyText, 'base64')
  if (salt.length !== SALT_BYTES || key.length !== KEY_BYTES) return undefined
  return { N, r, p, salt, key }
}

/** Works beside the message loop, so that the status is still answered and the desk still locks. */
function derive(secret: string, salt: Buffer, settings: Settings): Promise<Buffer> {
  const options: ScryptOptions = { ...settings, maxmem: MAX_MEMORY }
  return new Promise((resolve, reject) => {
    scrypt(normalise(secret), salt, KEY_BYTES, options, (failure, key) =>
      failure ? reject(failure) : resolve(key),
    )
  })
}
