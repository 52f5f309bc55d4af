import { readFile } from 'node:fs/promises'
import { extname, normalize, sep } from 'node:path'

import type { PageFile, PageRequest } from '../shell/shell.ts'

const APP_ORIGIN = 'app://local'

const CONTENT_POLICY = [
  "default-src 'none'",
  "script-src 'self'",
  "style-src 'self' 'unsafe-inline'",
  "img-src 'self' data:",
  "font-src 'self'",
  "connect-src 'self'",
  "object-src 'none'",
  "base-uri 'none'",
  "form-action 'none'",
  "frame-src 'none'",
  "worker-src 'none'",
].join('; ')

/** The only files that are served. */
const TYPES: Partial<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.jpeg': 'image/jpeg',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.woff': 'font/woff',
  '.ttf': 'font/ttf',
}

/** The addresses of the program's own pages: its private scheme, or a development server. */
export class Pages {
  readonly #server: URL | undefined

  constructor(developmentServer?: string) {
    this.#server = developmentServer ? new URL(developmentServer) : undefined
  }

  /** The app's page, at one of its own addresses when `hash` is given. */
  url(hash = ''): string {
    const base = this.#server?.href ?? `${APP_ORIGIN}/index.html`
    return hash ? `${base}#${hash}` : base
  }

  isOwn(url: string): boolean {
    const parsed = URL.parse(url)
    return (
      parsed !== null && originOf(parsed) === (this.#server ? originOf(this.#server) : APP_ORIGIN)
    )
  }
}

// The platform's own origin of an address on a private scheme reads "null".
const originOf = ({ protocol, host }: URL) => `${protocol}//${host}`

/** Answers a page's request from the folder of the built pages, and from nowhere else. */
export async function servedFile(folder: string, { method, url }: PageRequest): Promise<PageFile> {
  const address = URL.parse(url)
  if (!address) return refused(400)
  if (address.host !== 'local' || method !== 'GET') return refused(404)
  const path = decoded(address.pathname)
  if (path === undefined) return refused(400)

  const file = normalize(`${folder}${sep}${path === '' || path === '/' ? 'index.html' : path}`)
  if (!file.startsWith(folder + sep) || file === folder + sep) return refused(403)
  const type = TYPES[extname(file).toLowerCase()]
  if (!type) return refused(404)
  try {
    return {
      status: 200,
      headers: {
        'content-type': type,
        'content-security-policy': CONTENT_POLICY,
        'x-content-type-options': 'nosniff',
      },
      body: await readFile(file),
    }
  } catch {
    return refused(404)
  }
}

const refused = (status: number): PageFile => ({ status, headers: {}, body: null })

function decoded(path: string): string | undefined {
  try {
    return decodeURIComponent(path)
  } catch {
    return undefined
  }
}
