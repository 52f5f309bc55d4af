import type { NodeSqliteDb } from './adapter.ts'

export interface IntegrityCheck {
  ok: boolean
  /** In SQLite's own words. */
  problems: string[]
}

const MAX_PROBLEMS = 20

/** Only the full check, which takes several times as long, compares each index with its table. */
const FILE_CHECKS = {
  quick: `PRAGMA quick_check(${MAX_PROBLEMS})`,
  full: `PRAGMA integrity_check(${MAX_PROBLEMS})`,
}

/** Looks for damage in the file and for rows that point nowhere. */
export function checkIntegrity(
  db: NodeSqliteDb,
  depth: 'quick' | 'full' = 'quick',
): IntegrityCheck {
  const problems = [
    ...problemsFound(() =>
      db
        .all<Record<string, string>>(FILE_CHECKS[depth])
        .flatMap((row) => Object.values(row))
        .filter((answer) => answer !== 'ok'),
    ),
    ...problemsFound(() =>
      db
        .all<{ name: string }>('SELECT "table" AS name FROM pragma_foreign_key_check LIMIT ?', [
          MAX_PROBLEMS,
        ])
        .map(({ name }) => `foreign key: ${name}`),
    ),
  ].slice(0, MAX_PROBLEMS)
  return { ok: problems.length === 0, problems }
}

/** A check that can't run is a problem itself. */
function problemsFound(check: () => string[]): string[] {
  try {
    return check()
  } catch (failure) {
    return [failure instanceof Error ? failure.message : String(failure)]
  }
}
