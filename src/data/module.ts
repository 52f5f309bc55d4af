import type { Alarm } from '../shared/answers/core.ts'
import type { Signal } from '../shared/messages.ts'
import type { Answer, ChannelTo, Input } from '../shared/types/channels.ts'
import type { Service } from './service.ts'

type MaybeLater<T> = T | Promise<T>

export type Handler<Name extends ChannelTo<'data'>> = (
  input: Input<Name>,
  ctx: Service,
) => MaybeLater<Answer<Name>>

export type Handlers = { [Name in ChannelTo<'data'>]?: Handler<Name> }

/** One subject of the centre: the channels it answers, and what it does of its own accord. */
export interface DataModule {
  readonly name: string
  readonly handlers: Handlers
  /** After a database was opened and checked: at the start, and after a restore. */
  onOpen?(ctx: Service): void
  onClose?(ctx: Service): void
  /** Before the schema of an older database is raised. A failure stops the start. */
  beforeUpgrade?(ctx: Service, from: number, to: number): void
  /** Before a new write. A failure is logged and never refuses the write. */
  beforeWrite?(ctx: Service): void
  afterUnlock?(ctx: Service, how: 'login' | 'unlock'): void
  onDateConfirmed?(ctx: Service): void
  onSignal?(ctx: Service, signal: Signal): void
  alarms?(ctx: Service): Alarm[]
}
