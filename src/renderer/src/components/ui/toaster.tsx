import { useDirection } from '@base-ui/react/direction-provider'
import { Toast } from '@base-ui/react/toast'
import { CircleAlert, CircleCheck, Info, LoaderCircle, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'

import type { Tone } from '../tone.ts'

const TYPES = {
  success: { tone: 'ok', Icon: CircleCheck },
  error: { tone: 'bad', Icon: CircleAlert },
  info: { tone: 'info', Icon: Info },
  warning: { tone: 'warn', Icon: TriangleAlert },
  loading: { tone: 'mute', Icon: LoaderCircle },
} satisfies Record<string, { tone: Tone; Icon: typeof Info }>

const manager = Toast.createToastManager()

/** An error stays longer, as it is read twice; every toast waits while the pointer is on it. */
export const toast = (type: keyof typeof TYPES, title: ReactNode, description?: ReactNode) =>
  manager.add({ type, title, description, timeout: type === 'error' ? 8000 : 5000 })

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
  const { toasts } = Toast.useToastManager()
  const towardsTheEdge = useDirection() === 'rtl' ? 'left' : 'right'
  return toasts.map((shown) => {
    const { tone, Icon } = TYPES[(shown.type ?? 'success') as keyof typeof TYPES]
    return (
      <Toast.Root
        key={shown.id}
        data-slot="toast"
        data-tone={tone}
        toast={shown}
        swipeDirection={towardsTheEdge}
      >
        <Icon className={shown.type === 'loading' ? 'animate-spin' : undefined} aria-hidden />
        <Toast.Content>
          <Toast.Title data-slot="toast-title" />
          <Toast.Description data-slot="toast-description" />
        </Toast.Content>
      </Toast.Root>
    )
  })
}
