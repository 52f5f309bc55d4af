/*
 * Draws the links that lead on from an item: the pay statements of the teachers concerned, the
 * family of the payer, the receipt, and a page that suits the kind. These are decided
 * independently, so an item can show several or none. pageOf chooses the last one and yields
 * undefined where a kind has no such page.
 */
import type { ReactNode } from 'react'
import { useTranslation } from 'react-i18next'
import { Link } from 'react-router'

import type { AttentionItem } from '../../../../shared/answers/attention.ts'
import { monthOf } from '../../../../shared/dates.ts'
import { Sentence } from '../../components/sentence.tsx'
import { Bidi } from '../../i18n/isolated.tsx'
import type { useOpenedReceipt } from '../payments/receipt/receipt-dialog.tsx'
import { ReceiptNumber } from '../payments/receipt/receipt-number.tsx'
import { sectionPath } from '../settings/address.ts'
import type { ItemProps } from './item-sentence.tsx'
import { teachersOf } from './teachers-of.ts'

export interface ItemLinksProps extends ItemProps {
  /**
   * Handed on to ReceiptNumber, so that a click there acts on the state the caller's dialog reads.
   */
  opened: ReturnType<typeof useOpenedReceipt>
}

/** Where to look further. */
export function ItemLinks({ item, catalogue, opened }: ItemLinksProps) {
  const { t } = useTranslation('attention')
  // The receipt link needs both receipt and payer. The day sets the month of the statement links.
  // Their Set compares objects by identity, so it counts on teachersOf giving the same object for
  // the same id: from '3,4' to '3,7', teacher 3 then gets one link and no duplicate key.
  const { payer, receipt, onDate } = item
  const page = pageOf(item)
  return (
    <>
      {item.kind === 'teacher_pay_moved' &&
        [
          ...new Set([
            ...teachersOf(item.facts.fromTeacherIds, catalogue),
            ...teachersOf(item.facts.toTeacherIds, catalogue),
          ]),
        ].map(({ id, name }) => (
          <ItemLink key={id} to={`/teacher-pay/${id}?month=${monthOf(onDate)}`}>
            <Sentence text={t('links.statement')} parts={{ name: <Bidi>{name}</Bidi> }} />
          </ItemLink>
        ))}
      {payer && (
        <span>
          {t('links.family')}{' '}
          <ItemLink to={`/families/${payer.id}`}>
            <Bidi>{payer.name}</Bidi>
          </ItemLink>
        </span>
      )}
      {payer && receipt && <ReceiptNumber {...{ receipt, payer, opened }} />}
      {page && <ItemLink to={page.to}>{t(`links.${page.name}`)}</ItemLink>}
    </>
  )
}

const ItemLink = ({ to, children }: { to: string; children: ReactNode }) => (
  <Link to={to} className="text-link hover:underline">
    {children}
  </Link>
)

/**
 * The constant types keep each name a literal, so that the links text built from it can be checked
 * as a translation key.
 */
const pageOf = (item: AttentionItem) => {
  switch (item.kind) {
    case 'cash_difference':
    case 'expense_above_limit':
    case 'expense_cancelled':
      return { name: 'cash', to: '/cash' } as const
    case 'catalogue_by_secretary': {
      // Anything but a reason opens the offers tab.
      const tab = item.facts.change === 'reason' ? 'reasons' : 'offers'
      return { name: 'catalogue', to: `/catalogue?tab=${tab}` } as const
    }
    case 'recovery_code_used':
    case 'secretary_password_reset':
    case 'admin_login_failures':
      return { name: 'accounts', to: sectionPath('accounts') } as const
    case 'receipt_start':
      return { name: 'receipts', to: sectionPath('receipts') } as const
    case 'restore':
    case 'backup_set_aside':
      return { name: 'backups', to: '/backups' } as const
    default:
      return undefined
  }
}
