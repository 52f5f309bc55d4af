import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { Role } from '../../../../shared/types/access.ts'
import { useStatus } from '../../lib/app-status.ts'

/** What the screens offer to the person logged in; the data process judges every write again. */
export interface CatalogueRights {
  isAdmin: boolean
  /** To change the catalogue. */
  catalogue: boolean
  /** To set or take back the last date of a group. */
  groupEnd: boolean
}

export function rightsOf(role: Role | undefined, secretaryMayEdit: boolean): CatalogueRights {
  const isAdmin = role === 'admin'
  return {
    isAdmin,
    catalogue: isAdmin || (role === 'secretary' && secretaryMayEdit),
    groupEnd: isAdmin,
  }
}

export const useRights = ({ secretaryMayEdit }: Catalogue) =>
  rightsOf(useStatus().user?.role, secretaryMayEdit)
