import { Toast } from '@base-ui/react/toast'
import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'

export type ToastType = 'success' | 'error' | 'info' | 'warning' | 'loading'

export interface ToastData {
  /** In place of its type's own. */
  Icon: LucideIcon | undefined
}

/** What the `Toaster` shows. */
export const toasts = Toast.createToastManager<ToastData>()

/** An error stays longer, as it is read twice; every toast waits while the pointer is on it. */
export const toast = (
  type: ToastType,
  title: ReactNode,
  description?: ReactNode,
  Icon?: LucideIcon,
) =>
  toasts.add({ type, title, description, timeout: type === 'error' ? 8000 : 5000, data: { Icon } })
