import type { NodeSqliteDb } from './db/adapter.ts'
import { withPersonalFieldsKeyed } from './fingerprint.ts'
import { type Now, nowOf } from './now.ts'
import { roleOf } from './role.ts'
import type { Service } from './service.ts'

/** What a request turned out to mean once every check has let it pass. */
export interface Plan {
  /** What the entry says, beside the role of whoever asked. */
  detail: object
  /** Writes the rows under the entry's number. What it gives back joins the detail. */
  run: (seq: number) => object | void
}

/**
 * A write whose checks come first: `plan` judges the request and writes nothing. A retry is
 * answered before that, since what it asked for is done by now and would be refused.
 */
export function plannedWrite<Request extends { clientId: string }, T>(
  ctx: Service,
  kind: string,
  input: Request,
  plan: (now: Now) => Plan,
  answer: (seq: number, now: Now) => T,
  personalFields: readonly (keyof Omit<Request, 'clientId'>)[] = [],
): T {
  const { clientId, ...request } = input
  const fingerprinted =
    personalFields.length > 0 ? withPersonalFieldsKeyed(ctx, request, personalFields) : request
  const spec = { kind, clientId, request: fingerprinted }
  const earlier = ctx.earlierWrite(spec)
  if (earlier !== undefined) return answer(earlier, nowOf(ctx))

  const now = nowOf(ctx)
  const { detail, run } = plan(now)
  const entry = { by: roleOf(ctx), ...detail }
  const write = (seq: number) => {
    Object.assign(entry, run(seq))
    return seq
  }
  const seq = ctx.write({ ...spec, detail: entry, atMs: now.atMs }, write, (written) => written)
  return answer(seq, now)
}

/**
 * The id of the table's next row, so that the detail can name it. It stays free until the write:
 * rows are never removed, and one request runs at a time.
 */
export const nextId = (db: NodeSqliteDb, table: string) =>
  db.get<{ id: number }>(`SELECT coalesce(max(id), 0) + 1 AS id FROM ${table}`)!.id
