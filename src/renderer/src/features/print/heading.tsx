/*
 * Prints the centre's logo, name, address and phone, centred, and below them its identifiers as
 * labelled rows. Only the name is always there: whatever else is null is left out along with its
 * markup, so no empty rows remain.
 */
import type { Centre } from '../../../../shared/answers/core.ts'
import { CENTRE_IDS } from '../../../../shared/centre.ts'
import { formatPhone } from '../../../../shared/formats.ts'
import { Bidi, Ltr } from '../../i18n/isolated.tsx'
import { Row, Rows } from './sheet.tsx'
import { printTexts } from './texts.ts'

interface HeadingProps {
  centre: Centre
  /**
   * Base64 of a PNG without the `data:` prefix, which is added where the image is drawn.
   */
  logo: string | null
  /** A ticket printer would print the greys of a logo as dots. */
  ticket?: boolean
}

/** Whose document it is: as much of the centre as the admin has filled in. */
export function Heading({ centre, logo, ticket = false }: HeadingProps) {
  // Keeps the order of `CENTRE_IDS`. Filtered beforehand so that the block of rows, with its
  // spacing, can be left out when nothing is filled in.
  const filled = CENTRE_IDS.filter((name) => centre[name] !== null)
  return (
    <>
      <div className="centred spaced">
        {logo !== null && (
          <img
            alt=""
            src={`data:image/png;base64,${logo}`}
            className={ticket ? 'logo black-and-white' : 'logo'}
          />
        )}
        <div className="centre-name">
          <Bidi>{centre.name}</Bidi>
        </div>
        {centre.address !== null && (
          <div>
            <Bidi>{centre.address}</Bidi>
          </div>
        )}
        {centre.phone !== null && (
          <div>
            <Ltr>{formatPhone(centre.phone)}</Ltr>
          </div>
        )}
      </div>
      {filled.length > 0 && (
        <Rows className="small spaced">
          {filled.map((name) => (
            <Row key={name} label={printTexts(`receipt.ids.${name}`)}>
              <Ltr>{centre[name]}</Ltr>
            </Row>
          ))}
        </Rows>
      )}
    </>
  )
}
