/*
 * Draws the kind of an offer as a translated badge, whose variant depends on the kind.
 */
import { useTranslation } from 'react-i18next'

import type { OfferKind } from '../../../../shared/types/limits.ts'
import { Badge, type BadgeProps } from '../../components/ui/badge.tsx'

/**
 * The Record type demands a look for each OfferKind; both pack kinds share one.
 */
const LOOKS: Record<OfferKind, BadgeProps['variant']> = {
  subject: 'secondary',
  course: 'attn',
  pack: 'default',
  pack_choice: 'default',
}

export function KindTag({ kind }: { kind: OfferKind }) {
  const { t } = useTranslation('catalogue')
  return <Badge variant={LOOKS[kind]}>{t(`kindTags.${kind}`)}</Badge>
}
