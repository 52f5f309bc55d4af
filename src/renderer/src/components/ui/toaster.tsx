/*
 * Shows the toasts held by the shared manager `toasts`, so code outside React's tree can raise
 * one. `Toaster` provides that manager and the viewport; `Toasts` reads the current list and draws
 * each with the tone and icon of its type.
 */
import { useDirection } from '@base-ui/react/direction-provider'
import { Toast } from '@base-ui/react/toast'
import {
  CircleAlert,
  CircleCheck,
  Info,
  LoaderCircle,
  type LucideIcon,
  TriangleAlert,
} from 'lucide-react'

import { type ToastData, toasts, type ToastType } from '../../lib/toast.ts'
import type { Tone } from '../tone.ts'

/**
 * A toast type without an entry here fails the type check.
 */
const TYPES = {
  success: { tone: 'ok', Icon: CircleCheck },
  error: { tone: 'bad', Icon: CircleAlert },
  info: { tone: 'info', Icon: Info },
  warning: { tone: 'warn', Icon: TriangleAlert },
  loading: { tone: 'mute', Icon: LoaderCircle },
} satisfies Record<ToastType, { tone: Tone; Icon: LucideIcon }>

/** Where toasts appear; one for the whole window. */
export const Toaster = ({ containerAriaLabel }: { containerAriaLabel: string }) => (
  <Toast.Provider toastManager={toasts}>
    <Toast.Portal>
      <Toast.Viewport data-slot="toaster" aria-label={containerAriaLabel}>
        <Toasts />
      </Toast.Viewport>
    </Toast.Portal>
  </Toast.Provider>
)

/**
 * A component of its own because the manager's hook has to run below the provider that `Toaster`
 * draws.
 */
function Toasts() {
  const { toasts: showing } = Toast.useToastManager<ToastData>()
  // A swipe dismisses towards the right, or the left where the page reads right to left.
  const towardsTheEdge = useDirection() === 'rtl' ? 'left' : 'right'
  return showing.map((shown) => {
    // A toast without a type counts as a success. Any type given must be a key of `TYPES`, as its
    // tone is read without a check.
    const type = (shown.type ?? 'success') as ToastType
    const Icon = shown.data?.Icon ?? TYPES[type].Icon
    return (
      <Toast.Root
        key={shown.id}
        data-slot="toast"
        data-tone={TYPES[type].tone}
        toast={shown}
        swipeDirection={towardsTheEdge}
      >
        <Icon className={type === 'loading' ? 'animate-spin' : undefined} aria-hidden />
        <Toast.Content>
          <Toast.Title data-slot="toast-title" />
          <Toast.Description data-slot="toast-description" />
        </Toast.Content>
      </Toast.Root>
    )
  })
}
