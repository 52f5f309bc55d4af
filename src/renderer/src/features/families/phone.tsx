/*
 * Shows a phone number in its display format, as left-to-right text.
 */
import { formatPhone } from '../../../../shared/formats.ts'
import { Ltr } from '../../i18n/isolated.tsx'

export const Phone = ({ phone }: { phone: string }) => <Ltr>{formatPhone(phone)}</Ltr>
