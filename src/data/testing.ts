import { randomUUID } from 'node:crypto'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { onTestFinished } from 'vitest'

import { AppFailure } from '../shared/errors.ts'
import type { AppEvent, Paths } from '../shared/messages.ts'
import type { Role } from '../shared/types/access.ts'
import type { Answer, ChannelTo, Sent } from '../shared/types/channels.ts'
import { quietBackups } from './backup/testing-quiet.ts'
import { MODULES } from './modules.ts'
import { Service, type ServiceOptions } from './service.ts'

export const newId = () => randomUUID()

/** Why a request was refused, or "ok". */
export const codeOf = (answer: Promise<unknown>): Promise<string> =>
  answer.then(
    () => 'ok',
    (failure: AppFailure) => failure.code,
  )

/** A whole centre in a folder of its own, gone when the test ends, with its admin logged in. */
export function openCentre({
  today = '2026-09-15',
  modules = [...MODULES, quietBackups],
  paths = temporaryPaths(),
  ...options
}: { today?: string } & Partial<ServiceOptions> & { modules?: typeof MODULES } = {}) {
  const centre = new TestCentre(modules, today, paths, options)
  onTestFinished(() => centre.service.close())
  return centre
}

export class TestCentre {
  readonly service: Service
  readonly events: AppEvent[] = []
  nowMs = 0

  constructor(
    modules: typeof MODULES,
    today: string,
    paths: Paths,
    options: Partial<ServiceOptions>,
  ) {
    this.goTo(today)
    this.service = new Service(modules, {
      paths,
      appVersion: '1.0.0',
      build: 'test',
      shipped: false,
      createFolders: true,
      collectInProcess: true,
      clock: { nowMs: () => this.nowMs },
      onEvent: (event) => this.events.push(event),
      ...options,
    })
    this.as('admin')
  }

  /** Noon at the centre on that day. */
  goTo(date: string, time = '12:00'): void {
    this.nowMs = Date.parse(`${date}T${time}:00Z`)
  }

  /** Lets the admin or the secretary sit at the desk, without the half second of a password. */
  as(role: Role): this {
    const id = role === 'admin' ? 1 : 2
    const name = role === 'admin' ? 'Salma' : 'Nadia'
    this.service.db.run(
      `INSERT INTO app_user (id, name, role, pw_hash, created_at_ms, pw_changed_at_ms)
       VALUES (:id, :name, :role, 'none', :now, :now)
       ON CONFLICT (id) DO NOTHING`,
      { id, name, role, now: this.nowMs },
    )
    this.service.setSession({ user: { id, name, role }, locked: false })
    return this
  }

  /** Sends a request as the window does; a refusal is raised as the failure that caused it. */
  async call<Name extends ChannelTo<'data'>>(name: Name, input: Sent<Name>): Promise<Answer<Name>> {
    const result = await this.service.handle(name, input)
    if (!result.ok) throw new AppFailure(result.error.code, result.error.params)
    return result.data as Answer<Name>
  }

  /** The same for a write, each under an id of its own. */
  write<Name extends ChannelTo<'data'>>(name: Name, input: Omit<Sent<Name>, 'clientId'>) {
    return this.call(name, { ...input, clientId: newId() } as Sent<Name>)
  }
}

export function temporaryPaths(): Paths {
  const root = mkdtempSync(join(tmpdir(), 'centre-'))
  onTestFinished(() => rmSync(root, { recursive: true, force: true }))
  return {
    root,
    dataDir: join(root, 'data'),
    dropDir: join(root, 'drop'),
    vaultDir: join(root, 'vault'),
    statusDir: join(root, 'status'),
    licenceDir: join(root, 'licence'),
  }
}
