import type { Service } from './service.ts'

export function removeSetting(ctx: Service, key: string): void {
  ctx.db.run('DELETE FROM setting WHERE key = ?', [key])
}

/** The texts of a stored record. One that is absent, empty or not a text reads as null. */
export function storedTexts<Field extends string>(
  ctx: Service,
  key: string,
  fields: readonly Field[],
): Record<Field, string | null> {
  const stored = ctx.getSetting<Partial<Record<Field, unknown>> | null>(key, null)
  const texts = fields.map((field) => {
    const value = stored?.[field]
    return [field, typeof value === 'string' && value !== '' ? value : null]
  })
  return Object.fromEntries(texts) as Record<Field, string | null>
}
