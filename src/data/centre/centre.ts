/*
 * Keeps the centre's details and logo as settings, and answers how they stood when a document was
 * entered. `setCentre` and `setLogo` both go through `changeCentre`, which stores a dated copy
 * under the entry's `seq`. `centreOf` finds the entry of a receipt or a close and reads the copy
 * that holds for it, or today's settings while no copy exists.
 */
import type { Centre, DatedCentre } from '../../shared/answers/core.ts'
import { CENTRE_IDS } from '../../shared/centre.ts'
import { AppFailure } from '../../shared/errors.ts'
import type { Input } from '../../shared/types/channels.ts'
import { entryOfClose } from '../cash/cash-day.ts'
import { entryOfReceipt } from '../lookup/receipt-views.ts'
import type { Service } from '../service.ts'
import { removeSetting, storedTexts } from '../setting-rows.ts'
import { datedCentre, insertDetails, noDetailsYet } from './centre-details.ts'

const CENTRE = 'centre'
const LOGO = 'logo'

/**
 * `satisfies` checks that each name belongs to `Centre`, not that none is missing. A field left
 * out here is neither read back nor named in `changed`.
 */
const CENTRE_FIELDS = [
  'name',
  'address',
  'phone',
  ...CENTRE_IDS,
  'footerFr',
  'footerAr',
] as const satisfies (keyof Centre)[]

/** The centre as it is typed now; null until the admin has done so. */
export function centreToday(ctx: Service): Centre | null {
  // The name alone decides whether the centre has been typed; the other fields may be null.
  const { name, ...others } = storedTexts(ctx, CENTRE, CENTRE_FIELDS)
  return name === null ? null : { name, ...others }
}

/** Today's logo, a PNG image in base64. */
export function logoToday(ctx: Service): string | null {
  const logo = ctx.getSetting<unknown>(LOGO, null)
  return typeof logo === 'string' ? logo : null
}

/**
 * Looks for the row without loading the image. This works because taking the logo away deletes the
 * row instead of storing null.
 */
export const hasLogo = (ctx: Service) =>
  ctx.db.get('SELECT 1 FROM setting WHERE key = ?', [LOGO]) !== undefined

export function setCentre(
  { clientId, ...centre }: Input<'settings.setCentre'>,
  ctx: Service,
): void {
  // Read before the write, which replaces the setting it is compared with. The first time there is
  // nothing to compare, so `created` is true and `changed` empty.
  const before = centreToday(ctx)
  const changed = before ? CENTRE_FIELDS.filter((field) => centre[field] !== before[field]) : []
  ctx.write(
    {
      kind: 'settings.centre_set',
      clientId,
      request: centre,
      detail: { created: !before, changed },
    },
    (seq) => changeCentre(ctx, seq, () => ctx.setSetting(CENTRE, centre)),
    () => {},
  )
}

export function setLogo({ png, clientId }: Input<'settings.setLogo'>, ctx: Service): void {
  // An image that fails the check throws here, before anything is entered. Null stands for taking
  // the logo away and has no size.
  const sizeBytes = png === null ? null : pngBytes(png).length
  ctx.write(
    { kind: 'settings.logo_set', clientId, request: { png }, detail: { sizeBytes } },
    (seq) =>
      changeCentre(ctx, seq, () => {
        if (png === null) removeSetting(ctx, LOGO)
        else ctx.setSetting(LOGO, png)
      }),
    () => {},
  )
}

/** The centre as a printed document shows it: as it was when the document was entered. */
export function centreOf({ document, id }: Input<'settings.centreOf'>, ctx: Service): DatedCentre {
  const seq = document === 'receipt' ? entryOfReceipt(ctx.db, id) : entryOfClose(ctx.db, id)
  if (seq === undefined) throw new AppFailure('not_found')
  // A close is shown without a logo, whether it comes from a dated copy or from today's settings.
  const withLogo = document === 'receipt'
  return (
    datedCentre(ctx.db, seq, withLogo) ?? {
      centre: centreToday(ctx),
      logo: withLogo ? logoToday(ctx) : null,
    }
  )
}

/** Keeps a dated copy of what documents show from the entry `seq` on. */
function changeCentre(ctx: Service, seq: number, change: () => void): void {
  // Read before `change` runs, or the old state would be gone. The order of the inserts matters as
  // well: `datedCentre` falls back on the lowest id, so the 'before' copy must come first. If the
  // first copies are made at entry 40, documents of entry 39 show the old state and those from 40
  // on the new one.
  const before = detailsNow(ctx)
  change()
  const after = detailsNow(ctx)
  // An older release kept no dated copies: its documents go on showing what it had.
  if (before && noDetailsYet(ctx.db)) insertDetails(ctx.db, seq, 'before', before)
  // While no name has been typed there are no details, so setting only a logo stores no copy.
  if (after) insertDetails(ctx.db, seq, 'from', after)
}

function detailsNow(ctx: Service) {
  const centre = centreToday(ctx)
  return centre && { centre, logo: logoToday(ctx) }
}

const PNG_SIGNATURE = Buffer.from([137, 80, 78, 71, 13, 10, 26, 10])

function pngBytes(base64: string): Buffer {
  const bytes = Buffer.from(base64, 'base64')
  // `Buffer.from` skips characters that are not base64 instead of failing. Encoding the bytes
  // again must give the same text, so a stray space or missing padding is refused.
  const isPlain = bytes.toString('base64') === base64
  // The signature alone is not enough; at least one byte has to follow it.
  const isPng =
    bytes.length > PNG_SIGNATURE.length &&
    bytes.subarray(0, PNG_SIGNATURE.length).equals(PNG_SIGNATURE)
  if (!isPlain || !isPng) throw new AppFailure('invalid_input')
  return bytes
}
