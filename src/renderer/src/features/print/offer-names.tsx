import { Bidi } from '../../i18n/isolated.tsx'

/** An offer by its French name and, when it has one, its Arabic name. */
export const OfferNames = ({ fr, ar }: { fr: string; ar: string | null }) => (
  <div className="names">
    <div>
      <span>
        <Bidi>{fr}</Bidi>
      </span>
      {ar !== null && (
        <span>
          <Bidi>{ar}</Bidi>
        </span>
      )}
    </div>
  </div>
)
