import { Plus } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { UseFormRegisterReturn } from 'react-hook-form'
import { useTranslation } from 'react-i18next'

import type { Catalogue } from '../../../../shared/answers/catalogue.ts'
import type { Role } from '../../../../shared/types/access.ts'
import type { OfferKind, ReasonUse } from '../../../../shared/types/limits.ts'
import { useStatus } from '../../lib/app-status.ts'
import { useCatalogueRead } from './catalogue.ts'
import { rightsOf } from './rights.ts'

/** What a list, some radio buttons or a single button offers to create when it is missing. */
export type SpotRequest =
  | { kind: 'category' | 'teacher' | 'bank' | 'expenseKind' }
  | { kind: 'reason'; use: ReasonUse }
  | { kind: 'offer'; kinds?: readonly OfferKind[]; categoryId?: number | undefined }
  /** `from` is the day from which its teacher is proposed. */
  | { kind: 'group'; offerId?: number; from?: string }
  | { kind: 'groupTeacher'; groupId: number; from?: string }
  /** `from` is the day from which a price is needed. */
  | { kind: 'price'; offerId: number; from?: string }

export interface SpotHandle {
  /** The person may create what is asked. */
  may: boolean
  /** The last entry of the list. */
  label: string
  /** Says who adds what is missing, to somebody who may not. */
  whoAdds: string | undefined
  /** Opens the creation, with more detail when another request of the kind is given. */
  start: (other?: SpotRequest) => void
  dialog: SpotDialogState
}

export interface SpotDialogState {
  /** What was started last. */
  spot: SpotRequest | null
  catalogue: Catalogue | undefined
  open: boolean
  onOpenChange: (open: boolean) => void
  /** What the open dialog has created, as soon as it is known. */
  created: (id: number | null) => void
  onClosed: () => void
  finalFocus: () => boolean
}

export interface AfterSpot {
  /** Makes the new item the choice. */
  select?: (id: number) => void
  /** Puts the focus on it, once it is drawn as chosen. */
  focus: (id: number) => void
}

/**
 * Creates a missing item of the catalogue without leaving the form that needs it. Put the last
 * entry into the list and `SpotDialog` beside it.
 */
export function useOnTheSpot(request: SpotRequest, after: AfterSpot): SpotHandle {
  const { t } = useTranslation('catalogue')
  const role = useStatus().user?.role
  const catalogue = useCatalogueRead()
  const [spot, setSpot] = useState<SpotRequest | null>(null)
  const [open, setOpen] = useState(false)
  const created = useRef<number | null>(null)

  const [chosen, setChosen] = useState<{ id: number } | null>(null)
  const focusChosen = useEffectEvent(after.focus)
  useEffect(() => {
    if (chosen) focusChosen(chosen.id)
  }, [chosen])

  const may = catalogue !== undefined && mayCreate(request, role, catalogue.secretaryMayEdit)
  const words = wordsOf(request)
  return {
    may,
    label: t(`spot.new.${words}`),
    whoAdds: catalogue && !may ? t(`spot.whoAdds.${words}`) : undefined,
    start: (other = request) => {
      created.current = null
      setSpot(other)
      setOpen(true)
    },
    dialog: {
      spot,
      catalogue,
      open,
      onOpenChange: setOpen,
      created: (id) => {
        created.current = id
      },
      onClosed: () => {
        const id = created.current
        if (id === null) return
        after.select?.(id)
        setChosen({ id })
      },
      finalFocus: () => created.current === null,
    },
  }
}

/** A pack chooses among subjects alone, so its list speaks of them. */
const wordsOf = (request: SpotRequest) =>
  request.kind === 'offer' && request.kinds?.length === 1 && request.kinds[0] === 'subject'
    ? 'subject'
    : request.kind

function mayCreate(
  { kind }: Pick<SpotRequest, 'kind'>,
  role: Role | undefined,
  secretaryMayEdit: boolean,
): boolean {
  if (kind === 'groupTeacher') return role !== undefined
  if (kind === 'bank' || kind === 'expenseKind') return role === 'admin'
  return rightsOf(role, secretaryMayEdit).catalogue
}

const NEW = 'new'

/** Whether the last entry of a list was chosen. It never becomes the list's value. */
export const isNewEntry = (value: string) => value === NEW

/** The last entry of a list. */
export const NewOption = ({ spot }: { spot: SpotHandle }) =>
  spot.may && <option value={NEW}>{spot.label}</option>

/** Keeps a form's list at its value when the last entry is chosen, and starts the creation. */
export const spotField = (
  field: UseFormRegisterReturn,
  spot: SpotHandle,
  current: () => string,
): UseFormRegisterReturn => ({
  ...field,
  onChange: async (event: { target: HTMLSelectElement }) => {
    if (!isNewEntry(event.target.value)) return field.onChange(event)
    event.target.value = current()
    spot.start()
  },
})

/** The last entry of a list of radio buttons or tick boxes, drawn as its empty place. */
export const NewEntry = ({ spot, other }: { spot: SpotHandle; other?: SpotRequest }) =>
  spot.may && (
    <button
      type="button"
      className="flex cursor-pointer items-center gap-2 rounded-md border border-dashed border-field px-3 py-2 text-link transition-colors hover:bg-canvas"
      onClick={() => spot.start(other)}
    >
      <Plus aria-hidden />
      {spot.label}
    </button>
  )

/** Stands where the list is empty. */
export const WhoAdds = ({ spot }: { spot: SpotHandle }) =>
  spot.whoAdds && <p className="text-sm paragraph text-ink-2">{spot.whoAdds}</p>
