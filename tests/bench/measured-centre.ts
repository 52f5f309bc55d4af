import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { MODULES } from '../../src/data/modules.ts'
import type { Service } from '../../src/data/service.ts'
import { pathsUnder } from '../../src/main/data-root.ts'
import type { Paths } from '../../src/shared/messages.ts'
import type { Role } from '../../src/shared/types/access.ts'
import type { Answer, ChannelTo, Sent } from '../../src/shared/types/channels.ts'
import { growCentre, openService, type Size, TODAY } from './centre.ts'

/** The folders of a centre, gone when the measurement ends. */
export async function inFolders<T>(measure: (paths: Paths) => T | Promise<T>): Promise<T> {
  const root = mkdtempSync(join(tmpdir(), 'bench-'))
  try {
    return await measure(pathsUnder(root))
  } finally {
    rmSync(root, { recursive: true })
  }
}

/** Measures in a centre that has grown to that size. */
export const inCentre = <T>(
  size: Size,
  role: Role,
  measure: (centre: MeasuredCentre) => Promise<T>,
) =>
  inFolders(async (paths) => {
    growCentre(paths, size)
    const centre = new MeasuredCentre(paths, role)
    try {
      return await measure(centre)
    } finally {
      centre.service.close()
    }
  })

export class MeasuredCentre {
  readonly service: Service
  today = TODAY

  constructor(paths: Paths, role: Role) {
    this.service = openService(paths, MODULES, () => this.today)
    this.sit(role)
  }

  sit(role: Role): void {
    const user = role === 'admin' ? { id: 1, name: 'Salma', role } : { id: 2, name: 'Nadia', role }
    this.service.setSession({ user, locked: false })
  }

  async ask<Name extends ChannelTo<'data'>>(name: Name, input: Sent<Name>): Promise<Answer<Name>> {
    const result = await this.service.handle(name, input)
    if (!result.ok) throw new Error(`${name} was refused: ${result.error.code}`)
    return result.data as Answer<Name>
  }
}
