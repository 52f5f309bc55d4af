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
import type { ReactNode } from 'react'

import type { Tone } from '../tone.ts'

const TYPES = {
  success: { tone: 'ok', Icon: CircleCheck },
  error: { tone: 'bad', Icon: CircleAlert },
  info: { tone: 'info', Icon: Info },
  warning: { tone: 'warn', Icon: TriangleAlert },
  loading: { tone: 'mute', Icon: LoaderCircle },
} satisfies Record<string, { tone: Tone; Icon: LucideIcon }>

const manager = Toast.createToastManager<{ Icon: LucideIcon }>()

/**
 * An error stays longer, as it is read twice; every toast waits while the pointer is on it. The icon
 * is its type's own unless one is given.
 */
export const toast = (
  type: keyof typeof TYPES,
  title: ReactNode,
  description?: ReactNode,
  Icon = TYPES[type].Icon,
) =>
  manager.add({ type, title, description, timeout: type === 'error' ? 8000 : 5000, data: { Icon } })

/** Where toasts appear; one for the whole window. */
export const Toaster = ({ containerAriaLabel }: { containerAriaLabel: string }) => (
  <Toast.Provider toastManager={manager}>
    <Toast.Portal>
      <Toast.Viewport data-slot="toaster" aria-label={containerAriaLabel}>
        <Toasts />
      </Toast.Viewport>
    </Toast.Portal>
  </Toast.Provider>
)

function Toasts() {
  const { toasts } = Toast.useToastManager<{ Icon: LucideIcon }>()
  const towardsTheEdge = useDirection() === 'rtl' ? 'left' : 'right'
  return toasts.map((shown) => {
    const type = (shown.type ?? 'success') as keyof typeof TYPES
    const { Icon } = shown.data!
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
