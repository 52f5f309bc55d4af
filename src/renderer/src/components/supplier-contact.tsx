/*
 * Shows the supplier's name and phone number from the settings on one line that can wrap, or
 * nothing when no supplier is set.
 */
import { Phone } from 'lucide-react'
import { useTranslation } from 'react-i18next'

import type { Settings } from '../../../shared/answers/core.ts'
import { formatPhone } from '../../../shared/formats.ts'
import { Bidi, Ltr } from '../i18n/isolated.tsx'

/** Whom to call when the program can't be helped from the desk. */
export function SupplierContact({
  supplier,
  className = '',
}: {
  /**
   * Name and phone are left out separately when blank, while the title stays.
   */
  supplier: Settings['supplier']
  className?: string
}) {
  const { t } = useTranslation()
  // Stands after the hook, because React needs the same hooks to run on every render.
  if (!supplier) return null
  return (
    <div className={`flex flex-wrap items-center gap-x-3 ${className}`}>
      <span>
        {t('supplier.title')}{' '}
        {supplier.name && <Bidi className="font-semibold">{supplier.name}</Bidi>}
      </span>
      {supplier.phone && (
        <span className="inline-flex items-center gap-1">
          <Phone aria-hidden className="size-3.5" />
          <span className="sr-only">{t('supplier.phone')}</span>
          <Ltr className="font-semibold tabular-nums">{formatPhone(supplier.phone)}</Ltr>
        </span>
      )}
    </div>
  )
}
