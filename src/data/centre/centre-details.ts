import type { Centre, DatedCentre } from '../../shared/answers/core.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { NodeSqliteDb } from '../db/adapter.ts'
import { sha256 } from '../fingerprint.ts'

/** What documents show from an entry on, or what those before the first entry go on showing. */
type Scope = 'from' | 'before'

export function insertDetails(
  db: NodeSqliteDb,
  seq: number,
  scope: Scope,
  { centre, logo }: { centre: Centre; logo: string | null },
): void {
  db.run(
    `INSERT INTO centre_details
       (event_seq, scope, name, address, phone, ice, if_no, rc, patente, cnss, authorisation,
        footer_fr, footer_ar, logo_sha256)
     VALUES
       (:seq, :scope, :name, :address, :phone, :ice, :if, :rc, :patente, :cnss, :authorisation,
        :footerFr, :footerAr, :logoSha256)`,
    { ...centre, seq, scope, logoSha256: logo === null ? null : keepLogo(db, logo) },
  )
}

export const noDetailsYet = (db: NodeSqliteDb) =>
  db.get('SELECT 1 FROM centre_details LIMIT 1') === undefined

/** The centre as a document of the entry `seq` shows it; nothing while no copy was ever kept. */
export function datedCentre(
  db: NodeSqliteDb,
  seq: number,
  withLogo: boolean,
): DatedCentre | undefined {
  const details = db.get<Centre & { logoSha256: string | null }>(
    `SELECT name, address, phone, ice, if_no AS "if", rc, patente, cnss, authorisation,
            footer_fr AS footerFr, footer_ar AS footerAr, logo_sha256 AS logoSha256
     FROM centre_details
     WHERE id = coalesce(
       (SELECT max(id) FROM centre_details WHERE scope = 'from' AND event_seq <= ?),
       (SELECT min(id) FROM centre_details))`,
    [seq],
  )
  if (!details) return undefined
  const { logoSha256, ...centre } = details
  // Without its logo, no damage to an image can keep a document from being printed.
  return { centre, logo: withLogo && logoSha256 !== null ? logoOf(db, logoSha256) : null }
}

/** Keeps each image once, and answers the fingerprint that names it. */
function keepLogo(db: NodeSqliteDb, base64: string): string {
  const png = Buffer.from(base64, 'base64')
  const fingerprint = sha256(png)
  db.run(
    `INSERT INTO centre_logo (sha256, png) VALUES (:fingerprint, :png)
     ON CONFLICT (sha256) DO NOTHING`,
    { fingerprint, png },
  )
  return fingerprint
}

function logoOf(db: NodeSqliteDb, fingerprint: string): string {
  const kept = db.get<{ png: Uint8Array }>('SELECT png FROM centre_logo WHERE sha256 = ?', [
    fingerprint,
  ])
  if (!kept || sha256(kept.png) !== fingerprint) throw new AppFailure('logo_damaged')
  return Buffer.from(kept.png).toString('base64')
}

export function anyLogoDamaged(db: NodeSqliteDb): boolean {
  const logos = db.iterate<{ fingerprint: string; png: Uint8Array }>(
    'SELECT sha256 AS fingerprint, png FROM centre_logo',
  )
  for (const { fingerprint, png } of logos) {
    if (sha256(png) !== fingerprint) return true
  }
  return false
}
