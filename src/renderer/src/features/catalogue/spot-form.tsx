import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { SpotDialogState, SpotRequest } from './on-the-spot.tsx'

export interface SpotFormProps {
  dialog: SpotDialogState
  spot: SpotRequest
  catalogue: Catalogue
}

/** The catalogue's own form for each kind of item. */
export const SpotForm = (props: SpotFormProps) => props.spot && null
